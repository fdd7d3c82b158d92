/*
 * Fetches the news for the player's language, keeps them and counts those whose ids are not in the
 * stored list of seen ones. LoadMessages leads to Take or, after a failure, to AskAgain, which
 * loads anew after a pause; _requests lets only the latest request act. Changes to the seen list
 * go through SetViewed, which stores it and renews ShowAlertNews.
 */
#include "NewsController.h"

#include <algorithm>

#include "Dal/DAL/Api/NewsAPI.h"
#include "Deeds.h"
#include "Defines.h"
#include "Engine/Data/Localization.h"
#include "Engine/Data/StoredSettings.h"
#include "LanguageInitializer.h"
#include "PanelNews.h"
#include "Utils.h"

void NewsController::LoadMessages() {
    if (Defines::Vimo) return;
    // The exchange gives the old value, so the handler is added by the first call only, though
    // LoadMessages runs again with each change of language and each retry.
    if (!std::exchange(_followsLanguage, true)) Localization::onChanged.Add({this, &NewsController::LoadMessages});
    const auto reply = DAL::Common::NewsAPI::GetNewsForLang(LanguageInitializer::GetMyLanguage());
    const int request = ++_requests;  // the last one counts: those before may be for a language that was left again
    const auto take = [this, request](const auto& news) {
        if (request == _requests) Take(news);
    };
    const auto askAgain = [this, request](const auto&) {
        if (request == _requests) AskAgain();
    };
    reply->Subscribe({this, take});
    reply->Catch({this, askAgain});
}
void NewsController::Take(const Marrow::Common::ListItemResponse<News>& reply) {
    // An answer that carries an error or no list is treated like one that failed to come.
    if (!reply.NoError() || !reply.Items) return AskAgain();
    _messages = *reply.Items;
    _isLoaded = true;
    // If a match began before the news came, EndWelcome found nothing to mark then and does it
    // now, before the count.
    if (_hasFought) EndWelcome();
    Count(Viewed());
    onLoaded();
}
void NewsController::AskAgain() {
    constexpr float pause = 10;
    // The number is captured as it is now: if it was 4 and is 5 after the pause, a newer request
    // has taken over and this retry lapses.
    Utils::DelayedCall(pause, [request = _requests] {
        if (request == Instance()._requests) Instance().LoadMessages();
    });
}

// With nothing stored the list is empty, which EndWelcome takes to mean that he has seen none.
std::vector<int16_t> NewsController::Viewed() {
    const std::string stored = StoredSettings::Account().Get(PREFS_HISTORY_VIEWED, "");
    std::vector<int16_t> viewed;
    std::string mistake;
    if (!stored.empty() && !Json::Read(stored, viewed, &mistake))
        Log::Warning("What is stored of seen news can't be read: " + mistake);
    return viewed;
}
void NewsController::Count(const std::vector<int16_t>& viewed) {
    const auto isNew = [&](const News& news) { return !std::ranges::count(viewed, news.Id); };
    ShowAlertNews = int(std::ranges::count_if(_messages, isNew));
}
void NewsController::SetViewed(const std::vector<int16_t>& viewed) {
    StoredSettings::Account().Set(PREFS_HISTORY_VIEWED, Json::Write(viewed));
    Count(viewed);
}
// Replaces the stored list instead of adding to it, so the ids of news that are no longer sent
// drop out.
void NewsController::SetLastNews() {
    if (_messages.empty()) return;  // they may not be there yet
    std::vector<int16_t> viewed;
    for (const News& news : _messages) viewed.push_back(news.Id);
    SetViewed(viewed);
}

void NewsController::OpenNewsPanel() {
    std::vector<int16_t> viewed = Viewed();
    const auto isNew = [&](const News& news) {
        return news.Type == Marrow::Enums::NewsType::Announcement && !std::ranges::count(viewed, news.Id);
    };
    const auto first = std::ranges::find_if(_messages, isNew);
    // Once TryShow has opened the panel in this run it refuses, and the announcement stays unseen
    // for a later one.
    if (first == _messages.end() || !PanelNews::TryShow(*first)) return;
    viewed.push_back(first->Id);
    SetViewed(viewed);
}

static const Deeds::Listener<Deeds::MatchStarted> begins([](const auto&) { NewsController::Instance().EndWelcome(); });
void NewsController::EndWelcome() {
    _hasFought = true;
    std::vector<int16_t> viewed = Viewed();
    // One stored id is enough to leave the list as it is. Otherwise only announcements are marked:
    // of two announcements and one piece of another type, ShowAlertNews still counts 1.
    if (!viewed.empty()) return;
    for (const News& news : _messages)
        if (news.Type == Marrow::Enums::NewsType::Announcement) viewed.push_back(news.Id);
    if (!viewed.empty()) SetViewed(viewed);
}
