#include "BattleContactWindow.h"

#include "AnalyticsManager.h"
#include "Engine/Data/Localization.h"
#include "FriendsController.h"
#include "Messages.h"
#include "Utils.h"

using FriendsSystem::FriendsController;

void BattleContactWindow::OnShow() {
    if (const auto* const params = dynamic_cast<const MenuBattleContactParams*>(&Params())) Init(*params);
}
void BattleContactWindow::Init(const MenuBattleContactParams& menuParams) {
    _userId = std::to_string(menuParams.Id);
    _userNickname = menuParams.Nickname;
    _nickname->SetText(_userNickname);
    _buttonAddFriend->SetActive(!FriendsController::IsOurFriend(_userId));
    _buttonsTab->SetActive(true);
    _complaintTab->SetActive(false);
}

// Whether he could be asked the player reads then.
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
void BattleContactWindow::SendComplaint() {
    if (_dropdownComplaint->Chosen() < 0) return Messages::Show(Localization::Text("choseTypeReason"), 2);
    const std::string reason = _dropdownComplaint->Value();
    AnalyticsManager::Event("Complaint", {{"UserId", _userId}, {"Reason", reason.substr(reason.rfind('.') + 1)}});
    Messages::Show(Localization::Text("successfulComplaint"), 2);
    Close();
}
