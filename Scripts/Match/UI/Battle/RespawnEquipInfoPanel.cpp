/*
 * Fills the panel about the killer when the view begins to follow him, and hides it when the match
 * is completed or on a replay. Bots and players take separate ways to the same ShowWeapon,
 * ShowArmor and ShowPerks: a bot's values are worked out here, a player's are taken from what he
 * has told the others, if he has.
 */
#include "RespawnEquipInfoPanel.h"

#include "ArmorOnPlayer.h"
#include "ArmorPerk.h"
#include "BattleController.h"
#include "BotController.h"
#include "Engine/Data/Localization.h"
#include "Events.h"
#include "FollowKiller.h"
#include "GameDataValues.h"
#include "GunPerk.h"
#include "PlayerManager_2.h"
#include "PrizeManager.h"
#include "PrizeType.h"
#include "PropManager.h"
#include "UserWeaponExt.h"

void RespawnEquipInfoPanel::OnCreated() {
    FollowKiller::onBegin.Add({this, &RespawnEquipInfoPanel::SetUpKillerEquip});
    Events::OnMatchCompleted.Add({this, &RespawnEquipInfoPanel::Hide});
    Events::onReplay.Add({this, &RespawnEquipInfoPanel::Hide});
}

void RespawnEquipInfoPanel::SetUpKillerEquip(Ref<SceneObject> killer) {
    const Ref<BotController> bot = killer ? killer->Get<BotController>() : nullptr;
    const Ref<PlayerManager_2> player = killer ? killer->Get<PlayerManager_2>() : nullptr;
    if (bot) SetUpBot(*bot);
    // SetUpPlayer is asked only when there is no bot. Without a killer, or with a player it can't
    // describe, the panel is hidden.
    _panel->SetActive(bot || (player && SetUpPlayer(*player)));
}

// Without upgrades, which bots have none of.
static int PowerOf(const std::string& weapon) { return UserWeaponExt::GetDamagePerSecondForShop(weapon, 0); }
static int PointsOf(const ArmorSet& set) {
    int points = 0;
    // Each piece is made whole before it is added, so two of 1.5 would not give 3.
    for (const ArmorSlot slot : ArmorSet::Slots)
        points += ToWhole(GameDataValues::GameDataGetProperty(set.GetKeyInSlot(slot), "AP", 0));
    return points;
}

// A picture of each piece, and how much they take off together.
void RespawnEquipInfoPanel::ShowArmor(const ArmorSet& set, int points) {
    for (const ArmorSlot slot : ArmorSet::Slots) {
        const std::string piece = set.GetKeyInSlot(slot);
        // The slot's number is the index, so the pictures have to be listed in the order of the
        // slots, with one for each.
        const Ref<TextureWidget>& picture = _armorTextures[size_t(slot)];
        picture->Object()->SetActive(!piece.empty());
        if (!piece.empty()) picture->SetTexture(PrizeManager::GetTexture(PrizeType::ARMOR, piece));
    }
    // The block depends on the points, not on the pieces: armor that adds up to 0 hides it.
    ArmorBlock->SetActive(points > 0);
    _textArmorLabel->SetText(Localization::Text("0587") + " " + std::to_string(points));
}

// What the killer's weapon and armor can do besides.
static std::vector<std::string> PerksOf(const std::string& weapon, const ArmorSet& set) {
    std::vector<std::string> icons{GunPerk::GetByGunName(weapon).Icon()};
    for (const Perk::Type perk : set.GetActivePerks()) icons.push_back(ArmorPerk::Get(perk).Icon());
    // Empty names go before the icons are handed out, so the others move up and leave no gap.
    std::erase(icons, "");
    return icons;
}
void RespawnEquipInfoPanel::ShowPerks(const std::vector<std::string>& icons) const {
    // Sprites beyond the list are switched off, or those of an earlier killer would stay. Icons
    // beyond the sprites are dropped.
    for (size_t i = 0; i < _perkIcons.size(); i++) {
        _perkIcons[i]->Object()->SetActive(i < icons.size());
        if (i < icons.size()) _perkIcons[i]->SetPicture("icon " + icons[i]);
    }
}

void RespawnEquipInfoPanel::SetUpBot(const BotController& bot) {
    constexpr int vip = 8, share = 5;  // bots pass for players: so many of a hundred have a level
    const ArmorSet armor = bot.Armor();
    // Drawn anew at each death, so the same bot may have a level one time and none the next.
    PropManager::SetVipNickname(_nickName, bot.VirtualPlayer->Nickname, Random::Between(0, 100) < share ? vip : 0);
    ShowWeapon(bot.weapon, PowerOf(bot.weapon));
    ShowArmor(armor, PointsOf(armor));
    ShowPerks({});  // bots use none
    // Has to come after ShowWeapon, which sets the same picture; the power written there stays.
    if (bot.Bites()) _bigGunTextures->SetTexture(Texture::Load("bite"));
}
bool RespawnEquipInfoPanel::SetUpPlayer(const PlayerManager_2& player) {
    const Ref<BaseMatchController> match = BattleController::GetController();
    const auto record = match ? match->Find(std::to_string(player.Owner()->ActorNumber())) : nullptr;
    // Checked before anything is written, so a refusal leaves the labels as they were and the
    // caller hides the panel.
    if (!record || !player.currWeapon) return false;
    const std::string& weapon = player.currWeapon->Object()->Name();
    const ArmorSet& armor = player.Object()->Get<ArmorOnPlayer>()->CurSet();
    const RelayProperties& told = player.Owner()->Properties();
    PropManager::SetVipNickname(_nickName, record->Nickname, record->Vip);
    // What the player has told wins over the local sum, which knows nothing of his upgrades: told
    // 120, he is shown with 120 even if the sum says 100.
    ShowWeapon(weapon, told.Get<int>("Power").value_or(PowerOf(weapon)));
    ShowArmor(armor, told.Get<int>("MostArmor").value_or(PointsOf(armor)));
    ShowPerks(PerksOf(weapon, armor));
    return true;
}

void RespawnEquipInfoPanel::ShowWeapon(const std::string& weapon, int power) {
    _bigGunTextures->SetTexture(PrizeManager::GetTexture(PrizeType::GUN, weapon));
    _textGunLabel->SetText(Localization::Text("Power") + " " + std::to_string(power));
}
