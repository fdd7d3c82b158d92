/*
 * Makes the description of a player that his squad is told, and turns what other games tell into
 * one that can be shown. Me gathers the player's own state, while Read parses a received text and
 * passes it through Believable, which sets the id and name from the message's sender and bounds or
 * replaces the values it checks. The last methods derive from the mode whether and where he can be
 * followed.
 */
#include "GroupMember.h"

#include "ChatController.h"
#include "ChatText.h"
#include "Engine/Data/GameData.h"
#include "Engine/Data/Json.h"
#include "Engine/Data/Localization.h"
#include "Extenders.h"
#include "GameSettings.h"
#include "HeldWeapon.h"
#include "ModeController.h"
#include "ModeRules.h"
#include "TextureTexts.h"
#include "UserData.h"

// Who walks through what he builds is on no way into a battle either.
static int ModeNow() {
    const bool builds = !ModeController::IsInBattle && Scenes::Active().Name() == "Builder";
    return builds ? int(GameMode::BuilderMode) : ModeController::ModeGame();
}

GroupMember GroupMember::Me(State state, int rating) {
    const PlayerLook look = PlayerLook::Own();
    return {.userId = GlobalChat::ChatController::MyChatId(),
        .nickName = StringExtender::CleanBBCode(UserData::Name),
        .skin = look.skin,
        .armorSet = look.armor,
        .weapon = ModeController::IsInBattle ? "" : HeldWeapon::Own(),
        .state = state,
        .rating = rating,
        .level = UserData::Level,
        .suitId = look.suit,
        .mode = ModeNow(),
        .version = GameSettings::Version().Print()};
}

std::optional<GroupMember> GroupMember::Read(
    const std::string& json, const std::string& sender, const std::string& name) {
    GroupMember told;
    if (!Json::Read(json, told)) return {};
    return told.Believable(sender, name);
}

GroupMember GroupMember::Believable(const std::string& id, const std::string& name) const {
    constexpr size_t longestName = 16;
    GroupMember member = *this;
    member.userId = id;
    // Markup is removed before the cut, so it doesn't use up the 16 places. A name of which
    // nothing is left becomes "…", so that there is something to show.
    member.nickName = Text::Cut(ChatText::Tidy(StringExtender::CleanBBCode(name)), 0, longestName);
    if (member.nickName.empty()) member.nickName = "…";
    if (skin.size() > TextureTexts::LongestSkin) member.skin = PlayerLook().skin;
    if (GameData::SchemaOf(weapon) != "PlayerGuns") member.weapon = "rifle";
    for (const ArmorSlot slot : ArmorSet::Slots)
        if (armorSet.GetKeyInSlot(slot).empty()) member.armorSet.InSlot(slot) = ArmorSet::None;
    member.version = DAL::GameVersion::Read(version).Print();
    // A told level of 250 becomes 100, and a rating of -5 becomes 0.
    member.level = std::clamp(level, 1, 100);
    member.rating = std::clamp(rating, 0, 10000);
    return member;
}

// Between battles he doesn't count as playing alone, so GroupController::IsLed still holds his
// squad together then.
bool GroupMember::PlaysAlone() const { return mode != int(GameMode::None) && !ModeRules::Of(mode).isOnline; }
bool GroupMember::MayBeFollowed() const { return ModeRules::Of(mode).isOnline; }
std::string GroupMember::Where() const {
    if (mode == int(GameMode::None)) return "";
    const char* const title = ModeRules::Of(mode).title;
    // Modes that gather all, or have no title of their own, share the general word for a battle.
    return Localization::Text(ModeRules::Of(mode).gathersAll || !*title ? "friends.battle" : title);
}
