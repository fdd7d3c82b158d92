#pragma once
#include "Engine/Data/Localization.h"
#include "Engine/Engine.h"
#include "Engine/Interface/Interface.h"
#include "GroupController.h"

// The name below a figure of the squad. Whoever may part with him sees so, and presses it.
class GroupMemberUI : public Component {
public:
    HandlerList<> onPart;

    void Setup(const GroupMember& member) {
        const bool isMe = member.userId == GlobalChat::ChatController::MyChatId(), mayPart = isMe || GroupController::IsLeader();
        _labelName->SetText(member.nickName);
        _labelState->SetText(Localization::Text(member.isInBattle ? "friends.battle" : "squad.leader"));
        _labelState->Object()->SetActive(member.isInBattle || member.state == GroupMember::State::GROUP_LEADER);
        _leaderWings->SetActive(member.state == GroupMember::State::GROUP_LEADER);
        _buttonRemove->SetActive(mayPart);
    }
    void Part() {
        if (_buttonRemove->IsActive()) onPart();
    }

private:
    Ref<Label> _labelName, _labelState;
    Ref<SceneObject> _leaderWings, _buttonRemove;

    void OnCreated() override { _labelName->SetMarked(false); }

    DESCRIBE(GroupMemberUI, (Component), (Part), (_labelName, _labelState, _leaderWings, _buttonRemove))
};
