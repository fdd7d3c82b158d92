/*
 * Puts the player's character through what changes its view: gestures, scopes, walls, scripted
 * scenes, mouse turns and death. A test sets the scene with the fixture's helpers, acts on `me`,
 * lets game time pass and then reads the camera mode, the weapon or the camera's place. Time
 * matters: some states are checked in the same frame as the call, others only after enough seconds
 * for an action to end. Where a test loops over cases, the same character goes through them in
 * turn, so what one case leaves behind is put back before the next.
 */
#include "Ammo.h"
#include "CameraController.h"
#include "Character.h"
#include "Engine/Data/GameData.h"
#include "Engine/Input/Cursor.h"
#include "Engine/Input/InputFeed.h"
#include "Engine/Physics/MeshCollider.h"
#include "Engine/Physics/Ragdoll.h"
#include "PlayerEmotionController.h"
#include "PlayerEyes.h"
#include "PlayerSettings.h"
#include "PlayerSuit.h"
#include "ShoulderView.h"
#include "Weapon.h"

// A gesture borrows the view and the weapon and has to give both back. Three ends are tried: it
// runs out, he dies during it, and he takes a weapon.
TEST_F(Character, MakesAGestureAndGoesOn) {
    TakeInHand("Weapon_23");
    GameData::Load(R"({"Emotions":{"Emotion3":{"clip":"wave","around":"stars"}}})");
    me->Object()->Get<PlayerEmotionController>()->StartAnimation("Emotion3");
    Run(0.2);
    EXPECT_TRUE(me->Object()->Child("emote-stars(Clone)"));
    EXPECT_EQ(me->camera_mode, PlayerManager_2::ThirdPerson);
    EXPECT_FALSE(me->currWeapon->IsArmed);
    // Long enough for the gesture to run out by itself; nothing else here ends it.
    Run(6);
    EXPECT_EQ(me->camera_mode, PlayerManager_2::FirstPerson);
    EXPECT_TRUE(me->currWeapon->IsArmed);
    EXPECT_FALSE(me->emotionEnabled);
    EXPECT_FALSE(me->Object()->Child("emote-stars(Clone)"));

    me->Object()->Get<PlayerEmotionController>()->StartAnimation("Emotion3");
    Run(0.2);
    // No frame runs between the death and the checks, so the view and the weapon must be given
    // back within these two calls, not by a later update.
    me->GetDamage(1000, 0, "");
    me->Rebirth(false);
    EXPECT_EQ(me->camera_mode, PlayerManager_2::FirstPerson) << "dead before it was over";
    EXPECT_TRUE(me->currWeapon->IsArmed);

    me->Object()->Get<PlayerEmotionController>()->StartAnimation("Emotion3");
    Run(0.2);
    // The same weapon that he already holds: taking it must end the gesture even though the weapon
    // does not change.
    TakeInHand("Weapon_23");
    EXPECT_FALSE(me->emotionEnabled) << "who takes a weapon wants to go on";
    EXPECT_EQ(me->camera_mode, PlayerManager_2::FirstPerson);
    EXPECT_TRUE(me->currWeapon->IsArmed);
}

// The second gesture starts while the first still plays. Ending the first must remove its stars
// but not end the gesture mode, and the view to return to must stay the one from before the first.
TEST_F(Character, MakesAnotherGestureInPlaceOfTheFirst) {
    TakeInHand("Weapon_23");
    GameData::Load(R"({"Emotions":{"Emotion3":{"clip":"wave","around":"stars"},"Emotion10":{"clip":"dance-2"}}})");
    const Ref<PlayerEmotionController> gestures = me->Object()->Get<PlayerEmotionController>();
    const Ref<Animator>& figure = me->playerSuit->animator;
    // 0.3 seconds is far less than a gesture lasts, so Emotion10 interrupts Emotion3. Only
    // Emotion3 has something around it, so stars that remain could only be left over from it.
    for (const char* const gesture : {"Emotion3", "Emotion10"}) {
        gestures->StartAnimation(gesture);
        Run(0.3);
    }
    EXPECT_EQ(figure->State(figure->LayerOf("Emotions")), "dance-2");
    EXPECT_FALSE(me->Object()->Child("emote-stars(Clone)"));
    EXPECT_TRUE(me->emotionEnabled);
    EXPECT_EQ(me->camera_mode, PlayerManager_2::ThirdPerson);
    // If the second gesture had remembered the view it found, which was the first one's
    // ThirdPerson, he would stay outside here.
    Run(6);
    EXPECT_EQ(me->camera_mode, PlayerManager_2::FirstPerson);
    EXPECT_TRUE(me->currWeapon->IsArmed);
}

// Aiming shows FirstPerson for a while over a chosen ThirdPerson. Leaving the scope, by hand or by
// reloading, must bring the chosen view back.
TEST_F(Character, AimsThroughItsSightAndLooksFromOutsideAgain) {
    me->SetView(PlayerManager_2::ThirdPerson);
    struct Case {
        const char* weapon;
        bool aims;
    };
    // Weapon_30 has no scope, so TurnScope must change neither its state nor the view. Weapon_24
    // has one and goes through both changes.
    for (const Case& one : {Case{"Weapon_30", false}, {"Weapon_24", true}}) {
        TakeInHand(one.weapon);
        Events::BroadcastString("TurnScope");
        EXPECT_EQ(me->currWeapon->IsScopeEnabled(), one.aims);
        EXPECT_EQ(me->camera_mode, one.aims ? PlayerManager_2::FirstPerson : PlayerManager_2::ThirdPerson)
            << one.weapon;
        Run(0.5);
        // Taken after half a second, so that the weapon has come to rest. ShowBody must not turn
        // it, whether he aims or not.
        const Quaternion held = me->currWeapon->Object()->LocalRotation();
        me->ShowBody();
        EXPECT_EQ(me->currWeapon->Object()->LocalRotation(), held) << "he has put on a helmet";
        // Only the weapon that aims is turned back; the other never left ThirdPerson.
        if (one.aims) Events::BroadcastString("TurnScope");
        EXPECT_EQ(me->camera_mode, PlayerManager_2::ThirdPerson);
    }
    // Weapon_24 is still in his hand from the last case, so this aims again. With 1 round in the
    // clip and 3 in the pocket there is something to reload, and that must end the aiming.
    Events::BroadcastString("TurnScope");
    SetRounds("Weapon_24", 1, 3);
    me->currWeapon->Reload();
    EXPECT_EQ(me->camera_mode, PlayerManager_2::ThirdPerson) << "it reloads";
}

// Two borrowed views, one on top of the other: the scope has put FirstPerson over ThirdPerson when
// the gesture starts. At the end he must get the view he chose, not the one the scope had lent
// him.
TEST_F(Character, KeepsItsViewOverAGestureThatEndsItsAiming) {
    TakeInHand("Weapon_24");
    GameData::Load(R"({"Emotions":{"Emotion3":{"clip":"wave"}}})");
    me->SetView(PlayerManager_2::ThirdPerson);
    Events::BroadcastString("TurnScope");
    me->Object()->Get<PlayerEmotionController>()->StartAnimation("Emotion3");
    Run(6);
    EXPECT_FALSE(me->emotionEnabled);
    EXPECT_EQ(me->camera_mode, PlayerManager_2::ThirdPerson);
}

// With walls close behind and beside him the camera is pressed against his body, which must then
// fade so as not to fill the picture.
TEST_F(Character, FadesBeforeItsOwnEyesInACorner) {
    TakeInHand("Weapon_23");
    me->SetView(PlayerManager_2::ThirdPerson);
    // The alpha of a model of the suit: 1 is solid, near 0 is hardly visible.
    const auto isSeen = [this] { return me->playerSuit->Object()->GetBelow<Model>()->tint.a; };
    Run(1);
    EXPECT_EQ(isSeen(), 1);
    // The box reaches half its size to each side: z from -1.4 to -0.4, so its face is 0.4 behind
    // him. The next one spans x from 0.4 to 1.4, which leaves the same gap on his right.
    MakeSolid("Wall", {0, 3, -0.9f}, {8, 6, 1});
    MakeSolid("Wall", {0.9f, 3, 0}, {1, 6, 8});
    Run(1);
    EXPECT_LT(isSeen(), 0.1f);
    // The walls still stand, so the fading has to end with the change of view and not with more
    // room.
    me->SetView(PlayerManager_2::FirstPerson);
    Run(0.1);
    EXPECT_EQ(me->currWeapon->Object()->GetBelow<Model>()->tint.a, 1) << "the weapon is before his eyes now";
}

TEST_F(Character, SeesItsWeaponAgainAfterItLookedFromOutside) {
    TakeInHand("Weapon_23");
    // Both must hold: the object is active and its models are enabled, for either can hide it.
    // With no models at all only IsActive decides.
    const auto isSeen = [this] {
        const Ref<SceneObject> weapon = me->currWeapon->Object();
        return weapon->IsActive() && std::ranges::all_of(weapon->GetAllBelow<Model>(), [](const Ref<Model>& model) {
            return model->IsEnabled();
        });
    };
    // Two changes, out and back, so the weapon is checked in both views.
    for (int change = 0; change < 2; change++) {
        me->SwitchCameras(me->camera_mode);
        Run(0.1);
        EXPECT_TRUE(isSeen()) << me->camera_mode;
    }
    me->GetDamage(1000, 0, "");
    Run(0.1);
    EXPECT_TRUE(isSeen()) << "in the hand of who has fallen";
    // No frame runs before the check: Rebirth itself must leave the weapon visible.
    me->Rebirth(false);
    EXPECT_TRUE(isSeen()) << "with the next life";
}

// A press starts something that takes time: loading, a burst, a throw or a stab. The view changes
// in the middle of it, and it must still end as it would have, from either view.
TEST_F(Character, GoesOnWithWhatItHasBegunWhenItsViewChanges) {
    struct Case {
        const char* weapon;
        int clip, pocket;  // rounds before the press
        int left;          // in the clip when all is over
        bool hits;
    };
    // Weapon_23 has an empty clip, so the press moves the 3 rounds over and hits nothing.
    // Weapon_25 fires bursts of three but has only 2 rounds, so it spends both and ends at 0.
    // Weapon_0 hits without any rounds.
    const Case cases[] = {
        {"Weapon_23", 0, 3, 3, false},  // it loads
        {"Weapon_25", 2, 0, 0, true},
        {"Weapon_260", 1, 0, 0, true},
        {"Weapon_0", 0, 0, 0, true},
    };
    // Near enough for Weapon_0 to reach it too. One target serves the eight runs, so its hits are
    // set to 0 before each.
    const Ref<Target> target = TargetAt(1.5f);
    const Ref<Animator>& arms = me->Object()->Get<PlayerEyes>()->Arms();
    for (const auto view : {PlayerManager_2::FirstPerson, PlayerManager_2::ThirdPerson})
        for (const Case& one : cases) {
            SCOPED_TRACE(std::string(one.weapon) + " in view " + std::to_string(view));
            me->SetView(view);
            TakeInHand(one.weapon);
            SetRounds(one.weapon, one.clip, one.pocket);
            target->hits = 0;
            // Released after 0.02 seconds, so that the view changes while the action is still
            // under way; the three seconds afterwards let it finish.
            Shoot(0.02);
            me->SwitchCameras(view);
            Run(3);
            EXPECT_EQ(Ammo::clipCounts[one.weapon], one.left);
            EXPECT_EQ(target->hits > 0, one.hits);
            // Back to FirstPerson, to see that the arms have returned to rest and do not hang in a
            // state that the change interrupted.
            me->SetView(PlayerManager_2::FirstPerson);
            Run(0.1);
            EXPECT_TRUE(arms->State(0).starts_with("Idle")) << arms->State(0);
        }
}

// A scripted scene takes the camera away for a while. A reload under way is dropped for good, but
// aiming is still there when the scene is over.
TEST_F(Character, EndsInASceneWhatItHasBegunButNotItsAiming) {
    const Ref<PlayerEyes> eyes = me->Object()->Get<PlayerEyes>();
    const auto seeAScene = [&] {
        // The view is lent to another object; the empty reference below gives it back.
        eyes->LookThrough(Make("Guide"));
        Run(3);
        eyes->LookThrough({});
    };
    TakeInHand("Weapon_24");
    SetRounds("Weapon_24", 1, 3);
    me->currWeapon->Reload();
    seeAScene();
    // Still the 1 round from before: the three seconds of the scene must not complete the reload.
    EXPECT_EQ(me->currWeapon->AmmoInClip(), 1);
    me->currWeapon->Scope();
    Run(0.5);
    // Read after half a second, when the zoom has settled, so that the same value afterwards means
    // he still aims just as closely.
    const float aims = Camera::Main()->FieldOfView();
    seeAScene();
    EXPECT_EQ(Camera::Main()->FieldOfView(), aims);
}

// A thin post between the camera and him is let pass for a moment, so that the view does not jump
// whenever he walks by one. Only if it stays there does the camera come in front of it.
TEST_F(Character, IsSeenPastAPostUnlessItStaysBeforeIt) {
    // Far from the player at the origin, so that his own colliders do not get in the way.
    const Vector3 eyes{30, 1.6f, 30};
    const Ref<BoxCollider> post = Make("Post")->Add<BoxCollider>();
    post->SetSize({0.1f, 4, 0.1f});
    post->Object()->SetPosition(eyes + Vector3(0.82f, 0, -0.9f));
    ShoulderView view;
    // The view is followed once a frame and keeps its state between the calls, so the second call
    // goes on where the first ended: 20 frames, then 80 in all. The post stands 0.9 behind the
    // eyes, so more than 1.2 is past it and less than 0.9 is before it.
    const auto backAfter = [&](int frames) {
        for (; frames > 0; frames--) {
            RunFrames(1);
            view.Follow(eyes, {}, {});
        }
        return view.Back();
    };
    EXPECT_GT(backAfter(20), 1.2f);
    EXPECT_LT(backAfter(60), 0.9f);
}

TEST_F(Character, TurnsItsViewAsFastAsIsSet) {
    Cursor::SetLocked(true);
    // How far the view turns, in degrees, for a move of the mouse. It is a difference, so the
    // turns before it do not count.
    const auto turn = [](Vector2 pixels) {
        const Vector3 before = CameraController::instance->currentViewRotation;
        InputFeed::MoveMouseBy(pixels);
        RunFrames(2);
        return CameraController::instance->currentViewRotation - before;
    };
    const float usual = turn({100, 0}).y;
    EXPECT_GT(usual, 1);
    // Settings from 0 to 0.1 turn alike, at a fifth of the usual speed: 0.1 is the least that
    // counts, and 0.1 / 0.5 = 0.2.
    for (const float lowest : {0.f, 0.02f, 0.1f}) {
        PlayerSettings::Sensitivity = lowest;
        EXPECT_NEAR(turn({100, 0}).y / usual, 0.2f, 0.001f) << "one can still look around";
    }
    // Above the least value it is proportional: 0.2 / 0.5 = 0.4 of the usual.
    PlayerSettings::Sensitivity = 0.2f;
    EXPECT_NEAR(turn({100, 0}).y / usual, 0.4f, 0.001f);
    PlayerSettings::Sensitivity = 0.5f;
    // At the usual 0.5 again, so only the scope's divisor is left: 1 / 4 = 0.25.
    CameraController::aimCoef = 4;
    EXPECT_NEAR(turn({100, 0}).y / usual, 0.25f, 0.001f) << "through a scope";
    // The turns so far were sideways, so the pitch starts at 0, and even this huge move stops at
    // 80 degrees up or down.
    EXPECT_FLOAT_EQ(std::abs(turn({0, 100000}).x), 80);
}

TEST_F(Character, LooksItsWeaponOverUnlessItIsBeingHurt) {
    TakeInHand("Weapon_23");
    const Ref<Animator>& figure = me->playerSuit->animator;
    // Looks once a second for twelve seconds and tells whether the hands were ever in an Inspect
    // state. With damage, a hit comes before each second, so he never has a longer quiet spell
    // than that.
    const auto looksItOver = [&](float damage) {
        bool looks = false;
        for (int second = 0; second < 12; second++) {
            if (damage > 0) me->GetDamage(damage, 0, "");
            Run(1);
            looks |= figure->State(figure->LayerOf("Hands")).starts_with("Inspect");
        }
        return looks;
    };
    // Small hits of 1, so that he is hurt again and again but stays alive.
    EXPECT_FALSE(looksItOver(1));
    EXPECT_TRUE(looksItOver(0));
}

// The camera first shows the body with the killer beyond it, then goes over to the killer. The 7
// given to GetDamage is the one in the name Player7, which is how the killer is found.
TEST_F(Character, FallsAwayFromItsKillerAndThenSeesHim) {
    const Ref<SceneObject> killer = Make("Player7");
    const Ref<Ragdoll> body = me->Object()->GetBelow<Ragdoll>();
    // Once from the front and once from behind, so that a fall in a fixed direction cannot pass
    // both.
    for (const float place : {20.f, -20.f}) {
        killer->SetPosition({0, 0, place});
        // Whoever has just been born cannot be hurt for a while, and each round ends with a
        // rebirth.
        Run(4);
        // Back to the origin, so that the sign of the body's z tells which way it fell.
        me->Object()->SetPosition({});
        me->GetDamage(1000, 7, "");
        Run(0.2);
        const Ref<SceneObject> eyes = Camera::Main()->Object();
        EXPECT_LT(Vector3::Distance(eyes->Position(), body->Middle()), 4);
        EXPECT_LT(Vector3::Angle(eyes->Forward(), killer->Position() - eyes->Position()), 30)
            << "he is behind the body";
        Run(3);
        EXPECT_LT(Vector3::Distance(eyes->Position(), killer->Position()), 4);
        // Opposite signs: with the killer at 20 the body must lie at a negative z, with him at -20
        // at a positive one.
        EXPECT_LT(body->Middle().z * place, 0) << "it fell away from him";
        me->Rebirth(false);
        EXPECT_FALSE(body->IsLimp());
    }
}

TEST_F(Character, SeesItsEndFromBeforeTheWallBehindIt) {
    const Ref<SceneObject> killer = Make("Player7");
    killer->SetPosition({0, 0, 6});
    // Spans z from -5.5 to -0.5, on the side to which he falls. A camera at -0.5 or beyond would
    // be inside the wall.
    MakeSolid("Wall", {0, 3, -3}, {20, 6, 5});
    Run(4);
    me->GetDamage(1000, 7, "");
    // Checked frame by frame, since even a single picture from within the wall would be noticed.
    for (int frame = 0; frame < 10; frame++) {
        RunFrames(1);
        EXPECT_GT(Camera::Main()->Object()->Position().z, -0.5f) << frame;
    }
}

// Beside a street lamp, and with its back to the wall where the arena begins.
TEST_F(Character, SeesItselfFromAQuietPlaceWhereverItFalls) {
    // Where he falls and which way he faces. Close walls or posts behind him are what could make
    // the camera run to and fro.
    struct Case {
        const char* map;
        Vector3 place;
        float turn;
    };
    const Case cases[] = {
        {"harbor", {2.9f, 6.1f, 21.5f}, 330},
        {"harbor", {2.9f, 6.1f, 21.5f}, 0},
        {"arena", {-2, 0.1f, -18.6f}, 0},
        {"arena", {2, 0.1f, -18.6f}, 0},
    };
    for (const Case& one : cases) {
        SCOPED_TRACE(std::string(one.map) + ", turned " + PrintText(one.turn));
        const Ref<SceneObject> map = Make("Map");
        map->Add<Model>()->SetPath(one.map);
        map->Add<MeshCollider>();
        me->Object()->SetPosition(one.place);
        CameraController::instance->SetRotation({0, one.turn, 0});
        Run(5.5);  // newborn, he is safe for a while
        me->GetDamage(1000, 7, "");
        Run(0.2);
        const Ref<SceneObject> lens = Camera::Main()->Object();
        const Ref<Ragdoll> body = me->Object()->GetBelow<Ragdoll>();
        float farthest = 0, seen = 0;
        // How much nearer the camera may come again than it has already been: more in the arena,
        // where the wall leaves it little room.
        const float squeezed = std::string_view(one.map) == "arena" ? 1 : 0.3f;  // meters
        // Once away, the camera has to stay away. In the harbor, if it has been 3 meters off, 2.6
        // later is an error, since 3 - 0.3 = 2.7 is the least allowed.
        for (int frame = 0; frame < 100; frame++, RunFrames(1)) {
            seen = Vector3::Distance(lens->Position(), body->Middle());
            farthest = std::max(farthest, seen);
            EXPECT_GT(seen, farthest - squeezed) << "it runs in and out";
        }
        // The body as the lens sees it, y up and z ahead. y / z is the slope to it: -0.7 is about
        // 35 degrees below the middle of the picture.
        const Vector3 middle = lens->Rotation().Inverse() * (body->Middle() - lens->Position());
        EXPECT_GT(middle.y / middle.z, -0.7f) << "only its feet are in the picture";
        me->Rebirth(false);
        // Gone at once, so that its colliders do not stand within the next map.
        map->DestroyNow();
    }
    TakeErrors();  // these worlds lack places to begin at
}
