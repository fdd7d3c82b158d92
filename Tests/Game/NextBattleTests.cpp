/*
 * Checks that a battle begins the same way after all sorts of things have happened as it does for
 * a newcomer. NextBattle first notes the signs of both battles, begun by a fresh Leaver without
 * any deeds. AskAfterRandomDeeds then makes Leavers who do random things in the place given as
 * parameter. WhatIsWrong begins the next battle and names a sign that differs. What carries over
 * is state that outlives a battle, such as static members and instances.
 */
#include <algorithm>
#include <optional>

#include "Battle.h"
#include "BattleController.h"
#include "BattleRoyaleController.h"
#include "BuilderController.h"
#include "Cutscene.h"
#include "Engine/Interface/Label.h"
#include "GameMode.h"
#include "Hands.h"
#include "LevelLoader.h"
#include "ModeRules.h"
#include "PlayerFlightController.h"
#include "RelayController.h"
#include "TestParams.h"
#include "Tests/RoomGame.h"
#include "UserMaps.h"
#include "WeaponData.h"

// How a battle begins, without what differs by chance or on purpose: the weapon that he chose last, what he has used
// up, clock and bots.
using Signs = std::map<std::string, std::string>;

// Somebody who does something in one place, again and again if he is out early, and begins another battle afterwards.
struct Leaver : Hands {
    // The ways are plain function pointers, so the lambdas in the tables below can't capture
    // anything and get the Leaver as argument.
    struct Trip {
        const char* name;
        void (*go)(Leaver&);
        int times = 0;  // that `./test` lets him go there, for some two seconds

        // GoogleTest finds this by its name and prints a parameter with it.
        friend void PrintTo(const Trip& trip, std::ostream* out) { *out << trip.name; }
    };

    Leaver(const Trip& before, const Trip& next, const Signs& first)
        : Hands(false), _before(before), _next(next), _first(first) {
        SignInNowhere();
        Write("Scenes/GaragePlayer.xml", "<scene/>");
        GoHome();
        const RandomDeed others[] = {
            {"waits", [] {}, 400},
            {"shoots all that he has", [this] { ShootAll(); }, 40},
            {"dies", &Die, 100},
            {"comes to the end of the match", &EndMatch, 100},
            {"loses the connection", &Relay::Disconnect, 10},
            {"is sent away", &SendAway, 10},
        };
        std::ranges::copy(others, std::back_inserter(deeds));
        // This wraps the deeds that Hands brought along as well as those just added. The old
        // function is copied into the lambda before it is replaced; a reference to it would make
        // the deed call itself without end.
        for (RandomDeed& deed : deeds) deed.happens = [this, happens = deed.happens] { DoThere(happens); };
    }
    ~Leaver() override { Relay::SetOffline(true); }

    // --- Ways
    static void WaitFor(const std::function<bool()>& isSo) {
        // After 3000 frames it gives up, and the test fails instead of hanging.
        for (int frames = 3000; frames && !isSo(); frames--) RunFrames(1);
        EXPECT_TRUE(isSo());
    }
    static void GoHome() {
        // A test walk in the builder is ended first; after that a battle is left, or the garage is
        // loaded if there is none. Both ways have to end in the same scene.
        if (BuilderController::Instance) BuilderController::Instance->StopTest();
        if (ModeController::IsInBattle) Battle::Leave();
        else LevelLoader::LoadLevel("GaragePlayer");
        WaitFor([] { return Scenes::Active().Name() == "GaragePlayer"; });
        RunFrames(2);
    }
    static void PlayAlone(GameMode mode, const char* map) {
        RelayController::StartOfflineGameOn(map, int(mode));
        WaitFor([] { return !Battle::IsComing(); });
    }
    void WaitOnIsland(int seconds) {
        _line.reset();
        _line.emplace(_lobby, "1", RoomGame::OfThisMachine);
        // The warm-up time is set before the room is created: Jump needs a short one to get away
        // soon, the island as next battle a long one so that it is still waiting when Look is
        // called.
        TestParams::WarmUpTime = seconds;
        RelayController::CreateRoom(int(GameMode::BattleRoyale), "BattleRoyale1", 0, "", "");
        WaitFor([] { return ModeController::IsInBattle && !Battle::IsComing(); });
    }
    void Jump() {
        WaitOnIsland(1);
        WaitFor([] { return PlayerFlightController::instance->MayJump(); });
        PlayerFlightController::instance->Jump();
    }
    void Land() {
        Jump();
        // He is put low above the ground instead of flying all the way, and then only the last bit
        // of the fall has to be waited for.
        Me().Object()->SetPosition({0, 30, 175});
        WaitFor(&BattleRoyaleController::IsPlayerFighting);
    }
    static void BeginStory() {
        PlayAlone(GameMode::HamsterInvasion, "Story1");
        Scenes::FindFirst<Cutscene>()->Skip();
    }
    static void WalkOnOwnMap() {
        // One map with nothing set in it is enough for the builder to open and test.
        UserMaps::SetMaps({UserMaps::Map()});
        Scenes::Load("Builder");
        RunFrames(5);
        BuilderController::Instance->StartTest();
    }

    // --- What happens before, where it can
    void DoThere(const std::function<void()>& deed) {
        // A deed such as leaving or losing the connection can end the battle. The next deed then
        // starts from the garage and goes to the place again, while otherwise he stays where he
        // is.
        if (!ModeController::IsInBattle) {
            GoHome();
            _before.go(*this);
        }
        deed();
    }
    void ShootAll() {
        for (const std::string& weapon : WeaponData::Instance().currentWeapons) SetRounds(weapon, 0, 0);
        Press(controls[0]);
    }
    static void Die() {
        // He may be there without a player of his own, for instance before one is made, and then
        // nothing happens.
        if (PlayerManager_2::Mine()) Me().GetDamage(1000, 0, "");
    }
    static void EndMatch() {
        const Ref<BaseMatchController> match = BattleController::GetController();
        // Trials are left out, so in them this deed does nothing.
        if (match && !ModeController::Rules().isTrial) match->ForceCompleteMatch();
    }
    static void SendAway() {
        if (Relay::Room()) Battle::Leave("You have been away");
    }

    // --- The next battle
    Signs Begin() {
        GoHome();  // from the midst of what he does
        LetGoOfAll();
        Run(1);  // nobody is back sooner, and the last bang dies away
        // The same seed before the same way makes chance fall alike in the first battle and the
        // later one, so it doesn't show up as a difference.
        Random::Seed(1);
        _next.go(*this);
        Run(2);
        return Look();
    }
    static Signs Look() {
        static const std::set<std::string> differ{"AmmoLabel", "carried", "in the pocket", "rounds", "take-off"};
        Signs signs;
        // Labels of the same name are joined into one sign, so a label too many or too few changes
        // its text.
        for (const Ref<Label>& one : Scenes::FindAll<Label>())
            if (!differ.contains(one->Object()->Name())) signs["the text " + one->Object()->Name()] += one->Text();
        // Only that a sound is heard counts, not how loud it is, as that would differ with the
        // moment.
        for (const Sounds::Heard& one : Sounds::Now())
            if (!one.sound->name.starts_with("bots/")) signs["the sound " + one.sound->name] = "is heard";
        // Values are rounded to whole numbers, so tiny differences don't count; the pace of time
        // is multiplied first, as a pace of 1.2 would otherwise pass for 1, while now it gives
        // 120.
        const auto note = [&](const char* sign, float value) { signs[sign] = std::to_string(std::lround(value)); };
        note("his hands", Me().currWeapon && InHand().IsArmed);
        note("his health", Life::Mine().Health());
        note("his view", float(Me().camera_mode));
        note("the pace of time", Time::Scale() * 100);
        const Vector3 begin = Place();
        note("his place", begin.z);
        InputFeed::Press(Key::W);
        Run(0.5);
        InputFeed::Release(Key::W);
        // Four times the way walked in half a second, so that rounding keeps quarters of a unit
        // apart: 2.6 gives 10 and 2.9 gives 12. His place was noted before he set off.
        note("his speed", Vector3::Distance(begin, Place()) * 4);
        return signs;
    }
    std::string WhatIsWrong() {
        Signs others;
        // What remains are signs with another value and signs that only one of the two has. Both
        // maps are sorted by their keys, as this algorithm needs. A changed sign comes twice, but
        // the map keeps one entry, and the name is what gets told.
        std::ranges::set_symmetric_difference(_first, Begin(), std::inserter(others, others.end()));
        if (others.empty()) return "";
        return "On " + std::string(_next.name) + " not as in a first battle: " + others.begin()->first;
    }

private:
    // These are references: the trips and the signs of the first battle have to outlive the
    // Leaver.
    const Trip &_before, &_next;
    const Signs& _first;
    // It is declared before _line, which is given it, so that it is destroyed after it.
    Lobby _lobby{[] { return Time::Real() + 1000; }};
    std::optional<RoomGame> _line;  // to the rooms
};

static const Leaver::Trip places[] = {
    {"Arena", [](Leaver& he) { he.PlayAlone(GameMode::Arena, "Arena1"); }, 10},
    {"Practice", [](Leaver& he) { he.PlayAlone(GameMode::Tutorial, "Playground"); }, 8},
    {"Story", [](Leaver& he) { he.BeginStory(); }, 8},
    {"Fall", [](Leaver& he) { he.Jump(); }, 4},
    {"Island", [](Leaver& he) { he.Land(); }, 4},
    {"Walk", [](Leaver& he) { he.WalkOnOwnMap(); }, 15},
};
static const Leaver::Trip battles[] = {
    {"the harbor", [](Leaver& he) { he.PlayAlone(GameMode::Arena, "ClashTavrin"); }},
    {"the island", [](Leaver& he) { he.WaitOnIsland(170); }},
};

struct NextBattle : testing::TestWithParam<Leaver::Trip> {};
TEST_P(NextBattle, BeginsLikeTheFirst) {
    Signs first[std::size(battles)];
    for (size_t i = 0; i < std::size(battles); i++) {
        BeginRun(1);
        // The empty signs live until the end of this statement, which is enough, since Begin
        // doesn't compare anything. Without deeds he never goes to the place of the parameter
        // either.
        first[i] = Leaver(GetParam(), battles[i], {}).Begin();
    }
    AskAfterRandomDeeds(GetParam().times, [&] {
        // One index picks both the battle and its first signs, so a battle is compared with
        // itself.
        const auto next = size_t(Random::Between(0, int(std::size(battles))));
        return Leaver(GetParam(), battles[next], first[next]);
    });
}
INSTANTIATE_TEST_SUITE_P(
    After, NextBattle, testing::ValuesIn(places), [](const auto& place) { return place.param.name; });
