#pragma once
#include "Engine/Engine.h"
#include "Engine/Interface/Button.h"
#include "GroupController.h"

// Lets what it stands in be there, or be pressed, only in some states of the player in his squad: so only a leader
// starts a battle. Whose leader isn't heard, or plays alone, may do what a leader may.
class ActivateByGroup : public Component {
public:
    enum class DeactivateType { DISABLE_BUTTON, SET_ACTIVE };

    void Refresh() {
        const bool isAlone = GroupController::GetMyState() == GroupMember::State::SOLO;
        Activate(isAlone ? playerNoGroup : GroupController::IsLed() ? playerGroupMember : playerGroupLeader);
    }
    void Activate(bool state) {
        if (deactivateType == DeactivateType::SET_ACTIVE) return Object()->SetActive(state);
        for (const Ref<Button>& button : Object()->GetAllBelow<Button>())
            button->SetState(state ? ButtonState::Normal : ButtonState::Disabled);
    }

private:
    DeactivateType deactivateType = DeactivateType::DISABLE_BUTTON;
    bool playerNoGroup = true, playerGroupMember = true, playerGroupLeader = true;  // in which it is

    void OnCreated() override {
        GroupController::onGroupUpdated.Add({this, &ActivateByGroup::Refresh});
        Refresh();
    }

    DESCRIBE(ActivateByGroup, (Component), (), (deactivateType, playerNoGroup, playerGroupMember, playerGroupLeader))
};
DESCRIBE_ENUM(ActivateByGroup::DeactivateType, (DISABLE_BUTTON, SET_ACTIVE))
