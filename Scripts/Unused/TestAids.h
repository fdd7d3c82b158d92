#pragma once
#include "BlinkWhileAction.h"
#include "Engine/Engine.h"
#include "Engine/Interface/Label.h"

// Small helpers for developers, who put them into scenes of their own.

// Searches the texts of the interface, and logs what stands before each place.
class mrTolvan : public Component {
    std::string addText, findText;  // a whole line, or any part of one; the second counts first

    void OnActivated() override;

    DESCRIBE(mrTolvan, (Component), (), (addText, findText))
};

// Flies its object with W, A, S and D.
class StarshipControl : public Component {
    float speed = 10;  // meters a second

    void OnFrame() override;

    DESCRIBE(StarshipControl, (Component), (), (speed))
};

// Turns its object with the arrow keys, about the axes of the world.
class Test_rotate : public Component {
    void OnFrame() override;

    DESCRIBE(Test_rotate, (Component), ())
};

// Shows on its label what is stored of the offers.
class Temp_label : public Component {
    void OnFrame() override;

    DESCRIBE(Temp_label, (Component), ())
};

// Lets its object blink for ever.
class Test2 : public Component {
public:
    void Do() {
        const auto isOver = [] { return false; };
        BlinkWhileAction::Blink(Object(), isOver, 0.2f, type);
    }

private:
    BlinkWhileAction::ArrowType type = BlinkWhileAction::ArrowType::None;

    DESCRIBE(Test2, (Component), (Do), (type))
};

// Makes an object and switches it off and on, for whoever measures what that takes.
class TestPerfomance : public Component {
public:
    void go() { _go = Copy("Whizzbangs/Rocket"); }
    void active() {
        boo = !boo;
        _go->SetActive(boo);
    }

private:
    Ref<SceneObject> _go;
    bool boo = false;

    DESCRIBE(TestPerfomance, (Component), (go, active), (_go, boo))
};

// Shoots when V is pressed: its model lights up and fades within half a second.
class VfxTesting : public Component {
    Material mat;
    float timer = 0;
    Ref<ClipPlayer> anm;
    Ref<SceneObject> gm;

    void OnFirstRun() override { mat = Object()->Get<Model>()->OwnMaterial(); }
    void OnFrame() override;

    DESCRIBE(VfxTesting, (Component), (), (anm, gm))
};

// What an overlay could show while one plays, and where it would stand. Nothing draws it in a finished game.
class TestInfoHUD : public Component {
public:
    enum class DebugFieldsRealtime { Health, Armor, Speed, AtackKoeff, GunPerk, Armorperks, ScreenData, TouchesInfo };

private:
    int fontSize = 15;
    Vector2 PanelPosition{250, 70};

    DESCRIBE(TestInfoHUD, (Component), (), (fontSize, PanelPosition))
};
DESCRIBE_ENUM(
    TestInfoHUD::DebugFieldsRealtime, (Health, Armor, Speed, AtackKoeff, GunPerk, Armorperks, ScreenData, TouchesInfo))
