#include "Complaints.h"

#include "Engine/Text/DateTime.h"
#include "Engine/Text/Text.h"
#include "Engine/Text/Unseen.h"

// Of what nobody sees, much changes how the rest of a line is read: it may begin a new one, or turn it round.
static bool IsSeen(char32_t character) { return character >= ' ' && character != 0x7f && !IsUnseen(character); }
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
    return _file.Add(Text::Format("{0}  {1} {2} complains about {3} {4}: {5} in {6}", PrintText(DateTime::Universal()),
        by.id, Quoted(by.name), about.id, Quoted(about.name), Quoted(reason), Quoted(match)));
}
