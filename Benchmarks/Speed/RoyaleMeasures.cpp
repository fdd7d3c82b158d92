/*
 * Measures a match on the island: the way into it, its work without drawing, its pictures, what
 * single features cost, and its memory. Gather makes a room within this process, with fifteen
 * others who speak from a recorded tape, and loads the island; Land builds on it and puts the
 * player on the square. LandInWindow does the same with a window, and the functions for drawing
 * add loot, houses or a walker to that. Controllers are used after Land, because they come with
 * the scene.
 */
#include <fstream>
#include <limits>
#include <sstream>

#include "Battle.h"
#include "BattleRoyaleController.h"
#include "BuildInGameController.h"
#include "CameraController.h"
#include "ConfigLoader.h"
#include "DayNightController.h"
#include "Engine/Data/Files.h"
#include "Engine/Data/Json.h"
#include "Engine/Program/Screen.h"
#include "Engine/Program/Window.h"
#include "Engine/Rooms/Arguments.h"
#include "Engine/Time/Frame.h"
#include "Footwork.h"
#include "GameMode.h"
#include "Life.h"
#include "LootController.h"
#include "LootPack.h"
#include "Measure.h"
#include "MenuController.h"
#include "MenuType.h"
#include "MoveController.h"
#include "PlayerFlightController.h"
#include "PlayerManager_2.h"
#include "PlayerStream.h"
#include "QualityEffectsController.h"
#include "RoomClock.h"
#include "RoomValues.h"
#include "SceneObjectInstantiater.h"
#include "Tests/RoomGame.h"
#include "ThreadTimes.h"
#include "Tools/Panels/PanelTables.h"

namespace {
    // Time in the game and not on the clock: the frames are steps of a sixtieth however long they
    // take. A part of a frame is dropped, so 0.05 seconds are three frames and 0.25 are fifteen.
    void Run(double seconds) {
        for (int i = 0; i < int(seconds * 60); i++) Frame::Run(1 / 60.0);
    }

    // How some people once went about the square of the island, ten times a second.
    // Each line is a moment of one of them.
    struct Tape {
        std::map<int, std::vector<PlayerState>> people;

        Tape() {
            // The path is relative, so the program must be started in the folder that holds
            // Benchmarks. The tape needs at least one person, since StateOf divides by their
            // number.
            std::ifstream file("Benchmarks/Speed/Square.csv");
            std::string line;
            // The first line is read and dropped; the moments begin with the second.
            std::getline(file, line);
            while (std::getline(file, line)) {
                // With spaces in place of the commas, the stream can split the numbers by itself.
                std::ranges::replace(line, ',', ' ');
                std::istringstream numbers(line);
                int who = 0;
                PlayerState state;
                numbers >> who >> state.position.x >> state.position.y >> state.position.z;
                numbers >> state.yaw >> state.pitch >> state.heading.x >> state.heading.y >> state.speed;
                people[who].push_back(state);
            }
        }
    };

    // The others speak for themselves in the room, as their games would. Every second one shoots all the time.
    class Others : public Component {
    public:
        // The guests get the names 2 to 16, as 1 is the player's own. The room must exist already,
        // because they join it here.
        void Come(Lobby& lobby) {
            constexpr int many = 15;
            for (int i = 0; i < many; i++) {
                RoomGame& one = *_games.emplace_back(std::make_unique<RoomGame>(lobby, std::to_string(i + 2)));
                one.name = "Other " + std::to_string(i + 1);
                one.client->JoinRoom("square");
                one.client->SetMyProperties({{"InBattle", true}});
            }
        }
        // Makes each one's figure and then names its weapon, in this order because the call is
        // addressed to the view that the first message creates. Until this has run, OnFrame says
        // nothing.
        void Appear() {
            for (size_t i = 0; i < _games.size(); i++) {
                const Vector3 place = StateOf(i).position;
                const std::string what = Packed(std::string("Player"), place, Quaternion(), std::vector<Value>());
                _games[i]->Say(Packed(ToRooms::Create, ViewOf(i), false, std::string_view(what)));
                const std::string weapon = Packed(std::string("WeaponName"), std::vector<Value>{"BR_Weapon_31"});
                _games[i]->Say(Packed(ToRooms::Call, CallFor::Others, 0, ViewOf(i), std::string_view(weapon)));
            }
            _isThere = true;
        }

    private:
        static constexpr double pause = 0.1;  // between two lines of one person
        Tape _tape;
        std::vector<std::unique_ptr<RoomGame>> _games;
        bool _isThere = false;
        double _next = 0;

        // The player's own actor is 1 and the guests follow in the order of joining, so the first
        // has the view 2 << 16 = 131072. Joining in another order would break this.
        static int ViewOf(size_t which) { return int(which + 2) << 16; }
        PlayerState StateOf(size_t which) const {
            // If the tape has fewer people than there are guests, they begin again with the first.
            const auto& [_, states] = *std::next(_tape.people.begin(), long(which % _tape.people.size()));
            // Goes on by one moment in a tenth of a second and starts over at the end. The 37
            // moments between guests keep two with the same tape apart: after 2.55 seconds guest 2
            // is at moment 25 + 74 = 99, if the tape is that long.
            PlayerState state = states[(size_t(Time::Real() / pause) + which * 37) % states.size()];
            // Those with an odd index shoot, which are seven of the fifteen.
            state.isShoot = which % 2;
            return state;
        }
        void OnFrame() override {
            // The clock decides and not the frames, so they speak at most ten times a second
            // however fast the pictures come.
            if (!_isThere || Time::Real() < _next) return;
            // The pause counts from now, so lines missed during a long frame aren't made up for.
            _next = Time::Real() + pause;
            for (size_t i = 0; i < _games.size(); i++) {
                const std::vector<StateOfView> states{{ViewOf(i), Packed(std::string_view(Packed(StateOf(i))))}};
                _games[i]->Say(Packed(ToRooms::State, Relay::Clock(), states));
            }
        }
        DESCRIBE(Others, (Component), ())
    };

    // All are in one room, and the island is loaded.
    Ref<Others> Gather() {
        // Both are static because they are used long after this function has returned. The lobby
        // comes first, since the game refers to it and must be destroyed before it.
        static Lobby lobby{[] { return 1000 + Time::Real(); }};
        static RoomGame mine(lobby, "1", [](const RoomGame::Send& send) {
            Relay::SetOffline(false);
            return &Relay::Begin(send);
        });
        Files::SetFolder("build/speed");
        LoadPanelTables();
        SignInNowhere();
        Battle::Begin(GameMode::BattleRoyale);
        // This has to come before the others do, as they join the room by this name.
        Relay::CreateRoom({.name = "square", .maxPlayers = 16});  // rooms of this name begin by day
        const Ref<Others> others = SceneObject::Make("Others")->Add<Others>();
        // They come before the scene is loaded, so they must be kept through the loading.
        others->Object()->SurviveSceneLoads();
        others->Come(lobby);
        Scenes::Load("BattleRoyale1");
        // The scene gets one frame before the loot's controller is looked for.
        Frame::Run(1 / 60.0);
        Scenes::FindFirst<LootController>()->Destroy();  // the server that would keep the loot isn't there
        return others;
    }

    // The player has landed on the square; behind it the storm closes in.
    void Land() {
        const Ref<Others> others = Gather();
        Run(1);
        const Vector3 square{8, 12.1f, 107};
        constexpr Vector2 storm{-13, 121};
        const int64_t now = RoomClock::GetServerTime();
        ConfigLoader::ConfigData["TimeShowStormAndroid"] = "1";
        // These lengths match the plan below: the first circle closes from now + 1 to now + 2, a
        // wait of 1 follows, and the second closes from now + 3 to now + 1000, which is 997.
        // Whoever changes one should change the other.
        ConfigLoader::ConfigData["ReducionDataAndroid"] = R"([
            {"waitTime":0,"reduceTime":1,"radius":0.2,"damage":1},
            {"waitTime":1,"reduceTime":997,"radius":0.2,"damage":1}])";
        PlannedZoneReducing plan{
            .timeStart = now,
            .timeShowStorm = now + 1,
            .ufoPositionStart = {0, 450, 0},
            .ufoPositionEnd = {50, 450, 0},
        };
        // The second circle takes long enough to be still closing while the measures run. An empty
        // cycle ends the list.
        plan.zoneCycles = {{storm.x, storm.y, now + 1, now + 2, 90}, {storm.x, storm.y, now + 3, now + 1000, 85}, {}};
        // The plan goes into the room's values as text, in the form of JSON, before the frames in
        // which the match is to start.
        RoomValues::SetRoomString("PlannedZoneReducing", Json::Write(plan), false);
        Run(3);
        PlayerFlightController::instance->Jump();
        // The others appear after the jump and not when they join, so their lines don't burden the
        // way there.
        others->Appear();
        // Sets the player on the square directly, which spares the measures the flight. The two
        // seconds after it give him time to land.
        Life::Mine().body->SetPosition(square);
        Life::Mine().body->Get<CameraController>()->SetRotation({4, 124, 0});
        Run(2);
        using State = BattleRoyaleController::StartPlayerState;
        const Ref<BattleRoyaleController> match = BattleRoyaleController::instance;
        // A failed landing is logged and doesn't stop the measure, so its numbers mean little when
        // this line is in the log.
        if (!match || match->startPlayerState != State::INBATTLE) Log::Error("Nobody has landed");
    }

    const Measure way("the way into the warm-up, to its first picture", [] {
        // The window opens outside of what is timed, so the goal concerns the way into the match
        // alone.
        Window::Open("Speed", 1280, 720);
        return Measure::Once(1900, [] {
            return Measure::Took([] {
                Gather();
                // Three frames, which belong to the measured time.
                Run(0.05);
            });
        });
    });

    const Measure reckoned("the island with 16 players and the storm, without drawing", [] {
        Land();
        // One piece of work is fifteen frames. Landing comes before it and isn't part of it.
        return Measure::Work(14.5, [] { Run(0.25); });
    });

    void LandInWindow() {
        Window::Open("Speed", 1280, 720);
        // The limit holds while the player lands, and infinity lifts it again before anything is
        // measured.
        Window::LimitPictures(0.001);
        Land();
        Window::LimitPictures(std::numeric_limits<double>::infinity());
    }
    Measure::Result Draw(QualityLevel level, const Measure::PictureGoals& goals) {
        LandInWindow();
        // The level is set after the landing, when the island is there.
        QualityEffectsController::SetLevel(level);
        return Measure::Pictures(goals);
    }
    // What something costs: the island with and without it takes turns.
    Measure::Result DrawWith(QualityLevel level, const std::function<void(bool)>& turnOn, float seconds, double goal) {
        QualityEffectsController::SetLevel(level);
        // Index 0 is without the thing and index 1 with it.
        double took[2]{};
        // Three turns of each kind, one after the other, so that a machine that slows down or
        // warms up affects both alike. The even turns are without and the odd ones with it, so it
        // is left on at the end.
        for (int turn = 0; turn < 6; turn++) {
            turnOn(turn % 2);
            took[turn % 2] += Measure::Took([&] { Run(seconds); });
        }
        return Measure::AtMostTimes(goal, took[1], took[0]);
    }
    // The sun turns in steps, and each draws the shadows anew: both days last for two steps.
    Measure::Result DrawDay(QualityLevel level) {
        LandInWindow();
        const auto turnOn = [](bool on) { DayNightController::instance->SetEnabled(on); };
        // The length of a turn is twice the time between two steps of the sun, so each turn with
        // the day has the same share of steps. The day may cost a twentieth more.
        return DrawWith(level, turnOn, 2 * DayNightController::instance->timeBetweenRotate, 1.05);
    }
    // What the player chooses on a slow machine.
    Measure::Result DrawSmaller(QualityLevel level, double goal) {
        LandInWindow();
        const auto turnOn = [](bool on) { Screen::SetWorldScale(on ? 0.6f : 1); };
        return DrawWith(level, turnOn, 2, goal);
    }
    void LayOutLoot() {
        const std::vector<LootPlace> places = LootPlace::All();
        SceneObjectInstantiater& things = *SceneObjectInstantiater::Instance;
        // A constant zero takes the place of chance, so the same loot lies there in each run.
        for (const LootPack::ItemData& item : LootPack::Draw(places, [] { return 0; })) {
            // The index refers to the list that was passed to Draw, so this must be the same one.
            const Pose& pose = places[size_t(item.IndexOfPlace)].pose;
            // Things with a type below zero lie right at the place, the others a little above it.
            const Vector3 place = pose.position + Vector3::Up * (item.Type < 0 ? 0 : Loot::Above);
            things.AddInSceneObjList(item.ObjId, place, pose.rotation, TYPEOBJECT(item.Type));
        }
    }
    // Looks all round, once in two seconds.
    class Lookout : public Component {
        void OnFrame() override {
            // Half a turn a second: after 0.5 seconds he looks to 90 degrees, and after two he
            // begins anew.
            Life::Mine().body->Get<CameraController>()->SetRotation({4, float(std::fmod(Time::Now(), 2) * 180), 0});
        }
        DESCRIBE(Lookout, (Component), ())
    };
    Measure::Result DrawLoot(QualityLevel level) {
        LandInWindow();
        LayOutLoot();
        SceneObject::Make("Lookout")->Add<Lookout>();
        // These five seconds belong to neither side of the comparison, so what happens right after
        // the loot appears isn't counted.
        Run(5);
        const auto turnOn = [](bool on) { SceneObjectInstantiater::Instance->Object()->SetActive(on); };
        // Two seconds are one full round of the lookout, so the turns with and without loot see
        // the same directions.
        return DrawWith(level, turnOn, 2, 1.15);
    }
    // Walks to and fro across the square and looks where he goes.
    class Walker : public Component {
        std::unique_ptr<Footwork> _feet;
        size_t _next = 0;

        // In each frame it would say that no key is held.
        void OnCreated() override { Scenes::FindFirst<CrossPlatformMoveController>()->SetEnabled(false); }
        void OnFrame() override {
            static constexpr Vector3 places[] = {{24, 12, 100}, {3, 11, 125}, {0, 12, 97}};
            const Ref<SceneObject>& me = Life::Mine().body;
            // Made in the first frame in which it is needed, and kept, since it has to remember
            // the way between frames.
            if (!_feet) _feet = std::make_unique<Footwork>(me->Get<PlayerManager_2>());
            if (_feet->IsLost()) Log::Error("The walker is stuck");
            // Goes on to the next place when he is there or can't get there, and after the third
            // to the first. So a walker who is stuck is logged but keeps trying.
            if (_feet->IsNear(places[_next]) || _feet->IsLost()) _next = (_next + 1) % std::size(places);
            _feet->GoTo(places[_next]);
            // Without a heading there is no direction to look in, and the camera stays as it was.
            // Of the direction only the turn to the side is used.
            if (_feet->Heading() != Vector3::Zero)
                me->Get<CameraController>()->SetRotation({4, Quaternion::Look(_feet->Heading()).EulerAngles().y, 0});
        }
        DESCRIBE(Walker, (Component), ())
    };

    // Houses of two storeys around the square, ten blocks each.
    void Build(int houses) {
        constexpr float cell = 3;
        SceneObjectInstantiater& things = *SceneObjectInstantiater::Instance;
        for (int house = 0; house < houses; house++) {
            // The houses stand evenly around the square, in two rings by turns. Of 20 houses,
            // number 5 stands at 90 degrees and, being odd, 14 from the middle; number 6 stands at
            // 108 degrees and 24 away.
            const Quaternion around = Quaternion::Euler(0, float(house) * 360 / float(houses), 0);
            const Vector3 middle = Vector3{8, 12, 107} + around * Vector3::Forward * (house % 2 ? 14.f : 24.f);
            for (int block = 0; block < 10; block++) {
                constexpr int floor = 2, wall = 1;
                // Blocks 0 to 3 are walls and 4 is a floor; 5 to 8 and 9 repeat this one storey
                // higher.
                const bool isFloor = block % 5 == 4;
                // Four walls in a row get four different sides, also in the upper storey, which
                // begins with 90 degrees instead of 0.
                const Quaternion turn = Quaternion::Euler(0, float(block % 4) * 90, 0);
                const Vector3 aside = isFloor ? Vector3() : turn * Vector3::Forward * (cell / 2);
                // A wall stands half a cell from the middle, on the side it is turned to. Block 7
                // is turned by 270 degrees and stands 3 units up, since 7 / 5 is 1.
                const Vector3 place = middle + Vector3::Up * (cell * float(block / 5)) + aside;
                things.AddInSceneObjList(isFloor ? floor : wall, place, turn, TYPEOBJECT::BUILD);
            }
        }
    }

    // A match in its middle: loot, houses that people have built,
    // and a player who walks and shoots while the day goes by.
    void BeginMatch(QualityLevel level) {
        // The walker needs the landed player's body, so he is added after this.
        LandInWindow();
        QualityEffectsController::SetLevel(level);
        SceneObject::Make("Walker")->Add<Walker>();
        Run(0.5);
    }
    // The caller says how time passes: DrawMatch simply runs the frames, and LongestPicture times
    // each of them. Loot, houses and shots come one after another, with time between them.
    void GoOn(const std::function<void(double)>& run) {
        LayOutLoot();
        run(2);
        Build(20);
        run(2.5);
        // The trigger stays held when this returns, so he still shoots in the pictures that are
        // measured afterwards.
        PlayerManager_2::Mine()->trigger.Hold(true);
        run(3);
    }
    Measure::Result DrawMatch(QualityLevel level, const Measure::PictureGoals& goals) {
        BeginMatch(level);
        GoOn(&Run);
        return Measure::Pictures(goals);
    }
    // Night falls too, and he crafts and builds. The driver remembers no programs of former runs.
    double LongestPicture(QualityLevel level) {
        // This must come before BeginMatch, which opens the window and so starts the driver. With
        // programs from an earlier run at hand, the time to compile them would be missing from the
        // pictures.
        setenv("MESA_SHADER_CACHE_DISABLE", "true", 1);
        BeginMatch(level);
        double longest = 0;
        const auto run = [&](double seconds) {
            for (int i = 0; i < int(seconds * 60); i++) {
                // The times of the threads are read before and after each frame, and the largest
                // difference of all frames is kept, not a sum. The frames of BeginMatch go through
                // Run and aren't counted.
                const ThreadTimes before = ThreadTimes::Now();
                Frame::Run(1 / 60.);
                longest = std::max(longest, ThreadTimes::Now().LongestSince(before));
            }
        };
        GoOn(run);
        // From here on each change is followed by run, so the first frame after nightfall, the
        // menu or the building counts too, which is where a long one is likely.
        DayNightController::instance->SynchronizationDayTime(600);
        run(2);
        MenuEvents::OpenMenuEvent(MenuType::BattleRoyaleCraft);
        run(0.5);
        MenuController::Instance->CloseAll();
        run(0.2);
        BuildInGameController::instance->SetBuilding(true);
        run(0.5);
        return longest;
    }
    // What lies in files and is only read is in memory once for all games.
    double OwnMegabytes() {
        // RssAnon is the memory in use that no file stands behind, in kilobytes as Linux gives it.
        // The loop reads the first word of a line and skips the rest until it finds that name. If
        // it isn't there, the result is 0; 40,960 kilobytes are 40 megabytes.
        std::ifstream status("/proc/self/status");
        std::string name;
        double kilobytes = 0;
        while (status >> name && name != "RssAnon:") status.ignore(1000, '\n');
        status >> kilobytes;
        return kilobytes / 1024;
    }
    const Measure partner("the memory of a partner's match, beside what all games share", [] {
        Screen::SetWatched(false);
        // This is the landing without a window. The match then goes on for ten seconds with loot,
        // so what it takes up on the way is in the number too.
        Land();
        LayOutLoot();
        Run(10);
        return Measure::AtMost(40, OwnMegabytes(), "MB");
    });
    constexpr QualityLevel low = QualityLevel::Low, high = QualityLevel::VeryHight;
    const Measure longest("the longest picture of a match, highest quality",
        [] { return Measure::Once(55, [] { return LongestPicture(high); }); });
    // clang-format off
    const Measure lowMatch("a match with loot and 200 blocks, lowest quality", [] { return DrawMatch(low, {1.7, 16}); });
    const Measure highMatch("a match with loot and 200 blocks, highest quality", [] { return DrawMatch(high, {2.2, 20}); });
    const Measure lowLoot("the loot on the island, lowest quality", [] { return DrawLoot(low); });
    const Measure highLoot("the loot on the island, highest quality", [] { return DrawLoot(high); });
    // A goal below one asks for a gain: the smaller world may take at most nine tenths of the time
    // of the full one.
    const Measure lowSmaller("a smaller world on the island, lowest quality", [] { return DrawSmaller(low, 0.9); });
    const Measure highSmaller("a smaller world on the island, highest quality", [] { return DrawSmaller(high, 0.9); });
    const Measure lowDay("the day on the island, lowest quality", [] { return DrawDay(low); });
    const Measure highDay("the day on the island, highest quality", [] { return DrawDay(high); });
    const Measure least("the island with 16 players and the storm, lowest quality", [] { return Draw(low, {1.75, 15}); });
    const Measure most("the island with 16 players and the storm, highest quality", [] { return Draw(high, {2.2, 18.5}); });
    // clang-format on
}
