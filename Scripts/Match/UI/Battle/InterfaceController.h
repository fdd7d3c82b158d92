#pragma once
#include "Engine/Engine.h"
#include "Engine/Interface/Interface.h"

// The screen of a battle. It decides nothing: the character, the weapons and the
// match tell it what is there at which moment. What shows a value, such as health or
// rounds, is a component of its own in the same panel and looks at that value itself.
class InterfaceController : public Component {
public:
    static inline Ref<InterfaceController> instance;  // of the current battle; none elsewhere

    void ActivatePanelPlayer(bool state) const { Switch(PlayerPanel, state); }
    void ActivateMinimap(bool state) const { Switch(minimap, state); }
    void ActivateInventory(bool activate) {
        ActivateWeapons(activate);
        Switch(_hPBarBack, activate);
    }
    void ActivateWeapons(bool state);  // what only those with free hands need
    void ActivateAllRightButtons(bool state);
    void activeScopeButton(bool state) const { Switch(scopeButton, state); }

    // What is read or touched now: whoever shows something else leaves it free.
    std::vector<Ref<Widget>> Parts() const;
    void SniperRifleLoading(float progress) const;  // a ring round the crosshair; 0: none
    // Away from this view of the player; 0: from the current one.
    void ChangeCamera(int mode) const;
    void Announce(const std::string& text, const std::string& icon) const;  // large, for a moment

private:
    Ref<SceneObject> PlayerPanel;  // what only the living need: crosshair, rounds, controls
    Ref<SceneObject> minimap, scopeButton, _reloadButton, startMessage, _slots, _rightHand, _hPBarBack, _anchorTopRight;
    Ref<Label> _startText;
    Ref<Sprite> _startIcon;
    Ref<FilledSprite> sniperRifleLoading;
    bool _hasFreeHands = true, _hasButtons = true;
    bool _isCovered = false;  // on a phone a window at the side covers what the right thumb works

    void OnCreated() override;
    void OnFirstRun() override { ShowWeaponButtons(); }
    void OnFrame() override;
    void MakeRoomForScene(bool isShown);
    void OnDeath();
    void End();
    void ShowForHands(bool free, bool armed);
    void LookOn(int place, int delay);
    void EndGesture();
    void ShowWeaponButtons() const;  // that the weapon in his hand has a use for
    void ShowStartMessage();         // what the mode asks for
    void ShowPlayerPanel() {
        ActivatePanelPlayer(true);
        ActivateMinimap(true);
        ActivateInventory(true);
    }
    void HidePlayerPanel() {
        ActivatePanelPlayer(false);
        ActivateMinimap(false);
        ActivateInventory(false);
    }
    static void Switch(const Ref<SceneObject>& part, bool state) {
        if (part) part->SetActive(state);
    }

    DESCRIBE(InterfaceController, (Component),
        (ActivatePanelPlayer, ActivateMinimap, ActivateInventory, ActivateAllRightButtons, activeScopeButton,
            SniperRifleLoading, ChangeCamera),
        (PlayerPanel, minimap, scopeButton, _reloadButton, startMessage, _slots, _rightHand, _hPBarBack,
            _anchorTopRight, _startText, _startIcon, sniperRifleLoading))
};
