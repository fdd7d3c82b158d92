#pragma once
#include "Engine/Interface/Interface.h"

class ButtonItemControl;

// Where the player has put a control of a battle, and how large he wants it.
struct ButtonItem {
    struct Place {
        float x = 0, y = 0, z = 0;
        DESCRIBE(Place, (), (x, y, z))
    };
    std::string nameButton;
    Place positionButton;
    float scaleButton = 1;

    static std::vector<ButtonItem> Stored();  // none while he has changed nothing

    DESCRIBE(ButtonItem, (), (nameButton, positionButton, scaleButton))
};

// The arranging of the battle's controls. What is saved holds at once, also on the screen of a battle that runs.
class ButtonsPositionController : public Component {
public:
    void SaveButtons();
    void ResetPosition();
    void Leave();  // asks before what he has changed is lost

    const std::vector<Ref<Widget>>& Fixed() const { return _fixed; }

private:
    std::vector<Ref<SceneObject>> allAnchors;  // what the controls stand in
    // What a battle has in places of its own, and the buttons of this page: a control there would hide it, or be
    // hidden.
    std::vector<Ref<Widget>> _fixed;
    std::vector<Vector3> _saved;

    void OnFirstRun() override { _saved = Arranged(); }
    std::vector<Ref<ButtonItemControl>> Controls() const;
    std::vector<Vector3> Arranged() const;  // where each of them is, and how large

    DESCRIBE(ButtonsPositionController, (Component), (SaveButtons, ResetPosition, Leave), (allAnchors, _fixed))
};
