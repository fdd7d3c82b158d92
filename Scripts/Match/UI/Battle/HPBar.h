#pragma once
#include "Engine/Engine.h"
#include "Engine/Interface/Interface.h"

// The health and the armor of this machine's player, in points. A point of armor is as long as one of health, so its
// bar grows with each piece. Without armor there is none; little health warns.
class HPBar : public Component {
public:
    static inline Ref<HPBar> instance;
    static void UpdateHPBar() {
        if (instance) instance->Show();
    }

private:
    Ref<ProgressBar> mySprite, armorSprite;
    Ref<SceneObject> _armorRow, lowHP;
    Ref<Widget> _healthRow;  // its color is that of the bar and the icon
    Ref<Label> hpLabel, armorLabel, _mostHealth, _mostArmor;

    void OnCreated() override;
    void OnFirstRun() override { Show(); }
    void Show();

    DESCRIBE(HPBar, (Component), (UpdateHPBar),
        (mySprite, armorSprite, _armorRow, lowHP, _healthRow, hpLabel, armorLabel, _mostHealth, _mostArmor))
};
