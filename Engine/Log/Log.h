#pragma once
#include <functional>
#include <string>
#include <string_view>
#include <type_traits>

// The program's log. Any thread may write; texts are written as they are, one line each.
class Log {
public:
    enum class Kind { Information, Warning, Error };
    using Listener = std::function<void(Kind, const std::string&)>;

    static void Information(std::string_view text) { Write(Kind::Information, text); }
    static void Warning(std::string_view text) { Write(Kind::Warning, text); }
    static void Error(std::string_view text) { Write(Kind::Error, text); }

    // Whether lines go to standard error.
    static void SetShown(bool shown);
    // Where lines go besides; a long file is put aside and begun anew.
    static void OpenFile(const std::string& path);
    // Called on the thread that writes. Answers a number for StopListening.
    static int Listen(Listener listener);
    static void StopListening(int number);

private:
    static void Write(Kind kind, std::string_view text);
};

// The border that no error passes: it is logged with the place where it came out, and the caller goes on.
void LogCurrentError(std::string_view place);

// `place` is a text, or something that makes one when it is needed.
template <class Place, class Deed>
void Guard(const Place& place, Deed&& deed) {
    try {
        deed();
    } catch (...) {
        if constexpr (std::is_invocable_v<const Place&>) LogCurrentError(place());
        else LogCurrentError(place);
    }
}
