/*
 * Offers what can be done about one player of a match. The parameters of the menu give his number
 * and nickname, which the buttons then work with. Two tabs take turns: the buttons, and the choice
 * of a reason for a complaint. Befriending, copying and sending close the window.
 */
#include "BattleContactWindow.h"

#include "AnalyticsManager.h"
#include "Dal/DAL/Api/ComplaintsAPI.h"
#include "Engine/Data/Localization.h"
#include "Engine/Rooms/Relay.h"
#include "FriendsController.h"
#include "GameMode.h"
#include "Messages.h"
#include "ModeController.h"
#include "Utils.h"

using FriendsSystem::FriendsController;

void BattleContactWindow::OnShow() {
    // Parameters of another type leave the window as it was.
    if (const auto* const params = dynamic_cast<const MenuBattleContactParams*>(&Params())) Init(*params);
}
void BattleContactWindow::Init(const MenuBattleContactParams& menuParams) {
    _userId = std::to_string(menuParams.Id);
    _userNickname = menuParams.Nickname;
    _nickname->SetText(_userNickname);
    _buttonAddFriend->SetActive(!FriendsController::IsOurFriend(_userId));
    // The window may have been left on the complaint when it was last open, so it begins with the
    // buttons again.
    _buttonsTab->SetActive(true);
    _complaintTab->SetActive(false);
}

// Whether that one could be asked the player reads then.
void BattleContactWindow::AddToFriend() {
    FriendsController::AddFriend(_userId, _userNickname);
    Close();
}
void BattleContactWindow::CopyId() {
    Utils::CopyToClipboard(_userId);
    Messages::Show(Localization::Text("idCopied"), 2);
    Close();
}

void BattleContactWindow::Complaint() {
    _complaintTab->SetActive(true);
    _buttonsTab->SetActive(false);
}
static std::string Match() {
    const std::string room = Relay::Room() ? ", room " + Relay::Room()->name : "";
    return AnalyticsManager::NameOf(ModeController::Mode) + " on " + ModeController::CurrentMap + room;
}
void BattleContactWindow::SendComplaint() {
    if (_dropdownComplaint->Chosen() < 0) return Messages::Show(Localization::Text("choseTypeReason"), 2);
    // What follows the last dot is the reason: "a.b.c" gives "c". Without a dot, npos + 1 wraps to
    // 0 and the whole text stays.
    const std::string item = _dropdownComplaint->Value(), reason = item.substr(item.rfind('.') + 1);
    AnalyticsManager::Event("Complaint", {{"UserId", _userId}, {"Reason", reason}});
    // It captures nothing of the window, which is closed below while the answer may still be on
    // its way.
    const auto tell = [](const std::string& text) { Messages::Show(Localization::Text(text), 3); };
    DAL::Common::ComplaintsAPI::Send(Value(_userId).As<int64_t>(), reason, Match())
        ->Subscribe([tell](const DAL::Response& answer) {
            tell(answer.NoError() ? "successfulComplaint" : "Error_" + std::to_string(int(answer.Error)));
        })
        ->Catch([tell](const std::string&) {
            tell("Error_" + std::to_string(int(Marrow::Enums::ErrorCode::EmptyResponse)));
        });
    Close();
}
