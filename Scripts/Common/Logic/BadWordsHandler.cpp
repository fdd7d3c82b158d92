#include "BadWordsHandler.h"

#include <algorithm>
#include <cstring>

#include "Engine/Data/Localization.h"
#include "Engine/Data/Xml.h"
#include "Engine/Text/Text.h"
#include "ServerConfigHelper.h"
#include "TransferController.h"

static std::vector<std::string> ReadWords(const std::string& text) {
    std::vector<std::string> words;
    if (const std::optional<Xml> top = Xml::Parse(text))
        for (const Xml& word : top->Children()) words.push_back(word.Text());
    return words;
}

Routine BadWordsHandler::BadWordsLoaderRoutine() {
    constexpr int tries = 50;
    const std::string url = ServerConfigHelper::BAD_WORDS_LINK();
    if (url.empty()) co_return;
    co_await TransferController::RequestGet(
        url, [](const std::string& text) { _words = ReadWords(text); }, {}, tries);
}

// Whole words, but Chinese has nothing between them.
bool BadWordsHandler::CheckForBadWords(const std::string& message) {
    const std::string text = Text::ToLower(message);
    const bool isChinese = Localization::Language() == "Chinese";
    return std::ranges::any_of(_words, [&](const std::string& listed) {
        const std::string word = Text::ToLower(listed);
        if (word.empty()) return false;
        constexpr const char* separators = " ,.:;!()?";
        for (size_t at = text.find(word); at != text.npos; at = text.find(word, at + 1)) {
            const size_t end = at + word.size();
            const auto isEnd = [&](size_t place) { return place >= text.size() || std::strchr(separators, text[place]); };
            if (isChinese || ((!at || isEnd(at - 1)) && isEnd(end))) return true;
        }
        return false;
    });
}
