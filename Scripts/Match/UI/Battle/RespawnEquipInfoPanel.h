#pragma once
#include "ArmorSet.h"
#include "Engine/Engine.h"
#include "Engine/Interface/Label.h"
#include "Engine/Interface/Sprite.h"
#include "Engine/Interface/TextureWidget.h"

class BotController;
class PlayerManager_2;

// Tells the dead player who did it, with what, and how well armored that one is. It goes when the player comes back.
class RespawnEquipInfoPanel : public Component {
    Ref<SceneObject> _panel;
    Ref<Label> _nickName, _textGunLabel, _textArmorLabel;
    Ref<TextureWidget> _bigGunTextures;
    std::vector<Ref<TextureWidget>> _armorTextures;  // head, body, arms, legs
    Ref<SceneObject> ArmorBlock;
    std::vector<Ref<Sprite>> _perkIcons;  // as many as he may have

    void OnCreated() override;
    void SetUpKillerEquip(Ref<SceneObject> killer);  // none: nobody did it
    void SetUpBot(const BotController& bot);
    bool SetUpPlayer(const PlayerManager_2& player);  // whether the match knows him
    void ShowWeapon(const std::string& weapon, int power);
    void ShowArmor(const ArmorSet& set, int points);
    void ShowPerks(const std::vector<std::string>& icons) const;
    void Hide() { _panel->SetActive(false); }

    DESCRIBE(RespawnEquipInfoPanel, (Component), (),
        (_panel, _nickName, _textGunLabel, _textArmorLabel, _bigGunTextures, _armorTextures, ArmorBlock, _perkIcons))
};
