/*
 * Answers the game's requests through GameServiceAPI, whose replies come later. WhenThere starts a
 * routine that waits for a reply and then hands it to a callback. SignIn keeps the player's id,
 * without which LoadAchievements gives no answer, and SendScore keeps its reply in _sent, so that
 * LoadScores can wait for it.
 */
#include "HostGameServices.h"

#include "Dal/DAL/Api/GameServiceAPI.h"
#include "DateManager.h"
#include "Engine/Data/Localization.h"
#include "Engine/Program/Setting.h"
#include "Engine/Routines/LastingWork.h"

using DAL::Common::GameServiceAPI;

static const Setting<bool> isOpen("GameServicesOpen", true);

// Hands the reply over once it is there, whether it has succeeded or not.
template <class Response>
static Routine Await(DAL::Reply<Response> reply, std::function<void(const DAL::Reply<Response>&)> then) {
    // Reply and callback are taken by value, because the routine still needs them after WhenThere
    // has returned.
    co_await reply->WaitUntilComplete();
    then(reply);
}
template <class Response, class Then>
static void WhenThere(const DAL::Reply<Response>& reply, const Then& then) {
    LastingWork::Start(Await<Response>(reply, then));
}

void HostGameServices::SignIn(const std::function<void(bool)>& answer) {
    WhenThere(GameServiceAPI::SignIn(), [this, answer](const auto& reply) {
        // A reply that succeeded but carries no player counts as a failed sign-in, as does any
        // reply while the setting is off.
        const bool isKnown = isOpen && reply->Succeeded() && reply->Result()->Value;
        if (isKnown) {
            _id = reply->Result()->Value->Id;
            _name = reply->Result()->Value->Name;
        }
        answer(isKnown);
    });
}

void HostGameServices::LoadAchievements(const Achievements& answer) {
    WhenThere(GameServiceAPI::GetAchievements(), [this, answer](const auto& reply) {
        constexpr float pause = 10;
        // Without an id the caller hears nothing, and the repeats below come to an end too.
        if (_id.empty()) return;
        // A failed reply, or one without a list, isn't reported either: the request is made again
        // after the pause, until a list comes.
        if (!reply->Succeeded() || !reply->Result()->Items)
            return DateManager::Instance()->SetTimeCounter(pause, [this, answer] { LoadAchievements(answer); });
        std::vector<Achievement> all;
        // The id forms the text keys: an id "first" is looked up as "firstTitle" and
        // "firstDescription".
        for (const auto& [id, isCompleted] : *reply->Result()->Items)
            all.push_back({id, Localization::Text(id + "Title"), Localization::Text(id + "Description"), isCompleted});
        answer(all);
    });
}
// The reply is not waited for, so a failure goes unnoticed here.
void HostGameServices::Unlock(const std::string& achievement) { GameServiceAPI::Unlock(achievement); }

// Whoever looks at the table sees what he has just sent.
void HostGameServices::SendScore(const std::string& table, int points, const std::function<void(bool)>& hasArrived) {
    _sent = GameServiceAPI::SendScore(table, points);
    WhenThere(_sent, [hasArrived](const auto& reply) { hasArrived(reply->Succeeded()); });
}
void HostGameServices::LoadScores(const std::string& table, const Scores& answer) {
    // It calls itself again once the score's reply is there, successful or not. If another score
    // was sent meanwhile, it waits for that one as well.
    if (_sent && !_sent->IsComplete())
        return WhenThere(_sent, [this, table, answer](const auto&) { LoadScores(table, answer); });
    WhenThere(GameServiceAPI::GetScores(table), [answer](const auto& reply) {
        // Failure is answered with an empty list, which the caller can't tell from a table without
        // scores.
        if (!reply->Succeeded() || !reply->Result()->Items) return answer({});
        std::vector<Score> best;
        for (const auto& [place, name, points, isOwn] : *reply->Result()->Items)
            best.push_back({place, name, points, isOwn});
        answer(best);
    });
}
