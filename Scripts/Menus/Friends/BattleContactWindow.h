#pragma once
#include "Engine/Interface/DropDown.h"
#include "Engine/Interface/Label.h"
#include "MenuBase.h"
#include "MenuBattleContactParams.h"

// What the player can do about somebody from a match: befriend him, copy
// his number, report him. Parameters: MenuBattleContactParams.
class BattleContactWindow : public MenuBase {
public:
    void Init(const MenuBattleContactParams& menuParams);

    void AddToFriend();
    void CopyId();
    void Complaint();
    void SendComplaint();  // whoever runs the server reads it

private:
    Ref<Label> _nickname;
    Ref<DropDown> _dropdownComplaint;
    Ref<SceneObject> _buttonsTab, _complaintTab, _buttonAddFriend;
    std::string _userId, _userNickname;

    void OnShow() override;

    DESCRIBE(BattleContactWindow, (MenuBase), (AddToFriend, CopyId, Complaint, SendComplaint),
        (_nickname, _dropdownComplaint, _buttonsTab, _complaintTab, _buttonAddFriend))
};
