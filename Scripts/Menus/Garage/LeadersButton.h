#pragma once
#include "Engine/Data/Localization.h"
#include "Engine/Engine.h"
#include "Engine/Interface/Label.h"
#include "GroupController.h"
#include "GroupFollower.h"
#include "Messages.h"

// Stands in the garage in place of the way into battle while somebody else leads. When he plays online it leads to him,
// and whoever comes too late reads so.
class LeadersButton : public Component {
public:
    void Press() {
        if (GroupController::Leader().MayBeFollowed()) GroupFollower::GoToLeader();
        else Messages::Show(Localization::Text("1184"), 3);
    }

private:
    Ref<Label> _text;
    bool _isFree = false;  // the player: his leader plays alone

    void OnCreated() override {
        GroupController::onGroupUpdated.Add({this, &LeadersButton::Refresh});
        Localization::onChanged.Add({this, &LeadersButton::Refresh});
        Refresh();
    }
    void Refresh() {
        const GroupMember leader = GroupController::Leader();
        const bool isFree = GroupController::HasLeader() && leader.PlaysAlone();
        if (!std::exchange(_isFree, isFree) && isFree)
            Messages::Show(Localization::Text("squad.alone", leader.nickName), 6);
        _text->SetText(Localization::Text(leader.MayBeFollowed() ? "squad.leadsMap" : "squad.leads"));
    }

    DESCRIBE(LeadersButton, (Component), (Press), (_text))
};
