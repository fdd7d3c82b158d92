// Matches [MAP [COUNT [SEED [THING...]]]]: a player of middling skill fights in the arena, many times faster than life,
// and what became of him is printed: waves reached, how long they take, who hurt him, and where bots are stuck.
// Bots.csv is tuned by it. Things are weapons that he takes with him, or sets of armor that he wears: one sees what
// they are worth. A number is his practice: 0.5 plays for the first time, 2 is good.
#include <algorithm>
#include <cstdio>
#include <map>

#include "ArenaController.h"
#include "ArmorController.h"
#include "AveragePlayer.h"
#include "Battle.h"
#include "BattleKeys.h"
#include "BotPanel.h"
#include "Engine/Content/Resources.h"
#include "Engine/Data/Files.h"
#include "Engine/Data/GameData.h"
#include "Engine/Time/Frame.h"
#include "Events.h"
#include "Folders.h"
#include "GameMode.h"
#include "Life.h"
#include "Tools/Panels/PanelTables.h"
#include "Waves.h"
#include "WeaponData.h"

namespace {
    using Shares = std::map<std::string, double>;  // of damage, by kinds of bots
    struct Wave {
        int reached = 0, fallen = 0;
        double seconds = 0, damage = 0;
        double fought = 0;  // seconds from its first bot to the fall of the last
        double alone = 0;   // of them, without any bot
        double unseen = 0;  // of them, without one that sees him
        Shares by;
    };
    std::map<int, Wave> waves;
    std::vector<int> ends;
    double longestUnseen = 0;

    // A hit of each kind is of its own strength.
    std::string KindThatHits(float damage) {
        std::string best = "others";
        float nearest = 0.02f;
        for (const std::string& kind : GameData::Items("Bots")) {
            const std::string ofWeapon = GameData::Text(GameData::Text(kind, "Weapon"), "Damage");
            const float hit = std::strtof(ofWeapon.c_str(), nullptr) * GameData::Number(kind, "Power");
            if (std::abs(hit - damage) >= nearest) continue;
            nearest = std::abs(hit - damage);
            best = kind;
        }
        return best;
    }

    // Says where bots stay in walls, or don't get ahead for some seconds. Who leaps over a ledge only brushes it.
    class Watch {
    public:
        void Look() {
            constexpr double patience = 4, brushes = 0.8;
            static const LayerMask walls = Value("Default Terrain").As<LayerMask>();
            const double now = Time::Now();
            for (const Ref<BotController>& bot : BotPanel::Instance->AllBots()) {
                const Vector3 place = bot->Object()->Position();
                One& one = _all.try_emplace(bot->VirtualPlayer, One{place, now, now}).first->second;
                if (Vector3::Distance(one.where, place) > 0.3f) {
                    one.where = place;
                    one.moved = now;
                }
                if (Physics::OverlapSphere(place + Vector3::Up * 0.9f, 0.2f, walls).empty()) one.free = now;
                if (now > one.moved + patience) {
                    one.moved = now;
                    Say(*bot, "stands still");
                }
                if (now > one.free + brushes) Say(*bot, "is in a wall");
            }
        }

    private:
        struct One {
            Vector3 where;     // he was when he last got ahead,
            double moved = 0;  // and when
            double free = 0;   // when he was last in no wall
        };
        std::map<std::shared_ptr<VirtualPlayer>, One> _all;

        static void Say(const BotController& bot, const char* what) {
            std::printf("      %s %s at %s\n", bot.botKey.c_str(), what, PrintText(bot.Object()->Position()).c_str());
        }
    };

    float practice = 1;

    void Take(const std::string& thing) {
        if (const float number = std::strtof(thing.c_str(), nullptr); number > 0) return void(practice = number);
        if (const int slot = GameData::Whole(thing, "Slot"))
            return void(WeaponData::Instance().currentWeapons[size_t(slot - 1)] = thing);
        ArmorController::LoadArmorList();
        ArmorController::Instance()->Wear({thing, thing, thing, thing});
    }

    void Play(const std::string& map, int seed) {
        constexpr double frame = 1 / 40., longest = 15 * 60;
        Random::Seed(uint64_t(seed));
        Battle::Begin(GameMode::Arena);
        Scenes::Load(map);
        for (int i = 0; i < 2; i++) Frame::Run(0);
        Scenes::Find("UI Root")->DestroyNow();
        Scenes::FindFirst<BattleKeys>()->Destroy();
        Life::Mine().body->Add<AveragePlayer>()->Practice(practice);
        const Ref<ArenaController> arena = Scenes::FindFirst<ArenaController>();
        const Ref<Waves> come = arena->Object()->Get<Waves>();

        std::string story;
        Shares ofThisLife;
        const auto noteDamage = [&](float damage) {
            Wave& wave = waves[come->Current()];
            const std::string kind = KindThatHits(damage);
            wave.damage += damage;
            wave.by[kind] += damage;
            ofThisLife[kind] += damage;
        };
        const auto noteFall = [&] {
            waves[come->Current()].fallen++;
            const auto worst = std::ranges::max_element(ofThisLife, {}, &Shares::value_type::second);
            story += " " + std::to_string(come->Current()) + " (" + worst->first + ")";
            ofThisLife.clear();
        };
        Events::onMyPlayerDamaged.Add({arena.Get(), noteDamage});
        Events::onMyPlayerDeath.Add({arena.Get(), noteFall});
        Watch watch;
        int last = 0;
        double time = 0, unseen = 0;
        for (int i = 0; time < longest && arena && arena->IsActive; time += frame, i++) {
            Wave& wave = waves[come->Current()];
            if (std::exchange(last, come->Current()) != last) wave.reached++;
            wave.seconds += frame;
            Frame::Run(frame);
            if (!BotPanel::Instance) continue;
            const std::vector<Ref<BotController>>& bots = BotPanel::Instance->AllBots();
            const auto seesHim = [](const Ref<BotController>& bot) { return bool(bot->eyes->currentTarget); };
            const bool isSeen = std::ranges::any_of(bots, seesHim);
            unseen = isSeen || Life::Mine().isOver ? 0 : unseen + frame;
            longestUnseen = std::max(longestUnseen, unseen);
            if (i % 20 == 0) watch.Look();
            if (come->EnemiesLeft() == 0) continue;
            wave.fought += frame;
            if (bots.empty()) wave.alone += frame;
            if (!isSeen) wave.unseen += frame;
        }
        ends.push_back(last);
        std::printf("%4d  wave %d, %4.1f minutes, fell in%s\n", seed, last, time / 60, story.c_str());
        std::fflush(stdout);
        while (Scenes::Active().Name() == map) Frame::Run(frame);  // or this one would end the next match
    }
}

int main(int count, char** arguments) {
    const std::string map = count > 1 ? arguments[1] : "ClashTavrin";
    const int matches = count > 2 ? std::atoi(arguments[2]) : 10, seed = count > 3 ? std::atoi(arguments[3]) : 1;
    Resources::AddFolder(ASSETS);
    Resources::AddFolder(BUILT_CONTENT);
    Files::SetFolder("build/matches");
    Log::SetShown(false);
    Log::Listen([](Log::Kind kind, const std::string& text) {
        if (kind == Log::Kind::Error) std::fprintf(stderr, "%s\n", text.c_str());
    });
    LoadPanelTables();
    SignInNowhere();
    for (int i = 4; i < count; i++) Take(arguments[i]);
    for (int i = 0; i < matches; i++) Play(map, seed + i);

    std::ranges::sort(ends);
    std::printf("\nHalf of %d matches end in wave %d or later. ", matches, ends[ends.size() / 2]);
    std::printf("Nobody saw him for %.0f seconds at most.\n\n", longestUnseen);
    std::printf("wave  reached  fell  seconds  alone  unseen  damage\n");
    for (const auto& [number, wave] : waves) {
        std::printf("%4d  %7d  %4d  %7.0f", number, wave.reached, wave.fallen, wave.seconds / wave.reached);
        std::printf("  %3.0f %%  %4.0f %%", wave.alone / wave.fought * 100, wave.unseen / wave.fought * 100);
        std::printf("  %6.0f", wave.damage / wave.reached);
        for (const auto& [kind, damage] : wave.by)
            std::printf("  %s %.0f %%", kind.c_str(), damage / wave.damage * 100);
        std::printf("\n");
    }
}
