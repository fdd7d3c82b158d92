#include "Battle.h"
#include "BuildInGameController.h"
#include "CarriedConsumables.h"
#include "EmotionController.h"
#include "Engine/Input/Input.h"
#include "Engine/Input/InputFeed.h"
#include "Engine/Interface/Interface.h"
#include "Engine/Program/Screen.h"
#include "GameMode.h"
#include "GameWorld.h"
#include "KeyInputKeeper.h"
#include "MenuController.h"
#include "PlayerManager_2.h"
#include "PlayerSettings.h"
#include "SceneObjectInstantiater.h"
#include "Tests/RandomDeeds.h"
#include "Tools/Panels/PanelTables.h"
#include "Weapon.h"
#include "WeaponData.h"

static PlayerManager_2& Me() { return *PlayerManager_2::Mine(); }
static const Weapon& InHand() { return *Me().currWeapon; }
static bool Builds() { return BuildInGameController::instance->IsBuilding(); }

// What a hand works: a key, or on a phone what has this name, or a free place where the thumb moves. It has answered
// when what it shows is clearly another; what shows nothing is only pressed.
struct Control {
    const char* name;
    Key key;
    Vector3 (*shows)() = nullptr;
    Vector2 place, way;
};
static Vector3 Blocks() { return {float(SceneObjectInstantiater::Instance->Things().size())}; }
static Vector3 Slot() { return {float(InHand().Slot())}; }
static Vector3 Place() { return Me().Object()->Position(); }
static const Control controls[] = {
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

// A player on a plain field, where blocks cost nothing.
struct Hands : LoggedInWorld {
    std::vector<RandomDeed> deeds;

    explicit Hands(bool isPhone) {
        Input::SetPhoneLike(isPhone);
        Screen::SetSize(1280, 720);
        LoadPanelTables();
        KeyInputKeeper::Init("");
        PlayerSettings::AutoFire = false;
        for (const int item : {1, 2}) CarriedConsumables::Instance().PickUp(item, 99);
        Write("Scenes/Field.xml", R"(<scene><object position="0 -0.5 0"><BoxCollider _size="400 1 400"/></object>
            <object name="Things"><NetworkView id="2" calls="CreateOnOthers DestroyOnOthers"/><SceneObjectInstantiater _view="."/><BuildInGameController/></object>
            <object template="Battle"/></scene>)");
        Battle::Begin(GameMode::Arena);
        Scenes::Load("Field");
        RunFrames(5);
        Me().Object()->SetPosition({});
        Life::Mine().mostHealth = 1e6f;  // he may stand in his own fire
        Life::Mine().SetHealth(1e6f);
        Run(1);
        for (const Control& one : controls) {
            constexpr int pause = 15;
            const auto deed = [&] { _held.contains(&one) ? LetGo(one) : Press(one); };
            deeds.push_back({std::string("presses or lets go of ") + one.name, deed, pause});
        }
    }
    ~Hands() override { Input::SetPhoneLike(false); }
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
        if (!place) return;
        _held[&control] = *place + control.way;
        InputFeed::MoveFinger(&control - controls, TouchPhase::Began, *place);
        if (control.way == Vector2()) return;
        RunFrames(1);
        InputFeed::MoveFinger(&control - controls, TouchPhase::Moved, _held[&control]);
    }
    void LetGo(const Control& control) {
        const auto held = _held.extract(&control);
        if (!held) return;
        if (Input::IsPhoneLike()) InputFeed::MoveFinger(&control - controls, TouchPhase::Ended, held.mapped());
        else if (control.key != Key::None) InputFeed::Release(control.key);
    }

    bool Answers(const Control& control) {
        _free.x += 10;
        Me().Object()->SetPosition(_free);
        RunFrames(5);
        for (int i = 0; i < 300 && (InHand().IsReload() || Me().trigger.MustWait()); i++) RunFrames(1);
        const Vector3 before = control.shows();
        bool answers = false;
        Press(control);
        for (int i = 0; i < 25 && !(answers && _held.empty()); i++) {
            if (i == 5) LetGo(control);
            RunFrames(1);
            answers |= Vector3::Distance(control.shows(), before) > 0.2f;
        }
        return answers;
    }
    std::string WhatIsWrong() {
        while (!_held.empty()) LetGo(*_held.begin()->first);
        RunFrames(2);
        MenuController::Instance->CloseAll();
        EmotionController::instance->CloseList();
        RunFrames(5);
        // What he is left with is asked first: whoever puts it away before that hears of nothing.
        const Control &fire = controls[0], &build = controls[1];
        for (const Control* const one : {&fire, &build, &fire, &build})
            if (!Answers(*one)) return Silent(*one);
        if (Builds()) Answers(build);
        WeaponData::onSelect(2);  // each slot is another one than that before it
        SetRounds(WeaponData::Instance().currentWeapons[2], 1, 60);
        for (const Control& one : controls)
            if (one.shows && &one != &fire && &one != &build && !Answers(one)) return Silent(one);
        InputFeed::Press(Key::Escape);
        RunFrames(5);
        InputFeed::Release(Key::Escape);
        RunFrames(5);
        return MenuController::IsAnyOpened() ? "The pause stays open" : "";
    }
    static std::string Silent(const Control& control) {
        const std::string with = Builds() ? "he builds" : "he holds " + InHand().Object()->Name();
        return std::string(control.name) + " does nothing while " + with;
    }

private:
    std::map<const Control*, Vector2> _held;  // and where
    Vector3 _free{-190, 0, 60};               // where he hasn't built
};

TEST(StillAnswers, EachKey) {
    AskAfterRandomDeeds(40, [] { return Hands(false); });
}
TEST(StillAnswers, EachButtonOfAPhone) {
    AskAfterRandomDeeds(40, [] { return Hands(true); });
}
