/*
 * Fills one row of the squad with a member's name, whereabouts and the buttons that fit him. Setup
 * has to come first, since the buttons work with the id it stores; GroupUI calls it at each change
 * and listens to onPart, where it asks before anybody is removed.
 */
#pragma once
#include "Acquaintance.h"
#include "Engine/Data/Localization.h"
#include "Engine/Engine.h"
#include "Engine/Interface/Interface.h"
#include "FriendsController.h"
#include "GroupController.h"

// The name below a figure of the squad. Whoever may part with him sees
// so, and presses it; who isn't his friend yet can become one beside it.
class GroupMemberUI : public Component {
public:
    // Carries no member: GroupUI binds the place of the row when it adds its handler.
    HandlerList<> onPart;

    void Setup(const GroupMember& member) {
        const bool isMe = member.userId == GlobalChat::ChatController::MyChatId();
        const bool mayPart = isMe || GroupController::IsLeader();
        _userId = member.userId;
        _labelName->SetText(member.nickName);
        // Being offline goes before whatever place the member last reported.
        const bool isGone = Acquaintance::Of(_userId).together.isGone;
        const std::string where = isGone ? Localization::Text("squad.offline") : member.Where();
        _labelState->SetText(where.empty() ? Localization::Text("squad.leader") : where);
        // The leader's text stands in for an empty place, so the label is hidden for others
        // without one.
        _labelState->Object()->SetActive(!where.empty() || member.state == GroupMember::State::GROUP_LEADER);
        _leaderWings->SetActive(member.state == GroupMember::State::GROUP_LEADER);
        _buttonRemove->SetActive(mayPart);
        ShowBefriend();
    }
    void Part() {
        // The button's visibility is the permission that Setup worked out, so a press by another
        // way is ignored too.
        if (_buttonRemove->IsActive()) onPart();
    }
    void Befriend() { FriendsSystem::FriendsController::AddFriend(_userId, _labelName->Text()); }

private:
    Ref<Label> _labelName, _labelState;
    Ref<SceneObject> _leaderWings, _buttonRemove, _buttonBefriend;
    std::string _userId;

    void OnCreated() override {
        _labelName->SetMarked(false);
        FriendsSystem::FriendsController::onFriendsUpdated.Add({this, &GroupMemberUI::ShowBefriend});
    }
    // Also runs when the friends change, so the button goes without a new Setup.
    void ShowBefriend() { _buttonBefriend->SetActive(FriendsSystem::FriendsController::CanSendInvite(_userId)); }

    DESCRIBE(GroupMemberUI, (Component), (Part, Befriend),
        (_labelName, _labelState, _leaderWings, _buttonRemove, _buttonBefriend))
};
