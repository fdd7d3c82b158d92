/*
 * Gives quests their common ground: counting steps, handing over the prize, wording the title and
 * naming fields in JSON. Reports come in through AddProgress, which a quest may replace, and go on
 * to Advance, which caps the progress and announces a finished quest. The pad and the form of the
 * title hang on the type, through the table in KindOf.
 */
#include "SoftTask.h"

#include <algorithm>
#include <array>

#include "CurrencyType.h"
#include "Engine/Data/Localization.h"
#include "Engine/Text/Text.h"
#include "MenuEvents.h"
#include "MenuType.h"
#include "Messages.h"
#include "PrizeManager.h"

namespace SoftTasks {
    std::string SoftTask::NameInJson(const std::string& field) {
        // The place in this list makes the letter: rewardCount, the fifth, is written as "e".
        // Moving or removing a name would change the letters after it, and tasks written before
        // would be read into the wrong fields.
        constexpr std::array names = {"id", "level", "progressCurrent", "progressWin", "rewardCount", "prizeType",
            "localization", "activated", "replaced", "compareResult", "type", "prizeId"};
        const auto known = std::ranges::find(names, field);
        if (known != names.end()) return std::string(1, char('a' + (known - names.begin())));
        // Fields of derived quests keep their names. A name that begins with "SoftTasks." gets an
        // ending, so "SoftTasks.WinInMode" becomes "SoftTasks.WinInMode, Game".
        return field.starts_with("SoftTasks.") ? field + ", Game" : field;
    }

    void SoftTask::AddProgress(int addValue, const Data&) {
        // With compareResult the report is a total and not a step: at a progress of 3, a report of
        // 5 adds 2, and one of 2 adds nothing, so the progress never falls by it.
        Advance(compareResult ? std::max(addValue - progressCurrent, 0) : addValue);
    }
    // Steps may be negative, as when ChangeWeaponsInAllSlots finds fewer weapons than before. The
    // title in the message is the derived quest's own.
    void SoftTask::Advance(int steps) {
        progressCurrent += steps;
        if (CheckProgressDone()) Messages::Show(Localization::Text("1014") + ": " + GetLocalizedTitle(), 5);
    }
    bool SoftTask::CheckProgressDone() {
        // Capped before the check, so that 7 of 5 is kept as 5 of 5. There is no lower bound here.
        progressCurrent = std::min(progressCurrent, progressWin);
        return IsReady();
    }

    // Doesn't look at the progress, at activated or at the network; the caller has to, as
    // DailyBlock::AddProgress does. PrizeManager gives nothing without a network, but activated
    // would be cleared all the same.
    void SoftTask::GetReward(bool showPrizePanel) {
        PrizeManager::GetReward(prizeType, prizeId, rewardCount, CurrencyLogCategory::PRIZE_MANAGER);
        if (showPrizePanel) MenuEvents::OpenMenuEvent(MenuType::GetPrize, {prizeType, rewardCount, prizeId});
        // Marks the prize as taken. This is the field that is written as "h".
        activated = false;
    }

    // What the title says of the goal.
    enum class Title { Plain, Number, NumberInOnline, Format };
    // A row of the table in KindOf. One that leaves out the title gets the text as it stands,
    // without a number.
    struct Kind {
        SoftTask::Type type;
        SoftTask::Pad pad;
        Title title = Title::Plain;
    };
    static Kind KindOf(SoftTask::Type type) {
        using enum SoftTask::Type;
        using enum SoftTask::Pad;
        using enum Title;
        // clang-format off
        static constexpr Kind kinds[] = {
            {ReachLevel,                            Battle,       Number},
            {SpendCoins,                            Shop,         Number},
            {SpendGems,                             Shop,         Number},
            {ConnectGooglePlay,                     Setting},
            {OpenChest,                             Chest,        Number},
            {GoToWeb,                               Web},
            {PlaySomeBattles,                       OnlineBattle, NumberInOnline},
            {CompleteEveryMode,                     Battle},
            {CreateMap,                             MapEditor},
            {PlaceObjectsOnMap,                     MapEditor,    Number},
            {CraftMapObject,                        Craft,        Number},
            {Win,                                   OnlineBattle, NumberInOnline},
            {WinInARow,                             OnlineBattle, Number},
            {WinInMode,                             OnlineBattle, Number},
            {WinArenaWave,                          BattleArena},
            {KillEnemies,                           Battle,       NumberInOnline},
            {KillEnemiesWithPistol,                 Battle,       NumberInOnline},
            {KillEnemiesWithMelee,                  Battle,       NumberInOnline},
            {KillEnemiesWithAuto,                   Battle,       NumberInOnline},
            {KillEnemiesWithRifle,                  Battle,       NumberInOnline},
            {KillEnemiesWithHeavy,                  Battle,       NumberInOnline},
            {ThrowHamster,                          Shop,         NumberInOnline},
            {UseHealthPack,                         Battle,       Format},
            {UseArmorPack,                          Battle,       Format},
            {ThrowGrenade,                          Shop,         NumberInOnline},
            {BattleRoyale_GetPlaceinMode,           BattleRoyale},
            {BattleRoyale_UpgradeBluePrint,         BattleRoyaleShop},
            {SpendKeys,                             Chest,        Format},
            {BattleRoyale_GetAllGuns,               BattleRoyaleShop},
            {BattleRoyale_GetAllArmor,              BattleRoyaleShop},
            {GetBattleChest,                        Battle,       NumberInOnline},
            {GetScoreForBattle,                     Battle,       NumberInOnline},
            {KillEnemiesWithGrenade,                Battle,       NumberInOnline},
            {RepairOurArmore,                       Shop,         NumberInOnline},
            {BattleRoyale_GetBlueprintAfterBattle,  BattleRoyale},
            {BattleRoyale_GetMeterith,              BattleRoyale},
            {BattleRoyale_KillEnemiesWithVioletGun, BattleRoyale},
            {BattleRoyale_Ringing,                  BattleRoyale},
            {BattleRoyale_KillEnemies,              BattleRoyale},
            {BattleRoyale_Buildings,                BattleRoyale},
            {BattleRoyale_WearArmor,                BattleRoyale},
            {BattleRoyale_WearGun,                  BattleRoyale},
            {KillEnemiesWithShortGun,               Battle,       NumberInOnline},
        };
        // clang-format on
        const auto known = std::ranges::find(kinds, type, &Kind::type);
        // A type without a row, like MarathonTask or DailyBlock, leads to the shop and has a plain
        // title. A quest that needs more replaces GetPadType or GetLocalizedTitle.
        return known == std::end(kinds) ? Kind{type, Shop} : *known;
    }
    SoftTask::Pad SoftTask::GetPadType() const { return KindOf(type).pad; }

    std::string SoftTask::GetLocalizedTitle() const {
        const std::string text = Localization::Text(localization), number = std::to_string(progressWin);
        switch (KindOf(type).title) {
            case Title::Number:
                return Text::Replace(text, "$$", number);
            case Title::NumberInOnline:
                // The text may hold its number as a placeholder of Format or as "$$", so both are
                // filled. With a goal of 5, "Win $$" becomes "Win 5" and the online suffix in
                // brackets.
                return Text::Replace(Text::Format(text, progressWin), "$$", number) + " (" +
                    Localization::Text("0003") + ")";
            case Title::Format:
                return Text::Format(text, progressWin);
            // Leaves the switch for the bare text below, where a "$$" would stay as it is; quests
            // with such texts fill it in themselves, like UpgradeGun.
            case Title::Plain:
                break;
        }
        return text;
    }
    Texture SoftTask::GetTexture() const { return PrizeManager::GetTexture(prizeType, prizeId); }
}
