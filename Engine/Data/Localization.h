#pragma once
#include <functional>
#include <string>
#include <vector>

#include "Engine/Events/HandlerList.h"
#include "Engine/Text/Text.h"

// The texts of the game in the player's language, by their keys.
// The table has a column for each language, headed by its own name.
class Localization {
public:
    static bool Has(const std::string& key);
    static std::string Text(const std::string& key);  // the key itself, when there is no such text
    // With values for its "{0}", "{1}" ...
    template <class... Values>
        requires(sizeof...(Values) > 0)
    static std::string Text(const std::string& key, const Values&... values) {
        return ::Text::Format(Text(key), values...);
    }

    static const std::vector<std::string>& Languages();
    static std::string Language();
    static void SetLanguage(const std::string& language);  // an unknown one changes nothing
    static inline HandlerList<> onChanged;

    // Newer texts than those of the tables in Assets/Texts: the bytes of a CSV file. What it lacks stays as it is
    // there. It is read when a text is next asked for after the table was forgotten; the language stays.
    static void SetSource(std::function<std::string()> load);
    static void Forget();
};
