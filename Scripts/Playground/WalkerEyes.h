#pragma once
#include "HeldWeapon.h"
#include "Walker.h"

// Sees for a walker: through his eyes, or over his shoulder, where no wall comes between. V changes it.
class WalkerEyes : public Component {
public:
    bool firstPerson = true;
    void Switch();

private:
    Ref<Walker> _walker;
    Ref<SceneObject> _figure, _arms;        // seen from outside, and from inside
    std::vector<Ref<SceneObject>> _turned;  // joints of the figure that look where he looks
    float _distance = 0;                    // walked, for the bobbing
    float _dip = 0, _fall = 0;              // of a landing, in meters; speed of the fall before it

    void OnFirstRun() override;
    void OnFrame() override;
    void OnAfterUpdates() override;
    void Show();
    void Feel();
    Vector3 OverShoulder(const Vector3& eyes) const;

    DESCRIBE(WalkerEyes, (Component), (firstPerson, Switch), (_walker, _figure, _arms))
};
