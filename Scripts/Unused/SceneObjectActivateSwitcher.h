#pragma once
#include "Engine/Engine.h"

// Two objects of which one is seen, such as "on" and "off". When one of them is missing it gives up.
class SceneObjectActivateSwitcher : public Component {
public:
    Ref<SceneObject> activState, disActivState;

    bool Activ() const { return _activ; }
    void SetActiv(bool activ) {
        _activ = activ;
        SwitchGO();
    }

private:
    bool _activ = true;

    void SwitchGO() {
        if (!activState || !disActivState) return SetEnabled(false);
        activState->SetActive(_activ);
        disActivState->SetActive(!_activ);
    }

    DESCRIBE(SceneObjectActivateSwitcher, (Component), (activState, disActivState, Activ), (_activ))
};
