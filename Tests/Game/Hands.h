/*
 * Plays the game through its raw input, as keys, a mouse or fingers would, and reads from the game
 * what came of it. The table ties a control to its key, its reading and, where the thumb moves
 * freely, its path. Hands makes a deed of each entry, which presses the control or, if _held has
 * it, lets go of it. The constructor chooses between keys and touches, and Press and LetGo ask
 * Input for that choice each time.
 */
#pragma once
#include "BuildInGameController.h"
#include "Engine/Input/Input.h"
#include "Engine/Input/InputFeed.h"
#include "Engine/Interface/Interface.h"
#include "Engine/Program/Screen.h"
#include "GameWorld.h"
#include "KeyInputKeeper.h"
#include "MenuController.h"
#include "PlayerManager_2.h"
#include "PlayerSettings.h"
#include "SceneObjectInstantiater.h"
#include "Tests/RandomDeeds.h"
#include "Tools/Panels/PanelTables.h"
#include "Weapon.h"

// Mine() is dereferenced unchecked, so this and the readings through it need a player in the
// scene.
inline PlayerManager_2& Me() { return *PlayerManager_2::Mine(); }
inline const Weapon& InHand() { return *Me().currWeapon; }
inline bool Builds() { return BuildInGameController::instance->IsBuilding(); }

// What a hand works: a key, or on a phone what has this name, or a free place where the thumb moves. It has answered
// when what it shows is clearly another; what shows nothing is only pressed.
struct Control {
    const char* name;
    Key key;
    Vector3 (*shows)() = nullptr;
    // In pixels. A way other than zero marks a free place; with zero, PlaceOf looks for a button
    // of that name. Without a phone, way counts only for Key::None, as the mouse's movement.
    Vector2 place, way;
};
inline Vector3 Blocks() { return {float(SceneObjectInstantiater::Instance->Things().size())}; }
inline Vector3 Slot() { return {float(InHand().Slot())}; }
inline Vector3 Place() { return Me().Object()->Position(); }
// The order matters: HandsTests takes the first two as Fire and Build, and an entry's index is its
// finger's number. Slot 3 stands last of the slots, so its weapon is in hand for Reload and Scope.
inline const Control controls[] = {
    {"Fire", Key::Mouse0, [] { return Builds() ? Blocks() : Vector3{float(Me().trigger.IsResting())}; }},
    {"Build", Key::E, [] { return Vector3{float(Builds())}; }},
    {"slot 1", Key::Alpha1, &Slot},
    {"slot 2", Key::Alpha2, &Slot},
    {"slot 4", Key::Alpha4, &Slot},
    {"slot 5", Key::Alpha5, &Slot},
    {"slot 3", Key::Alpha3, &Slot},
    {"Reload", Key::R, [] { return Vector3{float(InHand().IsReload())}; }},
    {"Scope", Key::Mouse1, [] { return Vector3{float(InHand().IsScopeEnabled())}; }},
    {"View", Key::C, [] { return Vector3{float(Me().camera_mode)}; }},
    {"Jump", Key::Space, &Place},
    {"walking", Key::W, &Place, {250, 330}, {0, 60}},
    {"looking", Key::None, [] { return Me().ViewDirection(); }, {760, 420}, {80, 0}},
    {"Grenades", Key::G},
    {"Health", Key::B},
    {"emotionButton", Key::J},
    {"standartPauseButton", Key::Escape, [] { return Vector3{float(MenuController::IsAnyOpened())}; }},
};

// A player of the game as it is, who presses controls and lets go of them by chance.
struct Hands : LoggedInWorld {
    std::vector<RandomDeed> deeds;

    explicit Hands(bool isPhone) {
        Input::SetPhoneLike(isPhone);
        Screen::SetSize(1280, 720);
        LoadPanelTables();
        KeyInputKeeper::Init("");
        PlayerSettings::AutoFire = false;
        for (const Control& one : controls) {
            constexpr int pause = 15;
            // The deed keeps the address of this object, so a Hands must stay where it was made.
            // The control it refers to lies in the global table and outlives the loop.
            const auto deed = [&] { _held.contains(&one) ? LetGo(one) : Press(one); };
            deeds.push_back({std::string("presses or lets go of ") + one.name, deed, pause});
        }
    }
    ~Hands() override { Input::SetPhoneLike(false); }
    // GoogleTest leaves this pure virtual; with a body, a Hands can be made outside a test of its
    // own.
    void TestBody() override {}

    static std::optional<Vector2> PlaceOf(const Control& control) {
        if (control.way != Vector2()) return control.place;
        for (const Ref<Button>& one : Scenes::FindAll<Button>())
            if (one->Object()->Name() == control.name)
                return InterfaceRoot::Above(*one->Object()).ToPixels(one->Object()->Position());
        return {};  // it isn't there now
    }
    void Press(const Control& control) {
        if (Input::IsPhoneLike()) return Touch(control);
        _held[&control] = {};
        if (control.key != Key::None) InputFeed::Press(control.key);
        else InputFeed::MoveMouseBy(control.way);
    }
    void Touch(const Control& control) {
        const std::optional<Vector2> place = PlaceOf(control);
        // Nothing is put into _held without a button, so the next deed tries to press again.
        if (!place) return;
        // Kept for LetGo, which lifts the finger where it ended: walking begins at (250, 330) and
        // ends at (250, 390).
        _held[&control] = *place + control.way;
        InputFeed::MoveFinger(&control - controls, TouchPhase::Began, *place);
        if (control.way == Vector2()) return;
        // The game has to see the finger land before it moves.
        RunFrames(1);
        InputFeed::MoveFinger(&control - controls, TouchPhase::Moved, _held[&control]);
    }
    void LetGo(const Control& control) {
        // Taken out before the release is sent, so LetGoOfAll comes to an end; the extracted node
        // still holds the place.
        const auto held = _held.extract(&control);
        if (!held) return;
        if (Input::IsPhoneLike()) InputFeed::MoveFinger(&control - controls, TouchPhase::Ended, held.mapped());
        else if (control.key != Key::None) InputFeed::Release(control.key);
    }
    void LetGoOfAll() {
        while (!_held.empty()) LetGo(*_held.begin()->first);
        RunFrames(2);
    }

protected:
    std::map<const Control*, Vector2> _held;  // and where
};
