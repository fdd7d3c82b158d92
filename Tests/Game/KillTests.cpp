/*
 * Checks what a player sees and hears of kills and deaths: the list after a match, the
 * announcements with their experience, banners, sounds, the score during a battle and the panel
 * before his return. The fixtures build a small world, the tests send events or call the game's
 * static entry points, let time run and read the labels back from the scene. The mode of the
 * battle and the row of kills are shared static state, so tests set the mode or reset the row
 * before they count. `PlayerList::Rows` turns score rows into text and serves the arena and island
 * tests as well.
 */
#include "AdvertisementBuff.h"
#include "AdvertisingViewer.h"
#include "Battle.h"
#include "BattleController.h"
#include "BattleRoyaleController.h"
#include "Engine/Data/Localization.h"
#include "Engine/Input/InputFeed.h"
#include "Engine/Rooms/Relay.h"
#include "Engine/Sound/SilentWorld.h"
#include "Events.h"
#include "FinishPanelPlayerList.h"
#include "GameMode.h"
#include "GameWorld.h"
#include "KeyInputKeeper.h"
#include "KillingInfo.h"
#include "MenuController.h"
#include "PauseController.h"
#include "PlayerTeam.h"
#include "RespawnPanel.h"
#include "ScoreSwitch.h"
#include "UserData.h"
#include "WeaponTables.h"

struct PlayerList : GameWorld {
    static std::shared_ptr<VirtualPlayer> Player(
        const std::string& id, const std::string& name, int kills, int deaths) {
        const auto made = std::make_shared<VirtualPlayer>();
        made->Id = id;
        made->Nickname = name;
        made->Kills = kills;
        made->Deaths = deaths;
        return made;
    }
    // What is read from above to below: names in brackets are marked as one's own.
    static std::string Rows() {
        std::string read;
        for (const Ref<ScoreItem>& row : Scenes::FindAll<ScoreItem>()) {
            // Labels are taken by their order below the row: place, name, kills, deaths. Another
            // label put before or between them shifts what is read here.
            const auto text = [&](int i) { return row->Object()->GetAllBelow<Label>()[size_t(i)]->Text(); };
            const bool mine = row->Object()->Child("me")->IsActive();
            // One's own row in second place reads "2 [Juniper] 7/4", another's "1 Wick 7/2".
            read += text(0) + (mine ? " [" : " ") + text(1) + (mine ? "] " : " ") + text(2) + "/" + text(3) + "\n";
        }
        return read;
    }
};

TEST_F(PlayerList, NamesWhoTookPartBehindAMatchWithOthers) {
    // The color code before Wick's name must not show up in the list. The player with the id "-1"
    // is the one marked as oneself.
    BattleResults::Players = {Player("3", "[ff0000]Wick", 7, 2), Player("-1", "Juniper", 7, 4)};
    for (const GameMode alone : {GameMode::Arena, GameMode::BattleRoyale}) {
        BattleResults::LastGameMode = alone;
        // In these modes no panel is made at all: the reference that comes back is empty.
        EXPECT_FALSE(FinishPanelPlayerList::Instantiate(MatchResult::Win));
    }
    BattleResults::LastGameMode = GameMode::DeathMatch;
    const Ref<FinishPanelPlayerList> list = FinishPanelPlayerList::Instantiate(MatchResult::Lose);
    EXPECT_EQ(Rows(), "1 Wick 7/2\n2 [Juniper] 7/4\n");
    EXPECT_EQ(Scenes::Find("title")->Get<Label>()->Text(), Localization::Text("0565"));
    list->OnNextClick();
    // The panel is checked after a frame has passed, not directly after the click.
    RunFrames(1);
    EXPECT_FALSE(list);
}

// Else whoever reports or befriends somebody meets another one when the order has just changed.
TEST_F(PlayerList, EachKeepsHisRowInAnyOrder) {
    BattleResults::LastGameMode = GameMode::DeathMatch;
    // The panel is opened for the sake of its ScoreRows, which are then filled by hand.
    FinishPanelPlayerList::Instantiate(MatchResult::Lose);
    const auto wick = Player("3", "Wick", 7, 2), hazel = Player("4", "Hazel", 5, 4), juno = Player("5", "Juno", 1, 9);
    const Ref<ScoreRows> table = Scenes::FindFirst<ScoreRows>();
    table->Show({wick, hazel});
    const Ref<ScoreItem> first = Scenes::FindFirst<ScoreItem>();
    table->Show({juno, hazel, wick});
    // Places follow the order in which the players are handed over, not their kills: Juno comes
    // first with 1 kill, Wick third with 7.
    EXPECT_EQ(Rows(), "1 Juno 1/9\n2 Hazel 5/4\n3 Wick 7/2\n");
    // The row made first has moved from the first to the third place and still belongs to Wick.
    // Filling the rows anew by place would have given it to Juno.
    EXPECT_TRUE(first->IsOf(*wick));
    table->Show({wick});
    // Rows of players who are gone are counted after a frame. The one that stays must be the same
    // object as before.
    RunFrames(1);
    EXPECT_EQ(Rows(), "1 Wick 7/2\n");
    EXPECT_EQ(Scenes::FindFirst<ScoreItem>(), first);
}

// --- What kills are announced as
struct Kills : GameWorld {
    // The announcements of the latest kill, each as type, plus sign, experience and a space.
    std::string told;

    Kills() {
        // The animation of death tells explosions from other kills: launcher and grenade share
        // ExplosionDead, while the flamethrower has another one and counts as a common kill.
        LoadWeapons({
            {"Weapon_0", "knife"},
            {"Weapon_1", "pistol"},
            {"Weapon_40", "launcher", "AnimationDeath=ExplosionDead"},
            {"Weapon_42", "flamethrower", "AnimationDeath=Dead3"},
            {"Grenade_1", "grenade", "Slot=6 AnimationDeath=ExplosionDead"},
        });
        KillingInfo::onShowKillInfo.Add([this](const KillingInfo::KillingMessage& message) {
            told += PrintMember(int64_t(message.typeKill), MembersOf(message.typeKill)) + "+" +
                std::to_string(message.expKill) + " ";
        });
    }
    std::string Kill(const std::string& weapon = "Weapon_1", bool head = false) {
        // Cleared first, so the result holds the messages of this kill alone.
        told.clear();
        // Has to come before OnKill, which takes the weapon and the hit on the head from here.
        KillingInfo::SetLastShootData(weapon, head);
        const int exp = KillingInfo::OnKill(1);
        // The announcements come first and the experience returned last: "HeadShot+2 DoubleKill+1
        // 3" is two messages and a total of 3.
        return told + std::to_string(exp);
    }
};

TEST_F(Kills, InARowBringMoreWithOthers) {
    Battle::Begin(GameMode::DeathMatch);
    // Extra experience by the length of the row. A common kill brings 1, so the second brings
    // 1+1=2, the third 1+2=3 and the fifth 1+4=5. The fourth and sixth have no entry and bring 1,
    // while their banners go on showing the 3 and 5 reached before.
    KillingInfo::ExpForRanges = {{2, 1}, {3, 2}, {5, 4}};
    for (const char* const expected :
        {"Common+1 1", "DoubleKill+2 2", "TripleKill+3 3", "Destroyer+3 1", "Multikill+5 5", "Multikill+5 1"})
        EXPECT_EQ(Kill(), expected);
    // Starts a new row, so the next kill is a first one again.
    KillingInfo::ResetKillingRange();
    EXPECT_EQ(Kill("Weapon_0", true), "Butcher+2 2") << "a blow stays one, on the head too";
    // The second kill since the reset: 2 for the head and 1 for the row are announced apart and
    // make 3 together.
    EXPECT_EQ(Kill("Weapon_1", true), "HeadShot+2 DoubleKill+1 3");
    // A common kill has no message of its own within a row: its 1 and the 2 for the third kill are
    // announced as one.
    EXPECT_EQ(Kill(), "TripleKill+3 3");
}

TEST_F(Kills, AreNotCountedInARowInTheArena) {
    Battle::Begin(GameMode::Arena);
    // Without rows the third kill is announced like the first. The banner shows no experience,
    // though OnKill still returns 1.
    for (int i = 0; i < 3; i++) EXPECT_EQ(Kill(), "Common+0 1");
    EXPECT_EQ(Kill("Weapon_40"), "ExplosionKill+0 1");
    EXPECT_EQ(Kill("Grenade_1"), "ExplosionKill+0 1");
    EXPECT_EQ(Kill("Weapon_42"), "Common+0 1") << "flames don't blast";
    // A weapon that isn't in the tables doesn't prevent the announcement of a hit on the head.
    EXPECT_EQ(Kill("Nothing", true), "HeadShot+0 1");
}

TEST_F(Kills, AnnounceNoExperienceThatNobodyGets) {
    for (const GameMode mode : {GameMode::BattleRoyale, GameMode::TeamBattle}) {
        Battle::Begin(mode);
        KillingInfo::ExpForRanges = {{2, 1}};
        // Makes the first kill of each mode a first one, so that the second is a double kill in
        // both.
        KillingInfo::ResetKillingRange();
        // Rows are counted in these modes, but the messages carry 0 and the entry for two kills
        // adds nothing to the 1 returned.
        EXPECT_EQ(Kill("Weapon_1", true), "HeadShot+0 1");
        EXPECT_EQ(Kill("Weapon_0"), "Butcher+0 DoubleKill+0 1");
    }
}

TEST_F(Kills, ShowOneBannerAfterTheOther) {
    Write("Test/banner.xml", "<panel><KillMessage/></panel>");
    const Ref<SceneObject> panel = Copy("Test/banner");
    // Gives an empty text when no banner is there, so that its absence can be compared like a
    // text.
    const auto shown = [] {
        return Scenes::Find("kill banner") ? Scenes::Find("kill text")->Get<Label>()->Text() : "";
    };
    // Sends the message directly, past OnKill and its counting. The 7 is what the banner of a
    // multiple kill ends with.
    const auto tell = [](KillingInfo::TypeKill type, int exp) { KillingInfo::onShowKillInfo({type, exp, 7}); };
    using enum KillingInfo::TypeKill;
    tell(HeadShot, 0);
    EXPECT_EQ(shown(), Localization::Text("kill.head")) << "at once";
    // A message without experience gets no label for it, not even one with a zero.
    EXPECT_FALSE(Scenes::Find("kill experience"));
    // Explosion kills that wait together are merged and their experience is added: 2+2+2=6. Hits
    // on the head, further below, stay apart and show 2.
    for (int i = 0; i < 3; i++) tell(ExplosionKill, 2);
    tell(Multikill, 0);
    // While others wait, 0.7 seconds are enough for the next banner to take its turn.
    Run(0.7);
    EXPECT_EQ(shown(), Localization::Text("kill.blast"));
    EXPECT_TRUE(Scenes::Find("kill experience")->Get<Label>()->Text().starts_with("+6 ")) << "one blast, one banner";
    Run(0.7);
    EXPECT_TRUE(shown().ends_with(": 7"));
    for (int i = 0; i < 3; i++) tell(HeadShot, 2);
    Run(0.7);
    EXPECT_TRUE(Scenes::Find("kill experience")->Get<Label>()->Text().starts_with("+2 "))
        << "each shot has one of its own";
    // Two hits on the head are still waiting here. Switching the panel off and on drops them, so
    // the next message is shown at once.
    panel->SetActive(false);
    panel->SetActive(true);
    tell(Common, 0);
    EXPECT_EQ(shown(), Localization::Text("kill.one")) << "also after the screen was away";
    // With nothing waiting behind it, the last banner goes away by itself within this time.
    Run(2.1);
    EXPECT_EQ(shown(), "");
    tell(Butcher, 0);
    // From here on the banner that stands is gone, and a new message brings none.
    BattleRoyaleController::onObserve(1, 5);
    tell(Common, 0);
    EXPECT_EQ(shown(), "") << "the victory stands in its place";
}

TEST_F(Kills, SoundHigherWhenTheyFollowSoon) {
    Write(
        "Test/mark.xml", R"(<panel><HitMark _killSounds="interface/kill interface/kill-2 interface/kill-3"/></panel>)");
    Copy("Test/mark");
    const auto me = VirtualPlayer::Of(Relay::LocalPlayer());
    // Seconds to wait before a kill, and the ending of the sound expected then. Two seconds keep
    // the row going, and from the third kill on it stays with the last sound. After six seconds it
    // begins again with the first.
    for (const auto& [wait, expected] : {std::pair{0, ""}, {2, "-2"}, {2, "-3"}, {2, "-3"}, {6, ""}}) {
        Run(wait);
        // The local player is the killer here, as the sound is meant for one's own kills.
        Events::PlayerKill(me, me, "");
        RunFrames(1);
        EXPECT_TRUE(IsHeard(std::string("interface/kill") + expected)) << expected;
    }
    // Long enough for the row to end, so that the first sound would be due if the world weren't
    // silenced.
    Run(6);
    Make("Result")->Add<SilentWorld>();
    Events::PlayerKill(me, me, "");
    RunFrames(1);
    EXPECT_FALSE(IsHeard("interface/kill")) << "his mine did it, and he reads his result";
}

TEST_F(Kills, AreMarkedNoMoreInTheNextLife) {
    Write("Test/mark.xml",
        R"(<panel><HitMark _marks="mark" sightSprites="sight"/><box name="mark"/><box name="sight"/></panel>)");
    const Ref<SceneObject> panel = Copy("Test/mark");
    const auto me = VirtualPlayer::Of(Relay::LocalPlayer());
    Events::PlayerKill(me, me, "");
    RunFrames(1);
    // No green is left in the color of the sight: the kill has tinted it.
    EXPECT_EQ(panel->Child("sight")->Get<Widget>()->Color().g, 0);
    // The panel is off while the time of the mark passes. When it comes back, the sight must have
    // its color again and the mark be invisible, instead of going on where they stopped.
    panel->SetActive(false);
    Run(5);
    panel->SetActive(true);
    RunFrames(1);
    EXPECT_EQ(panel->Child("sight")->Get<Widget>()->Color().g, 1);
    EXPECT_EQ(panel->Child("mark")->Get<Widget>()->Color().a, 0);
}

// --- Who killed whom in the arena
struct ArenaScore : LoggedInWorld {
    explicit ArenaScore(GameMode mode = GameMode::Arena) {
        GameData::Load(R"({"Bots":{"Spark":{"Waves":"1"}}})");
        UserData::Name = "Juniper";
        // The mode is set before the controllers are added, so that they start in the battle that
        // the test is about.
        Battle::Begin(mode);
        KeyInputKeeper::Init("");
        Write("Test/score.xml", "<panel><ScoreOverBattle/></panel>");
        const Ref<SceneObject> battle = Make("Battle");
        battle->Add<MenuController>();
        battle->Add<PauseController>();
        battle->Add<BattleController>();
        Copy("Test/score");
        RunFrames(1);
    }
    static void Hold(double seconds) {
        InputFeed::Press(Key::Tab);
        Run(seconds);
        InputFeed::Release(Key::Tab);
        // The release is handled in the frames after it, so the result can be read as soon as this
        // returns.
        RunFrames(2);
    }
};

TEST_F(ArenaScore, TakesAllBotsOfAKindAsOne) {
    const auto me = RunningMatch::RecordOf(Relay::LocalPlayer());
    for (const auto& bot : BattleController::GetController()->ActivePlayerList())
        if (bot != me) Events::PlayerKill(me, bot, "Weapon_1");
    // One bot of the kind strikes back. Its kill and the deaths of the others are summed in a
    // single row, 1/5.
    Events::PlayerKill(BattleController::GetController()->ActivePlayerList()[2], me, "Weapon_1");
    // Comes on top of the kill reported above, and both together make one death for the player,
    // not two.
    Events::OnMyPlayerDeath();
    Scenes::FindFirst<ScoreSwitch>()->Switch();
    EXPECT_EQ(PlayerList::Rows(), "1 [Juniper] 5/1\n2 Spark 1/5\n");

    Battle::Begin(GameMode::TeamBattle);  // as if they were two sides
    me->Team = PlayerTeam::Mine;
    BattleController::GetPlayerList(true)[1]->Team = PlayerTeam::Mine + 1;
    // The first switch closes the table opened above, the second opens it anew with the two teams.
    Scenes::FindFirst<ScoreSwitch>()->Switch();
    Scenes::FindFirst<ScoreSwitch>()->Switch();
    RunFrames(1);
    // Each side counts its own places, so there are two rows with a 1.
    EXPECT_EQ(PlayerList::Rows(), "1 Spark 1/5\n1 [Juniper] 5/1\n") << "the others on the left";
}

TEST_F(ArenaScore, IsSeenWhileTheKeyOfTheMenuIsHeld) {
    // A short press opens the menu and the next one closes it. Only a longer hold, as below, shows
    // the score.
    Hold(0.1);
    EXPECT_TRUE(MenuController::IsAnyOpened()) << "a short press";
    Hold(0.1);
    EXPECT_FALSE(MenuController::IsAnyOpened());
    InputFeed::Press(Key::Tab);
    Run(0.5);
    EXPECT_TRUE(Scenes::Find("match score"));
    Events::OnMyPlayerDeath();
    // The table is already open when the death happens, so it has to follow the score while it is
    // shown.
    EXPECT_EQ(PlayerList::Rows(), "1 [Juniper] 0/1\n");
    InputFeed::Release(Key::Tab);
    RunFrames(2);
    EXPECT_FALSE(Scenes::Find("match score"));
    // Letting go after a long hold must not count as the short press that opens the menu.
    EXPECT_FALSE(MenuController::IsAnyOpened());
}

struct IslandScore : ArenaScore {
    IslandScore() : ArenaScore(GameMode::BattleRoyale) {}
};
TEST_F(IslandScore, IsThereForTheSameKeyWhichOpensNothingElseThen) {
    Relay::LocalPlayer()->nickname = "Juniper";
    // The second player is connected but has no nickname, and no row may appear for him.
    for (const auto& one : {Relay::LocalPlayer(), std::make_shared<RelayPlayer>(7, false)})
        Events::OnPlayerConnected(one);
    InputFeed::Press(Key::Tab);
    Run(0.5);
    EXPECT_TRUE(Scenes::Find("match score"));
    EXPECT_EQ(PlayerList::Rows(), "1 [Juniper] 0/0\n") << "whoever is only just coming has no name yet";
    InputFeed::Release(Key::Tab);
    RunFrames(2);
    EXPECT_FALSE(Scenes::Find("match score"));
    EXPECT_FALSE(MenuController::IsAnyOpened());
}

// --- The way back from death
TEST_F(ArenaScore, LetsThePlayerReturnAtOnceForOneAdvertisement) {
    AdvertisingViewer::StartInit();
    int returned = 0;
    // The comparison adds 1 for this word and 0 for others, so this counts how often the player
    // returned.
    Events::broadcastString.Add([&returned](const std::string& word) { returned += word == "Replay"; });
    const Ref<RespawnPanel> panel = Copy("UI/Battle/Respawn")->Get<RespawnPanel>();
    const auto offered = [] { return bool(Scenes::Find("quick respawn")); };
    // A wait of no seconds brings him back within the call, without a frame in between.
    panel->StartRespawn(0);
    EXPECT_EQ(returned, 1);
    panel->StartRespawn(125);
    Run(1.1);
    // Time left is rounded up: 125-1.1=123.9 counts as 124 seconds, which is 02:04.
    EXPECT_EQ(Scenes::Find("time")->Get<Label>()->Text(), "02:04");
    // With no advertisement to be had, the panel waits in vain, and the time is hidden meanwhile.
    Options::Read({"--set", "AdsForSale=0"});
    panel->StartRespawn(9);
    panel->ShowAdForQuickRespawn();
    EXPECT_FALSE(Scenes::Find("time"));
    Run(6.5);  // for which one was waited for
    // The wait of 9 seconds ran on behind it: 9-6.5=2.5, rounded up to 3.
    EXPECT_EQ(Scenes::Find("time")->Get<Label>()->Text(), "00:03") << "the time went on";
    Options::Read({"--set", "AdsForSale=1"});
    panel->StartRespawn(4);
    EXPECT_FALSE(offered()) << "no advertisement is that short";
    panel->StartRespawn(20);
    EXPECT_TRUE(offered());
    panel->ShowAdForQuickRespawn();
    RunFrames(3);
    // After the advertisement he is back within a few frames, although 20 seconds were set.
    EXPECT_EQ(returned, 2);
    panel->StartRespawn(20);
    EXPECT_FALSE(offered()) << "once in a match";
    panel->StartRespawn(5);
    Run(5.1);
    // Just the last wait may bring him back. Had the one of 4 seconds, which was replaced, gone on
    // as well, there would be more than 3 returns by now.
    EXPECT_EQ(returned, 3) << "the waits before have ended";

    // Begin makes the offer possible again, unless an advertisement was watched before the battle.
    // The round without one comes first, because what is marked as watched isn't taken back here.
    for (const bool hasWatched : {false, true}) {  // on the way into the battle
        if (hasWatched) AdvertisementBuff::AdvertisementWatched();
        BattleController::GetController()->Begin();
        panel->StartRespawn(20);
        EXPECT_NE(offered(), hasWatched);
    }
}
