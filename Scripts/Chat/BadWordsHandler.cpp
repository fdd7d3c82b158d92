/*
 * Fetches a list of words as XML and keeps it in _words, which the whole class shares. Without an
 * address it ends at once and leaves the list as it was.
 */
#include "BadWordsHandler.h"

#include "Engine/Data/Xml.h"
#include "ServerConfigHelper.h"
#include "TransferController.h"

// Each child of the top element gives one word. Text that can't be parsed gives an empty list,
// which then replaces the old one.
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
