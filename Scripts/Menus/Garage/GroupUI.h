#pragma once
#include "Engine/Engine.h"
#include "GroupMemberUI.h"

// The stage of the squad in the garage: the player's own figure in the middle, the others beside him in what they wear,
// and their names below.
// The eye steps back until all of them stand where this widget is. Who is alone is seen from where the room looks best,
// as long as the menus leave him free there.
class GroupUI : public Component {
public:
    void UpdateView();

private:
    // Where one of them stands. The player's own figure dresses itself.
    struct PlayerBlock {
        Ref<SceneObject> heroDummy;
        Ref<GroupMemberUI> memberUi;
        std::string userId, nickname;
    };

    std::vector<Ref<SceneObject>> _places, _rows;  // his own first
    std::vector<PlayerBlock> _playerBlocks;
    Ref<Camera> _eye;
    Ref<Widget> _alone;  // where he stands when nobody is with him, on screens that would hide him otherwise
    double _opened = 0;  // when the garage was

    void OnCreated() override { _opened = Time::Now(); }
    void OnFirstRun() override;
    void OnAfterUpdates() override;
    void GoToGarage();
    void Show(PlayerBlock& block, const GroupMember& member);
    void OnMemberClick(size_t place);
    Vector3 PlaceOfEye() const;
    Vector3 PlaceToSee(const Widget& room, float low, float high) const;

    DESCRIBE(GroupUI, (Component), (UpdateView), (_places, _rows, _alone))
};
