/*
 * Plays short battles on a bare floor and checks the screen of the player, on a computer and on a
 * phone. BattleScreen prepares tables, settings, player and screen; PhoneScreen adds the touch
 * controls. Input goes in as keys or fingers, time passes by Run and RunFrames, and the results
 * are read from named widgets, the weapon in the hand and the rounds. A second group of helpers
 * takes the controls away by a pause, a chat, a scene or another window, and compares what goes on
 * afterwards. Much of the state is shared, so the order of pressing, waiting and letting go is
 * part of what is tested.
 */
#include <gmock/gmock.h>

#include "Ammo.h"
#include "AppChatBanHandler.h"
#include "AppChatController.h"
#include "AppChatSendingController.h"
#include "ArmorController.h"
#include "BaseTimer.h"
#include "Battle.h"
#include "BattleKeys.h"
#include "BattleRoyaleController.h"
#include "BuildInGameController.h"
#include "CameraController.h"
#include "CarriedConsumables.h"
#include "CommandKeys.h"
#include "Cutscene.h"
#include "DamageGetter.h"
#include "EmotionController.h"
#include "Engine/Data/GameData.h"
#include "Engine/Data/Localization.h"
#include "Engine/Data/StoredSettings.h"
#include "Engine/Input/Cursor.h"
#include "Engine/Input/Input.h"
#include "Engine/Input/InputFeed.h"
#include "Engine/Interface/Interface.h"
#include "Engine/Program/Program.h"
#include "Engine/Program/Screen.h"
#include "Engine/Rooms/Relay.h"
#include "Events.h"
#include "GameMode.h"
#include "GameWorld.h"
#include "InterfaceController.h"
#include "Inventory.h"
#include "KeyInputKeeper.h"
#include "KillingInfo.h"
#include "Life.h"
#include "MenuController.h"
#include "MenuType.h"
#include "Messages.h"
#include "ObjectTrees.h"
#include "PauseController.h"
#include "PlayerEmotionController.h"
#include "PlayerFlightController.h"
#include "PlayerManager_2.h"
#include "PlayerSettings.h"
#include "PlayerSuit.h"
#include "RespawnPanel.h"
#include "ScoreSwitch.h"
#include "TS_SwipeDetector.h"
#include "TargetableObject.h"
#include "Tools/Panels/PanelTables.h"
#include "UserEmotions.h"
#include "UserSuits.h"
#include "VirtualPlayer.h"
#include "Waves.h"
#include "Weapon.h"
#include "WeaponData.h"
#include "WeaponTables.h"
#include "Whizzbang.h"

namespace {
    // Somebody to shoot at.
    class Enemy : public DamageGetter {
        DESCRIBE(Enemy, (DamageGetter), ())
    };
}

// The player on a plain floor with a pistol and a sniper rifle, and the screen of his battle.
struct BattleScreen : LoggedInWorld {
    Ref<PlayerManager_2> me;

    // The kind of device and the size of the screen are set before the screen is copied, and
    // weapons and mode before the player. The final 0.3 seconds let him take his weapon.
    explicit BattleScreen(const std::string& screen = "Interface/battle", bool isPhone = false) {
        Input::SetPhoneLike(isPhone);
        Screen::SetSize(1280, 720);
        LoadWeapons(
            {
                {"Weapon_0", "knife"},
                {"Weapon_1", "pistol"},
                {"Weapon_2", "pistol", "Damage=20"},
                {"Weapon_35", "sniper", "scope=4 sniper=1"},
                {"Weapon_260", "grenade", "Damage=95 AreaDamage=0 WaitTime=3 throw=6 blast=4 LifeTime=2"},
            },
            R"("Armor":{"Head_Speedy":{"ItemID":"1","Type":"Head","SetName":"Speedy","AP":"6"},
            "Arms_Speedy":{"ItemID":"2","Type":"Arms","SetName":"Speedy","AP":"6"},
            "Head_Crystal":{"ItemID":"3","Type":"Head","SetName":"Crystal","AP":"6"}},
            "Consumables":{"Consumable_1":{"ItemID":"1","id":"Weapon_260","type":"Grenades"}},
            "Suits":{"Suits0":{"Name":"drifter"},"Suits2":{"Name":"tide"}},
            "Emotions":{"Emotion3":{"clip":"wave"}})");
        // The tests count on these numbers: the automatic fire waits 0.12 seconds, and a hit on
        // the head counts double.
        ConfigLoader::ConfigData = {
            {"StartXPAndroid", "100"},
            {"CharacterSpeedCoeff", "1"},
            {"DamageHeadshotMod_Android", "2"},
            {"AutoFireDelay", "0.12"},
        };
        Battle::Begin(GameMode::Arena);
        Relay::SetOffline(true);
        Life::Mine().mostHealth = 100;
        // Places count from 0 here and in onSelect, but from 1 in the names on the screen: the
        // rifle at index 3 is in "slot 4". The others are empty.
        WeaponData::Instance().currentWeapons = {"Weapon_1", "None", "None", "Weapon_35", "None"};
        // A floor one meter thick whose center is half a meter down has its top at height 0, where
        // the player is put.
        MakeSolid("Floor", {0, -0.5f, 0}, {100, 1, 100});
        me = Copy("Player")->Get<PlayerManager_2>();
        me->Rebirth(true);
        me->Object()->SetPosition({});
        Copy(screen);
        Run(0.3);
    }
    // The kind of device outlives this object, and the next test would otherwise start with it.
    ~BattleScreen() override { Input::SetPhoneLike(false); }

    static std::string TextOf(const char* name) { return Scenes::Find(name)->Get<Label>()->Text(); }
    // Used as "is it shown": a part that is switched off isn't found by its name.
    static bool IsThere(const char* name) { return bool(Scenes::Find(name)); }
    // He stands at the height of the eyes, ten meters straight ahead. The name of the part
    // matters, as it tells which part of a body is hit.
    Ref<Enemy> EnemyAhead(const std::string& part = "Body") {
        const Ref<SceneObject> object = Make(part);
        object->SetPosition({0, 1.6f, 10});
        object->Add<BoxCollider>();
        return object->Add<Enemy>();
    }
    // Holds the trigger itself, past keys and buttons, so it works without BattleKeys.
    void Shoot(double seconds) {
        me->trigger.Hold(true);
        Run(seconds);
        me->trigger.Hold(false);
    }
};

TEST_F(BattleScreen, TellsHealthAndArmorInPointsOfTheSameLength) {
    struct Case {
        float health, most, armor, mostArmor;
        const char *healthText, *armorText;
        bool warns;
    };
    // The length of the whole bar, not of the filled part: with at most 50 armor and 100 health
    // one is half as long as the other, whatever is left of them.
    const auto lengthOf = [](const char* bar) { return Scenes::Find(bar)->Get<Widget>()->LocalSize().x; };
    // Points are rounded up, so 19.5 reads 20 and 6.2 reads 7. The warning goes by the true value:
    // 19.5 of 100 is below a fifth, 20 is not, and 0 of 0 warns of nothing.
    const Case cases[] = {
        {100, 100, 0, 0, "100 / 100", "", false},
        {105, 105, 12, 12, "105 / 105", "12 / 12", false},
        {19.5f, 100, 6.2f, 50, "20 / 100", "7 / 50", true},
        {20, 100, 100, 100, "20 / 100", "100 / 100", false},
        {0, 0, 0, 0, "0 / 0", "", false},
    };
    for (const Case& one : cases) {
        Life::Mine().mostHealth = one.most;
        Life::Mine().mostArmor = one.mostArmor;
        // A value that none of the cases has, so that the health set below is a change each time.
        Life::Mine().SetHealth(-1);
        Life::Mine().SetArmor(one.armor);
        Life::Mine().SetHealth(one.health);
        EXPECT_EQ(TextOf("health points") + " " + TextOf("most health"), one.healthText);
        EXPECT_EQ(IsThere("armor row"), one.armor > 0);
        if (one.armor > 0) EXPECT_EQ(TextOf("armor points") + " " + TextOf("most armor"), one.armorText);
        if (one.armor > 0) EXPECT_NEAR(lengthOf("armor") / lengthOf("health"), one.mostArmor / one.most, 0.01f);
        EXPECT_EQ(IsThere("low health"), one.warns) << one.health;
    }
}

TEST_F(BattleScreen, ShowsAHitInTheFrameOfItsShotAndAKillLonger) {
    const Ref<Widget> mark = Scenes::Find("hit mark")->Get<Widget>();
    EnemyAhead("Head_Rotate");
    // So short a press is still one shot, and mark and number have to be there right after it.
    Shoot(0.02);
    EXPECT_FLOAT_EQ(mark->Alpha(), 0.55f);
    EXPECT_EQ(Scenes::Find("HitLabel(Clone)")->GetBelow<Label>()->Text(), "20");
    Run(0.22);
    EXPECT_EQ(mark->Alpha(), 0);
    Run(1);
    EXPECT_FALSE(IsThere("HitLabel(Clone)"));

    const auto killer = VirtualPlayer::Of(Relay::LocalPlayer());
    Events::PlayerKill(killer, killer, "");
    // Three times 12.7 is 38.1 and reads "38". Were each pellet rounded first, it would be 39.
    for (int pellet = 0; pellet < 3; pellet++) Events::AddHitLabel({0, 1, 10}, 12.7f, false, true);
    RunFrames(1);
    EXPECT_EQ(mark->Color().g, 0) << "a kill outdoes its own hit";
    EXPECT_EQ(Scenes::Find("HitLabel(Clone)")->GetBelow<Label>()->Text(), "38") << "all pellets together";
    EXPECT_EQ(TextOf("kills"), "1");
    // The mark of a mere hit was gone after 0.24 seconds; that of a kill has to last beyond 0.4.
    Run(0.4);
    EXPECT_GT(mark->Alpha(), 0);
}

TEST_F(BattleScreen, PointsToWhoeverHasHitThePlayer) {
    // The number in the name is the one given to GetDamage below, which is how the place of the
    // shooter is found.
    const Ref<SceneObject> enemy = Make("Player7"), arc = Scenes::Find("hit direction");
    Run(3);  // he is safe at first
    for (const auto& [place, degrees] :
        {std::pair{Vector3{10, 0, 0}, 90.f}, {{10, 0, 10}, 45.f}, {{0, 0, -10}, 180.f}, {{-10, 0, 0}, 270.f}}) {
        enemy->SetPosition(place);
        me->GetDamage(1, 7, "");
        RunFrames(1);
        EXPECT_GT(arc->Get<Widget>()->Alpha(), 0);
        // The angle of the arc grows against the clock, the directions here with it. For somebody
        // in the east it is turned to 270, and 720 - 270 = 450 leaves 90.
        EXPECT_NEAR(std::fmod(720 - arc->Parent()->LocalEulerAngles().z, 360.f), degrees, 0.1f);
    }
}

TEST_F(BattleScreen, SlotsFollowTheWeaponInTheHand) {
    EXPECT_FALSE(IsThere("slot 2"));
    EXPECT_EQ(Scenes::Find("slot 4")->GetBelow<Label>()->Text(), "5") << "before it was ever taken";
    // Looked for below its slot, because the slots have parts of the same name.
    EXPECT_EQ(ObjectTrees::FindTransform(Scenes::Find("slot 4"), "in the pocket")->Get<Label>()->Text(), "/15");
    WeaponData::onSelect(3);
    Run(0.2);
    // The slot of the weapon in the hand is wider than the others.
    EXPECT_EQ(Scenes::Find("slot 4")->Get<Widget>()->Width(), 95);
    EXPECT_EQ(Scenes::Find("slot 1")->Get<Widget>()->Width(), 66);
    EXPECT_EQ(TextOf("AmmoLabel"), "5");
    EXPECT_EQ(TextOf("carried"), "/ 15");
    SetRounds("Weapon_35", 4, 2);
    // The color of the count changes a frame after the rounds, not with the next shot.
    RunFrames(1);
    EXPECT_EQ(Scenes::Find("AmmoLabel")->Get<Label>()->Color().g, 0) << "a fifth of all that it takes";
}

TEST_F(BattleScreen, CountsWhatTheMatchTells) {
    for (const char* const counter : {"wave", "enemies", "time left", "score"})
        EXPECT_FALSE(IsThere(counter)) << counter;
    // The later call counts: of 65 and 20 seconds the second is on the screen.
    for (const int64_t seconds : {65, 20}) BaseTimer::onTimeLeft(seconds);
    EXPECT_EQ(TextOf("time left"), "00:20");
    // The first wave is no news and gets no banner; the second does.
    Waves::onWave(1);
    EXPECT_FALSE(IsThere("wave banner"));
    Waves::onWave(2);
    Waves::onEnemies(14);
    BaseMatchController::onScore(140);
    EXPECT_TRUE(IsThere("wave banner"));
    RunFrames(1);
    EXPECT_TRUE(IsHeard("interface/wave"));
    EXPECT_EQ(TextOf("wave"), Localization::Text("0604") + " 2");
    // The text is put together again when the language changes, with the number of the wave that
    // was told before.
    Localization::SetLanguage("Русский");
    EXPECT_EQ(TextOf("wave"), Localization::Text("0604") + " 2") << "he has chosen another language from the pause";
    // "14" enemies and the score "140" are read as one text.
    EXPECT_EQ(TextOf("enemies") + TextOf("score"), "14140");
    Run(2.1);
    EXPECT_FALSE(IsThere("wave banner"));
    Waves::onEnemies(0);
    EXPECT_TRUE(IsThere("wave banner")) << "it is over, for a moment";
}

TEST_F(BattleScreen, FiresByItselfAtWhomThePlayerSees) {
    // With a delay of 0.12 seconds nothing is held after 0.08, and fire has begun after 0.16.
    PlayerSettings::AutoFire = true;
    const Ref<Enemy> enemy = EnemyAhead();
    Run(0.08);
    EXPECT_FALSE(me->trigger.isHeldForHim);
    Run(0.08);
    EXPECT_TRUE(me->trigger.isHeldForHim);
    // Five meters aside he is off the crosshair, and the trigger is let go in the next frame
    // without a delay.
    enemy->Object()->SetPosition({5, 1.6f, 10});
    RunFrames(1);
    EXPECT_FALSE(me->trigger.isHeldForHim);
    enemy->Object()->SetPosition({0, 1.6f, me->currWeapon->Controller()->AttackDistance + 2});
    Run(0.5);
    EXPECT_FALSE(me->trigger.isHeldForHim) << "the weapon doesn't reach him";

    enemy->Object()->SetPosition({0, 1.6f, 10});
    WeaponData::onSelect(3);
    // Far longer than the delay: all 5 rounds are still there because the rifle waits for its
    // scope.
    Run(1.5);
    EXPECT_EQ(me->currWeapon->AmmoInClip(), 5) << "not without the scope";
    me->currWeapon->Scope();
    // Two shots fit into 2.5 seconds, as each needs about one second of loading. The ring is shown
    // meanwhile.
    Run(2.5);
    EXPECT_EQ(me->currWeapon->AmmoInClip(), 3) << "a second for each shot";
    const Ref<Widget> ring = Scenes::Find("loading")->Get<Widget>();
    EXPECT_EQ(ring->Alpha(), 1);
    WeaponData::onSelect(0);
    Run(0.2);
    EXPECT_EQ(ring->Alpha(), 0) << "another weapon has none";
}

struct PhoneScreen : BattleScreen {
    // The screen is already there when BattleKeys is added.
    PhoneScreen() : BattleScreen("Interface/battle-phone", true) { Make("Keys")->Add<BattleKeys>(); }

    // Moves first and presses then, so that the press begins at the new place. The mouse serves as
    // a single finger; Leave has to follow before the next Touch.
    static void Touch(Vector2 place) {
        InputFeed::MoveMouseTo(place);
        InputFeed::Press(Key::Mouse0);
        RunFrames(1);
    }
    static void Leave() {
        InputFeed::Release(Key::Mouse0);
        RunFrames(1);
    }
    // For tests with several fingers. Each number is a finger of its own, which needs Began before
    // Moved and Ended to be let go.
    static void MoveFinger(int finger, TouchPhase phase, Vector2 place) {
        InputFeed::MoveFinger(finger, phase, place);
        RunFrames(1);
    }
    // Something that takes the controls from the player, and what brings them back.
    struct Taker {
        const char* name;
        std::function<void()> takes, givesBack;
    };
    // Four ways of losing the controls. For the pause the test has to add a MenuController itself,
    // and for the death the protection after a start must have run out, or the damage wouldn't
    // kill.
    std::vector<Taker> TakersOfControls() const {
        const Ref<PlayerEmotionController> gestures = me->Object()->Get<PlayerEmotionController>();
        return {
            {"a gesture", [=] { gestures->StartAnimation("Emotion3"); }, [=] { gestures->End(); }},
            {"a scene", [] { Cutscene::onShown(true); }, [] { Cutscene::onShown(false); }},
            {"death", [this] { me->GetDamage(1000, 0, ""); }, [] { Events::BroadcastString("Replay"); }},
            {"the pause", [] { MenuEvents::OpenMenuEvent(MenuType::Pause); },
                [] { MenuController::Instance->CloseAll(); }},
        };
    }
    static Vector2 PlaceOf(const char* name) { return PlaceOf(Scenes::Find(name)); }
    // Gives pixels of the screen, as the fingers need them, from the middle of an object.
    static Vector2 PlaceOf(const Ref<SceneObject>& object) {
        return InterfaceRoot::Above(*object).ToPixels(object->Position());
    }
};

TEST_F(PhoneScreen, ThumbsWalkAndFire) {
    const Vector2 corner = PlaceOf("LeftJoystick");
    Touch({300, 400});
    EXPECT_NEAR(PlaceOf("LeftJoystick").x, 300, 1) << "the stick comes to the thumb";
    // The stick is where the thumb came down, so 100 pixels up from there is straight ahead, and
    // he walks along z.
    InputFeed::MoveMouseTo({300, 500});
    Run(1);
    EXPECT_GT(me->Object()->Position().z, 2);
    Leave();
    EXPECT_EQ(PlaceOf("LeftJoystick"), corner);

    Touch(PlaceOf("Fire"));
    // Of 5 rounds at least three are gone, so one touch fires again and again.
    Run(0.35);
    EXPECT_LE(me->currWeapon->AmmoInClip(), 2) << "as long as it is held";
    Leave();
    EXPECT_FALSE(me->trigger.isHeld);
}

TEST_F(PhoneScreen, NothingThatIsAnnouncedCoversTheSight) {
    // Measures from the middle of the screen up to the lower edge of the banner and turns pixels
    // into units of the interface, so that one limit fits all sizes of the screen.
    const auto roomBelow = [](const char* name) {
        const Ref<Widget> banner = Scenes::Find(name)->Get<Widget>();
        return (banner->ItsRoot().ToPixels(banner->WorldCorners()[0]).y - float(Screen::Height()) / 2) *
            banner->ItsRoot().UnitsPerPixel();
    };
    constexpr float sight = 40;
    for (const auto& [width, height] : {std::pair{1280, 720}, {1280, 800}, {960, 720}}) {
        Screen::SetSize(width, height);
        // Texts differ in length between languages, and a longer one may take more lines and reach
        // further down.
        for (const std::string& language : Localization::Languages()) {
            Localization::SetLanguage(language);
            for (const char* const text :
                {"0810", "0815", "playersMaps.begins", "capture.begins", "hud.moved", "royale.squad", "story.crates"}) {
                InterfaceController::instance->Announce(Localization::Text(text), "waves");
                Run(0.3);
                EXPECT_GE(roomBelow("start message"), sight)
                    << text << ", " << language << ", " << width << "x" << height;
                KillingInfo::onShowKillInfo({KillingInfo::TypeKill::Multikill, 5, 12});
                Run(0.3);
                EXPECT_GE(roomBelow("kill banner"), sight)
                    << text << ", " << language << ", " << width << "x" << height;
                // Lets both banners go before the next text comes.
                Run(2);
            }
        }
    }
}

TEST_F(PhoneScreen, AThumbTurnsTheViewAsFarAsideAsUpAndAPressDoesNot) {
    const auto view = [] { return CameraController::instance->currentViewRotation; };
    // Gives the turn in degrees by one touch that comes down, moves and is lifted. The angle
    // before is read first, as the view isn't set back between calls.
    const auto turnedBy = [&](Vector2 from, Vector2 way) {
        const Vector3 before = view();
        Touch(from);
        InputFeed::MoveMouseTo(from + way);
        RunFrames(1);
        Leave();
        return view() - before;
    };
    // 60 pixels turn by 25 degrees in both directions. Looking up makes the first angle smaller,
    // hence the minus.
    EXPECT_FLOAT_EQ(turnedBy({800, 500}, {60, 0}).y, 25);
    EXPECT_FLOAT_EQ(turnedBy({800, 500}, {0, 60}).x, -25);
    // 14 pixels both ways are about 20 in all, which on this button is still a press and turns
    // nothing; 60 turn the view. On the fire button 5 pixels are enough.
    EXPECT_EQ(turnedBy(PlaceOf("Jump"), {14, -14}), Vector3()) << "it slipped";
    EXPECT_NE(turnedBy(PlaceOf("Jump"), {60, 0}).y, 0);
    EXPECT_NE(turnedBy(PlaceOf("Fire"), {5, 0}).y, 0) << "one aims with it";
}

TEST_F(PhoneScreen, WhoHoldsAButtonAimsWithAnotherFinger) {
    using enum TouchPhase;
    // Without a grenade there would be nothing to hold for the last of the three.
    CarriedConsumables::Instance().PickUp(1, 1);
    RunFrames(2);
    const Vector2 open{800, 500}, way{60, 0};
    // Starts where the second finger is already, so the calls have to follow one another: the
    // second begins where the first one ended.
    const auto turnedBySwipe = [&](Vector2 from) {
        const float before = CameraController::instance->currentViewRotation.y;
        MoveFinger(2, Moved, from + way);
        return CameraController::instance->currentViewRotation.y - before;
    };
    for (const char* const held : {"Fire", "Jump", "Grenades"}) {
        MoveFinger(1, Began, PlaceOf(held));
        MoveFinger(2, Began, open);
        EXPECT_NEAR(turnedBySwipe(open), 25, 1) << held;
        MoveFinger(1, Ended, PlaceOf(held));
        // Lifting the other finger must neither stop the swipe nor make the view jump; the next 60
        // pixels again are 25 degrees.
        EXPECT_NEAR(turnedBySwipe(open + way), 25, 1) << held << " was let go";
        MoveFinger(2, Ended, open);
    }
}

TEST_F(PhoneScreen, ThumbsMayComeAndGoWhileTheirControlsAreAway) {
    using enum TouchPhase;
    const Vector2 left{300, 300}, ahead{300, 400}, right{900, 400}, aside{960, 400};
    // More than half a meter in half a second counts as walking, so that a little sliding doesn't.
    const auto walks = [&] {
        const Vector3 before = me->Object()->Position();
        Run(0.5);
        return Vector3::Distance(before, me->Object()->Position()) > 0.5f;
    };
    Make("Menus")->Add<MenuController>();
    Run(5);  // he is safe at first
    // Each way of taking the controls is tried twice: first the walking thumb goes away meanwhile
    // and another lands, then both land before the controls are back.
    for (const auto& [name, takes, givesBack] : TakersOfControls()) {
        MoveFinger(1, Began, left);
        MoveFinger(1, Moved, ahead);
        EXPECT_TRUE(walks()) << name;
        takes();
        Run(0.2);
        // Behind the pause the stick may remain on the screen, as an open menu keeps the touches
        // from it.
        EXPECT_TRUE(!IsThere("LeftJoystick") || MenuController::IsAnyOpened()) << name;
        MoveFinger(1, Ended, ahead);
        MoveFinger(2, Began, right);
        givesBack();
        Run(0.2);
        EXPECT_FALSE(walks()) << name << ": the left thumb has gone, the right one looks";
        MoveFinger(2, Ended, right);

        // Waits until he can be killed again, which the taker called death needs.
        Run(5);
        takes();
        Run(0.2);
        MoveFinger(1, Began, left);
        MoveFinger(2, Began, right);
        givesBack();
        Run(0.2);
        const float yaw = CameraController::instance->currentViewRotation.y;
        // The finger landed while nothing listened, and still its next 60 pixels turn the view by
        // 25 degrees: it is counted from where it is, without a jump.
        MoveFinger(2, Moved, aside);
        EXPECT_NEAR(CameraController::instance->currentViewRotation.y - yaw, 25, 0.1f) << name;
        MoveFinger(1, Moved, ahead);
        EXPECT_TRUE(walks()) << name << ": both have come too early";
        MoveFinger(1, Ended, ahead);
        MoveFinger(2, Ended, aside);
        Run(5);
    }
}

TEST_F(PhoneScreen, TheStickStaysWhereAThumbHasLandedAlsoWhileItIsAway) {
    using enum TouchPhase;
    const Vector2 thumb{450, 500};
    Make("Menus")->Add<MenuController>();
    for (const bool hides : {false, true}) {
        PlayerSettings::HideJoystick = hides;
        // Tells the controls that the option has changed; the field alone is only a value.
        Events::OnChangeControl();
        for (const auto& [name, takes, givesBack] : TakersOfControls()) {
            SCOPED_TRACE(std::string(name) + (hides ? ", the stick is hidden" : ""));
            Run(5);  // he is safe at first
            MoveFinger(1, Began, thumb);
            EXPECT_NEAR(PlaceOf("LeftJoystick").x, thumb.x, 1);
            takes();
            Run(0.3);
            givesBack();
            Run(0.2);
            // The thumb hasn't moved since it landed. Were the stick put back to its usual place
            // meanwhile, the thumb would be beside its middle and he would walk.
            const Vector3 before = me->Object()->Position();
            Run(0.5);
            EXPECT_NEAR(Vector3::Distance(me->Object()->Position(), before), 0, 0.1f);
            EXPECT_NEAR(PlaceOf("LeftJoystick").x, thumb.x, 1);
            MoveFinger(1, Ended, thumb);
        }
    }
}

TEST_F(PhoneScreen, GesturesStayWhileHeWalksAndCloseWhenHeDoesSomethingElse) {
    using enum TouchPhase;
    // The second finger taps while the first may still rest on the stick.
    const auto tap = [&](Vector2 place) {
        MoveFinger(2, Began, place);
        MoveFinger(2, Ended, place);
        RunFrames(1);
    };
    const Vector2 left{300, 300}, right{900, 400}, gestures = PlaceOf("emotionButton");
    // The list closes by a touch on the stick's side, on the view's side, on another button and on
    // its own button.
    for (const Vector2 elsewhere : {left, right, PlaceOf("Jump"), gestures}) {
        MoveFinger(1, Began, left);
        tap(gestures);
        // Lifting the thumb that walked must leave the list open.
        MoveFinger(1, Ended, left);
        RunFrames(1);
        EXPECT_TRUE(EmotionController::IsOpen());
        tap(elsewhere);
        EXPECT_FALSE(EmotionController::IsOpen()) << elsewhere.x;
    }
}

TEST_F(PhoneScreen, AViewThatBeginsOnAButtonAmidItsHalfPressesNothing) {
    const auto changesView = [&](Vector2 way) {
        const auto before = me->camera_mode;
        const Vector2 from = PlaceOf("View");
        Touch(from);
        EXPECT_EQ(me->camera_mode, before) << "not before the finger is lifted";
        InputFeed::MoveMouseTo(from + way);
        RunFrames(1);
        // The finger goes out and half the way back before it is lifted. What counts is how far it
        // has been: 60 pixels are too many, although it ends at 30.
        InputFeed::MoveMouseTo(from + way * 0.5f);  // it may come back to the button
        RunFrames(1);
        Leave();
        return me->camera_mode != before;
    };
    EXPECT_TRUE(changesView({14, 14}));
    EXPECT_FALSE(changesView({60, 0}));
}

TEST_F(PhoneScreen, HelpWithAimingLetsAThumbGo) {
    PlayerSettings::AutoAim = true;
    const auto yaw = [] { return CameraController::instance->currentViewRotation.y; };
    const Ref<Enemy> enemy = EnemyAhead();
    enemy->Object()->Add<TargetableObject>()->center = {};
    // 1.2 meters aside at a distance of 10 is about 7 degrees, near enough for the help to turn
    // the view to him.
    enemy->Object()->SetPosition({1.2f, 1.6f, 10});
    Run(1);
    const float helped = yaw();
    EXPECT_GT(helped, 2);
    Touch({900, 500});
    // Twelve pixels to the left, at 25 degrees for 60, are 5 degrees. The help must not pull them
    // back in the frames in which the thumb rests.
    for (int pixels = 1; pixels <= 12; pixels++) {  // slowly: in most frames it doesn't move
        InputFeed::MoveMouseTo({900.f - float(pixels), 500});
        RunFrames(3);
    }
    EXPECT_NEAR(yaw(), helped - 5, 1);
}

TEST_F(PhoneScreen, WeaponsStayWhereAThumbKnowsThem) {
    const Vector2 rifle = PlaceOf("slot 4");
    WeaponData::Equip("Weapon_0");
    WeaponData::onSelect(3);
    Run(0.5);
    // The slot grows when it is chosen and a neighbor gets a weapon, but its middle may not move
    // aside.
    EXPECT_EQ(PlaceOf("slot 4").x, rifle.x);
    EXPECT_GT(Scenes::Find("slot 4")->Get<Widget>()->Height(), 90);
    EXPECT_TRUE(IsThere("slot 5")) << "faint, and empty";
}

TEST_F(PhoneScreen, WhoWritesHasNoButtonsUnderTheChat) {
    // There has to be somebody to write to: the chat on the screen works with this sender.
    Make("Chat")->Add<NetworkView>()->Object()->Add<AppChatSendingController>();
    Scenes::Find("chat")->Call("Select");
    RunFrames(2);
    EXPECT_TRUE(IsThere("chat entry"));
    EXPECT_FALSE(IsThere("Jump"));
    Touch(PlaceOf("say nothing"));
    Leave();
    EXPECT_FALSE(IsThere("chat entry"));
    EXPECT_TRUE(IsThere("Jump"));

    Scenes::Find("chat")->Call("Select");
    RunFrames(2);
    // When all players are there an entry without text is closed; he would otherwise begin the
    // match without buttons.
    RunningMatch::onGathered();
    EXPECT_FALSE(IsThere("chat entry")) << "he has written nothing";
}

TEST_F(PhoneScreen, ButtonsAreThereWhileTheyDoSomething) {
    PlayerSettings::AutoFire = true;
    EXPECT_TRUE(IsThere("Reload") && IsThere("Second fire"));
    PlayerFlightController::onHands(true, false);
    EXPECT_FALSE(IsThere("Second fire")) << "his hands are empty";
    // Switching the option shows and hides the same button, and must not forget that the hands are
    // empty.
    PlayerSettings::AutoFire = false;
    PlayerSettings::AutoFire = true;
    EXPECT_FALSE(IsThere("Second fire")) << "also for who looks into the options meanwhile";
    PlayerFlightController::onHands(true, true);
    EXPECT_TRUE(IsThere("Second fire"));
    WeaponData::Equip("Weapon_0");
    // The knife has come to the second place, index 1.
    WeaponData::onSelect(1);
    Run(1);
    EXPECT_FALSE(IsThere("Reload")) << "a blade takes no rounds";
}

TEST_F(PhoneScreen, ButtonsStandWhereThePlayerPutsThem) {
    const Ref<SceneObject> jump = Scenes::Find("Jump");
    const Vector3 usual = jump->LocalPosition();
    // The sheet has copies of the controls with the same names. That is why they are looked for
    // below it, while Scenes::Find before this gave the button of the battle.
    const Ref<SceneObject> sheet = Copy("Interface/button-layout");
    RunFrames(1);
    Touch({1100, 100});
    Leave();
    const Ref<SceneObject> copy = ObjectTrees::FindTransform(sheet, "Jump");
    const Vector2 from = InterfaceRoot::Above(*copy).ToPixels(copy->Position());
    Touch(from);
    Leave();
    EXPECT_FLOAT_EQ(copy->LocalScale().x, 1.3f) << "a tap";
    Touch(from);
    // A touch that moves shifts the copy and keeps its size; one that stays changes the size.
    InputFeed::MoveMouseTo(from + Vector2{-50, 30});
    RunFrames(1);
    Leave();
    EXPECT_FLOAT_EQ(copy->LocalScale().x, 1.3f) << "no tap";
    // The button of the battle doesn't move along with its copy. It takes place and size only when
    // SaveButtons is called.
    EXPECT_EQ(jump->LocalPosition(), usual);
    sheet->Call("SaveButtons");
    EXPECT_EQ(jump->LocalPosition(), usual + Vector3(-50, 30, 0));
    EXPECT_FLOAT_EQ(jump->LocalScale().x, 1.3f);

    // Drags a control and tells whether it stayed within 2 pixels of where it was let go. One that
    // isn't allowed there has gone elsewhere by then.
    const auto move = [&](const char* name, Vector2 to) {
        const Ref<SceneObject> control = ObjectTrees::FindTransform(sheet, name);
        Touch(InterfaceRoot::Above(*control).ToPixels(control->Position()));
        InputFeed::MoveMouseTo(to);
        RunFrames(1);
        Leave();
        return (InterfaceRoot::Above(*control).ToPixels(control->Position()) - to).Length() < 2;
    };
    // Each tap takes the next size: 1, 1.3, 1.5, 0.8 and 1 again. A size that would cover a
    // neighbor is left out, so the fire button goes from 1 straight to 0.8.
    const std::pair<const char*, std::vector<float>> taps[] = {
        {"LeftJoystick", {1.3f, 1.5f, 0.8f, 1}}, {"Upgrade", {1.3f, 1.5f, 0.8f, 1}},
        {"Fire", {0.8f, 1}},  // larger it would lie on its neighbors
    };
    for (const auto& [name, sizes] : taps) {
        const Ref<SceneObject> control = ObjectTrees::FindTransform(sheet, name);
        for (const float size : sizes) {
            Touch(InterfaceRoot::Above(*control).ToPixels(control->Position()));
            Leave();
            EXPECT_FLOAT_EQ(control->LocalScale().x, size) << name;
        }
    }
    EXPECT_FALSE(move("Jump", PlaceOf("Fire"))) << "it would be pressed for that";
    EXPECT_FALSE(move("Reload", PlaceOf("slot 3"))) << "it would lie below the weapon";
    EXPECT_FALSE(move("Reload", PlaceOf("map"))) << "the map could no longer be opened";
    EXPECT_FALSE(move("Reload", PlaceOf("buttons"))) << "nothing could be saved any more";
    EXPECT_TRUE(move("View", {640, 360}));
    EXPECT_TRUE(move("Grenades", {700, 200}));
    sheet->Call("SaveButtons");
    // The grenades were moved to a free place, and so they are among what is written down.
    EXPECT_THAT(StoredSettings::Protected().Get("ButtonsPositionNewUi", ""), testing::HasSubstr("Grenades"));

    // A place from the settings is held to the same limits as a drag: 700 is too far to the right
    // for the stick, and it is put at 528 pixels.
    StoredSettings::Protected().Set(
        "ButtonsPositionNewUi", R"([{"nameButton":"LeftJoystick","positionButton":{"x":700,"y":0}}])");
    const Ref<SceneObject> screen = Copy("Interface/battle-phone");
    const Ref<SceneObject> stick = ObjectTrees::FindTransform(screen, "LeftJoystick");
    EXPECT_NEAR(PlaceOf(stick).x, 528, 1) << "he had put it where it doesn't walk";

    // The text breaks off in the middle. It has to be reported, and the screen has to come up all
    // the same.
    StoredSettings::Protected().Set("ButtonsPositionNewUi", "[{\"nameButton\":");
    Copy("Interface/battle-phone");
    EXPECT_FALSE(TakeErrors().empty()) << "says so, and stays usable";
}

TEST_F(PhoneScreen, AControlKeepsItsPlaceUntilItIsLiftedOnAnother) {
    using enum TouchPhase;
    const Ref<SceneObject> sheet = Copy("Interface/button-layout");
    RunFrames(1);
    const auto placeOf = [&](const char* name) { return PlaceOf(ObjectTrees::FindTransform(sheet, name)); };
    const Vector2 jump = placeOf("Jump"), reload = placeOf("Reload"), view = placeOf("View");
    const auto isAt = [&](const char* name, Vector2 place) { return (placeOf(name) - place).Length() < 1; };
    // The first finger carries "Reload" to the place of "Jump" and stays down. Whatever the second
    // does there must not move or resize anything.
    MoveFinger(1, Began, reload);
    MoveFinger(1, Moved, jump);
    MoveFinger(2, Began, jump);
    MoveFinger(2, Ended, jump);
    EXPECT_TRUE(isAt("Reload", jump)) << "it follows the first finger";
    // The place that "Reload" came from looks empty, but it is kept until "Reload" has been let go
    // somewhere for good.
    MoveFinger(2, Began, view);
    MoveFinger(2, Moved, reload);
    MoveFinger(2, Ended, reload);
    EXPECT_TRUE(isAt("View", view)) << "the other one may have to go back there";
    // Saving in the middle of a drag takes the last valid place, not the one under the finger.
    sheet->Call("SaveButtons");
    EXPECT_LT((PlaceOf("Reload") - reload).Length(), 1) << "where it can't stay it isn't saved";
    MoveFinger(1, Ended, jump);
    EXPECT_TRUE(isAt("Reload", reload));

    MoveFinger(1, Began, jump);
    // The middle of the button stops 56 pixels from each edge: 1280 - 56 = 1224, and 56 from
    // below.
    MoveFinger(1, Moved, {1279, 1});
    EXPECT_TRUE(isAt("Jump", {1224, 56})) << "all of it stays on the screen";
    MoveFinger(1, Moved, jump);
    EXPECT_TRUE(isAt("Jump", jump)) << "and comes back with the finger";
    MoveFinger(1, Ended, jump);
}

TEST_F(PhoneScreen, QuickSwipesAndTapsAreTold) {
    const Ref<SceneObject> area = Make("Area");
    // Without fitting to its widget, and with 2000 by 2000, the area takes touches at the places
    // used below.
    area->Add<TouchArea>()->fits = false;
    area->Get<TouchArea>()->size = {2000, 2000};
    const Ref<TS_SwipeDetector> swipes = area->Add<TS_SwipeDetector>();
    std::string told;
    for (const auto& [list, word] : {std::pair{&swipes->OnSwipeRight, 'r'}, {&swipes->OnSwipeLeft, 'l'},
             {&swipes->OnSwipeUp, 'u'}, {&swipes->OnSwipeDown, 'd'}, {&swipes->OnTap, 't'}})
        list->Add({swipes.Get(), [&told, word] { told += word; }});
    // In turn: right; nothing, as 50 isn't enough; left; up, since an even diagonal counts as
    // upright; down; a tap; and nothing for 20, too far for a tap and too short for a swipe.
    for (const Vector2& way : {Vector2{51, 0}, {50, 0}, {-60, 20}, {60, 60}, {10, -80}, {9, 0}, {20, 0}}) {
        const Vector2 from{400, 300};
        Touch(from);
        InputFeed::MoveMouseTo(from + way);
        Leave();
    }
    EXPECT_EQ(told, "rludt");
    // It doesn't move, which would be a tap, but 0.6 seconds are too long for one.
    Touch({400, 300});
    Run(0.6);
    Leave();
    EXPECT_EQ(told, "rludt") << "too slow";
}

// The key draws the grenade when pressed and throws it when let go, and then the weapon from
// before comes back.
TEST_F(BattleScreen, AKeyThrowsAGrenade) {
    const auto inHand = [&] { return me->currWeapon->Object()->Name(); };
    KeyInputKeeper::Init("");
    CommandKeys::areForBattle = true;
    EXPECT_FALSE(IsThere("use")) << "he has none";
    std::string told;
    Messages::onShow.Add({me.Get(), [&told](const std::string& text, float) { told = text; }});
    InputFeed::Press(Key::G);
    RunFrames(1);
    InputFeed::Release(Key::G);
    EXPECT_EQ(told, Localization::Text("hud.noGrenades"));
    CarriedConsumables::Instance().PickUp(1, 2);
    RunFrames(2);
    EXPECT_EQ(TextOf("left"), "2");
    // While the key is down nothing flies and nothing is counted. The grenade is taken from the
    // store with the throw.
    for (const int left : {1, 0}) {
        InputFeed::Press(Key::G);
        Run(0.3);
        EXPECT_EQ(inHand(), "Weapon_260");
        EXPECT_EQ(Scenes::FindAll<Whizzbang>().size(), 0);
        InputFeed::Release(Key::G);
        Run(0.5);
        EXPECT_EQ(Scenes::FindAll<Whizzbang>().size(), 1);
        EXPECT_EQ(CarriedConsumables::Instance().GetAmount(1), left);
        Run(0.6);
        EXPECT_EQ(inHand(), "Weapon_1") << "his own again";
        // Long enough that the grenade is gone and the next one may be thrown, or the check for no
        // flying grenade would fail in the second round.
        Run(3);
    }
    EXPECT_FALSE(IsThere("use")) << "all are used up";
    CarriedConsumables::Instance().PickUp(1, 3);
    RunFrames(2);
    EXPECT_TRUE(IsThere("use")) << "he has found more";
}

TEST_F(BattleScreen, WhoeverOwnsMoreGrenadesThanOneLifeHasRoomForReadsIt) {
    KeyInputKeeper::Init("");
    CommandKeys::areForBattle = true;
    Battle::Begin(GameMode::DeathMatch);
    std::string told;
    Messages::onShow.Add({me.Get(), [&told](const std::string& text, float) { told = text; }});
    // Five are owned, but two are all that one life may throw in this mode.
    CarriedConsumables::Instance().PickUp(1, 5);
    RunFrames(2);
    const auto press = [](double rest) {
        InputFeed::Press(Key::G);
        Run(0.3);
        InputFeed::Release(Key::G);
        Run(rest);
    };
    press(1);
    // Thrown one second after the first, this one is refused without a message, which leaves 4.
    // The next makes 3, and from then on the message comes instead of a throw.
    press(4);  // too soon, as the button shows
    press(4);
    EXPECT_EQ(told, "");
    EXPECT_EQ(CarriedConsumables::Instance().GetAmount(1), 3);
    press(1);
    EXPECT_EQ(told, Localization::Text("hud.grenadesLater"));
    EXPECT_EQ(CarriedConsumables::Instance().GetAmount(1), 3);
}

TEST_F(BattleScreen, NobodyThrowsSoonerBecauseTheGrenadeBeforeWasHisLast) {
    KeyInputKeeper::Init("");
    CommandKeys::areForBattle = true;
    // Adds one grenade, tries to throw and tells whether the store went down. After a refusal the
    // grenade stays, so the third call begins with two.
    const auto findsAndThrows = [] {
        CarriedConsumables::Instance().PickUp(1, 1);
        const int had = CarriedConsumables::Instance().GetAmount(1);
        RunFrames(2);
        InputFeed::Press(Key::G);
        Run(0.3);
        InputFeed::Release(Key::G);
        Run(1.1);
        return CarriedConsumables::Instance().GetAmount(1) < had;
    };
    EXPECT_TRUE(findsAndThrows());
    EXPECT_FALSE(findsAndThrows());
    // The pause between throws is counted by time and not by the grenade in the hand, so it goes
    // on while the store is empty.
    Run(2);
    EXPECT_TRUE(findsAndThrows());
}

TEST_F(BattleScreen, AGestureBeforeTheThrowKeepsTheGrenadeAndBringsTheWeaponBack) {
    KeyInputKeeper::Init("");
    CommandKeys::areForBattle = true;
    CarriedConsumables::Instance().PickUp(1, 2);
    RunFrames(2);
    InputFeed::Press(Key::G);
    // The key is let go while the grenade is still being raised, so the throw is due but hasn't
    // happened when the gesture begins.
    Run(0.1);
    InputFeed::Release(Key::G);
    RunFrames(1);
    EXPECT_EQ(me->currWeapon->Object()->Name(), "Weapon_260");
    me->Object()->Get<PlayerEmotionController>()->StartAnimation("Emotion3");
    Run(6);
    EXPECT_EQ(me->currWeapon->Object()->Name(), "Weapon_1");
    // Having the weapon in the hand isn't enough: it also has to be ready to fire after the
    // gesture.
    EXPECT_TRUE(me->currWeapon->IsArmed);
    EXPECT_EQ(CarriedConsumables::Instance().GetAmount(1), 2);
}

TEST_F(BattleScreen, TheKeysOfGrenadeAndMedkitEndAGestureAndDoWhatTheyDo) {
    KeyInputKeeper::Init("");
    Make("Keys")->Add<BattleKeys>();
    CarriedConsumables::Instance().PickUp(1, 2);
    RunFrames(2);
    // Both keys end the gesture, but the first uses no hand and leaves the pistol there, while the
    // second brings the grenade.
    for (const auto& [key, inHand] : {std::pair{Key::B, "Weapon_1"}, {Key::G, "Weapon_260"}}) {
        me->Object()->Get<PlayerEmotionController>()->StartAnimation("Emotion3");
        Run(0.5);
        InputFeed::Press(key);
        RunFrames(1);
        InputFeed::Release(key);
        Run(0.1);
        EXPECT_FALSE(me->emotionEnabled);
        EXPECT_EQ(me->currWeapon->Object()->Name(), inHand);
        EXPECT_TRUE(me->currWeapon->IsArmed);
    }
    // The key was let go after one frame, and the throw still takes place once the grenade is
    // ready.
    Run(2);
    EXPECT_EQ(CarriedConsumables::Instance().GetAmount(1), 1) << "it was thrown";
}

// Also by whoever holds it and shoots as with any weapon.
TEST_F(BattleScreen, OneGrenadeIsThrownAtATime) {
    // Leaves the key pressed, so that the caller decides when to let go, and tells whether the
    // grenade has come to the hand.
    const auto holds = [&] {
        InputFeed::Press(Key::G);
        Run(0.2);
        return me->currWeapon->Object()->Name() == "Weapon_260";
    };
    KeyInputKeeper::Init("");
    CommandKeys::areForBattle = true;
    CarriedConsumables::Instance().PickUp(1, 5);
    RunFrames(2);
    int left = 5;
    for (const double seconds : {0.1, 0.2, 0.5}) {
        EXPECT_TRUE(holds());
        // Now both the trigger and the key could throw, with short and long presses of the
        // trigger. Together they may use up just one grenade.
        Shoot(seconds);
        InputFeed::Release(Key::G);
        Run(1.4);
        EXPECT_EQ(CarriedConsumables::Instance().GetAmount(1), --left) << seconds;
        EXPECT_EQ(Scenes::FindAll<Whizzbang>().size(), 1u) << seconds;
        EXPECT_EQ(me->currWeapon->Object()->Name(), "Weapon_1") << "his own again: " << seconds;
        // The same key again too early draws nothing. It has to be let go all the same before the
        // next round.
        EXPECT_FALSE(holds()) << "the next one takes a while: " << seconds;
        InputFeed::Release(Key::G);
        Run(3);
    }
}

TEST_F(BattleScreen, WhoHoldsFireThrowsByTheKeyAndShootsOn) {
    KeyInputKeeper::Init("");
    CommandKeys::areForBattle = true;
    CarriedConsumables::Instance().PickUp(1, 1);
    RunFrames(2);
    // The trigger is held before the grenade comes, so this press belongs to the pistol and may
    // not throw.
    me->trigger.Hold(true);
    InputFeed::Press(Key::G);
    Run(0.8);
    EXPECT_EQ(me->currWeapon->Object()->Name(), "Weapon_260");
    EXPECT_FALSE(Scenes::FindFirst<Whizzbang>()) << "fire was pressed for the pistol";
    // Nothing is left in the pocket, so a reload can't fill the clip again, and fewer than 5
    // rounds prove that he shot.
    SetRounds("Weapon_1", 5, 0);
    InputFeed::Release(Key::G);
    Run(1.5);
    EXPECT_TRUE(Scenes::FindFirst<Whizzbang>());
    EXPECT_EQ(me->currWeapon->Object()->Name(), "Weapon_1");
    EXPECT_LT(me->currWeapon->AmmoInClip(), 5);
}

TEST_F(BattleScreen, WhoHasNotLandedYetReadsWhenCraftingAndBuildingBegin) {
    using enum BattleRoyaleController::StartPlayerState;
    Battle::Begin(GameMode::BattleRoyale);
    const auto match = Make("Match")->Add<BattleRoyaleController>();
    BattleRoyaleController::instance = match;
    // Each command is pressed by whatever key it is bound to, in each state of the start.
    KeyInputKeeper::Init("");
    Make("Keys")->Add<BattleKeys>();
    Make("Blocks")->Add<BuildInGameController>();
    std::vector<std::string> told;
    Messages::onShow.Add([&](const std::string& text, float) { told.push_back(text); });
    for (const auto& [state, isTold] : {std::pair{WARM_UP, true}, {IN_UFO, true}, {FLY_FREE, true}, {INBATTLE, false}})
        for (const char* const command : {"Upgrade", "Craft", "Build"}) {
            match->startPlayerState = state;
            const Key key = KeyInputKeeper::GetKeyCode(command);
            InputFeed::Press(key);
            RunFrames(1);
            InputFeed::Release(key);
            RunFrames(1);
            // The list is emptied with each comparison. Before the landing exactly this one
            // message has to come, so a second one would fail as well; in the battle it must not
            // be what he reads.
            EXPECT_EQ(std::exchange(told, {}) == std::vector{Localization::Text("craft.tooEarly")}, isTold)
                << command << " " << int(state);
        }
}

TEST_F(BattleScreen, TheSightLastsAsLongAsItsKeyIsHeldOrUntilTheNextPress) {
    KeyInputKeeper::Init("");
    Make("Keys")->Add<BattleKeys>();
    WeaponData::onSelect(3);
    Run(1);
    const Key key = KeyInputKeeper::GetKeyCode("Scope");
    // Half a second after the key was let go tells whether the sight has stayed.
    const auto aimsAfter = [&](double seconds) {
        InputFeed::Press(key);
        Run(seconds);
        InputFeed::Release(key);
        Run(0.5);
        return me->currWeapon->IsScopeEnabled();
    };
    // A short press switches it and it stays; a long one holds it just for its time. So the calls
    // give on, off, off after holding, on, and off again, the last because letting go of a long
    // press ends the sight.
    EXPECT_TRUE(aimsAfter(0.1));
    EXPECT_FALSE(aimsAfter(0.1));
    EXPECT_FALSE(aimsAfter(1));
    EXPECT_TRUE(aimsAfter(0.1));
    EXPECT_FALSE(aimsAfter(1));
}

TEST_F(BattleScreen, TheSightWaitsForAReloadWhileItsKeyIsHeld) {
    KeyInputKeeper::Init("");
    Make("Keys")->Add<BattleKeys>();
    WeaponData::onSelect(3);
    Run(1);
    // First the key is down before the reload, then it is pressed in the middle of it. In both
    // cases the sight has to come when the reload is over.
    for (const bool beforeIt : {true, false}) {
        SetRounds("Weapon_35", 2, 9);
        if (beforeIt) InputFeed::Press(Key::Mouse1);
        Run(0.5);
        EXPECT_EQ(me->currWeapon->IsScopeEnabled(), beforeIt);
        me->currWeapon->Reload();
        if (!beforeIt) InputFeed::Press(Key::Mouse1);
        Run(0.2);
        // Without a reload the loop below would end at once and the test would show nothing.
        ASSERT_TRUE(me->currWeapon->IsReload());
        EXPECT_FALSE(me->currWeapon->IsScopeEnabled());
        while (me->currWeapon->IsReload()) RunFrames(1);
        RunFrames(2);
        EXPECT_TRUE(me->currWeapon->IsScopeEnabled()) << beforeIt;
        InputFeed::Release(Key::Mouse1);
        Run(0.5);
        EXPECT_FALSE(me->currWeapon->IsScopeEnabled()) << beforeIt;
    }

    InputFeed::Press(Key::Mouse1);
    // The key stays down through both changes of weapon. The rifle may use it, but not before it
    // is raised: not after 5 frames, but after half a second more.
    for (const int slot : {0, 3}) {
        WeaponData::onSelect(slot);
        RunFrames(5);
        EXPECT_FALSE(me->currWeapon->IsScopeEnabled());
        Run(0.5);
    }
    EXPECT_TRUE(me->currWeapon->IsScopeEnabled()) << "it is up";
}

// --- What he holds when something takes his keys and fingers

namespace {
    // Like the one of the phone, but for tests with keys and fingers alike. The flag marks the
    // case in which the program itself has lost the input.
    struct Taker {
        const char* name;
        std::function<void()> takes, givesBack;
        bool hearsAll = false;  // meanwhile the game hears no press, and nothing is held any more
    };
    // Before is held from half a second ahead until it is taken away or longer, Briefly is let go
    // again after 0.1 seconds, and Meanwhile begins when the controls are already gone.
    enum class When { Before, Briefly, Meanwhile };
    struct Hold {
        const char* what;  // a key, or a control of the phone
        When pressed;
        // Whether it is let go while the controls are away, when the game may not hear of it.
        bool isLetGoMeanwhile;
        // What After has to answer: the words for what he does, or nothing.
        const char* afterwards;
    };
}
// Puts chat, menus and pause into the scene once for all cases, so it is called once for a test.
// Each pair of functions must leave the game as it was, as the cases follow one another.
static std::vector<Taker> Takers() {
    World::Write("Test/Takers.xml", R"(<object><NetworkView calls="IncomingMessage"/><AppChatSendingController/>
        <MenuController/><PauseController/></object>)");
    // A minute is far longer than a case keeps the scene, so it ends by Skip and not by itself.
    World::Write("Test/Scene.xml", R"(<object><Cutscene><shots from="." to="." seconds="60"/></Cutscene></object>)");
    Copy("Test/Takers");
    const auto begin = [] {
        const Ref<Cutscene> scene = Copy("Test/Scene")->Get<Cutscene>();
        scene->Start(scene->Play());
    };
    const auto end = [] {
        for (const Ref<Cutscene>& scene : Scenes::FindAll<Cutscene>()) scene->Skip();
    };
    const Ref<AppChatController> chat = Scenes::FindFirst<AppChatController>();
    // With the window in front again a menu may still be open, and it would keep the controls.
    const auto comeBack = [] {
        Program::SetFocused(true);
        MenuController::Instance->CloseAll();
    };
    return {
        {"the pause", [] { MenuEvents::OpenMenuEvent(MenuType::Pause); }, [] { MenuController::Instance->CloseAll(); }},
        {"the chat", [=] { chat->Select(); }, [=] { chat->Close(); }},
        {"a scene", begin, end},
        {"another window", [] { Program::SetFocused(false); }, comeBack, true},
    };
}

// With the sniper rifle, which he has again in any case. Answers what he does when his keys and fingers are his again.
static std::string After(const Taker& taker, const Hold& hold, const std::function<void(bool)>& press) {
    const Ref<PlayerManager_2> me = PlayerManager_2::Mine();
    LoggedInWorld::SetRounds("Weapon_35", 5, 9);
    if (hold.pressed != When::Meanwhile) press(true);
    World::Run(hold.pressed == When::Briefly ? 0.1 : 0.5);
    if (hold.pressed == When::Briefly) press(false);
    World::RunFrames(2);
    taker.takes();
    World::Run(0.5);
    if (hold.pressed == When::Meanwhile) press(true);
    if (hold.isLetGoMeanwhile) press(false);
    World::Run(0.5);
    // Counted just before the controls come back, so that shots and steps from earlier don't
    // matter.
    const int rounds = me->currWeapon->AmmoInClip();
    const Vector3 place = me->Object()->Position();
    taker.givesBack();
    World::Run(1.5);
    std::string does;
    if (me->currWeapon->Object()->Name() != "Weapon_35") does += "holds a grenade";
    else if (me->currWeapon->AmmoInClip() < rounds) does += "shoots";
    if (me->currWeapon->IsScopeEnabled()) does += "aims";
    if (Vector3::Distance(place, me->Object()->Position()) > 1) does += "walks";
    // Letting go comes last in any case. Had he still held a grenade, it would be thrown now,
    // which is looked for after the wait.
    press(false);
    World::Run(1.5);
    if (Scenes::FindFirst<Whizzbang>()) does += "throws";
    // A sight that stayed would change the next case, so it is switched off.
    if (me->currWeapon->IsScopeEnabled()) me->currWeapon->Scope();
    World::Run(0.5);
    return does;
}
// Tries all the takers with all the holds. The names in the table are passed on to press, which
// knows whether they are keys or buttons.
static void TryWithEach(const std::vector<Hold>& holds, const std::function<void(const char*, bool)>& press) {
    KeyInputKeeper::Init("");
    CarriedConsumables::Instance().PickUp(1, 2);
    // The rifle is the weapon that After expects, as it has both a scope and rounds to count.
    WeaponData::onSelect(3);
    World::Run(1);
    for (const Taker& taker : Takers())
        for (const Hold& hold : holds) {
            // A window without the focus gets no input, so nothing can be pressed there.
            if (taker.hearsAll && hold.pressed == When::Meanwhile) continue;
            // Losing the window counts as letting go of everything, so even fire doesn't go on.
            // What was switched by a short press stays as it is.
            const char* const expected = taker.hearsAll && hold.pressed == When::Before ? "" : hold.afterwards;
            EXPECT_EQ(After(taker, hold, [&](bool pressed) { press(hold.what, pressed); }), expected)
                << hold.what << " and " << taker.name << ", " << int(hold.pressed) << hold.isLetGoMeanwhile;
        }
    // The same two as at the start, after all cases with the grenade.
    EXPECT_EQ(CarriedConsumables::Instance().GetAmount(1), 2) << "none was thrown";
}

TEST_F(BattleScreen, WhatKeysHoldIsPutAwayWhenTheyAreTakenAndFireGoesOn) {
    using enum When;
    Make("Keys")->Add<BattleKeys>();
    // Fire and walking go on if they are held throughout. A held sight or grenade is put away,
    // while a sight switched on by a short press is there again. Presses made meanwhile count for
    // nothing.
    const std::vector<Hold> holds = {
        {"Mouse0", Before, false, "shoots"},
        {"Mouse0", Before, true, ""},
        {"Mouse0", Meanwhile, false, ""},
        {"Mouse1", Before, false, ""},
        {"Mouse1", Before, true, ""},
        {"Mouse1", Briefly, false, "aims"},
        {"G", Before, false, ""},
        {"G", Before, true, ""},
        {"G", Meanwhile, false, ""},
        {"W", Before, false, "walks"},
    };
    TryWithEach(holds, [](const char* what, bool pressed) {
        // The table holds the names of keys as text, and they are turned into keys here.
        const Key key = Value(what).As<Key>();
        pressed ? InputFeed::Press(key) : InputFeed::Release(key);
    });
}
// Whoever presses it while the map still loads would shoot, and give away his protection.
TEST_F(BattleScreen, FireThatIsHeldWhenTheBattleComesIsNoShot) {
    KeyInputKeeper::Init("");
    const auto fires = [this] {
        RunFrames(3);
        return me->trigger.isHeld;
    };
    InputFeed::Press(Key::Mouse0);
    RunFrames(1);
    // The controls come to life when the mouse button is already down. It has to be let go and
    // pressed again before it fires.
    Make("Keys")->Add<BattleKeys>();
    EXPECT_FALSE(fires());
    InputFeed::Release(Key::Mouse0);
    EXPECT_FALSE(fires());
    InputFeed::Press(Key::Mouse0);
    EXPECT_TRUE(fires());
}
TEST_F(PhoneScreen, WhatFingersHoldIsPutAwayWhenTheyAreTakenAndFireGoesOn) {
    using enum When;
    const std::vector<Hold> holds = {
        {"Fire", Before, false, "shoots"},
        {"Fire", Before, true, ""},
        {"Grenades", Before, false, ""},
        {"Grenades", Before, true, ""},
    };
    Vector2 place;
    TryWithEach(holds, [&](const char* what, bool pressed) {
        // The button may be hidden by the time the finger is lifted, and its place couldn't be
        // asked then. So the one from the press is kept.
        if (pressed) place = PlaceOf(what);
        InputFeed::MoveFinger(7, pressed ? TouchPhase::Began : TouchPhase::Ended, place);
    });
}

TEST_F(PhoneScreen, AGrenadeThatIsTakenAwayStaysInNoHand) {
    CarriedConsumables::Instance().PickUp(1, 1);
    RunFrames(2);
    const Vector2 place = PlaceOf("Grenades");
    InputFeed::MoveFinger(7, TouchPhase::Began, place);
    Run(0.5);
    EXPECT_EQ(me->currWeapon->Object()->Name(), "Weapon_260");
    // Takes the grenade from the store while the finger still holds it. Lifting the finger must
    // neither throw nor leave an empty hand.
    CarriedConsumables::Instance().PickUp(1, -1);
    Run(0.5);
    InputFeed::MoveFinger(7, TouchPhase::Ended, place);
    Run(0.5);
    EXPECT_EQ(me->currWeapon->Object()->Name(), "Weapon_1");
    EXPECT_FALSE(Scenes::FindFirst<Whizzbang>());
}

TEST_F(PhoneScreen, FireLastsUntilTheLastFingerIsLifted) {
    PlayerSettings::AutoFire = true;
    const Vector2 places[] = {PlaceOf("Fire"), PlaceOf("Second fire")};
    // The number of the finger also chooses its button, so finger 0 is on "Fire" and finger 1 on
    // "Second fire".
    const auto isHeldAfter = [&](int finger, TouchPhase phase) {
        InputFeed::MoveFinger(finger, phase, places[finger]);
        RunFrames(2);
        return me->trigger.isHeld;
    };
    EXPECT_TRUE(isHeldAfter(0, TouchPhase::Began));
    // Changing the weapon under a held finger marks the press as meant for the one before, until
    // another finger comes down.
    me->WeaponName("Weapon_35");
    EXPECT_TRUE(me->trigger.IsFromBefore());
    EXPECT_TRUE(isHeldAfter(1, TouchPhase::Began));
    EXPECT_FALSE(me->trigger.IsFromBefore()) << "he has pressed anew";
    // One finger is lifted, but the other still holds, so fire goes on until both are gone.
    EXPECT_TRUE(isHeldAfter(0, TouchPhase::Ended));
    EXPECT_FALSE(isHeldAfter(1, TouchPhase::Ended));
}

TEST_F(BattleScreen, FirePressedTogetherWithAnotherKeyIsMeantForWhatThatBrings) {
    KeyInputKeeper::Init("");
    Make("Keys")->Add<BattleKeys>();
    RunFrames(1);
    // Both keys go down before the same frame. The change of weapon must not mark this fire as
    // from before, unlike a press that was already held.
    for (const Key key : {Key::Mouse0, Key::Alpha4}) InputFeed::Press(key);
    RunFrames(2);
    EXPECT_EQ(me->currWeapon->Object()->Name(), "Weapon_35");
    EXPECT_TRUE(me->trigger.isHeld);
    EXPECT_FALSE(me->trigger.IsFromBefore());
}

TEST_F(BattleScreen, AnyKeyClosesTheGesturesAndDoesWhatItDoes) {
    KeyInputKeeper::Init("");
    Make("Keys")->Add<BattleKeys>();
    const auto press = [](Key key) {
        InputFeed::Press(key);
        RunFrames(1);
        // The sound is asked for right after the frame of the press. Waiting a second first could
        // miss it.
        const bool isRefused = IsHeard("interface/refused");
        InputFeed::Release(key);
        Run(1);
        return !isRefused;
    };
    // The list needs the pointer, so the cursor is free while it is open.
    press(Key::J);
    EXPECT_TRUE(EmotionController::IsOpen());
    EXPECT_FALSE(Cursor::IsLocked());
    press(Key::Alpha4);
    EXPECT_FALSE(EmotionController::IsOpen());
    EXPECT_EQ(me->currWeapon->Object()->Name(), "Weapon_35");
    EXPECT_FALSE(press(Key::Alpha3)) << "that slot is empty";
    EXPECT_TRUE(press(Key::Alpha1));
}

TEST_F(BattleScreen, ALongBannerStandsBesideTheMapAndTheGestures) {
    // Corner 0 is the lower left and corner 2 the upper right one; here just their distance from
    // the left side counts.
    const auto corner = [](const char* name, size_t which) {
        return Scenes::Find(name)->Get<Widget>()->WorldCorners()[which].x;
    };
    InterfaceController::instance->ActivateMinimap(true);  // there is no map here
    // The banner has to find room between the map and the list in narrower windows, too.
    for (const int width : {1280, 1152, 960}) {
        SCOPED_TRACE(width);
        Screen::SetSize(width, 720);
        InterfaceController::instance->Announce(
            "Find a weapon: the nearest one is marked on your map, in the corner", "battle");
        Run(0.5);
        EXPECT_GT(corner("start message", 0), corner("minimap", 2));
        EmotionController::instance->OpenList();
        Run(0.5);
        EXPECT_LT(corner("start message", 2), corner("gesture list", 0));
        EmotionController::instance->CloseList();
    }
}

TEST_F(BattleScreen, WhatASceneHidesIsNotAnnouncedOnceMore) {
    InterfaceController::instance->Announce("To the battery!", "bots");
    // The scene begins and ends at once. What stood there before it is dropped for good and not
    // shown again.
    for (const bool isShown : {true, false}) Cutscene::onShown(isShown);
    EXPECT_FALSE(IsThere("start message"));
    Cutscene::onShown(true);
    InterfaceController::instance->Announce("Every card wakes a turret.", "bots");
    Cutscene::onShown(false);
    EXPECT_TRUE(IsThere("start message")) << "that came behind the scene";
}

TEST_F(BattleScreen, CornersThatASceneHidesAreGoneBehindIt) {
    const auto shown = [](const char* corners) { return Scenes::Find(corners)->Get<Widget>()->Alpha(); };
    Events::onMyPlayerDamaged(5);
    // A negative number is healing, so now both kinds of corners are shown.
    Events::onMyPlayerDamaged(-5);
    Run(0.1);
    // The product is above zero only if both are visible, and the sum below is zero only if
    // neither is.
    EXPECT_GT(shown("red corners") * shown("healing corners"), 0);
    for (const bool isShown : {true, false}) Cutscene::onShown(isShown);
    EXPECT_EQ(shown("red corners") + shown("healing corners"), 0);
    Events::onMyPlayerDamaged(5);
    EXPECT_EQ(shown("red corners"), 1) << "the next hit";
}

TEST_F(BattleScreen, TheGesturesThatASceneHidesAreClosedBehindIt) {
    EmotionController::instance->OpenList();
    EXPECT_TRUE(IsThere("gesture list"));
    for (const bool isShown : {true, false}) Cutscene::onShown(isShown);
    EXPECT_FALSE(IsThere("gesture list")) << "he couldn't look around";
}

TEST_F(BattleScreen, WhatHisGrenadeHitsIsToldAtOnceAlsoAfterHisDeathButNotAfterAScene) {
    // One hit on the body and one on the head, told by the event itself, without a weapon or an
    // enemy.
    const auto hit = [] {
        for (const bool isHead : {false, true}) Events::AddHitLabel({0, 1, 10}, 20, isHead, false);
    };
    // Lets the protection after the start run out, as otherwise the damage wouldn't kill him.
    Run(4);
    me->GetDamage(1000, 0, "");
    hit();
    RunFrames(1);
    EXPECT_FALSE(IsThere("player panel"));
    EXPECT_TRUE(IsHeard("body/hit-head") && IsThere("HitLabel(Clone)"));
    Run(1);
    // One hit comes right before the scene and one during it, and neither may be seen or heard
    // once it is over.
    hit();
    Cutscene::onShown(true);
    hit();
    Run(1);
    Cutscene::onShown(false);
    RunFrames(2);
    EXPECT_FALSE(IsHeard("body/hit-head") || IsThere("HitLabel(Clone)"));
}

TEST_F(BattleScreen, WhoOwnsAllGesturesSeesThemAllAndReadsOfNoMore) {
    LoadPanelTables();
    // As long as one gesture is missing the list tells of more. Each round looks first and then
    // adds one, so the last look comes with all but one.
    for (const std::string& emotion : GameData::Items("Emotions")) {
        EmotionController::instance->OpenList();
        EXPECT_TRUE(IsThere("more gestures"));
        EmotionController::instance->CloseList();
        UserEmotions::Instance().AddEmotion(emotion);
    }
    EmotionController::instance->OpenList();
    Run(0.5);
    EXPECT_FALSE(IsThere("more gestures"));
    const Ref<SceneObject> list = Scenes::Find("gesture list");
    // With all of them the list is at its longest, and its lower edge still has to be on the
    // screen.
    EXPECT_GE(InterfaceRoot::Above(*list).ToPixels(list->Get<Widget>()->WorldCorners()[0]).y, 0);
}

TEST_F(BattleScreen, WhoMakesAGestureSeesNoCrosshairAndWhoFliesMakesNone) {
    // Begins and ends a gesture by its events and tells whether the crosshair's panel has come
    // back. In flight it must not, though the gesture is over.
    const auto isThereAfterGesture = [] {
        PlayerEmotionController::onEmotionStart();
        EXPECT_FALSE(IsThere("player panel"));
        PlayerEmotionController::onEmotionEnd();
        return IsThere("player panel");
    };
    EXPECT_TRUE(isThereAfterGesture() && IsThere("emotionButton"));
    me->isFlying = true;
    RunFrames(1);
    EXPECT_FALSE(isThereAfterGesture() || IsThere("emotionButton"));
}

TEST_F(BattleScreen, WhoWritesNeitherWalksNorShoots) {
    std::vector<std::string> written;
    AppChatSendingController::onMessage.Add([&](const auto&, const std::string& text) { written.push_back(text); });
    Write("Test/Chat.xml",
        R"(<object><NetworkView calls="IncomingMessage"/><AppChatSendingController/><BattleKeys/></object>)");
    Copy("Test/Chat");
    KeyInputKeeper::Init("");
    // A key press and the letter it types arrive together, as from a real keyboard.
    const auto press = [](Key key, const std::string& typed) {
        InputFeed::Press(key);
        InputFeed::Type(typed);
        Run(0.2);
        InputFeed::Release(key);
        RunFrames(2);
    };
    // T opens the entry, and its own letter must not get into the text. W is then written and not
    // walked, and Return sends it.
    press(Key::T, "t");
    press(Key::W, "w");
    press(Key::Return, "\n");
    press(Key::T, "t");
    // The click closes the entry that was opened again. It is no shot, so the clip stays at 5, and
    // nothing more is sent.
    press(Key::Mouse0, "");
    EXPECT_THAT(written, testing::ElementsAre("w"));
    EXPECT_LT(me->Object()->Position().Length(), 0.1f);
    EXPECT_EQ(me->currWeapon->AmmoInClip(), 5);
    // With the entry closed the same key makes him walk again.
    press(Key::W, "w");
    EXPECT_GT(me->Object()->Position().z, 0.5f);
}

TEST_F(BattleScreen, TellsAloneWhatBefellThePlayerButNotWhoHasShotHim) {
    // Kills the player and reads the lines of news that are visible, then brings him back. The
    // wait at the beginning outlasts his protection, and water counts as his own doing.
    const auto news = [this](const std::string& weapon) {
        std::string read;
        Run(6);
        me->GetDamage(1000, weapon == "Water" ? Relay::LocalPlayer()->ActorNumber() : 7, weapon);
        RunFrames(1);
        for (const Ref<Label>& label : Scenes::Find("news")->GetAllBelow<Label>())
            read += label->IsActive() ? label->ShownText() : "";
        Events::BroadcastString("Replay");
        return read;
    };
    EXPECT_EQ(news("Weapon_1"), "");
    EXPECT_TRUE(news("Water").ends_with(Localization::Text("WaterKiller")));
}

TEST_F(BattleScreen, SaysAtOnceWhoMayNotWrite) {
    std::string told;
    Messages::onShow.Add({me.Get(), [&told](const std::string& text, float) { told = text; }});
    AppChatBanHandler handler;
    // The second warning brings the ban. Whatever was told with it is cleared, so that just the
    // new screens are heard.
    for (int i = 0; i < 2; i++) handler.AddAttention();
    told.clear();
    Copy("Interface/battle");
    RunFrames(2);
    EXPECT_EQ(told, "") << "there is nobody to write to";
    // The screen says it when it comes up and finds a chat, so the chat has to be in the scene
    // before the second copy.
    Write("Test/Chat.xml", R"(<object><NetworkView calls="IncomingMessage"/><AppChatSendingController/></object>)");
    Copy("Test/Chat");
    Copy("Interface/battle");
    RunFrames(2);
    EXPECT_EQ(told, Localization::Text("hud.noChat"));
}

using ChatBan = GameWorld;
// Sets the clock by hand to either side of the end: a minute before noon the ban holds, at noon it
// is over.
TEST_F(ChatBan, LastsADayFromTheSecondBadWord) {
    AppChatBanHandler handler;
    handler.AddAttention();
    EXPECT_FALSE(AppChatBanHandler::CheckBan());
    handler.AddAttention();
    GetServerDateTime::dtm = *DateTime::Of(2024, 3, 6, 11, 59);
    EXPECT_TRUE(AppChatBanHandler::CheckBan());
    GetServerDateTime::dtm = *DateTime::Of(2024, 3, 6, 12);
    EXPECT_FALSE(AppChatBanHandler::CheckBan());
    // Now the end lies a year ahead, more than the day that a ban can last, so it isn't believed.
    GetServerDateTime::dtm = *DateTime::Of(2023, 3, 5);
    EXPECT_FALSE(AppChatBanHandler::CheckBan()) << "the clock was a year ahead";
    // A time that can't be read counts as no ban.
    StoredSettings::Protected().Set("Ban_Time", "yesterday");
    EXPECT_FALSE(AppChatBanHandler::CheckBan());
}

TEST_F(BattleScreen, ArmorIsSeenOnWhoWearsIt) {
    ArmorController::LoadArmorList();
    const Ref<SceneObject> figure = me->playerSuit->Object(), arms = me->Object()->Child("Eyes/Arms");
    // Armor is told from the body by the underscore in the path of its model: "Head_Speedy" is a
    // piece, "skin1" is not.
    const auto worn = [](const Ref<SceneObject>& on) {
        std::string pieces;
        for (const Ref<::Model>& model : on->GetAll<::Model>())
            if (model->Path().find('_') != std::string::npos) pieces += model->Path() + " ";
        return pieces;
    };
    for (const char* piece : {"Head_Speedy", "Arms_Speedy"})
        ArmorController::Instance()->EquipArmorNow(*ArmorController::Find(piece));
    EXPECT_EQ(worn(figure), "Head_Speedy Arms_Speedy ");
    // The arms before his eyes wear what belongs to arms and not the head piece.
    EXPECT_EQ(worn(arms), "Arms_Speedy ");
    EXPECT_TRUE(std::ranges::none_of(figure->GetAll<::Model>(), &::Model::IsEnabled)) << "he looks through its eyes";
    // The new choice replaces the whole set, so after the next life the arms of the old one are
    // gone as well.
    ArmorController::Instance()->Wear({.setHead = "Crystal"});
    Events::BroadcastString("Replay");
    EXPECT_EQ(worn(figure), "Head_Crystal ");
}

TEST_F(BattleScreen, WhoComesBackIsAsHeHasChosenMeanwhile) {
    ArmorController::LoadArmorList();
    Battle::Begin(GameMode::Arena);
    Run(5);
    me->GetDamage(1000, 0, "");
    // Suit and armor are chosen while he is dead. The figure on the ground keeps its looks, and
    // both come with the next life.
    UserSuits::Instance().EquipSuit(2);
    ArmorController::Instance()->EquipArmor(*ArmorController::Find("Head_Crystal"));
    EXPECT_EQ(me->playerSuit->Object()->Get<::Model>()->Path(), "skin1") << "not before";
    ServerCopy::Forget();  // none needs to know it
    // An empty clip would be carried into the next life if it weren't filled there; 5 are expected
    // below.
    Ammo::clipCounts["Weapon_1"] = 0;
    Events::BroadcastString("Replay");
    EXPECT_EQ(me->playerSuit->Object()->Get<::Model>()->Path(), "tide");
    EXPECT_EQ(me->playerSuit->worn.armor.setHead, "Crystal");
    // The head piece has 6 points and is all he wears, so this is his full armor.
    EXPECT_EQ(Life::Mine().Armor(), 6) << "whole, in what he wears by now";
    EXPECT_EQ(me->currWeapon->Object()->Parent(), me->WeaponPoint());
    EXPECT_EQ(me->currWeapon->AmmoInClip(), 5);
    RunFrames(2);
    for (const Ref<DamageGetter>& limb : me->Object()->GetAllBelow<DamageGetter>())
        EXPECT_FALSE(limb->Object()->Get<Collider>()->IsEnabled()) << "he would shoot himself";
}

TEST_F(BattleScreen, WhoIsBackAnywayIsNotBroughtBackAgain) {
    const Ref<RespawnPanel> wait = Copy("UI/Battle/Respawn")->Get<RespawnPanel>();
    Run(5);
    me->GetDamage(1000, 0, "");
    // The countdown of 3 seconds is started and then overtaken by another way back to life.
    wait->StartRespawn(3);
    EXPECT_TRUE(IsThere("time"));
    me->Rebirth(false);  // as when he falls out of the map
    EXPECT_FALSE(IsThere("time"));
    me->Object()->SetPosition({8, 0, 8});
    // Longer than the countdown. Had it gone on, he would have been put at a starting place again
    // and not stand at 8.
    Run(4);
    EXPECT_NEAR(me->Object()->Position().x, 8, 0.1);
}

TEST_F(BattleScreen, TheWaitForTheNextLifeMakesRoomForTheTable) {
    Copy("UI/Battle/Respawn")->Get<RespawnPanel>()->StartRespawn(20);
    for (const bool isTableShown : {false, true, false}) {
        // Switches only if the table isn't yet as this round wants it, as the switch itself just
        // turns it over.
        if (IsThere("match score") != isTableShown) Scenes::FindFirst<ScoreSwitch>()->Switch();
        RunFrames(1);
        EXPECT_NE(IsThere("respawn"), isTableShown);
    }
}

TEST_F(BattleScreen, TheDeadSeeWhatTheyWrite) {
    // The panel and the entry are found below their parents, since they may be switched off and a
    // search of the scene would miss them.
    const Ref<SceneObject> killer = ObjectTrees::FindTransform(Copy("UI/Battle/Respawn"), "killer");
    const Ref<SceneObject> entry = ObjectTrees::FindTransform(Scenes::Find("chat"), "chat entry");
    killer->SetActive(true);
    for (const char* const other : {"Bot1", "Bot2"}) EnemyAhead(other)->Object()->Add<TargetableObject>();
    Life::Mine().isOver = true;
    // Nine lines fill the list of messages, which makes it reach down as far as it can.
    for (int line = 0; line < 9; line++) AppChatSendingController::onMessage(Relay::LocalPlayer(), "Look behind you!");
    // The height in pixels: corner 0 gives the lower edge and corner 2 the upper one.
    const auto corner = [](const Ref<SceneObject>& object, size_t which) {
        const Ref<Widget> widget = object->Get<Widget>();
        return widget->ItsRoot().ToPixels(widget->WorldCorners()[which]).y;
    };
    for (const int width : {1280, 1152, 960})
        for (const bool writes : {true, false}) {
            Screen::SetSize(width, 720);
            entry->SetActive(writes);
            entry->GetBelow<TextInput>()->SetFocus(writes);
            Run(0.5);
            EXPECT_NE(killer->IsActive(), writes);
            // At full width the button for the next player stays beside the entry. In narrower
            // windows it gives way while he writes.
            const bool hasButton = IsThere("next player"), isWide = width == 1280;
            EXPECT_EQ(hasButton, isWide || !writes) << width << " " << writes;
            if (hasButton && writes)
                EXPECT_GT(corner(Scenes::Find("messages"), 0), corner(Scenes::Find("next player"), 2));
        }
}

TEST_F(BattleScreen, AWeaponFromAMenuComesWithTheNextLife) {
    const auto inHand = [&] { return me->currWeapon->Object()->Name(); };
    WeaponData::Instance().LastSlot = 0;
    // The weapon is chosen once while he lives and once while he is dead. In the first case the
    // old one has to stay in his hand until the next life.
    for (const bool whileDead : {false, true}) {
        WeaponData::Instance().currentWeapons[0] = "Weapon_1";
        const auto choose = [] { Inventory::AddToEquipInBattle("Weapon_2"); };
        if (!whileDead) choose();
        EXPECT_EQ(inHand(), "Weapon_1");
        me->GetDamage(1000, 0, "");
        if (whileDead) choose();
        Events::BroadcastString("Replay");
        EXPECT_EQ(inHand(), "Weapon_2");
        // Waits until he can be killed again, and then puts the first pistol back into his hand
        // for the second round.
        Run(4);
        me->WeaponName("Weapon_1");
    }
}
