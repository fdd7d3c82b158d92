/*
 * Keeps the questions in a queue and shows them through QuestionPanel one at a time. Ask puts a
 * question into _waiting, OnFrame takes one out as soon as the player is free, and Show opens it
 * and holds its player in _asks until it closes. An answer goes back through the question's
 * onAnswer, but one that is replaced or not taken into the queue gets none. The times of asking
 * and the refusals lie in Acquaintance, Crowd and Refusal, so the static checks need no queue.
 */
#include "InviteQuestion.h"

#include "AccountController.h"
#include "Acquaintance.h"
#include "Crowd.h"
#include "Engine/Data/Localization.h"
#include "Engine/Input/Input.h"
#include "Extenders.h"
#include "FriendsController.h"
#include "Garage.h"
#include "LoadingMenuController.h"
#include "MenuController.h"
#include "MenuType.h"
#include "ModeController.h"
#include "PopupWindowsController.h"
#include "QuestionPanel.h"
#include "Refusal.h"
#include "RelayController.h"
#include "SquadWaits.h"
#include "UserData.h"

std::string InviteQuestion::Marked(const std::string& name) {
    return "[87CEFA]" + StringExtender::CleanName(name) + "[FFFFFFFF]";
}

// --- Whom he doesn't want to hear

static bool IsStranger(const std::string& player) {
    // Worked out anew at each call: whoever is let in while he waits is no stranger any more, and
    // then neither a refusal of all strangers nor their pause holds him back.
    return !FriendsSystem::FriendsController::IsOurFriend(player) &&
        player != std::to_string(AccountController::HostId) && !Acquaintance::IsLetIn(player);
}
bool InviteQuestion::RefusesStrangers(const std::string& player) {
    return IsStranger(player) && Refusal::OfStrangers().Lasts();
}
bool InviteQuestion::RefusesToday(const std::string& player) {
    return Refusal::Of(player).Lasts() || RefusesStrangers(player);
}

bool InviteQuestion::MayComeFrom(const std::string& player) const {
    if (RefusesToday(player)) return false;
    return !IsStranger(player) || Time::Real() > Acquaintance::Of(player).asked + SquadWaits::nextQuestion;
}

// --- When the player is asked

void InviteQuestion::OnCreated() {
    Scenes::onLoaded.Add({this, [this](const std::string&, Loading) { _strangers = 0; }});
}
// A newer question of the same player replaces the one that waits. Whoever is no stranger goes to
// the front, however many are there. A stranger goes to the back, and when five wait already,
// friends among them, he is dropped.
void InviteQuestion::Ask(const Question& question) {
    constexpr size_t most = 5;
    if (question.player == _asks) return;
    std::erase_if(_waiting, [&](const Question& one) { return one.player == question.player; });
    if (!IsStranger(question.player)) _waiting.push_front(question);
    else if (_waiting.size() < most) _waiting.push_back(question);
}
// True only if the question got its Yes here. With seconds 0 the time is over from the start, so
// such a question is just taken out and the result is false.
bool InviteQuestion::AnswerByInviting(const std::string& player) {
    const auto his = std::ranges::find(_waiting, player, &Question::player);
    if (his == _waiting.end()) return false;
    const Question question = *his;
    _waiting.erase(his);  // also one that is over: an answer to it would contradict the invitation
    if (Time::Real() >= question.came + question.seconds || !question.isStillOpen()) return false;
    question.onAnswer(Answer::Yes);
    return true;
}
// A new question would take the place of another one, and get its answer. The first one is how he wants to be called.
static bool IsAnswering() {
    if (UserData::Name.empty() || PopupWindowsController::AnyPopupOpened()) return true;
    const auto isQuestion = [](const Ref<MenuBase>& menu) {
        return menu->Type() == MenuType::Question || menu->Type() == MenuType::QuestionBuy;
    };
    return MenuController::Instance && std::ranges::any_of(MenuController::Instance->GetOpenedMenus(), isQuestion);
}
// Under the cover of a scene that comes up, as that of the builder, he would neither see a question nor answer it.
static bool IsAtHome() {
    return Garage::IsHere() && !ModeController::IsInBattle && !RelayController::IsOnTheWay() &&
        !LoadingMenuController::IsShown();
}
// Only a stranger's question with a time limit has to wait, until nextQuestion has passed since
// the last stranger was asked. OnFrame looks past it, so it doesn't hold up those behind it.
bool InviteQuestion::HasTurn(const Question& question) const {
    if (question.seconds == 0 || !IsStranger(question.player)) return true;
    return Time::Real() > Crowd::Strangers().asked + SquadWaits::nextQuestion;
}
void InviteQuestion::OnFrame() {
    // A held mouse button counts in each frame, so the pause of freeHands begins only when it is
    // let go.
    if (Input::AnyWentDown() || Input::IsHeld(Key::Mouse0)) _pressed = Time::Real();
    if (_waiting.empty() || !_asks.empty() || !IsAtHome() || IsAnswering()) return;
    if (Time::Real() < _pressed + SquadWaits::freeHands) return;
    const auto next = std::ranges::find_if(_waiting, [this](const Question& one) { return HasTurn(one); });
    if (next == _waiting.end()) return;
    // A copy, as erase destroys the one in the queue and its onAnswer is still needed.
    const Question question = *next;
    _waiting.erase(next);
    // Both can have changed while the question waited. With Silence its asker still hears of it:
    // GuestWelcome then goes on with WaitForPlace.
    if (!RefusesToday(question.player) && question.isStillOpen()) Show(question);
    else question.onAnswer(Answer::Silence);
}

void InviteQuestion::Show(const Question& question) {
    // The count rises for strangers only. The first makes it 1 and can be refused for himself, the
    // second makes it 2, and from then on the special button refuses all strangers.
    const bool isStranger = IsStranger(question.player), endsAll = isStranger && ++_strangers > 1;
    _asks = question.player;
    Acquaintance::With(question.player).asked = Time::Real();
    if (isStranger) Crowd::Strangers().asked = Time::Real();
    if (question.seconds == 0) Sounds::Play(Sound::Find("interface/message"));  // for those that end QuestionPanel does
    const double end = Time::Real() + question.seconds;
    // Shared, because the lambdas hold copies: close must see that one of the others has answered,
    // or it would answer a second time.
    const auto isAnswered = std::make_shared<bool>(false);
    const auto answer = [=](Answer given) {
        *isAnswered = true;
        question.onAnswer(given);
    };
    // The refusal begins before the answer goes out, since GuestWelcome::OnAnswer looks at
    // RefusesStrangers to decide whether the guest is told.
    const auto refuse = [=] {
        (endsAll ? Refusal::OfStrangers() : Refusal::Of(question.player)).Begin();
        answer(Answer::No);
    };
    const auto close = [=, this] {
        constexpr double inexact = 1.5;  // it ends by the clock of the server; before that he has closed it
        _asks.clear();
        if (*isAnswered) return;
        const bool wentWithScene = Destruction::Cause() == DestructionCause::SceneUnload;
        // With 20 seconds, a panel closed unanswered after 19 counts as Silence, and after 10 as
        // No. Without a time limit only the unloading of the scene makes it Silence.
        const bool isAway = wentWithScene || (question.seconds > 0 && Time::Real() > end - inexact);
        question.onAnswer(isAway ? Answer::Silence : Answer::No);
        if (isAway && question.seconds > 0 && !isStranger && question.missed < 2) Start(AskAgain(question));
    };
    QuestionPanel::Show({.text = question.text,
        .special = Localization::Text(endsAll ? "squad.friendsOnly" : "squad.notToday"),
        .onYes = [=] { answer(Answer::Yes); },
        .onNo = [=] { answer(Answer::No); },
        .onSpecial = refuse,
        .onClose = {this, close},
        .closeAfter = question.seconds});
}
// The first time missed goes from 0 to 1 without the long pause, the second time from 1 to 2 with
// it. At 2 close starts this no more, so a question is shown three times at most.
Routine InviteQuestion::AskAgain(Question question) {
    const double asked = Acquaintance::Of(question.player).asked;
    if (question.missed++) co_await RealSeconds(SquadWaits::nextQuestion);
    co_await Until(&Input::AnyWentDown);  // which was no answer
    co_await RealSeconds(SquadWaits::freeHands);
    if (Acquaintance::Of(question.player).asked == asked) Ask(question);  // else he has invited him anew
}
