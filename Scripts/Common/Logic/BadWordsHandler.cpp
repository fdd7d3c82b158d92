/*
 * Fetches the list of words and looks for them in messages. A message is put in lower case and
 * read by Read into two forms: whole words, and a line in which only letters standing alone are
 * kept. EndOf then compares each listed word with both, letting letters be repeated. Until the
 * list has come, nothing is found.
 */
#include "BadWordsHandler.h"

#include <algorithm>
#include <utility>

#include "Engine/Data/Localization.h"
#include "Engine/Data/Xml.h"
#include "Engine/Text/Text.h"
#include "RetriedRequests.h"
#include "ServerConfigHelper.h"

static std::vector<std::string> ReadWords(const std::string& text) {
    std::vector<std::string> words;
    const std::optional<Xml> top = Xml::Parse(text);
    // A text that is no XML, or has another top element, gives an empty list.
    if (top && top->Name() == "Settings")
        for (const Xml& word : top->Children()) words.push_back(word.Text());
    return words;
}

Routine BadWordsHandler::BadWordsLoaderRoutine() {
    constexpr int tries = 50;
    const std::string url = ServerConfigHelper::BAD_WORDS_LINK();
    if (url.empty()) co_return;
    // The answer replaces the whole list; if no try succeeds, the list stays as it was.
    co_await RetriedRequests::RequestGet(
        url, [](const std::string& text) { _words = ReadWords(text); }, {}, tries);
}

using Letters = std::u32string;

static bool IsBetween(char32_t one, char32_t from, char32_t to) { return one >= from && one <= to; }
static bool IsBlank(char32_t one) {
    if (one <= U' ' || IsBetween(one, 0x2000, 0x200a)) return true;
    return one == 0xa0 || one == 0x202f || one == 0x205f || one == 0x3000;
}
static bool IsLetter(char32_t one) {
    // Capitals don't count here, so the text must be in lower case already. Digits do count.
    if (one < 0x80) return IsBetween(one, U'a', U'z') || IsBetween(one, U'0', U'9');
    const bool isSign = one < 0xc0 || IsBetween(one, 0x300, 0x36f) || IsBetween(one, 0x2000, 0x2bff) ||
        IsBetween(one, 0x3000, 0x303f) || IsBetween(one, 0xfe00, 0xfeff) || IsBetween(one, 0x1f000, 0x1faff);
    return !isSign;
}
static char32_t TakeLetter(std::string_view& text) {
    const char32_t one = Text::Take(text);
    // List and message both pass through here, so either spelling finds the other.
    return one == U'ё' ? U'е' : one;
}

// Where the word ends that begins there; none when it is another one. Any
// letter may come more often than in the list, but "Niger" is a country.
static size_t EndOf(std::string_view word, const Letters& letters, size_t at) {
    while (!word.empty()) {
        const char32_t letter = TakeLetter(word);
        if (at >= letters.size() || letters[at] != letter) return Letters::npos;
        at++;
        // Looks ahead on a copy, so that word itself moves by one letter only. Repeats are skipped
        // only at the last of equal letters: "hello" matches "helllo", but not "helo", where its
        // second l meets the o.
        std::string_view rest = word;
        if (rest.empty() || TakeLetter(rest) != letter)
            at = std::min(letters.find_first_not_of(letter, at), letters.size());
    }
    return at;
}

// What somebody may have meant as words: "f-u-c-k" is one,
// "you-know-who" also three. Letters that stand alone are read together.
struct Meant {
    // Holds each word by itself and also each run between blanks with its signs left out:
    // "you-know-who" gives you, know, who and youknowwho.
    std::vector<Letters> words;
    Letters spelled;
};
static Meant Read(std::string_view text) {
    Meant meant;
    Letters word, joined;
    const auto end = [&] {
        // A longer word leaves only a space, which keeps single letters on its two sides apart: "b
        // a d" is spelled "bad", but "b an d" is "b d".
        if (word.size() > 1) meant.spelled += U' ';
        else meant.spelled += word;
        if (!word.empty()) meant.words.push_back(std::exchange(word, {}));
    };
    while (!text.empty()) {
        const char32_t one = TakeLetter(text);
        if (IsLetter(one)) {
            word += one;
            joined += one;
        } else end();
        if (IsBlank(one)) meant.words.push_back(std::exchange(joined, {}));
    }
    end();
    // The last run has no blank behind it. Runs may be empty, which the check passes over.
    meant.words.push_back(joined);
    return meant;
}

// Whole words, but Chinese has nothing between them.
bool BadWordsHandler::CheckForBadWords(const std::string& message) {
    const std::string text = Text::ToLower(message);
    const bool isChinese = Localization::Language() == "Chinese";
    const Meant meant = Read(text);
    return std::ranges::any_of(_words, [&](const std::string& listed) {
        const std::string word = Text::ToLower(listed);
        if (word.empty()) return false;
        if (isChinese) return text.find(word) != text.npos;
        // Here a word may begin anywhere, since nothing shows where spelled-out words part: "a b a
        // d" is "abad" and holds "bad" from its second letter.
        for (size_t at = 0; at < meant.spelled.size(); at++)
            if (EndOf(word, meant.spelled, at) != Letters::npos) return true;
        // The match must reach the end: in "badge", "bad" ends at 3 of 5 letters, so it doesn't
        // count.
        const auto isIt = [&](const Letters& one) { return !one.empty() && EndOf(word, one, 0) == one.size(); };
        return std::ranges::any_of(meant.words, isIt);
    });
}
