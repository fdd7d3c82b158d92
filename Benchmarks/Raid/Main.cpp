// Raid [COUNT [DIFFICULTY [SEED]]]: a player of middling skill plays the story, many times faster than life, at one
// difficulty (0 to 4) or at each, with what somebody of its level has. It prints how far he comes, how long each part
// takes, who hurts him, how many people are left, and with how much health he meets the ship. StoryMode.csv and the
// drones of Mission1 are tuned by it: that is 40 to 80 of 100 in the middle, and he wins 40 to 60 % of the runs.
// At the first difficulty others play too, and win a quarter of theirs or more.
#include <algorithm>
#include <cmath>
#include <cstdio>
#include <deque>
#include <map>

#include "ArmorController.h"
#include "BaseMatchController.h"
#include "Battle.h"
#include "BattleKeys.h"
#include "Boss.h"
#include "Drone.h"
#include "Engine/Content/Resources.h"
#include "Engine/Data/Files.h"
#include "Engine/Time/Frame.h"
#include "Events.h"
#include "Folders.h"
#include "GameMode.h"
#include "HamsterInvasionController.h"
#include "Life.h"
#include "PlayerHealth.h"
#include "RaidPlayer.h"
#include "ServerCopy.h"
#include "Tools/Panels/PanelTables.h"
#include "UserData.h"
#include "UserPower.h"
#include "UserWeapons.h"
#include "WeaponData.h"

namespace {
    constexpr double frame = 1 / 40.;

    // What somebody has bought by the level in the middle of each difficulty.
    // build/Prices says what he has earned by then.
    struct Kit {
        int level;
        const char* rifle;
        int upgrades;
        ArmorSet armor;  // head, body, arms, legs
    };
    const Kit kits[] = {
        {2, "Weapon_23", 0, {"None", "Speedy", "None", "None"}},
        {5, "Weapon_23", 1, {"None", "Speedy", "None", "None"}},
        {8, "Weapon_23", 2, {"None", "Guardian", "None", "None"}},
        {12, "Weapon_23", 3, {"Guardian", "Guardian", "None", "Guardian"}},
        {16, "Weapon_25", 3, {"Guardian", "Guardian", "Guardian", "Guardian"}},
    };
    void Equip(const Kit& kit) {
        UserData::Level = uint8_t(kit.level);
        UserWeapons::Add(kit.rifle);
        while (UserWeapons::LevelOf(kit.rifle) < kit.upgrades && UserWeapons::Upgrade(kit.rifle)) {
        }
        WeaponData::Instance().SetEmptyInventory();
        WeaponData::Instance().FillWithFreeWeapons();
        WeaponData::Instance().currentWeapons[size_t(WeaponData::SlotOf(kit.rifle))] = kit.rifle;
        ArmorController::LoadArmorList();
        ArmorController::Instance()->Wear(kit.armor);
    }

    // Who plays. At the first difficulty not everybody is of middling skill,
    // nor knows yet that he has to fetch rounds and health in time.
    struct Player {
        const char* name;
        float practice = 1;
        bool isLate = false;
    };
    const Player players[] = {
        {"of middling skill"},
        {"with 70 % of it", 0.7f},
        {"who fetches late, until his first weapon is empty", 1, true},
    };

    int Health() { return int(std::lround(Life::Mine().Health() / Life::Mine().mostHealth * 100)); }

    // Health and armor: who has much of the one may have lost all of the other.
    std::string Condition() {
        return std::to_string(Health()) + "+" + std::to_string(int(std::lround(Life::Mine().Armor())));
    }

    // One stretch of the story, over all runs.
    struct Part {
        std::string name;
        int reached = 0, fallen = 0, won = 0, people = 0, saved = 0;
        double seconds = 0, damage = 0;
        std::vector<int> health;  // of 100, with which he comes to it
        std::map<std::string, double> by;
    };
    class Course {
    public:
        Part& Now() {
            const Ref<SavePeople>& rescue = HamsterInvasionController::currentMission;
            const bool isRescue = rescue && rescue->state == SavePeople::State::PROCESS;
            const std::string name = NameWith(isRescue ? rescue : nullptr);
            if (isRescue) _last = rescue;
            const auto found = std::ranges::find(parts, name, &Part::name);
            Part& part = found == parts.end() ? parts.emplace_back(Part{name}) : *found;
            if (std::exchange(_name, name) == name) return part;
            part.reached++;
            part.health.push_back(Health());
            return part;
        }
        static inline std::deque<Part> parts;

    private:
        Ref<SavePeople> _last;
        std::string _name;

        std::string NameWith(const Ref<SavePeople>& rescue) const {
            if (HamsterInvasionController::HasFightBegun()) return "ship";
            if (rescue) return rescue->Object()->Name();
            return _last ? "after " + _last->Object()->Name() : "opening";
        }
    };

    int Middle(std::vector<int> all) {
        const auto middle = all.begin() + std::ptrdiff_t(all.size() / 2);
        std::ranges::nth_element(all, middle);
        return *middle;
    }

    std::string KindOf(const Ref<SceneObject>& attacker) {
        if (!attacker) return "crabs";
        return attacker->Get<Drone>() ? "drones" : attacker->Get<Boss>() ? "ship" : attacker->Name();
    }

    // Why it doesn't go on.
    void Explain(const Vector3& place) {
        const std::string here = PrintText(Life::Mine().body->Position());
        std::printf("      stands at %s, and wants to %s\n", here.c_str(), PrintText(place).c_str());
        for (const Ref<Drone>& one : Drone::AllInScene()) {
            const std::string name = one->Object()->Name(), does = Value(one->Now()).Text();
            const std::string where = PrintText(one->Object()->Position());
            std::printf("      %s is left: %s at %s\n", name.c_str(), does.c_str(), where.c_str());
        }
    }

    void Play(const Player& player, int seed) {
        constexpr double longest = 25 * 60, patience = 90;  // seconds
        Random::Seed(uint64_t(seed));
        Battle::Begin(GameMode::HamsterInvasion);
        Scenes::Load("Mission1");
        for (int i = 0; i < 2; i++) Frame::Run(0);
        Scenes::Find("UI Root")->DestroyNow();
        Scenes::FindFirst<BattleKeys>()->Destroy();
        const Ref<RaidPlayer> plays = Life::Mine().body->Add<RaidPlayer>();
        plays->Practice(player.practice);
        plays->isLate = player.isLate;
        const Ref<BaseMatchController> match = Scenes::FindFirst<BaseMatchController>();
        Course course;
        Part* part = &course.Now();
        std::string by;
        PlayerHealth::onHurt.Add({match.Get(), [&](const Ref<SceneObject>& attacker) { by = KindOf(attacker); }});
        const auto noteDamage = [&](float damage) {
            if (damage <= 0) return;
            part->damage += damage;
            part->by[by] += damage;
        };
        Events::onMyPlayerDamaged.Add({match.Get(), noteDamage});
        std::string story;
        double time = 0, moved = 0;
        float left = 1;  // of the ship
        Vector3 place;
        for (; time < longest && time < moved + patience && match && match->IsActive; time += frame) {
            if (const Vector3 here = Life::Mine().body->Position(); Vector3::Distance(here, place) > 6) {
                place = here;
                moved = time;
            }
            if (part->name == "ship") moved = time;
            Part* const now = &course.Now();
            if (now != part) story += " " + now->name + " " + std::to_string(int(time)) + "s with " + Condition() + ",";
            part = now;
            part->seconds += frame;
            if (const Ref<BossFight> fight = HamsterInvasionController::Fight(); fight && fight->BossAI())
                left = std::max(fight->BossAI()->hp, 0.f) / HamsterInvasionController::data.bossHp;
            Frame::Run(frame);
        }
        const bool isWon = HamsterInvasionController::currentResult == MatchResult::Win;
        if (isWon) part->won++;
        else part->fallen++;
        const bool isStuck = !isWon && !Life::Mine().isOver;
        std::printf("%4d  %-5s %4.1f minutes, ", seed, isWon ? "won" : isStuck ? "stuck" : "fell", time / 60);
        std::printf("%d of %d people, %d cards, ", HamsterInvasionController::allSaved,
            HamsterInvasionController::allHostagesOnStart, HamsterInvasionController::allCards);
        std::printf("the ship has %.0f %%:%s ends with %s\n", left * 100, story.c_str(), Condition().c_str());
        if (isStuck) Explain(PlayerManager_2::Mine()->Object()->Get<RaidPlayer>()->Wanted());
        std::fflush(stdout);
        Scenes::Load("KickScene");
        for (int i = 0; i < 3; i++) Frame::Run(frame);
    }

    void PlayAll(int difficulty, const Player& player, int runs, int seed) {
        Course::parts.clear();
        std::printf("\nDifficulty %d, level %d, power %d, somebody %s\n", difficulty, kits[difficulty].level,
            UserPower::GetCurrentPower(), player.name);
        for (int i = 0; i < runs; i++) Play(player, seed + i);
        std::printf("part             reached  health  won  fell  seconds  damage\n");
        for (const Part& part : Course::parts) {
            std::printf("%-16s %7d %7d %4d  %4d  %7.0f  %6.0f", part.name.c_str(), part.reached, Middle(part.health),
                part.won, part.fallen, part.seconds / part.reached, part.damage / part.reached);
            for (const auto& [kind, damage] : part.by)
                std::printf("  %s %.0f %%", kind.c_str(), damage / part.damage * 100);
            std::printf("\n");
        }
    }
}

int main(int count, char** arguments) {
    const int runs = count > 1 ? std::atoi(arguments[1]) : 10;
    const int only = count > 2 ? std::atoi(arguments[2]) : -1;
    const int seed = count > 3 ? std::atoi(arguments[3]) : 1;
    Resources::AddFolder(ASSETS);
    Resources::AddFolder(BUILT_CONTENT);
    Files::SetFolder("build/raid/" + std::to_string(only));
    Log::SetShown(false);
    Log::Listen([](Log::Kind kind, const std::string& text) {
        if (kind == Log::Kind::Error) std::fprintf(stderr, "%s\n", text.c_str());
    });
    SignInNowhere();
    LoadPanelTables();
    ServerCopy::PretendLoaded();
    for (int difficulty = 0; difficulty < int(std::size(kits)); difficulty++) {
        if (only >= 0 && only != difficulty) continue;
        Equip(kits[difficulty]);
        for (const Player& player : players)
            if (difficulty == 0 || &player == players) PlayAll(difficulty, player, runs, seed);
    }
}
