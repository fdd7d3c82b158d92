/*
 * Builds panels from short XML texts, touches them as a player would and checks where widgets
 * stand, what they show and who is told. Open writes the text to a file, copies it into the scene
 * and runs a frame; after that the tests find widgets by name. Events go in through InputFeed and
 * are seen in the next frame, so Press and Release run one each. Places of widgets are counted
 * from the middle of the screen, touches in pixels from its lower left corner.
 */
#include <gmock/gmock.h>
#include <malloc.h>

#include "Engine/Data/Localization.h"
#include "Engine/Data/StoredSetting.h"
#include "Engine/Drawing/Canvas.h"
#include "Engine/Drawing/CanvasSheets.h"
#include "Engine/Input/Input.h"
#include "Engine/Input/InputFeed.h"
#include "Engine/Interface/Interface.h"
#include "Engine/Interface/Recoloring.h"
#include "Engine/Physics/Collider.h"
#include "Engine/Program/Screen.h"
#include "Tests/World.h"

using testing::AllOf;
using testing::ElementsAre;
using testing::HasSubstr;

struct Interface : World {
    // At this size a unit is a pixel and the edges lie 640 and 360 from the middle; the numbers in
    // most tests rest on that.
    Interface() { Screen::SetSize(1280, 720); }

    // The copy is named after the last part of the name: Tests/buttons gives buttons(Clone). The
    // frame lets the layout settle before anyone looks at it.
    static Ref<SceneObject> Open(const std::string& name, const std::string& text) {
        Write(name + ".xml", text);
        const Ref<SceneObject> panel = Copy(name);
        RunFrames(1);
        return panel;
    }
    static Ref<SceneObject> Find(const std::string& name) { return Scenes::Find(name); }

    // Goes through the root above the object, as each root has its own unit; with the default one,
    // the place 0, 0 gives 640, 360.
    static Vector2 MiddleOf(const Ref<SceneObject>& object) {
        return InterfaceRoot::Above(*object).ToPixels(object->Position());
    }
    static void Press(Vector2 place) {
        InputFeed::MoveMouseTo(place);
        InputFeed::Press(Key::Mouse0);
        RunFrames(1);
    }
    static void Release(Vector2 place) {
        InputFeed::MoveMouseTo(place);
        InputFeed::Release(Key::Mouse0);
        RunFrames(1);
    }
    // The middle is worked out again for the release, so a widget that the press has moved is
    // still hit.
    static void Click(const Ref<SceneObject>& object) {
        Press(MiddleOf(object));
        Release(MiddleOf(object));
    }
};

TEST_F(Interface, WidgetsStandWhereTheirPanelSaysOnEveryScreen) {
    Open("Tests/places", R"(<panel>
        <box name="corner" right="24" bottom="24" width="100" height="50"/>
        <row name="line" left="0" top="0" width="300" height="60" gap="10">
            <box name="fixed" width="90" height="20"/>
            <box name="rest" grow="1" height="20"/>
        </row>
        <box name="shape" when="narrow" width="10" height="10"/>
        <box name="size" width="200" narrow-width="100" height="10"/>
    </panel>)");
    // The right edge is at 640 - 24 = 616, and half the width less is 566; from below it is -360 +
    // 24 + 25 = -311.
    EXPECT_EQ(Find("corner")->Position(), Vector3(566, -311, 0));
    EXPECT_EQ(Find("rest")->Get<Widget>()->Width(), 200);
    EXPECT_EQ(Find("rest")->Position(), Vector3(-640 + 200, 330, 0));
    EXPECT_FALSE(Find("shape"));
    // Copied while the screen is wide, to see that a copy keeps the narrow width too.
    const Ref<SceneObject> copy = Copy(Find("size"), Find("size")->Parent());

    Screen::SetSize(960, 720);
    RunFrames(2);
    // 4 to 3 counts as narrow. Half the width is now 480, so 480 - 24 - 50 = 406, while the height
    // hasn't changed.
    EXPECT_EQ(Find("corner")->Position(), Vector3(406, -311, 0));
    EXPECT_TRUE(Find("shape"));
    EXPECT_EQ(Find("size")->Get<Widget>()->Width(), 100);
    EXPECT_EQ(copy->Get<Widget>()->Width(), 100) << "such as an entry of a list";
}

TEST_F(Interface, AnchorsHoldASideAtAnotherWidget) {
    Open("Tests/anchors", R"(<panel>
        <box name="bar" width="10" height="10" left="100"/>
        <row left="300" top="0"><box name="frame" width="80" height="40"/></row>
    </panel>)");
    const auto bar = Find("bar")->Get<Widget>(), frame = Find("frame")->Get<Widget>();
    bar->SetWidth({});
    bar->right = {frame->Object(), 0, -20};
    bar->RefreshAnchors();
    // The bar begins at -640 + 100 = -540. Relative 0 is the left side of the frame, -640 + 300 =
    // -340, and 20 less is -360, which leaves 180.
    EXPECT_EQ(bar->Width(), 180);
    frame->SetWidth(Length::Fixed(100));
    bar->right.relative = 1;
    Widget::RefreshAllAnchors();
    // Relative 1 is the right side of the frame: -340 + 100 - 20 = -260, and from -540 that is
    // 280.
    EXPECT_EQ(bar->Width(), 280);
    EXPECT_EQ(bar->WorldCorners()[2].x, frame->WorldCorners()[2].x - 20);
}

TEST_F(Interface, RootsHaveTheirOwnUnitsAndPlaces) {
    const auto root = Make("Root");
    root->SetPosition({0, -200, 0});
    // 360 units on 720 pixels make a unit two pixels, so the button of 64 reaches 128 pixels from
    // the corner: 100 is on it, 140 is not.
    root->Add<InterfaceRoot>()->height = 360;
    Write("Tests/small.xml",
        R"(<panel name="small"><Button name="corner" right="0" top="0" width="64" height="64"/></panel>)");
    EXPECT_EQ(Copy("Tests/small", At(root))->Get<Panel>()->WindowSize(), Vector2(640, 360))
        << "known in the call that creates it";
    EXPECT_EQ(Touches::At({1280 - 100, 720 - 100}), Find("corner"));
    EXPECT_FALSE(Touches::At({1280 - 140, 720 - 100}));
}

TEST_F(Interface, PanelsNeverGetLessRoomThanAt4To3) {
    // The width doesn't go under 960 units here: 480 pixels count double, and the height doubles
    // with them to 1920.
    for (const auto& [width, height, room] :
        {std::tuple{1280, 720, Vector2{1280, 720}}, {960, 1080, {960, 1080}}, {480, 960, {960, 1920}}}) {
        Screen::SetSize(width, height);
        EXPECT_EQ(Open("Tests/room", "<panel/>")->Get<Panel>()->WindowSize(), room) << width;
    }
}

namespace {
    // Writes down what it is told.
    class Notebook : public Component, public TouchNotices {
    public:
        std::vector<std::string> told;
        void Note() { told.push_back("noted"); }

    private:
        void OnPress(bool pressed) override { told.push_back(pressed ? "pressed" : "released"); }
        void OnClick() override { told.push_back("clicked"); }
        void OnHover(bool hovered) override { told.push_back(hovered ? "hovered" : "left"); }
        DESCRIBE(Notebook, (Component), (told, Note))
    };
}

TEST_F(Interface, APressEndsWhereItBegan) {
    // The target / is the panel itself, so what the button calls is noted there and not in the
    // button's own Notebook.
    Open("Tests/buttons", R"(<panel>
        <Notebook/>
        <Button name="one" left="100" top="100"><Notebook/><onClick target="/" call="Note"/></Button>
        <Button name="two" left="100" top="300"><Notebook/></Button>
    </panel>)");
    const auto one = Find("one"), two = Find("two");
    Press(MiddleOf(one));
    EXPECT_EQ(one->Get<Button>()->State(), ButtonState::Pressed);
    Release(MiddleOf(two));
    // The mouse arrives and presses in one frame, and the press is told before the hover. Released
    // over another widget, it is no click for either of them.
    EXPECT_THAT(one->Get<Notebook>()->told, ElementsAre("pressed", "hovered", "released", "left"));
    EXPECT_THAT(two->Get<Notebook>()->told, ElementsAre("hovered"));

    Click(one);
    EXPECT_THAT(Scenes::Find("buttons(Clone)")->Get<Notebook>()->told, ElementsAre("noted"));
    one->Get<Button>()->SetEnabled(false);
    Click(one);
    EXPECT_EQ(one->Get<Notebook>()->told.back(), "clicked") << "only the button ignores touches while it is disabled";
    EXPECT_EQ(Scenes::Find("buttons(Clone)")->Get<Notebook>()->told.size(), 1u);
}

TEST_F(Interface, AThingInTheWorldIsPressedWhereNoPanelIs) {
    const auto camera = Make("Eye"), thing = Make("Thing");
    camera->Add<Camera>()->main = true;
    thing->SetPosition({0, 0, 10});
    thing->Add<BoxCollider>();
    thing->Add<Notebook>();
    Press({640, 360});
    Release({640, 360});
    EXPECT_THAT(thing->Get<Notebook>()->told, ElementsAre("pressed", "released", "clicked"));
    Open("Tests/over", R"(<panel><Button name="button" width="200"/></panel>)");
    EXPECT_EQ(Touches::At({640, 360}), Find("button"));
}

TEST_F(Interface, TheUppermostWidgetIsTouched) {
    const auto panel = Open("Tests/layers", R"(<panel>
        <Button name="low" width="200"/>
        <Button name="high" width="200" depth="1"/>
        <Button name="late" width="200"/>
        <panel name="menu" depth="5" active="false" scrim="0.6"><Button name="menu button" width="100" x="-80"/></panel>
    </panel>)");
    const Vector2 middle{640, 360};
    EXPECT_EQ(Touches::At(middle), Find("high"));
    panel->Child("high")->SetActive(false);
    // Of two with the same depth the later one in the file lies on top.
    EXPECT_EQ(Touches::At(middle), Find("late"));
    panel->Child("menu")->SetActive(true);
    EXPECT_EQ(Touches::At(middle), Find("menu")) << "a darkened screen covers all lower panels";
    // The menu button covers -130 to -30 from the middle, so the middle itself meets only the
    // scrim.
    EXPECT_EQ(Touches::At(middle - Vector2{80, 0}), Find("menu button"));
}

TEST_F(Interface, TheMarginOfAThinThingTakesNothingFromTheButtonBesideIt) {
    Open("Tests/beside", R"(<panel>
        <Button name="wide" width="200" height="200"/>
        <view name="list" width="16" height="200" x="120"><box height="400"/></view>
        <scroll of="list" name="thin" x="120"/>
    </panel>)");
    // The button ends at 740 and the list begins at 640 + 120 - 8 = 752. Pixel 745 between them
    // goes to the margin of the thin one, but 735 has to stay with the button.
    EXPECT_EQ(Touches::At(Vector2(735, 360)), Find("wide"));
    EXPECT_EQ(Touches::At(Vector2(745, 360)), Find("thin"));
}

TEST_F(Interface, TextsFitTheirRoom) {
    Open("Tests/texts", R"(<panel><label name="label" width="200" lines="2" role="value"/></panel>)");
    const auto label = Find("label")->Get<Label>();
    // A line is 24 high. Colours of six or eight hex digits in brackets are taken out, while other
    // brackets stay as text; a break takes the place of the blank where a line is full.
    const struct {
        std::string text, shown;
        int height;
    } cases[] = {
        {"[ff0000]Red[00ff0080] and green", "Red and green", 24},
        {"[b]bold[/b] [12345g]", "[b]bold[/b] [12345g]", 24},
        {"One line\nand another", "One line\nand another", 48},
        {"Words that need a second line", "Words that need a\nsecond line", 48},
        {"Привет всем, кто пришёл", "Привет всем, кто\nпришёл", 48},
        {"Буря уже здесь, не спите", "Буря уже здесь,\nне спите", 48},
    };
    for (const auto& [text, shown, height] : cases) {
        label->SetText(text);
        EXPECT_EQ(label->Height(), height) << text;
        EXPECT_EQ(label->ShownText(), shown);
        EXPECT_EQ(label->Text(), text);
    }
    label->SetText("What is far too long for two lines of such a short width ends with three dots");
    EXPECT_THAT(label->ShownText(), testing::EndsWith("…"));
    EXPECT_EQ(label->Height(), 48);

    Open("Tests/row",
        R"(<panel><row name="row" width="200"><box width="120" height="20"/><column grow="1"><label width="100%" lines="0" text="One two three"/></column></row></panel>)");
    const Ref<Widget> row = Find("row")->Get<Widget>(), text = Find("row")->GetBelow<Label>();
    // The column gets 200 - 120 = 80, in which the three words need two lines of 24.
    EXPECT_EQ(text->Width(), 80);
    EXPECT_EQ(text->Height(), 48);
    EXPECT_EQ(row->Height(), 48) << "a row is as high as its texts need in the room that they get";
}

TEST_F(Interface, AWordThatIsShownOftenIsDrawnAsOnePieceInTheSamePlace) {
    const Ref<Label> label = Open("Interface/words", "<panel><label/></panel>")->GetBelow<Label>();
    // Counts what is drawn: each piece has four corners, so a quarter of the corners is the number
    // of pieces, and the smallest and greatest x are the outer edges. The text must have something
    // to draw, as min and max need at least one value.
    const auto show = [&](const std::string& text) {
        label->SetText(text);
        RunFrames(1);
        std::vector<float> places;
        for (const CanvasSheet* sheet : CanvasSheets::All())
            for (const CanvasVertex& corner : sheet->Corners()) places.push_back(corner.place.x);
        return std::tuple(places.size() / 4, std::ranges::min(places), std::ranges::max(places));
    };
    const auto [letters, left, right] = show("Lantern 12");
    EXPECT_EQ(letters, 9u);
    for (int i = 0; i < 10; i++) {
        show("x");
        show("Lantern 12");
    }
    const auto [pieces, leftLater, rightLater] = show("Lantern 12");
    // Lantern is one piece by now, and the digits 1 and 2 are still drawn singly.
    EXPECT_EQ(pieces, 3u) << "numbers change too often";
    EXPECT_NEAR(leftLater, left, 1);
    EXPECT_NEAR(rightLater, right, 1);
}

TEST_F(Interface, AWindowThatClosesIsSeenFadingButIsGone) {
    const Ref<SceneObject> panel =
        Open("Interface/closing", R"(<panel motion="window opens"><Button name="button" text="Close"/></panel>)");
    Run(1);
    const Vector2 middle = MiddleOf(Find("button"));
    const auto seen = [] {  // how opaque the most opaque corner is
        int most = 0;
        for (const CanvasSheet* sheet : CanvasSheets::All())
            for (const CanvasVertex& corner : sheet->Corners()) most = std::max(most, int(corner.color[3]));
        return most;
    };
    EXPECT_EQ(seen(), 255);
    panel->Destroy();
    // The closing window is no longer there for touches but is still drawn, partly transparent;
    // 0.2 s later nothing is left of it.
    Run(0.08f);
    EXPECT_FALSE(Touches::At(middle));
    EXPECT_GT(seen(), 0);
    EXPECT_LT(seen(), 255);
    Run(0.2f);
    EXPECT_EQ(seen(), 0);
}

TEST_F(Interface, AViewIsScrolledByDraggingWhatIsInIt) {
    Open("Tests/scrolling", R"(<panel>
        <view name="list" width="200" height="200">
            <column name="rows" left="0" top="0"><Button name="first" width="200" height="100"/><Button width="200" height="100"/><Button name="last" width="200" height="100"/></column>
        </view>
    </panel>)");
    const auto view = Find("list")->GetBelow<ScrollView>();
    const auto first = Find("first"), last = Find("last");
    first->Add<Notebook>();
    // Three buttons of 100 stand in a view of 200, so 100 can be scrolled. The last one lies
    // wholly below the edge.
    EXPECT_EQ(view->Range(), Vector2(0, 100));
    EXPECT_FALSE(Touches::At(MiddleOf(last))) << "what is cut off can't be touched";

    const Vector2 start = MiddleOf(first);
    Press(start);
    InputFeed::MoveMouseTo(start + Vector2{0, 60});
    RunFrames(1);
    Release(start + Vector2{0, 60});
    // Pulling the content up by 60 pixels moves the position by 60, and a press that became a drag
    // ends without a click.
    EXPECT_EQ(view->Position(), Vector2(0, 60));
    EXPECT_EQ(view->Object()->LocalPosition(), Vector3(0, 60, 0));
    EXPECT_THAT(first->Get<Notebook>()->told, testing::Not(testing::Contains("clicked")));

    view->SetPosition({0, 1000});
    EXPECT_EQ(view->Position(), Vector2(0, 100));
    EXPECT_EQ(Touches::At(MiddleOf(last)), last);
    last->SetActive(false);
    // With two buttons everything fits; Reset measures again, so nothing is left to scroll and the
    // content is back at its start.
    view->Reset();
    EXPECT_EQ(view->Object()->LocalPosition(), Vector3());
    EXPECT_EQ(view->Range(), Vector2());
}

TEST_F(Interface, WhatCodePutsIntoAViewScrollsIt) {
    const Ref<SceneObject> panel = Open("Tests/filled", R"(<panel>
        <view name="list" width="200" height="200"><column name="rows" left="0" top="0"/></view>
        <box name="samples" active="false"><Button name="sample" width="200" height="400"/></box>
    </panel>)");
    const Ref<SceneObject> row = Copy(panel->Child("samples")->Child("sample"), Find("rows"));
    RunFrames(1);
    InputFeed::MoveMouseTo(MiddleOf(row));
    InputFeed::TurnWheel(-1);
    RunFrames(1);
    EXPECT_EQ(Find("list")->GetBelow<ScrollView>()->Position(), Vector2(0, 72));
}

TEST_F(Interface, ASliderHasAsManyPositionsAsSteps) {
    const auto slider = Make()->Add<Slider>();
    int changes = 0;
    slider->onChange.Add([&] { changes++; });
    slider->SetSteps(4);
    slider->SetValue(0.4f);
    // Four steps are the values 0, 1/3, 2/3 and 1, and 0.4 is nearest to 1/3. Step counts from 1,
    // so this is the second.
    EXPECT_EQ(slider->Value(), 1 / 3.f);
    EXPECT_EQ(slider->Step(), 2);
    EXPECT_EQ(changes, 1);
    slider->SetSteps(1);
    EXPECT_EQ(slider->Value(), 0);
    slider->SetSteps(0);
    slider->SetValue(0.4f);
    EXPECT_EQ(slider->Value(), 0.4f);
    EXPECT_EQ(slider->Step(), 1);
}

TEST_F(Interface, AFingerMovesASliderSidewaysOnly) {
    Input::SetPhoneLike(true);
    Open("Tests/volume", R"(<panel><slider name="volume" value="0.5" width="200"/></panel>)");
    const Ref<Slider> slider = Find("volume")->Get<Slider>();
    const Vector2 middle = MiddleOf(slider->Object());
    const auto swipe = [&](Vector2 from, Vector2 way) {
        Press(middle + from);
        InputFeed::MoveMouseTo(middle + from + way);
        RunFrames(1);
        Release(middle + from + way);
        return slider->Value();
    };
    // The way is mostly vertical, so it is taken for scrolling, and the value stays although the
    // press was 60 to the left.
    EXPECT_EQ(swipe({-60, 0}, {10, 90}), 0.5f) << "he scrolls";
    EXPECT_LT(swipe({0, 0}, {-50, 8}), 0.3f);
    EXPECT_GT(swipe({60, 0}, {}), 0.8f) << "a tap";
}

TEST_F(Interface, AGridLaysOutOnceEachTimeItIsEnabled) {
    const auto object = Make();
    const auto grid = object->Add<Grid>();
    grid->cell = {100, 50};
    grid->most = 2;
    grid->sorting = Sorting::Name;
    for (const char* name : {"c", "b", "a", "gone", "off"}) Make(name, object);
    object->Child("gone")->Destroy();
    object->Child("off")->SetActive(false);
    RunFrames(1);
    EXPECT_FALSE(grid->IsEnabled());
    // Sorted by name, a is first and stands half a cell from the corner: 50, -25. c is third, and
    // with two in a row it begins the second one: -25 - 50 = -75.
    EXPECT_EQ(object->Child("a")->LocalPosition(), Vector3(50, -25, 0));
    EXPECT_EQ(object->Child("c")->LocalPosition(), Vector3(50, -75, 0));

    object->Child("a")->SetActive(false);
    // The grid switches itself off after its work, so it has to be enabled to work again. Without
    // a, c comes second: 100 + 50 = 150.
    grid->SetEnabled(true);
    RunFrames(1);
    EXPECT_EQ(object->Child("c")->LocalPosition(), Vector3(150, -25, 0));
}

TEST_F(Interface, AChoiceIsMadeInItsList) {
    // An item with @ is a key for a text in the chosen language, so what it shows changes with the
    // language; | divides the items.
    Open("Tests/choice", R"(<panel>
        <Notebook/>
        <Choice name="choice" text="Size" items="Small|@options.effects.high" value="Small" left="0" bottom="0"><onChange target="/" call="Note"/></Choice>
    </panel>)");
    const auto choice = Find("choice")->Get<DropDown>();
    const auto shown = Find("value")->Get<Label>();
    EXPECT_EQ(shown->Text(), "Small");
    Click(choice->Object());
    ASSERT_TRUE(choice->IsOpen());
    Click(Find("High"));
    EXPECT_FALSE(choice->IsOpen());
    EXPECT_EQ(choice->Chosen(), 1);
    EXPECT_THAT(Scenes::Find("choice(Clone)")->Get<Notebook>()->told, ElementsAre("noted"));
    EXPECT_EQ(shown->Text(), "High");
    Localization::SetLanguage("Русский");
    EXPECT_EQ(shown->Text(), "Высокое");
    // The language is shared with the tests that follow, so it is put back.
    Localization::SetLanguage("English");
}

TEST_F(Interface, WhatIsTypedGoesIntoTheChosenInput) {
    Open("Tests/typing",
        R"(<panel><input name="name" text="Name" limit="5"/><input name="year" allowed="0123456789" top="0"/>
            <button name="done" width="64" height="64" bottom="0"/></panel>)");
    const auto input = Find("name")->Get<TextInput>();
    InputFeed::Type("lost");
    RunFrames(1);
    Click(Find("name"));
    InputFeed::Type("Ёжик[!\b?");
    RunFrames(1);
    // The limit counts characters: these are five, though they take nine bytes in UTF-8.
    EXPECT_EQ(input->Value(), "Ёжик?");
    EXPECT_EQ(input->label->ShownText(), "Ёжик?");
    Click(Find("year"));
    InputFeed::Type("a1b9");
    RunFrames(1);
    EXPECT_EQ(Find("year")->Get<TextInput>()->Value(), "19");
    Find("done")->Get<Button>()->SetState(ButtonState::Disabled);
    Click(Find("done"));
    InputFeed::Type("84");
    RunFrames(1);
    EXPECT_EQ(Find("year")->Get<TextInput>()->Value(), "1984") << "a button that is off takes nothing from it";
}

TEST_F(Interface, HoweverLongATextIsThePlaceAtWhichOneWritesIsSeen) {
    // The keys are held together for one frame, so that Control or Shift applies to the key after
    // it; the releases arrive in the frames that follow.
    const auto press = [](std::initializer_list<Key> together) {
        for (const Key key : together) InputFeed::Press(key);
        RunFrames(1);
        for (const Key key : together) InputFeed::Release(key);
        RunFrames(2);
    };
    Open("Tests/long", R"(<panel><input name="message" width="200" limit="70"/></panel>)");
    const auto input = Find("message")->Get<TextInput>();
    const auto shown = [&] { return input->label->ShownText(); };
    // Measured from the left edge of the label: near 0 at the start of the text, beyond 130 of 200
    // at its end.
    const auto cursor = [&] { return input->cursor->Object()->Position().x - input->label->WorldCorners()[0].x; };
    const std::string text = "Встретимся за мельницей, where the old boat lies in the reeds";
    Click(Find("message"));
    InputFeed::Type(text);
    RunFrames(2);
    EXPECT_TRUE(text.ends_with(shown())) << shown();
    EXPECT_GT(shown().size(), 12u);
    EXPECT_GT(cursor(), 130);

    press({Key::Home});
    EXPECT_TRUE(text.starts_with(shown())) << shown();
    EXPECT_LT(cursor(), 5);
    press({Key::RightArrow});
    InputFeed::Type("!");
    RunFrames(2);
    EXPECT_TRUE(input->Value().starts_with("В!стретимся")) << input->Value();
    press({Key::LeftControl, Key::Z});
    EXPECT_EQ(input->Value(), text);
    InputFeed::Press(Key::LeftControl);
    InputFeed::Type("я");  // as a layout does that has no Latin letters
    // This also lets go of the Control held above. While it was down, the letter must not be
    // written into the text.
    press({Key::LeftControl});
    EXPECT_EQ(input->Value(), text);

    press({Key::End});
    for (int i = 0; i < 3; i++) press({Key::LeftShift, Key::LeftControl, Key::LeftArrow});
    EXPECT_GT(input->choice->Width(), 100);
    press({Key::LeftControl, Key::X});
    // Three words back from the end take in "in the reeds"; Control and X cut them out, and the
    // blank before them stays.
    EXPECT_TRUE(input->Value().ends_with("the old boat lies ")) << input->Value();
    press({Key::Home});
    // 49 characters are left of 61, so 21 more fit under the limit of 70: first the whole 12, then
    // 9 of them, then none.
    for (int i = 0; i < 3; i++) press({Key::LeftControl, Key::V});
    EXPECT_TRUE(input->Value().starts_with("in the reedsin the reВстретимся")) << input->Value() << ": no more fits";

    press({Key::Home});
    Press(MiddleOf(Find("message")) - Vector2(80, 0));
    InputFeed::MoveMouseTo(MiddleOf(Find("message")) + Vector2(2000, 0));
    RunFrames(1);
    Release({10, 10});
    press({Key::Delete});
    // The press was 80 left of the middle, not at the very edge, so a letter or two may remain;
    // they are Latin, one byte each.
    EXPECT_LE(input->Value().size(), 2u) << "dragged over all that he sees, and on";
    InputFeed::Type(text);
    RunFrames(1);
    input->SetFocus(false);
    EXPECT_TRUE(shown().ends_with("…")) << shown();
}

TEST_F(Interface, ATweenEndsExactlyAndPlaysAgainAfterAReset) {
    const auto tween = Make()->Add<PositionTween>();
    tween->to = {10, 0, 0};
    tween->duration = 0.33f;
    Run(0.5);
    // Compared exactly: the last step must land on the target, not near it.
    EXPECT_EQ(tween->Object()->LocalPosition().x, 10);
    EXPECT_FALSE(tween->IsEnabled());
    tween->Reset();
    EXPECT_EQ(tween->Object()->LocalPosition().x, 0);
    // The tween has switched itself off at its end, so after Reset it has to be enabled again.
    tween->SetEnabled(true);
    Run(0.1);
    EXPECT_NEAR(tween->Object()->LocalPosition().x, 3, 0.1f);
    tween->PlayReverse();
    Run(0.5);
    EXPECT_EQ(tween->Object()->LocalPosition().x, 0);
}

TEST_F(Interface, ADoubleClickHitsNothingThatOnlyCameUpWithItsFirstHalf) {
    // The widgets of the shop lie right over those of the street: buy over open, close over leave,
    // count over goods. So a second click at the same place meets something new.
    const Ref<SceneObject> shop = Open("Tests/shop",
        R"(<panel depth="2"><Button name="buy" width="80"/><Button name="close" y="90" width="80"/><slider name="count" y="-90" width="200"/></panel>)");
    int opened = 0, bought = 0;
    Find("buy")->Get<Button>()->onClick.Add([&] { bought++; });
    Find("close")->Get<Button>()->onClick.Add([&] { shop->SetActive(false); });
    shop->SetActive(false);
    Open("Tests/street",
        R"(<panel><Button name="open" width="80"/><Button name="leave" y="90" width="80"/><Button name="goods" y="-90" width="80"/></panel>)");
    for (const char* const way : {"open", "goods"})
        Find(way)->Get<Button>()->onClick.Add([&] { shop->SetActive(++opened > 0); });
    int left = 0;
    Find("leave")->Get<Button>()->onClick.Add([&] { left++; });
    const Vector2 place = MiddleOf(Find("open")), corner = MiddleOf(Find("leave"));
    const auto click = [](Vector2 there) {
        Press(there);
        Release(there);
    };

    click(place);
    InputFeed::Press(Key::Mouse0);
    // A single long frame: half a second goes by, yet the shop has had no earlier frame in which
    // to be seen, so elapsed time alone must not make the click count.
    Frame::Run(0.5);  // the shop took its time
    Release(place);
    EXPECT_EQ(std::tuple(opened, bought), std::tuple(1, 0)) << "he hasn't read yet what is for sale";
    // Once it has stood there for 0.3 s, two quick clicks both count.
    Run(0.3);
    click(place);
    click(place);
    EXPECT_EQ(bought, 2) << "he means what he has seen, however quick he is";
    // The first click closes the shop; the second hits leave, which has just been uncovered, and
    // does nothing.
    click(corner);
    click(corner);
    EXPECT_EQ(left, 0) << "what the window has covered";
    Run(0.3);
    click(corner);
    EXPECT_EQ(left, 1);

    const Vector2 goods = MiddleOf(Find("goods"));
    const auto count = [&] { return shop->GetBelow<Slider>()->Value(); };
    click(goods);
    click(goods);
    EXPECT_EQ(count(), 0) << "nor does it say how many he wants";
    Run(0.3);
    click(goods);
    EXPECT_EQ(count(), 0.5f);
}

TEST_F(Interface, AHintComesWhereTheMouseRests) {
    Open("Tests/hint", R"(<panel><Button name="top" right="0" top="0" width="80"/></panel>)");
    const auto button = Find("top");
    button->Add<Tooltip>()->text = "Says more about this button";
    InputFeed::MoveMouseTo(MiddleOf(button));
    Run(0.4);
    EXPECT_FALSE(Find("tooltip(Clone)"));
    Run(0.2);
    const auto label = Find("tooltip(Clone)")->GetBelow<Label>();
    EXPECT_EQ(label->ShownText(), "Says more about this button");
    EXPECT_LT(label->WorldCorners()[2].x, 640) << "it stays on the screen";
    // Corner 0 is the lower left and corner 1 the upper left, so the hint lies wholly below the
    // button.
    EXPECT_LT(label->WorldCorners()[1].y, button->Get<Widget>()->WorldCorners()[0].y) << "there is no room above";
    InputFeed::MoveMouseTo({10, 10});
    RunFrames(2);
    EXPECT_FALSE(Find("tooltip(Clone)"));
}

TEST_F(Interface, AViewMeasuresWhatWasJustAddedAndWhatAGridLaysOut) {
    const Ref<SceneObject> panel = Open("Tests/view",
        R"(<panel><view name="view" width="200" height="200"><box name="rows" top="0" width="200" height="10"/></view></panel>)");
    const Ref<ScrollView> view = panel->GetBelow<ScrollView>();
    for (int i = 0; i < 5; i++) {
        const Ref<Widget> row = Make("row", Find("rows"))->Add<Widget>();
        row->SetWidth(Length::Fixed(200));
        row->SetHeight(Length::Fixed(100));
        // The middle of rows is 5 below the top, so the first row has its middle at 50 and covers
        // 0 to 100. Five rows make 500, which leaves 300 to scroll, though rows itself is only 10
        // high.
        row->Object()->SetLocalPosition({0, -45 - 100.f * float(i), 0});
        view->Reset();
    }
    EXPECT_EQ(view->Range(), Vector2(0, 300));
}

TEST_F(Interface, WhatIsWrittenWhileAPanelIsHiddenFitsWhenItIsShown) {
    const Ref<SceneObject> panel =
        Open("Tests/hidden", R"(<panel><row><label name="text" text="x"/></row><input name="input"/></panel>)");
    Click(Find("input"));
    const Ref<Label> label = Find("text")->Get<Label>();
    panel->SetActive(false);
    label->SetText("A much longer text");
    panel->SetActive(true);
    RunFrames(2);
    EXPECT_EQ(label->ShownText(), "A much longer text");
    // Hiding the panel has also taken the focus from the input clicked before.
    EXPECT_FALSE(TextInput::IsTyping());
}

namespace {
    // Widgets as a game has them: one that is a text, and one that works with what stands in it.
    class Purse : public Label {
        int _coins = 0;
        void OnFrame() override { SetText(std::to_string(_coins)); }
        // Naming _coins here lets the file set it, although it is private.
        DESCRIBE(Purse, (Label), (), (_coins))
    };
    class Shelf : public Component {
    public:
        ActionList onFull;
        Ref<Label> first;
        DESCRIBE(Shelf, (Component), (onFull, first))
    };
}

TEST_F(Interface, AWidgetOfTheGameIsAnElementLikeAllOthers) {
    // Purse takes the attributes of a Label beside its own. Shelf is no widget itself, but with a
    // place given it gets one; its onFull is filled from the element inside, and its first from
    // the name inner.
    Open("Tests/own", R"(<panel>
        <row left="0" top="0" gap="10"><box width="90" height="20"/><Purse name="purse" _coins="40" role="title" color="money" width="100"/></row>
        <Shelf name="shelf" back="pad" right="0" top="0" width="200" height="100" first="inner">
            <onFull target="inner" call="SetActive" value="false"/>
            <Purse name="inner" narrow-width="50" left="10"/>
        </Shelf>
        <row name="host"><Shelf/></row>
    </panel>)");
    EXPECT_THAT(TakeErrors(), ElementsAre());
    EXPECT_EQ(Find("purse")->Get<Label>()->ShownText(), "40");
    EXPECT_EQ(Find("purse")->Get<Label>()->Role(), "title");
    EXPECT_EQ(Find("purse")->Position().x, -640 + 150);
    EXPECT_TRUE(Find("host")->Get<Shelf>()) << "without a place it belongs to the widget that it stands in";

    const auto shelf = Find("shelf")->Get<Shelf>();
    EXPECT_EQ(shelf->Object()->Position(), Vector3(540, 310, 0));
    ASSERT_EQ(shelf->first->Object(), Find("inner"));
    shelf->onFull();
    EXPECT_FALSE(shelf->first->Object()->IsActive());
}

namespace {
    // Files find these settings by the text in the first argument; the second is the value before
    // anything is stored.
    StoredSetting<float> loudness("TestLoudness", 0.5f);
    StoredSetting<bool> lit("TestLit", true);
    StoredSetting<int> detail("TestDetail", 1);
    StoredSetting<std::string> nickname("TestNickname", "Juniper");
}

TEST_F(Interface, SettingsAreBoundByTheirNames) {
    const Ref<SceneObject> panel = Open("Tests/settings", R"(<panel><column gap="8">
        <Slider name="loudness" setting="TestLoudness"/>
        <Toggle name="lit" setting="TestLit"/>
        <Choice name="detail" items="Low|Middle|High" setting="TestDetail"/>
        <input name="nickname" setting="TestNickname"/>
    </column></panel>)");
    EXPECT_EQ(Find("loudness")->Get<Slider>()->Value(), 0.5f);
    EXPECT_EQ(Find("percent")->Get<Label>()->Text(), "50%");
    EXPECT_EQ(Find("detail")->Get<DropDown>()->Value(), "Middle");
    EXPECT_EQ(Find("nickname")->Get<TextInput>()->Value(), "Juniper");

    int told = 0;
    detail.onChange.Add({panel.Get(), [&told] { told++; }});
    Click(Find("lit"));
    Find("loudness")->Get<Slider>()->SetValue(0.25f);
    Find("detail")->Get<DropDown>()->Choose(2);
    Find("nickname")->Get<TextInput>()->SetValue("Hazel");
    EXPECT_EQ(told, 1);
    // Reads the values again, so a change that was only in memory would be lost here.
    StoredSettings::Reload();
    EXPECT_EQ(std::tuple(loudness.Get(), lit.Get(), detail.Get(), nickname.Get()), std::tuple(0.25f, false, 2, "Hazel"))
        << "all is on the disk";

    lit = true;
    EXPECT_TRUE(Find("lit")->Get<CheckBox>()->Value());
    panel->SetActive(false);
    // Changed while the panel is off; the choice has to catch up when it is shown again.
    detail = 0;
    panel->SetActive(true);
    EXPECT_EQ(Find("detail")->Get<DropDown>()->Value(), "Low");
}

TEST_F(Interface, ALongListOpensAtItsTop) {
    Open("Tests/list", R"(<panel><view name="list" width="300" height="200" margin="8"><column name="rows" gap="8">
        <Line name="first" text="1" width="200"/><Line text="2" width="200"/><Line text="3" width="200"/><Line text="4" width="200"/>
    </column></view></panel>)");
    const auto view = Find("list")->GetBelow<ScrollView>();
    const auto first = Find("first")->Get<Widget>();
    EXPECT_EQ(view->Position(), Vector2());
    // The view is 200 high around the middle, so its top is at 100. The row of 200 stands in the
    // middle of the 300, hence -100 and not -150 + 8.
    EXPECT_EQ(first->WorldCorners()[1], Vector3(-100, 100 - 8, 0));
    view->SetPosition({0, 50});
    EXPECT_EQ(first->WorldCorners()[1], Vector3(-100, 142, 0))
        << "it moves up only, though it is narrower than the view";
}

TEST_F(Interface, AListThatGetsShorterIsStillSeen) {
    Open("Tests/shorter", R"(<panel><view name="list" width="300" height="200"><column name="rows">
        <box width="200" height="300"/><box name="last" width="200" height="300"/>
    </column></view></panel>)");
    const auto view = Find("list")->GetBelow<ScrollView>();
    RunFrames(2);
    // The list is 600 high in a view of 200, so 400 is its end. When 300 remain, the position must
    // come back to 100, and when only 100 remain, to 0.
    view->SetPosition({0, 400});
    Find("last")->SetActive(false);
    RunFrames(2);
    EXPECT_EQ(view->Position(), Vector2(0, 100));
    Find("rows")->Child(0)->Get<Widget>()->SetHeight(Length::Fixed(100));
    RunFrames(2);
    EXPECT_EQ(view->Position(), Vector2(0, 0));
    EXPECT_EQ(view->Object()->LocalPosition(), Vector3());
}

TEST_F(Interface, APressIsForWhatLayThereWhenTheHandWasOnItsWay) {
    Open("Tests/changing", R"(<panel><view name="list" width="200" height="200"><column name="rows">
        <Button name="first" width="200" height="50"/><Button name="second" width="200" height="50"/>
        <Button name="third" width="200" height="50"/><box width="200" height="2000"/>
    </column></view></panel>)");
    Run(1);
    // The first call for a button adds its Notebook, so each has to be asked once before it is
    // touched, or the click would go unrecorded.
    const auto clicks = [](const std::string& name) {
        const auto& told = Find(name)->GetOrAdd<Notebook>()->told;
        return std::ranges::count(told, "clicked");
    };
    for (const char* const name : {"first", "second", "third"}) clicks(name);
    const Vector2 place = MiddleOf(Find("second"));
    // The third button moves up to the place of the second, where the press then falls.
    Find("first")->SetActive(false);  // somebody has gone
    RunFrames(2);
    Press(place);
    Release(place);
    EXPECT_EQ(clicks("third"), 0) << "he had meant the second one";
    Run(0.3f);
    Press(place);
    Release(place);
    EXPECT_EQ(clicks("third"), 1);

    // A finger throws the list, and stops it.
    const auto view = Find("list")->GetBelow<ScrollView>();
    const Vector2 low = place - Vector2{0, 60};
    const auto touch = [](TouchPhase phase, Vector2 at) {
        InputFeed::MoveFinger(1, phase, at);
        RunFrames(1);
    };
    Input::SetPhoneLike(true);
    touch(TouchPhase::Began, low);
    for (int i = 1; i < 4; i++) touch(TouchPhase::Moved, low + Vector2{0, 5.f * float(i)});
    touch(TouchPhase::Ended, low + Vector2{0, 15});
    const float thrown = view->Position().y;
    RunFrames(3);
    EXPECT_GT(view->Position().y, thrown);
    const Vector2 third = MiddleOf(Find("third"));
    // The list is still moving, so this touch only stops it.
    touch(TouchPhase::Began, third);
    touch(TouchPhase::Ended, third);
    EXPECT_EQ(clicks("third"), 1);
    Run(0.3f);
    const Vector2 rests = MiddleOf(Find("third"));
    touch(TouchPhase::Began, rests);
    touch(TouchPhase::Ended, rests);
    EXPECT_EQ(clicks("third"), 2);
}

TEST_F(Interface, AMistakeInAPieceNamesItsUse) {
    Open("Tests/mistaken",
        "<panel>\n<label name=\"braces\" text=\"{0:0.0} s\"/>\n<Toggle text=\"Any\" setting=\"Nonsense\"/>\n</panel>");
    const std::vector<std::string> errors = TakeErrors();
    ASSERT_FALSE(errors.empty());
    EXPECT_THAT(errors[0],
        AllOf(HasSubstr("Pieces/controls.xml:"), HasSubstr("no setting \"Nonsense\""),
            HasSubstr("Tests/mistaken.xml:3)")));
    EXPECT_EQ(Find("braces")->Get<Label>()->Text(), "{0:0.0} s");
}

TEST_F(Interface, PiecesStretchAndKeepFromTheEdgeOfAPhone) {
    const std::string text =
        R"(<panel><Slider name="slider" text="Volume" left="edge" right="edge" bottom="edge"/></panel>)";
    // The place given to the piece belongs to the widget above the slider. It is looked up at each
    // call, as the test opens two panels.
    const auto corner = [&] { return Scenes::FindFirst<Slider>()->Object()->Parent()->Get<Widget>()->WorldCorners(); };
    Screen::SetSize(1600, 720);
    const Ref<SceneObject> panel = Open("Tests/edge", text);
    EXPECT_EQ(corner()[0], Vector3(-800 + 24, -360 + 24, 0));
    EXPECT_EQ(corner()[2].x, 800 - 24);
    // Gone at once, so that the next search doesn't find its slider.
    panel->DestroyNow();

    Input::SetPhoneLike(true);
    Open("Tests/edge-phone", text);
    Input::SetPhoneLike(false);
    // On a phone the edge is 56 at the sides and 16 below, against 24 for both on a desktop.
    EXPECT_EQ(corner()[0], Vector3(-800 + 56, -360 + 16, 0));
    EXPECT_EQ(corner()[2].x, 800 - 56);
}

TEST_F(Interface, APanelLeavesNoMemoryBehind) {
    const auto openAndClose = [](int times) {
        for (int i = 0; i < times; i++) {
            const Ref<SceneObject> panel = Copy("Interface/samples");
            const Ref<TextureWidget> painted = Make("painted", panel)->Add<TextureWidget>();
            // In each round the widget gets its own copy of the texture, which has to go when the
            // panel does.
            painted->SetTexture(Texture::Load("Interface/items/rifle").Copy());
            RunFrames(1);
            panel->Destroy();
            RunFrames(1);
        }
        // glibc counts ordinary blocks and large mapped ones separately, so both are added up.
        return mallinfo2().uordblks + mallinfo2().hblkhd;
    };
    // The first hundred rounds fill whatever is kept for later use, so only the growth after them
    // counts.
    const size_t before = openAndClose(100);
    EXPECT_LT(openAndClose(1000), before + 100'000) << "100 bytes each time";
}

TEST(RecoloringTests, LightsAndShadesFollowAndOtherHuesStay) {
    // The accent is exactly the colour to be changed; light and edge are a paler and a darker one
    // of much the same hue.
    const Texel accent{0x4f, 0xdd, 0xbb, 200}, light{0x9d, 0xf5, 0xdf, 255}, edge{0x1f, 0x80, 0x69, 255};
    const Texel ink{0x15, 0x11, 0x0f, 255}, brown{0x5c, 0x4e, 0x46, 255};
    std::vector<Texel> texels{accent, light, edge, ink, brown};
    const auto print = [&](size_t i) {
        const Texel& texel = texels[i];
        return Text::Format("{0} {1} {2} {3}", int(texel.r), int(texel.g), int(texel.b), int(texel.a));
    };
    const std::string before[] = {print(3), print(4)};
    Recoloring::Change(texels, Color(0x4f / 255.f, 0xdd / 255.f, 0xbb / 255.f), Color(1, 0, 0));
    EXPECT_EQ(print(0), "255 0 0 200");
    EXPECT_GT(texels[1].g, 50) << "a light is paler";
    EXPECT_LT(texels[2].r, 200) << "a shade is darker";
    EXPECT_EQ(texels[2].g, 0);
    EXPECT_EQ(print(3), before[0]);
    EXPECT_EQ(print(4), before[1]);
}
