/*
 * Checks the reward table and plays battle royale matches of three, the local player, Anna and
 * Ben, to see what deaths, departures and lost connections do to place, pay, result panel, sound
 * and equipment. A test lets somebody die, runs seconds or frames so that messages can travel, and
 * raises the delayed death event by hand; after that event his place is there to be read. Frames
 * between two steps matter: without them the second happens before the first is heard of. Much of
 * the outcome lands in static state such as BattleResults, UserData and WeaponData, so coins are
 * compared with the amount at the start.
 */
#include <gmock/gmock.h>

#include "AddToPlayer.h"
#include "Ammo.h"
#include "CarriedConsumables.h"
#include "ChangeCameraNames.h"
#include "DisconnectAFKController.h"
#include "Engine/Input/InputFeed.h"
#include "Engine/Rooms/NetworkView.h"
#include "FinishPanelBattleRoyale.h"
#include "Island.h"
#include "KeyInputKeeper.h"
#include "Life.h"
#include "MenuController.h"
#include "MenuType.h"
#include "MusicContainer.h"
#include "NameController.h"
#include "ObjectTrees.h"
#include "PlayerSettings.h"
#include "PostponeController.h"
#include "RelayController.h"
#include "Tools/Panels/PanelTables.h"
#include "UserData.h"
#include "UserStatistic.h"
#include "WeaponData.h"
#include "WinnerStage.h"

struct RoyaleRewards : GameWorld {};

TEST_F(RoyaleRewards, GrowWithTheShareOfPlayersOutlived) {
    ConfigLoader::ConfigData = {{"BattleRoyaleWinners", stages}};
    struct Case {
        int place, players, coins, experience;
    };
    // Neighbouring places show where a step of the table lies. Counting the player himself among
    // those he has outlived, place 9 of 16 stands for 8 of 16, one half, and earns the same 10
    // coins as place 2 of 2, also one half. Place 10 stands for 7 of 16 and drops to 5. Who was
    // alone from the start, 1 of 1, earns nothing although he is first.
    const Case cases[] = {
        {1, 16, 60, 24},
        {2, 16, 30, 10},
        {3, 16, 30, 10},
        {4, 16, 18, 6},
        {5, 16, 10, 4},
        {9, 16, 10, 4},
        {10, 16, 5, 2},
        {13, 16, 5, 2},
        {14, 16, 2, 0},
        {16, 16, 2, 0},
        {1, 2, 60, 24},
        {2, 2, 10, 4},
        {1, 1, 0, 0},
    };
    for (const Case& one : cases) {
        const MatchReward reward = WinnerStage::RewardFor(one.place, one.players);
        EXPECT_EQ(reward.Coins, one.coins) << one.place << " of " << one.players;
        EXPECT_EQ(reward.Experience, one.experience) << one.place << " of " << one.players;
    }
    // Place 2 of 3 is a share of 66.666... percent, a little under the 66.67 written in the stage,
    // and still has to earn its 7 coins. A strict comparison of the two numbers would miss it.
    ConfigLoader::ConfigData = {{"BattleRoyaleWinners", R"([{"percent":66.67,"reward":7}])"}};
    EXPECT_EQ(WinnerStage::RewardFor(2, 3).Coins, 7) << "two thirds";
}

// With the network up, the place is one more than the number of players who still live when he
// dies: first of three gives 3, after Anna gives 2. The order of the deaths counts and not the
// moment when he hears of them, so the cases without iHearOfIt must come out like the one with it.
TEST_F(RoyaleMatch, WhoDiesLaterIsBetter) {
    using Step = std::function<void(Island&)>;
    const Step iDie = [](Island& on) { on.IDie(); };
    const Step annaDies = [](Island& on) { on.Dies(on.anna); };
    const Step benDies = [](Island& on) { on.Dies(on.ben); };
    // Leaving counts like a death for those who stay. If Ben goes first, the player is second of
    // three; if Ben goes after him, he remains third.
    const Step benLeaves = [](Island& on) { on.ben.client->LeaveRoom(); };
    const Step iHearOfIt = [](Island&) { RunFrames(2); };
    // The same order of deaths, he and then Anna, gives place 3 with a network and place 2 without
    // it.
    const Step iLoseNetwork = [](Island& on) { on.me.LoseNetwork(); };
    const struct {
        const char* how;
        std::vector<Step> steps;
        int place;
    } cases[] = {
        {"first", {iDie}, 3},
        {"behind Anna", {annaDies, iHearOfIt, iDie}, 2},
        {"a moment behind her, before he hears of it", {annaDies, iDie}, 2},
        {"a moment before her", {iDie, annaDies}, 3},
        {"as the last one, a moment behind her", {benDies, annaDies, iDie}, 1},
        {"as the last but one, a moment before her", {benDies, iDie, annaDies}, 2},
        {"when Ben has left", {benLeaves, iHearOfIt, iDie}, 2},
        {"before Ben leaves", {iDie, benLeaves}, 3},
        {"while his network is gone, as Anna does", {iLoseNetwork, iDie, annaDies}, 2},
    };
    for (const auto& one : cases) {
        SCOPED_TRACE(one.how);
        Island island;
        for (const Step& step : one.steps) step(island);
        Run(3);
        // The test raises this event itself. The place is read after the network is back and three
        // more frames have run, so that whatever was held up has had its chance to arrive.
        Events::OnMyPlayerDeathDelayed();
        Run(1);
        island.me.FindNetwork();
        RunFrames(3);
        EXPECT_EQ(island.match->Place(), one.place);
        EXPECT_EQ(island.match->GetMatchResult(), one.place == 1 ? MatchResult::Win : MatchResult::Lose);
    }
}

TEST_F(RoyaleMatch, WhoDiesWithoutANetworkHasHisPlaceAlsoWhenItStaysAway) {
    Island island;
    Make("Menus")->Add<MenuController>();
    Make("Network")->Add<DisconnectAFKController>();
    island.me.LoseNetwork();
    island.IDie();
    Run(3);
    Events::OnMyPlayerDeathDelayed();
    // Eight seconds pass with a mute network and eight more after a definite break. His place must
    // be there in the end although nothing more can be learned from the others; both lived when he
    // died, so it is 3.
    Run(8);
    Relay::Disconnect();
    Run(8);
    EXPECT_EQ(BattleResults::Place, 3);
    TakeErrors();
}

TEST_F(RoyaleMatch, OthersKnowOfTheArmorThatHeHasFound) {
    LoadPanelTables();
    Island island;
    AddToPlayer::GiveArmorInBattle("Body_Rafter");
    Run(1);
    EXPECT_GT(Life::Mine().mostArmor, 0);
    // The armor is published as a whole number, so the value kept in Life has to be rounded before
    // the two can be compared.
    EXPECT_EQ(Relay::LocalPlayer()->Properties().Get<int>("MostArmor"), int(std::round(Life::Mine().mostArmor)));
}

TEST_F(RoyaleMatch, TheLastSurvivorIsPaidAtOnceAndEndsTheRoom) {
    Island island;
    std::vector<std::pair<int, int>> told;
    // Notes down the calls of onObserve, so that ElementsAre proves below that the victory was
    // told a single time, as place 1 with 5 seconds to go.
    BattleRoyaleController::onObserve.Add([&](int place, int seconds) { told.emplace_back(place, seconds); });
    const int coins = UserData::Coins;
    island.Dies(island.ben);
    RunFrames(5);
    EXPECT_TRUE(island.match->MayBeHurt());
    EXPECT_TRUE(told.empty());
    island.Dies(island.anna);
    RunFrames(5);
    EXPECT_THAT(told, testing::ElementsAre(std::pair(1, 5)));
    EXPECT_EQ(UserData::Coins - coins, 60);
    EXPECT_EQ(UserStatistic::Wins, 1);
    EXPECT_FALSE(island.match->MayBeHurt()) << "nobody takes the victory from him";
    // The room lasts for the 5 seconds that were told: after 4 of them Anna has heard nothing,
    // after 6 she has got the call and the room is gone. The coins are compared once more after
    // that, because the end of the room mustn't pay the 60 a second time.
    Run(4);
    EXPECT_TRUE(island.annaHeard.empty());
    Run(2);
    EXPECT_THAT(island.annaHeard, testing::ElementsAre("BRDisconected"));
    EXPECT_FALSE(Relay::Room());
    EXPECT_EQ(UserData::Coins - coins, 60);
}

TEST_F(RoyaleMatch, EndsForAllWhenTheLastSurvivorSaysSo) {
    Island island;
    const auto end = [&] {
        island.anna.Call(1, "BRDisconected");
        RunFrames(3);
    };
    // The call comes three times in this test and is heeded once. While he lives it changes
    // nothing, and while Ben lives he goes on looking on. With Ben dead too, Anna is the last
    // survivor and her word ends both the match and the room.
    island.match->BRDisconected();
    EXPECT_TRUE(island.match->IsActive) << "who lives hasn't lost";
    island.IDie();
    Run(3);
    Events::OnMyPlayerDeathDelayed();
    end();
    EXPECT_TRUE(island.match->isObserve) << "Ben still lives";
    island.Dies(island.ben);
    end();
    EXPECT_FALSE(island.match->IsActive || island.match->isObserve || Relay::Room());
    // He was the first of three to die, and later deaths don't change his place. His share of one
    // third lies between those of places 10 and 13 of 16, which earn 5 coins as well.
    EXPECT_EQ(BattleResults::Place, 3);
    EXPECT_EQ(BattleResults::Reward.Coins, 5);
}

// Her number in the next room is that of the last survivor here.
TEST_F(RoyaleMatch, TakesNobodyOutOfTheNextRoomWhenSomebodyLeavesThatOne) {
    Island island;
    island.Dies(island.ben);
    island.IDie();
    Run(3);
    Events::OnMyPlayerDeathDelayed();
    Run(6);
    RelayController::InvokeOnConnect(&RelayController::StayInLobby);
    RunFrames(2);
    // Anna and Ben go ahead, and she opens the new room, so that she can have the number there on
    // which this test depends.
    for (const RoomGame* const game : {&island.anna, &island.ben}) game->client->LeaveRoom();
    island.anna.client->CreateRoom({.name = "next"});
    island.ben.client->JoinRoom("next");
    Relay::JoinRoom("next");
    RunFrames(2);
    island.anna.client->LeaveRoom();
    // Twelve seconds are well over the 5 that a decided match waits before it ends its room, so a
    // step still planned by the old match would have shown itself by now.
    Run(12);
    EXPECT_TRUE(Relay::Room()) << "his map still loads";
}

TEST_F(RoyaleMatch, WhoLooksOnIsBackAtHisResultWhenTheWayIsLost) {
    Island island;
    Make("Menus")->Add<MenuController>();
    Make("Network")->Add<DisconnectAFKController>();
    island.IDie();
    Run(3);
    Events::OnMyPlayerDeathDelayed();
    Run(6);
    // The panel can be looked up no sooner than some time after the delayed death event.
    const Ref<FinishPanelBattleRoyale> panel = Scenes::FindAll<FinishPanelBattleRoyale>().at(0);
    panel->Observe();
    EXPECT_TRUE(island.match->isObserve);
    Relay::Disconnect();
    RunFrames(3);
    EXPECT_FALSE(island.match->isObserve);
    // The same call that let him look on before must have no effect once the connection is gone.
    panel->Observe();
    EXPECT_FALSE(island.match->isObserve) << "there is nobody to be seen";
}

// He is used to it: held, it shows the table of a match.
TEST_F(RoyaleMatch, TheKeyOfTheTableTakesNobodyHomeFromHisResult) {
    Island island;
    Make("Menus")->Add<MenuController>();
    island.IDie();
    Run(3);
    Events::OnMyPlayerDeathDelayed();
    Run(6);
    // Holds the key for two frames and waits five after letting go, so that both the press and the
    // release can take effect before the room is checked.
    const auto press = [](Key key) {
        InputFeed::Press(key);
        RunFrames(2);
        InputFeed::Release(key);
        RunFrames(5);
    };
    // If the room were gone already, the last check, that Escape leaves it, would pass without
    // proving anything.
    ASSERT_TRUE(Relay::Room());
    press(KeyInputKeeper::GetKeyCode("Menu"));
    EXPECT_TRUE(Relay::Room()) << "his friends still fight";
    press(Key::Escape);
    EXPECT_FALSE(Relay::Room());
}

TEST_F(RoyaleMatch, WhoeverLooksOnReadsInTheEndWhoHasWon) {
    Island island;
    Make("Menus")->Add<MenuController>();
    // The match files its players under their number as text, so this one is Anna. She needs a
    // name before the end, because the title is expected to contain it.
    island.match->Find("1")->Nickname = "Anna";
    island.IDie();
    Run(3);
    Events::OnMyPlayerDeathDelayed();
    Run(6);
    const Ref<FinishPanelBattleRoyale> panel = Scenes::FindAll<FinishPanelBattleRoyale>().at(0);
    const auto title = [&] { return ObjectTrees::FindTransform(panel->Object(), "title")->Get<Label>()->ShownText(); };
    panel->Observe();
    EXPECT_EQ(title(), Localization::Text("finish.out")) << "Ben still lives";
    island.Dies(island.ben);
    RunFrames(3);
    // Her call has to come after Ben's death is known. While he still lives, a dead player keeps
    // looking on in spite of it, as EndsForAllWhenTheLastSurvivorSaysSo shows.
    island.anna.Call(1, "BRDisconected");
    RunFrames(3);
    EXPECT_FALSE(island.match->isObserve);
    EXPECT_THAT(title(), testing::HasSubstr("Anna"));
}

TEST_F(RoyaleMatch, OfTheLastTwoWhoDieTogetherTheLaterOneHasWonForAll) {
    Island island;
    // The first pair is written out so that the type of the list can be deduced from it; the
    // braces that follow are converted to that type.
    for (const auto& [number, name] : {std::pair{1, "Anna"}, {2, "Ben"}}) Relay::FindPlayer(number)->nickname = name;
    island.IDie();
    Run(3);
    Events::OnMyPlayerDeathDelayed();
    // No frame runs between these two deaths, so by the time they are heard of nobody is left
    // alive. The later one decides, and that is Anna's.
    island.Dies(island.ben);
    island.Dies(island.anna);
    RunFrames(2);
    EXPECT_EQ(island.match->Winner(), "Anna");
    island.anna.client->LeaveRoom();
    RunFrames(2);
    EXPECT_EQ(island.match->Winner(), "Anna") << "also when she has gone home";
}

TEST_F(RoyaleMatch, WhoIsDeadReadsOfNoRewardThatHeCouldLose) {
    Island island;
    Make("Menus")->Add<MenuController>();
    MenuEvents::OpenMenuEvent(MenuType::ExitBattle);
    // Two frames pass before the text is read, so that a question which is already open has time
    // to follow his death. The menu isn't opened anew in between.
    const auto reads = [](const char* text) {
        RunFrames(2);
        return Scenes::Find("text")->Get<Label>()->Text() == Localization::Text(text);
    };
    EXPECT_TRUE(reads("leave.text"));
    island.IDie();
    EXPECT_TRUE(reads("leave.text.over")) << "he has died behind the question";
    EXPECT_TRUE(island.match->IsDecided()) << "the pause doesn't ask him any more";
}

// If the winner gives up the search for it, he is back at his result.
TEST_F(RoyaleMatch, TheWinnerKeepsHisVictoryWhenHeLooksForTheNextMatch) {
    Island island;
    Make("Menus")->Add<MenuController>();
    island.match->Find(std::to_string(Relay::LocalPlayer()->ActorNumber()))->Nickname = "Cleo";
    island.Dies(island.ben);
    island.Dies(island.anna);
    // Seven seconds take him past the 5 of the victory, so the room is already gone when he asks
    // for the next match.
    Run(7);
    ASSERT_FALSE(Relay::Room());
    const Ref<FinishPanelBattleRoyale> panel = Scenes::FindAll<FinishPanelBattleRoyale>().at(0);
    panel->OnRestartClick();
    EXPECT_EQ(
        ObjectTrees::FindTransform(panel->Object(), "title")->Get<Label>()->ShownText(), Localization::Text("0566"));
}

TEST_F(RoyaleMatch, ASquadSeesItsNamesInTheAirAndWhenItLooksOn) {
    Island island;
    Make("Menus")->Add<MenuController>();
    Make("Eyes")->Add<Camera>()->main = true;
    Life::Mine().body = Make("Me");
    const Ref<SceneObject> anna = Make("Anna");
    anna->Add<TargetableObject>();
    const Ref<SceneObject> name =
        Make("Names")->Add<ChangeCameraNames>()->CreateName(std::make_shared<VirtualPlayer>(), anna);
    name->Get<NameController>()->isOfSquad = true;
    // Seen means active and wholly opaque. The half second lets a fade come to its end, since a
    // plate halfway there would count as unseen.
    const auto isSeen = [&] {
        Run(0.5);
        return name->IsActive() && name->Child("plate")->Get<Widget>()->Alpha() == 1;
    };
    EXPECT_FALSE(isSeen()) << "on the ground each fights for himself";
    const Ref<SceneObject> ground = Make("Ground");
    ground->SetLayer(Layers::Find("Terrain"));
    ground->Add<BoxCollider>();
    ground->SetPosition({0, -0.5f, 0});
    using Way = BattleRoyaleController::StartPlayerState;
    // Height alone doesn't decide: at 0 the name is seen during WARM_UP and hidden during
    // FLY_PARASHUTE.
    for (const auto& [way, height, sees] : {std::tuple(Way::WARM_UP, 0, true), {Way::IN_UFO, 200, true},
             {Way::FLY_FREE, 90, true}, {Way::FLY_PARASHUTE, 0, false}}) {
        island.match->startPlayerState = way;
        anna->SetPosition({0, float(height), 0});
        EXPECT_EQ(isSeen(), sees) << int(way);
    }
    // He has to be in battle again before he dies, since the phase matters for the result, as
    // PaysNobodyWhoNeverLanded shows.
    island.match->startPlayerState = Way::INBATTLE;
    island.IDie();
    Run(3);
    Events::OnMyPlayerDeathDelayed();
    Run(6);
    EXPECT_FALSE(isSeen()) << "his result lies there";
    const Ref<FinishPanelBattleRoyale> panel = Scenes::FindAll<FinishPanelBattleRoyale>().at(0);
    panel->Observe();
    EXPECT_TRUE(isSeen());
    anna->SetActive(false);
    EXPECT_FALSE(isSeen()) << "she has fallen, and is gone";
    anna->SetActive(true);
    EXPECT_TRUE(isSeen());
    // The names must follow his looking on in both directions and not stay in the air over his
    // result.
    panel->HideObserve();
    EXPECT_FALSE(isSeen());
}

TEST_F(RoyaleMatch, WhoHasLostHearsItAlsoWithoutMusic) {
    Island island;
    Make("Menus")->Add<MenuController>();
    Sounds::SetMusic(false);
    island.IDie();
    Run(3);
    Events::OnMyPlayerDeathDelayed();
    EXPECT_TRUE(RunUntil([] { return IsHeard("interface/defeat"); }));
    EXPECT_FALSE(Scenes::FindAll<FinishPanelBattleRoyale>().empty()) << "with the result";
    // The switch is static and would outlast this test. The checks above are of the EXPECT kind,
    // which carry on after a failure, so a failed one doesn't skip this line.
    Sounds::SetMusic(true);
}

TEST_F(RoyaleMatch, TheWinnerHearsHisTuneAndNothingMoreOfTheFight) {
    PlayerSettings::SettingsMusic = true;
    Island island;
    for (const char* const part : {"Sounds/Music", "UI/Battle/Observer", "UI/Battle/BattleRoyaleUI"}) Copy(part);
    MusicContainer::instance->PlayTrack("BattleRoyale1");
    Run(1);
    EXPECT_TRUE(IsHeard("music/island-calm"));
    island.Dies(island.ben);
    island.Dies(island.anna);
    Run(1);
    EXPECT_TRUE(IsHeard("interface/victory"));
    // A living player hears this same news, see EachNewsHasAVoiceOfItsOwn. After the victory it
    // has to stay silent.
    BattleRoyaleTimer::onState(BattleRoyaleTimer::StormState::WAITREDUCE, 60);
    RunFrames(2);
    EXPECT_FALSE(IsHeard("interface/circle"));
    Run(2);
    EXPECT_TRUE(IsHeard("music/victory"));
    EXPECT_FALSE(IsHeard("music/island-calm"));
}

// Whoever closes the game before he reads of it has it nevertheless.
TEST_F(RoyaleMatch, PaysWhoDiesAtOnceAndAddsWhatABetterPlaceBrings) {
    Island island;
    const int coins = UserData::Coins;
    const auto paid = [&] { return UserData::Coins - coins; };
    island.Dies(island.ben);
    RunFrames(2);
    island.Dies(island.anna);
    island.IDie();
    // He knows of Ben's death but not of Anna's, so he is paid as second of three. Two thirds lies
    // between the shares of places 5 and 9 of 16, which earn 10. The delayed event finds him first
    // after all and adds the missing 50, for 60 in total and not 70.
    EXPECT_EQ(paid(), 10) << "of her death he hasn't heard yet";
    EXPECT_TRUE(PostponeController::IsSaved());
    EXPECT_FALSE(island.match->Place()) << "it is shown later";
    Run(3);
    Events::OnMyPlayerDeathDelayed();
    EXPECT_EQ(paid(), 60);
    EXPECT_EQ(BattleResults::Reward.Coins, 60);
}

TEST_F(RoyaleMatch, PaysNobodyWhoNeverLanded) {
    Island island;
    // He is still in the air when the others die. That gives him the first place but neither coins
    // nor experience.
    island.match->startPlayerState = BattleRoyaleController::StartPlayerState::FLY_FREE;
    island.Dies(island.ben);
    island.Dies(island.anna);
    Run(6);
    EXPECT_EQ(BattleResults::Place, 1);
    EXPECT_EQ(BattleResults::Reward.Coins + BattleResults::Reward.Experience, 0);
}

TEST_F(RoyaleMatch, LeavesTheRingsKegBehindAtTheTakeOff) {
    Island island;
    AddToPlayer::GiveGunInBattle("BR_Weapon_2", 1);
    // A reference to the slot and not a copy, so the last check reads what onGathered has put
    // there.
    const std::string& tool = WeaponData::Instance().currentWeapons[1];
    EXPECT_EQ(tool, "BR_Weapon_2");
    RunningMatch::onGathered();
    EXPECT_EQ(tool, "BR_Weapon_82");
}

TEST_F(RoyaleMatch, GivesBackWhatHeHadEquipped) {
    WeaponData& carried = WeaponData::Instance();
    // The battle is ended first so that the two choices below go to his own equipment and not to
    // that of a match.
    Battle::End();
    for (const char* const weapon : {"Weapon_2", "Weapon_37"}) WeaponData::Choose(weapon);
    Battle::Begin(GameMode::BattleRoyale);
    // This must be a copy: the match changes currentWeapons, and these are the weapons that have
    // to be back at home.
    const auto own = carried.currentWeapons;
    UserConsumables::Add("Consumable_1", 2);
    {
        Island island;
        EXPECT_THAT(carried.currentWeapons, testing::ElementsAre("None", "BR_Weapon_82", "None", "None", "None"));
        AddToPlayer::GiveGunInBattle("BR_Weapon_31", 0);
        EXPECT_EQ(carried.currentWeapons[2], "BR_Weapon_31");
        // Fills both tables, so that the next match has an entry to remove from each of them.
        Ammo::clipCounts["BR_Weapon_31"] = Ammo::ammoCounts["BR_Weapon_31"] = 30;
        CarriedConsumables::Instance().PickUp(1, 3);
        Scenes::Load("Field");  // the next match
        RunFrames(3);
        EXPECT_EQ(carried.currentWeapons[2], "None");
        EXPECT_FALSE(CarriedConsumables::Instance().Has(1)) << "grenades that he found stay there, and his own at home";
        EXPECT_FALSE(Ammo::ammoCounts.contains("BR_Weapon_31") || Ammo::clipCounts.contains("BR_Weapon_31"))
            << "so do rounds";
    }
    // A bare scene will do, because it is the way home that gives his things back.
    Write("Scenes/Home.xml", "<scene/>");
    Scenes::Load("Home");
    RunFrames(3);
    EXPECT_EQ(carried.currentWeapons, own);
    EXPECT_EQ(carried.LastSlot, 3);
    // He owned 2 and picked up 3 on the island. At home he has 2 again: the finds aren't added,
    // which would make 5, and his own aren't lost.
    EXPECT_EQ(CarriedConsumables::Instance().GetAmount(1), 2);
}

TEST_F(RoyaleMatch, GivesBackTheWeaponThatHeHadInHisHandUnlessHeChoosesAnotherMeanwhile) {
    Write("Scenes/Home.xml", "<scene/>");
    WeaponData& carried = WeaponData::Instance();
    Battle::End();
    for (const char* const weapon : {"Weapon_2", "Weapon_37"}) WeaponData::Choose(weapon);
    carried.TakeSlot(0);  // by its key, in the last battle
    Battle::Begin(GameMode::BattleRoyale);
    // Slot 0, taken before the match, comes back by itself. Weapon_38, chosen while the match
    // runs, wins over it and leaves slot 3 in his hand.
    for (const auto& [chosen, slot] : {std::pair{"", 0}, {"Weapon_38", 3}}) {
        {
            Island island;
            if (*chosen) WeaponData::Choose(chosen);
        }
        Scenes::Load("Home");
        RunFrames(3);
        EXPECT_EQ(carried.LastSlot, slot) << chosen;
    }
}

TEST_F(RoyaleMatch, TheCoinsOfTheResultRing) {
    Island island;
    Make("Menus")->Add<MenuController>();
    island.IDie();
    Run(3);
    Events::OnMyPlayerDeathDelayed();
    // As third of three he has 5 coins to be counted. RunUntil waits for the sound, so the test
    // needn't know the moment when the counting starts.
    EXPECT_TRUE(RunUntil([] { return IsHeard("interface/reward"); }));
}
