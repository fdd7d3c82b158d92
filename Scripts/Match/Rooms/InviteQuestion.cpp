#include "InviteQuestion.h"

#include "AccountController.h"
#include "Engine/Data/Json.h"
#include "Engine/Data/Localization.h"
#include "Engine/Data/StoredSettings.h"
#include "FriendsController.h"
#include "GetServerDateTime.h"
#include "GroupController.h"
#include "MenuController.h"
#include "MenuType.h"
#include "ModeController.h"
#include "PopupWindowsController.h"
#include "QuestionPanel.h"
#include "RelayController.h"

static std::string Refusal(const std::string& leader) { return "DontGroup_" + leader; }
static void RefuseToday(const std::string& leader) { StoredSettings::Account().Set(Refusal(leader), Json::Write(GetServerDateTime::dtm)); }
bool InviteQuestion::RefusesToday(const std::string& leader) {
    constexpr double DONT_GROUP_HOURS = 12;
    DateTime since;
    return Json::Read(StoredSettings::Account().Get(Refusal(leader), ""), since) && (GetServerDateTime::dtm - since).TotalHours() < DONT_GROUP_HOURS;
}

static bool IsStranger(const std::string& leader) {
    return !FriendsSystem::FriendsController::IsOurFriend(leader) && leader != std::to_string(AccountController::HostId);
}
bool InviteQuestion::MayComeFrom(const std::string& leader) const {
    constexpr double pause = 60;
    if (Scenes::Active().Name() != "GaragePlayer" || ModeController::IsInBattle || RelayController::IsOnTheWay() || _isAsked) return false;
    if (RefusesToday(leader)) return false;
    if (!StoredSettings::Account().Get(Refusal(leader), "").empty()) StoredSettings::Account().Delete(Refusal(leader));
    const auto last = _askedBy.find(leader);
    if (!IsStranger(leader)) return true;
    return Time::Real() > _askedByStranger + pause && (last == _askedBy.end() || Time::Real() > last->second + pause);
}
void InviteQuestion::Forget(const std::string& leader) {
    _askedBy.erase(leader);
    _askedByStranger = -1000;
}

void InviteQuestion::Ask(const std::string& leader, const std::string& name, const Callback<Answer>& onAnswer) {
    if (!_asking.IsRunning()) _asking = Start(AskWhenFree(leader, name, onAnswer));
}
// A new question would take the place of another one, and get its answer.
static bool IsAnswering() {
    if (PopupWindowsController::AnyPopupOpened()) return true;
    const auto isQuestion = [](const Ref<MenuBase>& menu) { return menu->Type() == MenuType::Question || menu->Type() == MenuType::QuestionBuy; };
    return MenuController::Instance && std::ranges::any_of(MenuController::Instance->GetOpenedMenus(), isQuestion);
}
// What he is reading or answering comes first, as long as he has time enough left for this question.
Routine InviteQuestion::AskWhenFree(std::string leader, std::string name, Callback<Answer> onAnswer) {
    constexpr double needed = 4;
    const double end = Time::Real() + GroupController::WAIT_GROUP_INVITE - 1;  // so that the last answer is still in time
    while (IsAnswering()) {
        if (Time::Real() > end - needed) co_return;
        co_await NextFrame();
    }
    if (GroupController::GetMyState() == GroupMember::State::SOLO && MayComeFrom(leader)) Show(leader, name, end, onAnswer);
}

void InviteQuestion::Show(const std::string& leader, const std::string& name, double end, const Callback<Answer>& onAnswer) {
    _askedBy[leader] = Time::Real();
    if (IsStranger(leader)) _askedByStranger = Time::Real();
    _isAsked = true;
    const auto isAnswered = std::make_shared<bool>(false);
    const auto answer = [=](Answer given) { *isAnswered = true, onAnswer(given); };
    const auto close = [=, this] {
        constexpr double inexact = 1.5;  // it ends by the clock of the server; before that he has closed it
        _isAsked = false;
        if (!*isAnswered) onAnswer(Time::Real() < end - inexact ? Answer::No : Answer::Silence);
    };
    QuestionPanel::Show({.text = Localization::Text("1174", "[87CEFA]" + name + "[FFFFFFFF]"),
        .special = Localization::Text("squad.notToday"),
        .onYes = [=] { answer(Answer::Yes); },
        .onNo = [=] { answer(Answer::No); },
        .onSpecial = [=] { RefuseToday(leader), answer(Answer::No); },
        .onClose = {this, close},
        .closeAfter = float(end - Time::Real())});
}
