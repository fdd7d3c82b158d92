/*
 * Builds the lists of quests that SoftTaskController starts from: the main tasks, the daily ones
 * and the daily blocks. The first two are written as tables of rows, and Add copies each row into
 * a task that the small factory functions have made. Daily tasks are built once for each of four
 * tiers, with goals and prizes growing by tier, and the controller then picks those of the
 * player's tier. Each call makes new task objects, so progress made on one list does not show up
 * in another.
 */
#include "SoftTaskList.h"

#include "BattleRoyaleEquipData.h"
#include "BlueprintController.h"
#include "ConfigurationValues.h"
#include "Engine/Program/Device.h"
#include "GameMode.h"
#include "Prize.h"
#include "QuestKinds.h"

namespace SoftTasks {
    using Type = SoftTask::Type;
    using Item = GetSpecificItem::ItemType;
    using enum PrizeType;
    // The kinds of quest below take the mode as a plain number, hence the casts.
    static constexpr int royale = int(GameMode::BattleRoyale);
    static constexpr int teams = int(GameMode::TeamBattle);
    static constexpr int points = int(GameMode::CapturePoint);

    std::string SoftTaskList::URL_VK() { return ConfigurationValues::GetConfigurationString("CommunityLinkRussian"); }
    std::string SoftTaskList::URL_FACEBOOK() { return ConfigurationValues::GetConfigurationString("CommunityLink"); }
    std::string SoftTaskList::URL_TRV_ANDROID() {
        return ConfigurationValues::GetConfigurationString("OtherGameLinkAndroid");
    }
    std::string SoftTaskList::URL_TRV_IOS() {
        return ConfigurationValues::GetConfigurationString("OtherGameLinkIPhone");
    }

    // Any tier other than 0, 1 or 2 gets the last value, so nothing here reports a tier out of
    // range.
    int SoftTaskList::ByTier(int tier, int first, int second, int third, int forth) {
        return tier == 0 ? first : tier == 1 ? second : tier == 2 ? third : forth;
    }

    // --- What the tables are made of

    namespace {
        // One line of a table; the order of the fields is the order of its columns. The last three
        // may be left out, but only from the end: a row that names an item must also spell out
        // isThere, as the one with "First-aid_3" does with true.
        struct Row {
            std::shared_ptr<SoftTask> task;
            int goal;
            const char* title;  // the key of its text
            int count;
            PrizeType prize;
            int id = 0;
            bool isThere = true;
            const char* item = "";
        };

        // Makes a task of the given kind and returns it as a pointer to the base class, so that
        // rows of different kinds fit into one table. The arguments go to the constructor of that
        // kind.
        template <class Kind, class... Fields>
        std::shared_ptr<SoftTask> A(Fields... fields) {
            return std::make_shared<Kind>(std::move(fields)...);
        }
        std::shared_ptr<SoftTask> Any(Type type) { return A<SoftTask>(type); }
        std::shared_ptr<SoftTask> Royale(Type type) { return A<BattleRoyaleSoftTask>(type); }
        // With compareResult, progress is the best single result and not a sum. For a goal of 4,
        // two matches with 2 each are therefore not enough.
        std::shared_ptr<SoftTask> Best(Type type) {  // of one match
            const std::shared_ptr<SoftTask> task = Any(type);
            task->compareResult = true;
            return task;
        }

        // Appends to what the list already holds, which lets the four tiers share one list. A row
        // that is not there is skipped, though its task has already been made. The values of the
        // row overwrite whatever the constructor put into these fields, so a kind can't set its
        // own goal or prize here. The reference stays valid while the list grows, because it
        // refers to the task and not to its place in the vector.
        void Add(SoftTaskList::Tasks& tasks, int level, std::initializer_list<Row> rows) {
            for (const Row& row : rows) {
                if (!row.isThere) continue;
                SoftTask& task = *tasks.emplace_back(row.task);
                task.id = row.id;
                task.level = level;
                task.progressWin = row.goal;
                task.localization = row.title;
                task.rewardCount = row.count;
                task.prizeType = row.prize;
                task.prizeId = row.item;
            }
        }
    }

    // --- Once

    SoftTaskList::Tasks SoftTaskList::GetAllMainTasks() {
        const bool isRussian = Device::Language() == "Russian";
        const std::string store = ConfigurationValues::GetConfigurationStringByPlatform("ShopLink");
        // The link and the title must be chosen by the same condition, or the text would announce
        // one community and the button open another.
        const std::string players = isRussian ? URL_VK() : URL_FACEBOOK();
        const char* const playersTitle = isRussian ? "0966" : "0967";
        // Asked while the table is being built. A player who already has everything of that type
        // doesn't get the row at all, instead of a goal with nothing left to do.
        const auto lacks = [](PrizeType type) { return !BlueprintController::Instance().HaveAll(type); };
        // The ids are written out and don't follow the order of the rows: a skipped row must not
        // shift the ids of the others, since completed tasks are remembered by id. The order
        // matters too, because NewData cuts the list after the first few. Goals of one type stand
        // from small to large, such as 100, 300, 500 and 1000 for SpendGems, so the smaller one is
        // kept first.
        Tasks tasks;
        // clang-format off
        Add(tasks, 1, {
            // what                                      goal  title          prize     id  when
            {Royale(Type::ConnectGooglePlay),                1, "0956",        10, GEM,   0, !isSignedIn()},
            {A<GoToWeb>(store),                              1, "0962",        10, GEM,   5},
            {A<GoToWeb>(URL_TRV_ANDROID()),                  1, "1299",        10, GEM,  29},
            {Royale(Type::PlaySomeBattles),                 10, "0971",        15, GEM,  11},
            {Royale(Type::KillEnemiesWithHeavy),             5, "0997",        20, GOLD,  6},
            {A<GoToWeb>(players),                            1, playersTitle,  10, GEM,   9},
            {Royale(Type::ChangeSkin),                       1, "0963",        20, GOLD,  7},
            {Royale(Type::SpendCoins),                     300, "0969",        25, GEM,  14},
            {Royale(Type::SpendGems),                      100, "0970",        30, GOLD, 15},
            {A<GetPlaceInMode>(royale, 3),                   1, "1250",        30, GOLD, 57},
            {Royale(Type::BattleRoyale_UpgradeBluePrint),    1, "1251",        20, GEM,  58},
            {Royale(Type::PlaySomeBattles),                 20, "0971",        50, GOLD, 26},
            {A<GetSpecificItem>(Item::BR_LINE),              1, "1252",        30, GOLD, 59, !BattleRoyaleEquipData::IsUserHaveLine()},
            {A<GetSpecificItem>(Item::BR_FLIER),             1, "1254",       100, GOLD, 61, !BattleRoyaleEquipData::IsUserHaveFlier()},
            {Royale(Type::SpendGems),                      300, "0970",        50, GOLD, 32},
            {Royale(Type::PlaySomeBattles),                 30, "0971",        20, GEM,  33},
            {Royale(Type::PlaySomeBattles),                 70, "0971",        30, GEM,  48},
            {Royale(Type::SpendCoins),                     500, "0969",        50, GEM,  49},
            {Royale(Type::SpendGems),                      500, "0970",       100, GOLD, 50},
            {Royale(Type::PlaySomeBattles),                100, "0971",        70, GEM,  52, true, "First-aid_3"},
            {Royale(Type::BattleRoyale_GetAllGuns),          1, "1257",       200, GOLD, 64, lacks(GUN)},
            {Royale(Type::BattleRoyale_GetAllArmor),         1, "1258",       200, GOLD, 65, lacks(ARMOR)},
            {Royale(Type::SpendCoins),                    1000, "0969",        80, GEM,  54},
            {Royale(Type::SpendGems),                     1000, "0970",       200, GOLD, 55},
        });
        // clang-format on
        return tasks;
    }

    // --- Each day

    static void AddTasksOfTier(SoftTaskList::Tasks& tasks, int tier, int level) {
        const auto by = [tier](int first, int second, int third, int forth) {
            return SoftTaskList::ByTier(tier, first, second, third, forth);
        };
        // These are the sizes of the prizes: much for gems and gold, little for keys. In tier 1,
        // KillEnemies asks for 20 and gives 10 gems, while UseHealthPack asks for 5 and gives 1
        // key. All three kinds of money must keep at least one row, as NewDailyMissions looks for
        // one task of each. WinArenaWaves gets its tiered number through the constructor, so its
        // goal stays 1.
        const int much = by(5, 10, 15, 20), little = by(1, 1, 2, 2);
        // clang-format off
        Add(tasks, level, {
            {Any(Type::KillEnemiesWithAuto),                       by(5, 10, 15, 20),       "0995", much,   GEM},
            {Any(Type::KillEnemiesWithShortGun),                   by(5, 10, 15, 20),       "1291", much,   GEM},
            {Any(Type::KillEnemiesWithRifle),                      by(5, 10, 15, 20),       "1290", much,   GEM},
            {Any(Type::KillEnemiesWithHeavy),                      by(5, 10, 15, 20),       "0997", much,   GEM},
            {Any(Type::KillEnemiesWithPistol),                     by(5, 10, 15, 20),       "0993", much,   GEM},
            {Any(Type::KillEnemiesWithMelee),                      by(5, 10, 15, 20),       "0994", much,   GEM},
            {Any(Type::KillEnemies),                               by(10, 20, 30, 40),      "0992", much,   GEM},
            {Best(Type::GetScoreForBattle),                        by(2, 4, 6, 8),          "1260", much,   GEM},
            {Any(Type::PlaySomeBattles),                           by(5, 7, 10, 12),        "0971", much,   GEM},
            {A<WinInMode>(teams),                                  by(3, 5, 8, 10),         "1002", much,   GEM},
            {A<WinInMode>(points),                                 by(3, 5, 8, 10),         "1001", much,   GEM},
            {Any(Type::OpenChest),                                 by(3, 5, 7, 10),         "0958", much,   GEM},
            {Royale(Type::GetBattleChest),                         by(2, 2, 3, 3),          "1259", little, KEY},
            {Any(Type::KillEnemiesWithGrenade),                    by(3, 5, 7, 10),         "1262", little, KEY},
            {A<WinArenaWaves>(by(3, 6, 9, 12)),                    1,                       "0991", little, KEY},
            {Best(Type::RepairOurArmore),                          by(100, 300, 500, 700),  "1264", little, KEY},
            {Any(Type::UseHealthPack),                             by(2, 5, 7, 10),         "1185", little, KEY},
            {Royale(Type::BattleRoyale_GetBlueprintAfterBattle),   by(1, 1, 2, 2),          "0943", much,   GOLD},
            {A<GetPlaceInMode>(royale, 8),                         by(1, 2, 3, 4),          "1250", much,   GOLD},
            {Royale(Type::BattleRoyale_Buildings),                 by(15, 25, 40, 50),      "1267", much,   GOLD},
            {Royale(Type::BattleRoyale_WearGun),                   by(4, 6, 8, 10),         "1268", much,   GOLD},
            {Royale(Type::BattleRoyale_WearArmor),                 by(4, 6, 8, 10),         "1269", much,   GOLD},
            {Royale(Type::BattleRoyale_GetMeterith),               by(5, 8, 10, 12),        "1270", much,   GOLD},
            {Royale(Type::BattleRoyale_KillEnemiesWithVioletGun),  by(1, 2, 3, 4),          "1271", much,   GOLD},
            {Royale(Type::BattleRoyale_Ringing),                   by(3, 5, 7, 10),         "1272", much,   GOLD},
            {Royale(Type::BattleRoyale_KillEnemies),               by(5, 8, 10, 15),        "1273", much,   GOLD},
        });
        // clang-format on
    }
    SoftTaskList::Tasks SoftTaskList::GetAllDailyTasks() {
        constexpr int tiers = 4;
        const std::vector<int> levels = ConfigurationValues::GetTiers();
        Tasks tasks;
        // Each tier needs a level of its own, so with fewer than four there are no daily tasks.
        // NewDailyMissions copes with an empty list.
        if (levels.size() < tiers) return tasks;
        // The level given to the tasks is what NewDailyMissions later turns back into a tier to
        // filter them.
        for (int tier = 0; tier < tiers; tier++) AddTasksOfTier(tasks, tier, levels[size_t(tier)]);
        // The rows leave the id at 0, so the position becomes the id. A tier has 26 rows: tier 0
        // gets 0 to 25, tier 1 begins at 26 and the last id is 103. A new row therefore shifts the
        // ids of all tasks behind it.
        for (size_t i = 0; i < tasks.size(); i++) tasks[i]->id = int(i);
        return tasks;
    }

    // These don't pass through Add: the prize goes to the constructor of DailyBlock, and no level
    // or goal is set here. Gold and gems need no prizeId, only a count.
    SoftTaskList::Tasks SoftTaskList::GetAllDailyBlockTasks() {
        const Prize prizes[] = {
            {GRENADE, "Weapon_266", "", 2},
            {HEALTH, "First-aid_1", "", 2},
            {GRENADE, "Weapon_260", "", 2},
            {HEALTH, "First-aid_2", "", 2},
            {GRENADE, "Weapon_264", "", 2},
            {GOLD, "", "", 10},
            {GEM, "", "", 10},
        };
        Tasks tasks;
        for (const Prize& prize : prizes) {
            tasks.push_back(A<DailyBlock>(prize.type, prize.prizeId, prize.count));
            // The task is already in the list, so its place is the size less one: the first gets
            // 0, the seventh 6.
            tasks.back()->id = int(tasks.size()) - 1;
        }
        return tasks;
    }
}
