/*
 * Plays the story on its real map, from the first rescue to the boss, and checks what each outcome
 * gives, shows and leaves behind. Begin starts an offline match, skips the opening and takes hold
 * of the new director. Tests then decide missions through the helpers, which set a mission's
 * counts and let it judge itself, or they move the player into the places that start things. The
 * director keeps totals for the whole match in static members, and BattleResults holds what is
 * read once a match is over. Two tests play it through with no such shortcuts.
 */
#include "Ammo.h"
#include "BattleController.h"
#include "Boss.h"
#include "BossFight.h"
#include "CameraController.h"
#include "Drone.h"
#include "Engine/Data/Localization.h"
#include "Events.h"
#include "ExitBattlePanel.h"
#include "GameMode.h"
#include "GameWorld.h"
#include "HamsterInvasionController.h"
#include "Hostage.h"
#include "Life.h"
#include "Pickups.h"
#include "PlayerManager_2.h"
#include "PlayerTrigger.h"
#include "RelayController.h"
#include "ScreenBox.h"
#include "Tools/Panels/PanelTables.h"
#include "UserPower.h"
#include "Weapon.h"
#include "WeaponData.h"

using Director = HamsterInvasionController;

// The story on its own map, with the tables and settings of the game.
struct Story : LoggedInWorld {
    // Belongs to the match that Begin started last, so it is taken anew with each one.
    Ref<Director> director;

    Story() {
        LoadPanelTables();
        // A fixed seed makes chance fall out the same way in each run.
        Random::Seed(1);
        Begin();
    }
    void Begin() {
        RelayController::StartOfflineGameOn("Story1", int(GameMode::HamsterInvasion));
        Run(2);
        // The opening has to be there before it can be skipped, hence the two seconds; the frames
        // after it let the first mission start.
        Scenes::FindFirst<Cutscene>()->Skip();
        RunFrames(3);
        director = Director::instance;
    }
    Ref<SavePeople> Mission(size_t i) const { return director->Missions().at(i); }
    // As if the last one had just been shot down.
    static void ClearOfDrones(const Ref<SavePeople>& mission) {
        // Sets the count to what a finished rescue has and leaves the verdict to the mission.
        // Whoever was carried off before stays carried off.
        mission->killedDrones = int(mission->Drones().size());
        mission->CheckMission();
    }
    static void TakeEverybody(const Ref<SavePeople>& mission) {
        // Adds those who aren't in the total yet: with 5 hostages and 2 of them gone, it grows by
        // 3. This has to come before the next line, which overwrites the mission's own count.
        Director::allKidnapped += int(mission->Hostages().size()) - mission->kidnappedPeople;
        mission->kidnappedPeople = int(mission->Hostages().size());
        mission->CheckMission();
    }
    // Somebody goes wherever the story leads him. If he shoots, nothing kills him.
    void PlayToItsEnd(bool shoots) {
        constexpr double longest = 900, frame = 0.04;
        constexpr float second = 8;  // health that he takes in a frame
        const Ref<BaseMatchController> match = Scenes::FindFirst<BaseMatchController>();
        // Ends with the match or after 900 s of play, so a story that gets stuck fails its test
        // instead of running on for ever.
        for (double time = 0; time < longest && match && match->IsActive; time += frame) {
            Frame::Run(frame);
            const auto triggers = Scenes::FindAll<PlayerTrigger>();
            // Between two missions he is put onto the first trigger in the scene. Once the fight
            // has begun he stays where he is.
            if (Director::IsRunning() && !Director::currentMission && !Director::Fight()->HasBegun())
                Life::Mine().body->SetPosition(triggers.at(0)->Object()->Position());
            if (!shoots) continue;
            // Filled up in each frame, before the next one can hurt him.
            Life::Mine().SetHealth(Life::Mine().mostHealth);
            // Takes the first drone that is awake and has no shield. The boss is hit when there is
            // no such drone and the fight is on.
            const auto drone = std::ranges::find_if(Drone::AllInScene(),
                [](const Ref<Drone>& one) { return one->Now() != Drone::State::IDLE && !one->IsShielded(); });
            // At 0.04 s a frame, 8 health are 200 a second for a drone, and the boss loses 400.
            // The copied reference holds the drone during the hit, whatever becomes of its place
            // in the list.
            if (drone != Drone::AllInScene().end()) Ref(*drone)->Hitted(second, (*drone)->Object()->Position());
            else if (Director::HasFightBegun()) Director::Fight()->BossAI()->Hitted(second * 2, {});
        }
    }
    static void KillPlayer() { PlayerManager_2::Mine()->GetDamage(1000, 0, ""); }
};

// Also right after a defeat, and with his back to it.
TEST_F(Story, AlwaysShowsWhereToGoNext) {
    // The sign may not exist yet, which counts as not shown.
    const auto isShown = [] { return Scenes::Find("way sign") && Scenes::Find("way sign")->IsActive(); };
    EXPECT_FALSE(isShown()) << "he sees the drones";
    for (const size_t next : {1u, 2u}) {
        // The mission before is lost here and not won, for the way has to be shown after a defeat
        // as well.
        TakeEverybody(Mission(next - 1));
        RunFrames(3);
        ASSERT_TRUE(isShown());
        Life::Mine().body->SetPosition(director->Goal()->Position());
        Run(0.2);
        EXPECT_EQ(Director::currentMission, Mission(next));
        EXPECT_FALSE(isShown());
    }
    // After the third mission the goal is the boss's place, and once the fight has begun there is
    // no goal left.
    TakeEverybody(Mission(2));
    Life::Mine().body->SetPosition(director->Goal()->Position());
    Run(0.2);
    EXPECT_TRUE(Director::Fight()->HasBegun());
    EXPECT_FALSE(director->Goal());
}

TEST_F(Story, ItsSignStandsOnNoBanner) {
    TakeEverybody(Mission(0));  // a banner says so
    RunFrames(3);
    const Ref<Widget> banner = Scenes::Find("start message")->Get<Widget>();
    // The turn from his eyes towards the goal; the loop then tilts the camera away from it, from
    // 10 below that angle to 48 above, so the sign wanders over the screen.
    const Vector3 way =
        Quaternion::Look(director->Goal()->Position() - PlayerManager_2::Mine()->EyePosition()).EulerAngles();
    for (float down = -10; down < 50; down += 2) {
        CameraController::instance->SetRotation({way.x + down, way.y, 0});
        RunFrames(2);
        // Makes sure that the banner is still up at each step, as a hidden one would make the next
        // check worthless.
        ASSERT_TRUE(banner->Object()->IsActive());
        EXPECT_FALSE(ScreenBox::Of(*banner).Meets(ScreenBox::Of(*Scenes::Find("way sign")->GetBelow<Label>()))) << down;
    }
}

// They decide it, so he must know of them before it is too late.
TEST_F(Story, ShowsWhereRoundsAndHealthLie) {
    const auto says = [] {
        return Scenes::Find("start text")->Get<Label>()->Text() == Localization::Text("story.crates");
    };
    Run(0.5);
    int shown = 0;
    for (const Ref<SceneObject>& crate : Scenes::Find("crates")->Children()) shown += crate->IsActive();
    // Each pickup must have its sign, and the check for more than none keeps 0 == 0 from passing.
    EXPECT_EQ(shown, int(Scenes::FindAll<Pickups>().size()));
    EXPECT_GT(shown, 0);
    const Ref<Weapon> gun = PlayerManager_2::Mine()->currWeapon;
    // The clip alone is no reason for the hint. It has to come when the pocket is empty too, and
    // without a frame in between.
    gun->SetAmmoInClip(0);
    EXPECT_FALSE(says()) << "he has more in his pocket";
    Ammo::ammoCounts[gun->Object()->Name()] = 0;
    gun->SetAmmoInClip(0);
    EXPECT_TRUE(says());
}

TEST_F(Story, IsNoHarderForTheLauncherAndTheBladeThatEverybodyHas) {
    WeaponData& carried = WeaponData::Instance();
    // If either slot were empty already, clearing it would prove nothing.
    ASSERT_FALSE(WeaponData::IsSlotEmpty(1) || WeaponData::IsSlotEmpty(4));
    const int power = UserPower::GetCurrentPower();
    carried.ClearWeapon(1);
    carried.ClearWeapon(4);
    EXPECT_EQ(UserPower::GetCurrentPower(), power);
}

TEST_F(Story, GivesACardForWhoeverIsSaved) {
    ASSERT_EQ(Scenes::Active().Name(), "Mission1");
    const Ref<SavePeople> street = Mission(0);
    ASSERT_EQ(Director::currentMission, street);
    // One is lost and the rest are saved, and the mission still counts as won with its full card.
    street->kidnappedPeople = 1;
    ClearOfDrones(street);
    EXPECT_EQ(street->state, SavePeople::State::WIN);
    EXPECT_EQ(Director::allSaved, int(street->Hostages().size()) - 1);
    EXPECT_EQ(Director::allCards, 1);
    EXPECT_EQ(Director::Fight()->cards, 1);
    EXPECT_FALSE(Director::currentMission);

    // Judging the mission again and walking into it again must neither give a second card nor
    // start it anew.
    ClearOfDrones(street);
    director->TriggerStartMission(0);  // he comes back to it
    EXPECT_EQ(Director::allCards, 1);
    EXPECT_FALSE(Director::currentMission);
}

TEST_F(Story, GivesNothingForWhoeverIsLost) {
    const Ref<SavePeople> street = Mission(0), roof = Mission(1);
    TakeEverybody(street);
    EXPECT_EQ(street->state, SavePeople::State::FAIL);
    director->TriggerStartMission(1);
    EXPECT_EQ(Director::currentMission, roof);
    // Going on to the boss loses the mission that was under way, with all its hostages, though no
    // drone took them.
    director->TriggerStartBossFight();  // he leaves them behind
    EXPECT_EQ(roof->state, SavePeople::State::FAIL);
    EXPECT_EQ(Director::allKidnapped, int(street->Hostages().size() + roof->Hostages().size()));
    // The fight takes some seconds to get going after it was triggered.
    Run(6);
    EXPECT_TRUE(Director::HasFightBegun());
    EXPECT_EQ(Director::allCards + Director::allSaved, 0);
}

// By the stairs, along a wall or with a jump: nobody gets past what waits for him.
TEST_F(Story, BeginsWhereverOneComesIn) {
    // The first mission is done with, but the second and third are still open when he moves on:
    // each place must start its own part regardless.
    ClearOfDrones(Mission(0));
    const auto comeTo = [](const Vector3& place) {
        Life::Mine().body->SetPosition(place);
        Run(0.2);
    };
    comeTo({2.4f, 13.1f, 40.7f});
    EXPECT_EQ(Director::currentMission, Mission(1));
    comeTo({3, 5, 95});
    EXPECT_EQ(Director::currentMission, Mission(2));
    comeTo({-20, 6, 104});
    EXPECT_TRUE(Director::Fight()->HasBegun());
}

// All drones go with him, and that is no rescue. Nothing changes it any more, and nobody offers him to come back.
TEST_F(Story, EndsWithThePlayer) {
    int ends = 0, offers = 0;
    Events::OnMatchCompleted.Add([&] { ends++; });
    BaseMatchController::onRespawn.Add([&](int) { offers++; });
    Run(3);  // nothing hurts him before
    KillPlayer();
    EXPECT_EQ(Mission(0)->state, SavePeople::State::FAIL);
    // The boss falls after the player's death, and this must not turn the defeat into a victory.
    Director::Fight()->EndFight();
    Run(8);
    EXPECT_EQ(BattleResults::MatchResult, MatchResult::Lose);
    EXPECT_EQ(ends, 1);
    // None of the three may have grown, so their sum has to be 0.
    EXPECT_EQ(offers + Director::allCards + Director::allSaved, 0);
    EXPECT_EQ(Scenes::Active().Name(), "FinishBattle");
}

TEST_F(Story, IsWonWithTheBoss) {
    int ends = 0;
    Events::OnMatchCompleted.Add([&] { ends++; });
    Run(3);
    director->TriggerStartBossFight();
    Run(1);
    Director::Fight()->EndFight();
    // The other way round than in the test before: the fight is won first, so even 1000 damage
    // can't end his life any more.
    KillPlayer();
    EXPECT_FALSE(Life::Mine().isOver);
    EXPECT_TRUE(PlayerManager_2::Mine()->currWeapon->IsArmed);
    Run(4);
    // He takes another weapon during the last scene, and that one must not be armed either.
    PlayerManager_2::Mine()->WeaponName("Weapon_1");
    EXPECT_FALSE(PlayerManager_2::Mine()->currWeapon->IsArmed) << "nobody holds one in the evening after";
    Run(16);  // with the last scene
    EXPECT_EQ(BattleResults::MatchResult, MatchResult::Win);
    EXPECT_EQ(ends, 1);
    EXPECT_EQ(BattleResults::Map, "Story1");
}

TEST_F(Story, TheFlagshipHumsAsItComes) {
    director->TriggerStartBossFight();
    Run(6);
    EXPECT_TRUE(IsHeard("story/flagship/hum"));
}

TEST_F(Story, TheDronesOfALostRescueBurstOneAfterTheOther) {
    // Gives the drones time to arrive.
    Run(12);
    const auto fighting = [this] {
        // A drone that has burst may leave an empty reference in the list, so that is asked first.
        return std::ranges::count_if(Mission(0)->Drones(), [](const Ref<Drone>& one) {
            return one && one->Object()->IsActive() && one->Aim() == Drone::TargetType::PLAYER;
        });
    };
    for (const Ref<Drone>& drone : Mission(0)->Drones())
        if (drone->Object()->IsActive()) drone->SetTarget(Life::Mine().body, Drone::TargetType::PLAYER);
    const auto all = fighting();
    // With one or two drones the first could not be told from all.
    ASSERT_GT(all, 2);
    TakeEverybody(Mission(0));
    RunFrames(2);
    // One goes at once and the others follow within four seconds.
    EXPECT_EQ(fighting(), all - 1);
    Run(4);
    EXPECT_EQ(fighting(), 0);
}

TEST_F(Story, PaysForRescuesAlsoAfterADefeat) {
    // Plays a match of its own for each call and returns a copy of the reward, since the next
    // match writes over it.
    const auto playTo = [this](int rescues, bool victory) {
        Begin();
        Run(3);
        for (int i = 0; i < rescues; i++) {
            director->TriggerStartMission(i);
            ClearOfDrones(Mission(size_t(i)));
        }
        if (victory) Director::Fight()->EndFight();
        else KillPlayer();
        // Long enough for the last scene after a victory, too.
        Run(20);
        return BattleResults::Reward;
    };
    // Two against none shows what rescues are worth, for both are defeats. Won against two shows
    // what the victory adds, for both have the same rescues.
    const MatchReward nothing = playTo(0, false), two = playTo(2, false), won = playTo(2, true);
    EXPECT_GT(two.Experience, nothing.Experience);
    EXPECT_GT(two.Coins, nothing.Coins);
    EXPECT_GT(won.Experience, two.Experience);
    EXPECT_GT(won.Coins, two.Coins);
}

TEST_F(Story, IsPlayedToAVictory) {
    int ends = 0;
    Events::OnMatchCompleted.Add([&] { ends++; });
    PlayToItsEnd(true);
    EXPECT_EQ(ends, 1);
    EXPECT_EQ(BattleResults::MatchResult, MatchResult::Win);
    // One card for each of the three rescues.
    EXPECT_EQ(Director::allCards, 3);
    // Everybody ends up in exactly one of the two totals; whoever was counted twice or forgotten
    // would break the sum.
    EXPECT_EQ(Director::allSaved + Director::allKidnapped, Director::allHostagesOnStart);
    EXPECT_LT(Director::allKidnapped, 4);
}

// Whoever only looks on loses everybody, and finds no help against the ship.
TEST_F(Story, IsPlayedToADefeat) {
    int ends = 0;
    Events::OnMatchCompleted.Add([&] { ends++; });
    // He still goes from place to place, so each mission begins and is lost, and the match has to
    // end by itself within the 900 s.
    PlayToItsEnd(false);
    EXPECT_EQ(ends, 1);
    EXPECT_EQ(BattleResults::MatchResult, MatchResult::Lose);
    EXPECT_EQ(Director::allCards + Director::allSaved, 0);
}

// The player may go at any moment. Only what was decided before counts.
TEST_F(Story, CanBeLeft) {
    // Makes a step that waits, to be run later with the others of its case.
    const auto wait = [](double seconds) { return [=] { Run(seconds); }; };
    const auto start = [] { RelayController::StartOfflineGameOn("Story1", int(GameMode::HamsterInvasion)); };
    // Asks for the instance when the step runs, as the director may have changed since the table
    // was made.
    const auto beginFight = [] { Director::instance->TriggerStartBossFight(); };
    const auto endFight = [] { Director::Fight()->EndFight(); };
    const auto die = [] { KillPlayer(); };
    // Each case begins in the first mission, and its steps lead on from there. The opening is
    // started once more because Begin has skipped its own. Leaving counts as Leave until the
    // player's death or the boss's fall has settled the result.
    const struct {
        const char* stage;
        std::vector<std::function<void()>> steps;
        bool isCutscene;
        MatchResult result;
    } cases[] = {
        {"the opening", {start, wait(4)}, true, MatchResult::Leave},
        {"a rescue", {}, false, MatchResult::Leave},
        {"the last fight", {beginFight, wait(6)}, false, MatchResult::Leave},
        {"his death", {wait(3), die, wait(1)}, false, MatchResult::Lose},
        {"the last scene", {beginFight, wait(1), endFight, wait(4)}, true, MatchResult::Win},
    };
    for (const auto& [stage, steps, isCutscene, result] : cases) {
        SCOPED_TRACE(stage);
        Begin();
        for (const auto& step : steps) step();
        ASSERT_TRUE(BattleController::IsBattleActive());
        // Also proves that the steps have really led to the stage that is meant.
        EXPECT_EQ(Cutscene::IsShown(), isCutscene);
        ExitBattlePanel::ExitBattle();
        Run(3);
        EXPECT_EQ(BattleResults::MatchResult, result);
        EXPECT_EQ(Scenes::Active().Name(), "GaragePlayer");
        // These are static and outlast the battle, so a scene that was left halfway could
        // otherwise spoil the garage.
        EXPECT_TRUE(CameraController::canControl);
        EXPECT_EQ(Time::Scale(), 1);
    }
}

TEST_F(Story, FishesHimOutOfTheWater) {
    Run(4);
    const Ref<SceneObject> player = Life::Mine().body;
    const Vector3 stood = player->Position();
    player->SetPosition({22, 3, 112});  // beside the pier
    Run(4);
    EXPECT_LT(Vector3::Distance(player->Position(), stood), 1);
    // The fall costs something. Health and armor are added up because either may have taken the
    // damage.
    EXPECT_LT(Life::Mine().Health() + Life::Mine().Armor(), Life::Mine().mostHealth + Life::Mine().mostArmor);
}
