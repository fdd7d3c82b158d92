#include "Complaints.h"

#include "Engine/Text/DateTime.h"
#include "Engine/Text/Text.h"

// Of what nobody sees, much changes how the rest of a line is read: it may begin a new one, or turn it round.
static bool IsSeen(char32_t character) {
    constexpr std::pair<char32_t, char32_t> unseen[] = {{0, 0x1f}, {0x7f, 0x9f}, {0xad, 0xad}, {0x61c, 0x61c}, {0x200b, 0x200f}, {0x2028, 0x202e}, {0x2060, 0x206f},
        {0xfeff, 0xfeff}, {0xfff9, 0xfffb}, {0xe0000, 0xe0fff}};
    for (const auto& [first, last] : unseen)
        if (character >= first && character <= last) return false;
    return true;
}
static std::string Quoted(std::string_view text) {
    constexpr int longest = 80;
    std::string quoted = "\"";
    for (int i = 0; i < longest && !text.empty(); i++) {
        const char32_t character = Text::Take(text);
        Text::Add(quoted, !IsSeen(character) ? ' ' : character == '"' ? '\'' : character);
    }
    return quoted + "\"";
}

bool Complaints::Add(const Player& by, const Player& about, const std::string& reason, const std::string& match) {
    return _file.Add(Text::Format("{0}  {1} {2} complains about {3} {4}: {5} in {6}", PrintText(DateTime::Universal()), by.id, Quoted(by.name), about.id,
        Quoted(about.name), Quoted(reason), Quoted(match)));
}
