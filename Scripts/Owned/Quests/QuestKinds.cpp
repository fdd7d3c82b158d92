/*
 * Holds the rules by which quests accept a report and word their titles. A report reaches
 * AddProgress as a number and a list of data; the quest turns it down or passes steps on to
 * Advance in SoftTask, which caps the progress and announces a finished quest. Data are read
 * through At, so a short list gives empty values instead of a read past its end. Quests about what
 * the player has now, like carried weapons, advance by the difference from the progress they hold.
 */
#include "QuestKinds.h"

#include <algorithm>

#include "Engine/Data/GameData.h"
#include "Engine/Data/Localization.h"
#include "Engine/Text/Text.h"
#include "GameMode.h"
#include "MenuEvents.h"
#include "MenuType.h"
#include "Reachability.h"
#include "UserArmors.h"
#include "UserMaps.h"
#include "Utils.h"
#include "WeaponData.h"

namespace SoftTasks {
    // Whoever reports may leave out what he doesn't know.
    static Value At(const SoftTask::Data& data, size_t index) { return index < data.size() ? data[index] : Value(); }

    static std::string WithNumber(const std::string& text, int number) {
        return Text::Replace(text, "$$", std::to_string(number));
    }
    static std::string About(const std::string& text, const char* where) {
        return text + " (" + Localization::Text(where) + ")";
    }
    static constexpr const char *onTheIsland = "1038", *online = "0003";

    // That an item is for: some tables say only at which one it can be bought.
    static int LevelFor(const std::string& item) {
        // The text is tested and not the number, so that a Level of 0 still counts as given.
        return GameData::Whole(item, GameData::Text(item, "Level").empty() ? "LevelToOpen" : "Level");
    }

    // --- Matches

    std::string BattleRoyaleSoftTask::GetLocalizedTitle() const {
        // These two take SoftTask's wording, which for GetBattleChest adds the number and the
        // online suffix in place of the island's.
        const bool isOfAllModes = type == Type::CompleteEveryMode || type == Type::GetBattleChest;
        return isOfAllModes ? SoftTask::GetLocalizedTitle() : About(Localization::Text(localization), onTheIsland);
    }

    void GetPlaceInMode::AddProgress(int mode, const Data& data) {
        const Value place = At(data, 0);
        // A smaller place is better: with PlaceForWin 3, places 1 to 3 count and 4 doesn't.
        // Without the test for None, a missing place could read as 0 and count as well.
        if ((Mode == 0 || mode == Mode) && !place.IsNone() && place.As<int>() <= PlaceForWin) Advance();
    }
    std::string GetPlaceInMode::GetLocalizedTitle() const {
        return WithNumber(BattleRoyaleSoftTask::GetLocalizedTitle(), PlaceForWin);
    }

    void WinInMode::AddProgress(int mode, const Data&) {
        if (mode == desiredMode) Advance();
    }

    const std::vector<int> CompleteEveryMode::neededModes{int(GameMode::HamsterInvasion), int(GameMode::BotDeathMatch),
        int(GameMode::Arena), int(GameMode::TeamBattle), int(GameMode::CapturePoint), int(GameMode::BattleRoyale)};
    CompleteEveryMode::CompleteEveryMode(const std::string& title) : BattleRoyaleSoftTask(Type::CompleteEveryMode) {
        localization = title;
        progressWin = int(neededModes.size());
    }
    void CompleteEveryMode::AddProgress(int mode, const Data&) {
        progressWin = int(neededModes.size());  // it may have been stored when there were others
        // The modes already won are stored with the quest, so winning one again after a restart
        // doesn't count twice.
        if (!std::ranges::count(neededModes, mode) || std::ranges::count(winnedModes, mode)) return;
        winnedModes.push_back(mode);
        Advance();
    }

    void WinArenaWaves::AddProgress(int waves, const Data&) {
        // However many waves are above the goal, it is one step: 12 waves for a goal of 10 count
        // once.
        if (waves >= desiredWave) Advance();
    }
    std::string WinArenaWaves::GetLocalizedTitle() const {
        return WithNumber(Localization::Text(localization), desiredWave);
    }

    // That the player has built and can be played; none else.
    static const UserMaps::Map* OwnMap() {
        const UserMaps::Map* const map = UserMaps::GetMapData(1);
        return map && map->IsFinished() ? map : nullptr;
    }
    void WinOnMap::AddProgress(int wins, const Data& data) {
        if (At(data, 0).Text() != mapName) return;
        // The quest can be there before the player has finished a map, so OwnMap is tested before
        // its name is read.
        if (onMyMap && (!OwnMap() || OwnMap()->mapName != At(data, 1).Text())) return;
        Advance(wins);
    }
    SoftTask::Pad WinOnMap::GetPadType() const {
        // Without a finished map of his own there is nothing to battle on, so the pad leads to the
        // editor first.
        if (onMyMap) return OwnMap() ? Pad::MyMapBattle : Pad::MapEditor;
        return mapName == "Builder" ? Pad::CustomMapsBattle : Pad::OnlineBattle;
    }
    std::string WinOnMap::GetLocalizedTitle() const {
        // Only this text gets the map's name put after it, with a space between.
        const bool namesTheMap = localization == "0537";
        const std::string map = namesTheMap ? " " + Localization::Text(GameData::Text(mapName, "LocalizationKey")) : "";
        return About(WithNumber(Localization::Text(localization), progressWin) + map, online);
    }

    // --- Things

    GetSpecificItem::ItemType GetSpecificItem::GetArmorItemType(std::string_view key) {
        using enum ItemType;
        // The first slot found anywhere in the key decides, and case matters: "Body_Simple" gives
        // ARMOR_BODY. A key with none of the four gives NONE.
        for (const auto& [slot, type] :
            {std::pair{"Head", ARMOR_HEAD}, {"Body", ARMOR_BODY}, {"Arms", ARMOR_ARMS}, {"Legs", ARMOR_LEGS}})
            if (key.find(slot) != key.npos) return type;
        return NONE;
    }
    void GetSpecificItem::AddProgress(int, const Data& data) {
        const std::string key = At(data, 0).Text();
        const ItemType reported = At(data, 1).As<ItemType>();
        // The types must be equal: a quest for ARMOR isn't moved by a report of ARMOR_BODY. Only
        // ALL takes whatever comes.
        if (itemType != ItemType::ALL && itemType != reported) return;
        if (LevelFor(key) < desiredLvl) return;
        if (fromChest && !At(data, 2).As<bool>()) return;
        // Rank 1 is what counts as legendary, here and in GetFullArmorSet.
        if (legendary && GameData::Whole(key, "Rank") != 1) return;
        Advance();
    }
    SoftTask::Pad GetSpecificItem::GetPadType() const {
        // The chest goes first: a quest for something of the island that must come out of a chest
        // leads to the chest, not to the island's shop.
        if (fromChest) return Pad::Chest;
        return IsOfTheIsland() ? Pad::BattleRoyaleShop : Pad::Shop;
    }
    std::string GetSpecificItem::GetLocalizedTitle() const {
        const std::string text = Localization::Text(localization);
        if (IsOfTheIsland()) return About(text, onTheIsland);
        // The text for body armor has its level filled in by Format, the others by "$$".
        return WithNumber(itemType == ItemType::ARMOR_BODY ? Text::Format(text, desiredLvl) : text, desiredLvl);
    }

    void BuyGun::AddProgress(int level, const Data&) {
        if (level >= desiredLvl) Advance();
    }
    std::string BuyGun::GetLocalizedTitle() const { return WithNumber(Localization::Text(localization), desiredLvl); }

    void GetFullArmorSet::AddProgress(int, const Data& data) {
        const std::string key = At(data, 0).Text(), set = GameData::Text(key, "SetName");
        // Level and rank are asked of the reported piece alone; the others of its set need only be
        // owned.
        if (LevelFor(key) < desiredLvl || (needLegendary && GameData::Whole(key, "Rank") != 1)) return;
        const auto isAnother = [&](const std::string& piece) {
            return piece != key && GameData::Text(piece, "SetName") == set && UserArmors::Has(piece);
        };
        // The reported piece is the 1, whether UserArmors has it yet or not, and isAnother skips
        // it so that it isn't counted twice. With three others of the set that makes 4 and a step;
        // with two it makes 3 and nothing happens.
        if (1 + std::ranges::count_if(GameData::Items(GameData::SchemaOf(key)), isAnother) >= 4) Advance();
    }
    std::string GetFullArmorSet::GetLocalizedTitle() const {
        return WithNumber(Localization::Text(localization), desiredLvl);
    }

    static int OwnWeaponsCarried() {
        const auto isThere = [](const std::string& weapon) { return weapon != WeaponData::None; };
        return int(std::ranges::count_if(WeaponData::Instance().currentWeapons, isThere));
    }
    ChangeWeaponsInAllSlots::ChangeWeaponsInAllSlots(const std::string& title) : SoftTask(Type::GetAllWeaponsTypes) {
        localization = title;
        progressWin = WeaponData::SLOTS_COUNT;
        // What he carries already counts from the start, and later reports add only the
        // difference.
        progressCurrent = OwnWeaponsCarried();
    }
    // At a progress of 2, three weapons carried add 1, and a single one takes 1 away.
    void ChangeWeaponsInAllSlots::AddProgress(int, const Data&) { Advance(OwnWeaponsCarried() - progressCurrent); }

    // --- Levels

    void ReachLevel::AddProgress(int level, const Data&) {
        if (level >= desiredLvl) Advance();
    }
    std::string ReachLevel::GetLocalizedTitle() const {
        return WithNumber(Localization::Text(localization), desiredLvl);
    }

    void UpgradeGun::AddProgress(int level, const Data&) {
        if (level >= desiredLvl) Advance();
    }
    std::string UpgradeGun::GetLocalizedTitle() const {
        const bool countsOnly = localization == "0999";
        // In text "0999" the sign "$$" stands for the count, elsewhere for the level.
        const std::string text = WithNumber(Localization::Text(localization), countsOnly ? progressWin : desiredLvl);
        // "$$" has to be gone before "$" is replaced. For level 7 and a count of 2, "$ to $$"
        // becomes "2 to 7"; the other way round it would be "2 to 22".
        return Text::Replace(text, "$", std::to_string(progressWin));
    }

    UpgradeArmor::UpgradeArmor(int level) : SoftTask(Type::UpgradeArmor), desiredLvl(level) {
        // This can be above progressWin until the first Advance caps it.
        if (level > 0) progressCurrent = UserArmors::Instance().CountUserArmorOfLevelUpgrade(level);
    }
    void UpgradeArmor::AddProgress(int, const Data&) {
        if (desiredLvl <= 0) return Advance();
        // Brings the progress to the number of pieces: at 2 with 5 pieces it adds 3, and Advance
        // then caps the sum at progressWin.
        Advance(UserArmors::Instance().CountUserArmorOfLevelUpgrade(desiredLvl) - progressCurrent);
    }
    std::string UpgradeArmor::GetLocalizedTitle() const {
        const std::string text = WithNumber(Localization::Text(localization), desiredLvl);
        return Text::Format(Text::Replace(text, "$", std::to_string(progressWin)), progressWin);
    }

    void UpgradeSpecificArmor::AddProgress(int addValue, const Data& data) {
        const auto isAsked = [this](const Value& level) { return level.As<int>() == ArmorLevel; };
        // The armor's level may stand anywhere in the data. A report without it changes nothing.
        if (std::ranges::any_of(data, isAsked)) UpgradeArmor::AddProgress(addValue, data);
    }
    std::string UpgradeSpecificArmor::GetLocalizedTitle() const {
        const bool namesLevel = localization == "1255", namesCount = localization == "1274";
        if (!namesLevel && !namesCount) return UpgradeArmor::GetLocalizedTitle();
        // Both texts take the armor's level first; "1255" then names the level to reach, "1274"
        // the count.
        return Text::Format(Localization::Text(localization), ArmorLevel, namesLevel ? desiredLvl : progressWin);
    }

    void UpgradeBattleRoyalePrint::AddProgress(int level, const Data&) {
        // An empty list makes NeededLevel 0, and then any level from 0 up counts.
        if (level >= NeededLevel()) Advance();
    }
    std::string UpgradeBattleRoyalePrint::GetLocalizedTitle() const {
        return WithNumber(BattleRoyaleSoftTask::GetLocalizedTitle(), NeededLevel());
    }

    // --- Others

    void GoToWeb::AddProgress(int addValue, const Data& data) {
        if (At(data, 0).Text() != url) return;
        // The step counts as soon as the address is asked for; whether the page opens isn't looked
        // at.
        SoftTask::AddProgress(addValue, data);
        Utils::OpenURL(url);
    }

    MarathonTask::MarathonTask(PrizeType prize, int count) : SoftTask(Type::MarathonTask) {
        progressWin = 1;
        prizeType = prize;
        rewardCount = count;
    }

    DailyBlock::DailyBlock(PrizeType prize, std::string item, int count) : SoftTask(Type::DailyBlock) {
        level = 1;
        progressWin = 3;
        localization = "1012";
        prizeType = prize;
        prizeId = std::move(item);
        rewardCount = count;
    }
    // Once, and only when it can be given: without a network the next report brings it.
    void DailyBlock::AddProgress(int addValue, const Data& data) {
        SoftTask::AddProgress(addValue, data);
        // The progress stays capped at 3, so a fourth report can still bring a prize that the
        // third couldn't. Once GetReward has cleared activated, later reports end here.
        if (!IsReady() || !activated || !Reachability::IsThere()) return;
        // The prize window is held back here, as the delayed call below opens it.
        GetReward(false);
        onCompleted();
        // The prize is copied into the call, which so doesn't need the quest to be still there
        // when it runs.
        Utils::DelayedCall(3, [prize = prizeType, count = rewardCount, item = prizeId] {
            MenuEvents::OpenMenuEvent(MenuType::GetPrize, {prize, count, item});
        });
    }
}
