#include "GroupMember.h"

#include "ChatController.h"
#include "ChatText.h"
#include "Engine/Data/GameData.h"
#include "Engine/Data/Json.h"
#include "Extenders.h"
#include "HeldWeapon.h"
#include "ModeController.h"
#include "RatingController.h"
#include "TextureTexts.h"
#include "UserData.h"

GroupMember GroupMember::Me(State state) {
    const PlayerLook look = PlayerLook::Own();
    return {.userId = GlobalChat::ChatController::MyChatId(),
        .nickName = StringExtender::CleanBBCode(UserData::Name),
        .skin = look.skin,
        .armorSet = look.armor,
        .weapon = ModeController::IsInBattle ? "" : HeldWeapon::Own(),
        .state = state,
        .rating = RatingController::Instance().PlayerRating(),
        .level = UserData::Level,
        .suitId = look.suit,
        .isInBattle = ModeController::IsInBattle};
}

std::optional<GroupMember> GroupMember::Read(const std::string& json, const std::string& sender, const std::string& name) {
    GroupMember told;
    if (!Json::Read(json, told)) return {};
    return told.Believable(sender, name);
}

GroupMember GroupMember::Believable(const std::string& id, const std::string& name) const {
    constexpr size_t longestName = 16;
    GroupMember member = *this;
    member.userId = id;
    member.nickName = Text::Cut(ChatText::Tidy(StringExtender::CleanBBCode(name)), 0, longestName);
    if (member.nickName.empty()) member.nickName = "…";
    if (skin.size() > TextureTexts::LongestSkin) member.skin = PlayerLook().skin;
    if (GameData::SchemaOf(weapon) != "PlayerGuns") member.weapon = "rifle";
    member.level = std::clamp(level, 1, 100);
    member.rating = std::clamp(rating, 0, 10000);
    return member;
}
