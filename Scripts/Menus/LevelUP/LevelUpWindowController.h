#pragma once
#include "Engine/Engine.h"
#include "Engine/Interface/Button.h"
#include "Engine/Interface/Label.h"
#include "OpenedGoods.h"

// The window of new levels. It gives the reward of each when it opens; the
// balances count it in when it closes. Below it stands what they have opened.
class LevelUpWindowController : public Component {
public:
    HandlerList<> OnClosed;  // one of its buttons was pressed, or he goes to the shop

    void ShowLevelInfo(int lastPaid, int level);  // of all levels after the last one that was paid
    void ShowClosingAnimation();

private:
    Ref<Label> _levelText, _coinsPlusText, _energyPlusText;
    Ref<SceneObject> _coinsBlock, _energyBlock;
    std::vector<Ref<Button>> _closeWindowsButtons;
    Ref<OpenedGoods> _opened;
    const Sound *_showSound = nullptr, *_hideSound = nullptr;
    int _appendCoinsCount = 0, _appendEnergyCount = 0;  // what was given

    void OnCreated() override;
    void SetLevelBonusToPlayer(int coins, int energy);

    DESCRIBE(LevelUpWindowController, (Component), (ShowLevelInfo),
        (_levelText, _coinsPlusText, _energyPlusText, _coinsBlock, _energyBlock, _closeWindowsButtons, _opened,
            _showSound, _hideSound))
};
