/*
 * Small panels are written as XML, copied into the scene and then driven by mouse, keys, fingers,
 * events or direct calls, after which names, colors, sizes and texts are read back. The fixture
 * holds the helpers for this, and Blinking adds a panel of its own for the hints that blink. Input
 * and layout take effect as frames run, so most steps run a frame or some seconds before they
 * look. Objects are found by name in the whole scene, so names have to differ among the panels
 * that are open together.
 */
#include <gmock/gmock.h>

#include "Battle.h"
#include "BlinkWhileAction.h"
#include "ChangeTeamColor.h"
#include "Engine/Input/InputFeed.h"
#include "Engine/Interface/Interface.h"
#include "Engine/Program/Screen.h"
#include "Events.h"
#include "GameMode.h"
#include "GameWorld.h"
#include "OfferAids.h"
#include "PlayerSettings.h"
#include "RadioButtonMap.h"
#include "RadioGroup.h"
#include "RadioGroupObject.h"
#include "SceneObjectSwitcher.h"
#include "ShopAids.h"
#include "SwitchableTab.h"
#include "TabsController.h"
#include "TooltipPanel.h"
#include "UITableExtension.h"
#include "UITableFitter.h"

using testing::ElementsAre;

// The small components that panels are put together from.
struct PanelParts : GameWorld {
    // Several tests count in pixels or click at places on the screen, so its size is fixed before
    // a panel opens.
    PanelParts() { Screen::SetSize(1280, 720); }

    // Writes over the same file each time and copies it into the scene. The frame that follows
    // lets the new components start and take their places before a test looks at them.
    static void Open(const std::string& inside) {
        Write("Tests/panel.xml", "<panel>" + inside + "</panel>");
        Copy("Tests/panel");
        RunFrames(1);
    }
    static Ref<SceneObject> Find(const std::string& name) { return Scenes::Find(name); }
    // In the order in which they stand below their parent.
    static std::vector<std::string> Seen(const std::string& parent) {
        std::vector<std::string> names;
        for (const Ref<SceneObject>& child : Find(parent)->Children())
            if (child->OwnActive()) names.push_back(child->Name());
        return names;
    }
    // The place of the object is turned into pixels by the interface root above it, so a press
    // lands on whatever lies there, as it would for a player. The pointer moves before the key
    // changes, and the frame delivers both.
    static void Mouse(const std::string& name, bool down) {
        InputFeed::MoveMouseTo(InterfaceRoot::Above(*Find(name)).ToPixels(Find(name)->Position()));
        down ? InputFeed::Press(Key::Mouse0) : InputFeed::Release(Key::Mouse0);
        RunFrames(1);
    }
    // Press and release fall into two frames, so that what happens on each can be told apart.
    static void Click(const std::string& name) {
        Mouse(name, true);
        Mouse(name, false);
    }
    // An empty text stands for no tooltip at all, which lets the tests compare without asking
    // first whether there is one.
    static std::string Tooltip() {
        const Ref<TooltipPanel> tooltip = Scenes::FindFirst<TooltipPanel>();
        return tooltip ? tooltip->Object()->GetBelow<Label>()->Text() : "";
    }
};

TEST_F(PanelParts, ATooltipStaysUntilTheNextPress) {
    Open(
        R"(<Button name="map" text="?" left="0"><ShowTooltip text="@map.locked 12"/></Button><Button name="quiet" text="?" right="0"><ShowTooltip/></Button>)");
    // The 12 after the key in the XML is filled into the localized sentence.
    Click("map");
    EXPECT_EQ(Tooltip(), "This map opens at level 12.");
    // The press alone closes the open tooltip, and the release completes a click that opens it
    // again.
    Mouse("map", true);
    EXPECT_EQ(Tooltip(), "");
    Mouse("map", false);
    EXPECT_NE(Tooltip(), "") << "the press that closes one is a press like any other";
    // This button has no text to show. Its press closes the tooltip of the other one and its click
    // opens none.
    Click("quiet");
    EXPECT_EQ(Tooltip(), "");

    Click("map");
    InputFeed::Press(Key::Escape);
    RunFrames(1);
    InputFeed::Release(Key::Escape);
    RunFrames(1);
    EXPECT_EQ(Tooltip(), "") << "the menu that it explains is gone";
}

TEST_F(PanelParts, HintsNameTheKeyOfTheirCommand) {
    KeyInputKeeper::Init("");
    Open(
        R"(<KeyOf name="reload" command="Reload"/><row name="fixed"><UIHintWebGL title="1"/><label text="One"/></row>)");
    // Reads the label anew on each call. No frame runs between the change of the binding and the
    // last check, so the hint has to follow the setting at once.
    const auto shown = [](const char* name) { return Find(name)->GetBelow<Label>()->Text(); };
    EXPECT_EQ(shown("reload"), "R");
    EXPECT_EQ(shown("fixed"), "One");
    PlayerSettings::KeyBindings = "Reload T";
    EXPECT_EQ(shown("reload"), "T");
}

// The buttons are counted from 0, so first="1" means "two". Being chosen at the start runs the
// action of that button as a click would, which is why the root has moved to x = 1 before anything
// is clicked. A click on the locked button leaves the choice as it was.
TEST_F(PanelParts, OneRadioButtonIsChosenAndLockedOnesOnlyAnswer) {
    Open(R"(<Radios name="maps" first="1">
        <Radio name="one" text="One"/><Radio name="two" text="Two"><onClick target="/" call="SetLocalPosition" value="1 0 0"/></Radio>
        <Radio name="mine" text="Mine" locked="true"/></Radios>)");
    const Ref<RadioGroupObject> group = Find("maps")->Get<RadioGroupObject>();
    // An empty name stands for a group in which nothing is chosen.
    const auto chosen = [&] { return group->GetSelectedButton() ? group->GetSelectedButton()->Object()->Name() : ""; };
    EXPECT_EQ(chosen(), "two");
    EXPECT_EQ(Find("maps")->Root()->LocalPosition().x, 1) << "what its click does has happened";
    // The chosen button takes no more touches, so it can't be chosen twice in a row.
    EXPECT_FALSE(Find("two")->Get<TouchArea>()->IsEnabled());
    Click("mine");
    EXPECT_EQ(chosen(), "two");
    Click("one");
    EXPECT_EQ(chosen(), "one");
    EXPECT_EQ(Find("two")->Get<Button>()->State(), ButtonState::Normal);

    // A list that is filled anew, as that of the maps of a mode.
    for (const char* name : {"one", "two", "mine"}) {
        // The group lets go of each button before its object is destroyed, so it isn't left
        // holding a button that is gone.
        group->RemoveButton(name);
        Find(name)->DestroyNow();
    }
    // Builds a button in code as a list filled at run time would: the widget and the button come
    // first, then the radio button, and the group learns of it last.
    const auto add = [&](const char* name, bool select) {
        const Ref<SceneObject> slot = Make(name, Find("maps"));
        slot->Add<Widget>();
        slot->Add<Button>();
        const Ref<RadioButtonMap> button = slot->Add<RadioButtonMap>();
        button->WhyLocked = "It has no roof.";
        group->AddButton(button, select);
        return button;
    };
    add("fort", false);
    RunFrames(1);
    EXPECT_EQ(chosen(), "") << "the default went with its button";
    // The lock comes after the button was added as the one to select, but before a frame has run.
    // The choice is then refused and the reason is shown, just as if a player had clicked a locked
    // button.
    add("mill", true)->SetLocked(true);
    RunFrames(1);
    EXPECT_EQ(chosen(), "");
    EXPECT_EQ(Tooltip(), "It has no roof.");
}

// The pressed button has its normal and hover colors exchanged. The colors of the two buttons are
// therefore compared crosswise: what one has as normal, the other has as hover.
TEST_F(PanelParts, ThePressedOneOfPlainButtonsHasAnotherColor) {
    Open(
        R"(<row name="pages"><RadioGroup _normal="#101010" _pressed="#ff0000"/><Button name="guns" text="Guns"/><Button name="armor" text="Armor"/></row>)");
    Find("pages")->Get<RadioGroup>()->PressButtonByName("guns");
    Click("armor");
    const auto color = [](const char* name, ButtonState state) {
        return PrintText(Find(name)->Get<Button>()->ColorIn(state));
    };
    EXPECT_EQ(color("guns", ButtonState::Normal), color("armor", ButtonState::Hover));
    EXPECT_EQ(color("armor", ButtonState::Normal), color("guns", ButtonState::Hover));
    EXPECT_NE(color("guns", ButtonState::Normal), color("armor", ButtonState::Normal));
    // As in the other kind of group, the pressed button stops taking touches, and the one pressed
    // before takes them again.
    EXPECT_FALSE(Find("armor")->Get<TouchArea>()->IsEnabled());
    EXPECT_TRUE(Find("guns")->Get<TouchArea>()->IsEnabled());
}

TEST_F(PanelParts, TabsShowTheirPage) {
    // Tabs and pages belong together by their order, counted from 0: first="1" opens the page "b".
    Open(R"(<Tabs name="strip" pages="/pages" first="1"><Tab text="A"/><Tab text="B"/><Tab name="last" text="C"/></Tabs>
        <box name="pages" top="200"><box name="a"/><box name="b"/><box name="c"/></box>)");
    EXPECT_THAT(Seen("pages"), ElementsAre("b"));
    Click("last");
    EXPECT_THAT(Seen("pages"), ElementsAre("c"));
    EXPECT_EQ(Find("last")->Get<Button>()->State(), ButtonState::Chosen);
    EXPECT_FALSE(Find("last")->Get<Button>()->IsEnabled());

    // The first tab gets a new page in place of "a". The click that follows has to show "other"
    // and leave "a" hidden, although both still stand below the same parent.
    Find("strip")->Get<TabsController>()->SetAssociatedObject(0, Make("other", Find("pages")));
    Find("strip")->Child(0)->Get<Button>()->Click();
    EXPECT_THAT(Seen("pages"), ElementsAre("other")) << "the page that it had isn't shown as well";
}

TEST_F(PanelParts, TabsCanHaveShadesTitlesAndActions) {
    // In this mode the shade lies over the tabs that aren't chosen. The first tab is chosen at the
    // start, so "shade two" is seen, and choosing the second exchanges them. The choice also puts
    // the localized title into the label and runs the action of the tab, which halves the alpha of
    // that label.
    Open(R"(<label name="title"/><row name="strip"><TabsController _mode="ActivateHider" _title="/title">
            <_tabs Button="one" Hider="shade one" TitleLocalizationKey="craft.weapons"/>
            <_tabs Button="two" Hider="shade two" TitleLocalizationKey="craft.armor"><SendToButton target="/title" call="SetAlpha" value="0.5"/></_tabs>
        </TabsController><Tab name="one" text="1"/><Tab name="two" text="2"/><box name="shade one"/><box name="shade two"/></row>)");
    EXPECT_THAT(Seen("strip"), ElementsAre("one", "two", "shade two"));
    Find("two")->Get<Button>()->Click();
    EXPECT_THAT(Seen("strip"), ElementsAre("one", "two", "shade one"));
    EXPECT_EQ(Find("title")->Get<Label>()->Text(), "Armor");
    EXPECT_EQ(Find("title")->Get<Label>()->Alpha(), 0.5f);
}

TEST_F(PanelParts, TheIconOfATabKeepsItsShape) {
    Open(R"(<picture name="wide" of="icon coins" width="100" height="30"/>
        <box name="tab" width="90" height="60"><SwitchableTab _shade="shade" _icon="icon"/><picture name="icon" of="icon gems"/><box name="shade"/></box>)");
    const Ref<SwitchableTab> tab = Find("tab")->Get<SwitchableTab>();
    // A null icon comes first, and the tab has to take a real one after it all the same.
    tab->SetIcon(nullptr, 10);
    tab->SetIcon(Find("wide")->Get<Sprite>(), 40);
    tab->Switch(true);
    EXPECT_THAT(Seen("tab"), ElementsAre("icon"));
    // The source is 100 by 30 and the height asked for is 40, so the width is 40 * 100 / 30 =
    // 133.3, given as the whole number 133.
    EXPECT_EQ(Find("icon")->Get<Sprite>()->LocalSize(), Vector2(133, 40));
    EXPECT_EQ(Find("icon")->Get<Sprite>()->Picture(), "icon coins");
}

TEST_F(PanelParts, ChildrenShareTheWidthOfTheirTable) {
    // The fifth box is inactive and gets no share: four boxes in 300 have 75 at most, whereas five
    // would have 60.
    Open(
        R"(<box name="fitted" width="300" height="10"><UITableFitter/><box/><box/><box/><box/><box active="false"/></box>
        <box name="watched" width="300" height="10"><Table columns="0"/><UITableExtension _container="."/><box/><box/><box/><box/></box>)");
    const auto widthIn = [](const char* table) { return Find(table)->Child(0)->Get<Widget>()->Width(); };
    EXPECT_EQ(widthIn("fitted"), 74);
    EXPECT_EQ(widthIn("watched"), 75);
    // Three boxes are left in each table. The watched one shares anew, 300 / 3 = 100, and its
    // middle box then stands at x = 0, because the row is centered.
    for (const char* table : {"fitted", "watched"}) Find(table)->Child(3)->SetActive(false);
    RunFrames(1);
    EXPECT_EQ(widthIn("fitted"), 74) << "only when it is asked to";
    EXPECT_EQ(widthIn("watched"), 100);
    EXPECT_EQ(Find("watched")->Child(1)->LocalPosition().x, 0);
}

TEST_F(PanelParts, ASwitcherShowsOneChildAfterAnother) {
    Open(
        R"(<box name="tips"><SceneObjectSwitcher _switchTime="2"/><box name="0"/><box name="1"/><box name="2"/></box>)");
    // Each child is seen for 2 seconds, and after the last comes the first again.
    for (const char* shown : {"0", "1", "2", "0"}) {
        EXPECT_THAT(Seen("tips"), ElementsAre(shown));
        Run(2);
    }
    // The loop ends with a wait after "0", so "1" is seen here. Switching the parent off and on
    // moves on to "2" without waiting for the time to pass.
    const Ref<SceneObject> tips = Find("tips");
    tips->SetActive(false);
    tips->SetActive(true);
    EXPECT_THAT(Seen("tips"), ElementsAre("2")) << "the next one, at once";
}

TEST_F(PanelParts, TeamsHaveColorsWhereOthersPlay) {
    const char* panel =
        R"(<picture name="flag" of="plain" color="#ffffff"><ChangeTeamColor type="Color" blueColor="#0000ff" redColor="#ff0000"/></picture>)";
    const auto color = [] { return Find("flag")->Get<Widget>()->Color(); };
    Open(panel);
    // No battle has begun, so the event leaves the white of the XML as it is.
    Events::ChangeTeamColor(1);
    EXPECT_EQ(color(), Color::White) << "alone";
    // The next panel has a flag of the same name, and Find has to meet that one.
    Find("flag")->DestroyNow();

    Battle::Begin(GameMode::TeamBattle);
    Open(panel);
    // The flag is blue as soon as the panel opens in a team battle, before an event has come.
    EXPECT_EQ(color(), Color(0, 0, 1, 1));
    Events::ChangeTeamColor(2);
    EXPECT_EQ(color(), Color(1, 0, 0, 1));
    // The panel stays open while the mode changes. The same event that made the flag red now makes
    // it blue, since the mode is looked up when the event arrives.
    Battle::Begin(GameMode::DeathMatch);
    Events::ChangeTeamColor(2);
    EXPECT_EQ(color(), Color(0, 0, 1, 1));
}

TEST_F(PanelParts, AWindowOfOffersMarksTheChosenOneAndOpensWhatIsThere) {
    Open(
        R"(<row><box name="one"><OfferButton selector="mark"/><box name="mark"/></box><box name="two"><OfferButton selector="mark"/><box name="mark"/></box></row>
        <row><box name="card"><UIItemSlotSelectable _myWidget="." _selector="frame"/><box name="frame"/></box>
            <box name="other"><UIItemSlotSelectable _myWidget="." _selector="frame"/><box name="frame"/></box></row>
        <box name="crystal"><TimedOffer type="Crystal"/><PanelOffersOpener/></box>)");
    // No mark is switched off in the XML, so selecting one button also has to clear the mark of
    // the other.
    Find("two")->Get<OfferButton>()->SetSelected();
    EXPECT_THAT(Seen("one"), ElementsAre());
    EXPECT_THAT(Seen("two"), ElementsAre("mark"));

    EXPECT_THAT(Seen("card"), ElementsAre("frame")) << "the first one";
    // Selecting a card takes the frame from the one before and dims it to an alpha of 0.4.
    Find("other")->Get<UIItemSlotSelectable>()->OnClickSelect();
    EXPECT_THAT(Seen("card"), ElementsAre());
    EXPECT_EQ(Find("card")->Get<Widget>()->Alpha(), 0.4f);

    int opened = 0;
    // Counts the menus that are asked for. The count has to stay at 0 as long as no offer is
    // active.
    MenuEvents::OnOpenMenu.Add([&](MenuType, const MenuEvents::Params&, const std::string&) { opened++; });
    Find("crystal")->Get<PanelOffersOpener>()->OpenCrystal();
    EXPECT_EQ(opened, 0) << "it isn't there now";
    EXPECT_FALSE(TimedOffer::HaveActiveOffers());
    // The Id in the answer is the number of the offer type, here 6 for Crystal. An answer that is
    // a bare list, as the next one, empties the offers that were kept.
    TimedOffer::SuccessDownload(R"({"Offers":[{"Id":6,"State":1}]})");
    EXPECT_EQ(TimedOffer::UserData.Offers.at(0).Id, uint8_t(TimedOffer::Type::Crystal));
    TimedOffer::SuccessDownload("[]");
    EXPECT_TRUE(TimedOffer::UserData.Offers.empty());
}

TEST_F(PanelParts, WhatIsCarriedOverTheEdgeShrinks) {
    Open(R"(<box name="strip" width="10" height="10"/>)");
    const Ref<SceneObject> goods = Make("goods", Find("strip"));
    goods->Add<HideObjectShop>();
    // Finds the local x that puts the goods at a wanted pixel. Pixels grow evenly with x, so
    // pixels(1) - pixels(0) is the number of pixels per unit, and the distance from pixels(0)
    // divided by it is the place.
    const auto sizeAt = [&](float place) {  // 0 and 1: the sides of the screen
        const auto pixels = [&](float x) {
            return InterfaceRoot::Above(*goods).ToPixels(Find("strip")->WorldPose().Point({x, 0, 0})).x;
        };
        goods->SetLocalPosition({(place * float(Screen::Width()) - pixels(0)) / (pixels(1) - pixels(0)), 0, 0});
        RunFrames(1);
        return goods->LocalScale().x;
    };
    // On a width of 1280, -0.02 is 25.6 pixels past the left side and gives half the size, 1.05 is
    // 64 pixels past the right side and gives none, and 0.99 is still inside at full size.
    for (const auto& [place, size] : {std::pair{0.5f, 1.f}, {-0.02f, 0.5f}, {1.05f, 0.f}, {0.99f, 1.f}})
        EXPECT_NEAR(sizeAt(place), size, 0.01f) << place;
}

TEST_F(PanelParts, AShopOfOneBattleKeepsItsButtonsTogetherAndHandsTurnWhatItShows) {
    Open(
        R"(<row name="ways" gap="8"><CategoryButtons guns="guns" armor="armor" hero="hero" consumable="supplies" battleRoyal="royale"/>
            <box name="guns"/><box name="armor"/><box name="hero"/><box name="supplies"/><box name="royale"/></row>
        <box name="hand" width="100" height="100"><RotateOnSwipe rotateObject="thing" speed="2"/><box name="thing"/></box>)");
    EXPECT_THAT(Seen("ways"), ElementsAre("hero", "royale"));
    // The drag is handed to the component directly. 10 to the right at speed 2 turns the thing by
    // -20 degrees, which reads as 340.
    static_cast<TouchNotices&>(*Find("hand")->Get<RotateOnSwipe>()).OnDrag({10, 0});
    EXPECT_NEAR(Find("thing")->LocalEulerAngles().y, 340, 0.1f);

    Write("Tests/orbit.xml",
        R"(<object name="orbit"><object name="eye"><MouseTouchOrbit target="/thing" distance="4"/></object><object name="thing" position="0 1 0"/></object>)");
    const Ref<SceneObject> orbit = Copy("Tests/orbit");
    InputFeed::MoveFinger(1, TouchPhase::Began, {100, 100});
    RunFrames(1);
    // The finger moves 60 pixels sideways. The eye has to swing aside with it and yet keep its
    // distance of 4 from the thing.
    InputFeed::MoveFinger(1, TouchPhase::Moved, {160, 100});
    Run(1);
    EXPECT_GT(std::abs(orbit->Child("eye")->Position().x), 0.1f);
    EXPECT_NEAR((orbit->Child("eye")->Position() - orbit->Child("thing")->Position()).Length(), 4, 0.01f);
}

// Opens a box that can blink and a hint that starts out hidden, so a test can see whether a hint
// is shown during the blinking and hidden after it.
struct Blinking : PanelParts {
    bool done = false;
    Ref<SceneObject> craft;
    Blinking() {
        Open(
            R"(<box name="craft" width="100" height="60"><label text="Craft"/></box><box name="hint" width="10" height="10" active="false"/>)");
        craft = Find("craft");
    }
    float Alpha() const { return craft->Get<Widget>()->Alpha(); }
};

TEST_F(Blinking, EndsWhenThePlayerHasDoneIt) {
    const Ref<SceneObject> hint = craft->Parent()->Child("hint");
    // The condition reads the member done, so the test decides when the player has finished.
    BlinkWhileAction::Blink(
        {craft, hint}, [this] { return done; }, 0.2f, BlinkWhileAction::ArrowType::TopRight);
    // A second call for an object that blinks already, with a condition that is met, doesn't end
    // the first blinking.
    BlinkWhileAction::Blink(craft, [] { return true; });
    EXPECT_TRUE(hint->IsActive());
    const Ref<SceneObject> arrow = Find("TutorialArrow(Clone)");
    // Corner 2 is the top right one, where the arrow was asked to stand.
    EXPECT_EQ(arrow->Position(), craft->Get<Widget>()->WorldCorners()[2]);
    // The alpha changes at each step of 0.2 seconds, beginning with the dim one.
    for (const float alpha : {0.2f, 1.f, 0.2f}) {
        EXPECT_EQ(Alpha(), alpha);
        Run(0.2);
    }
    // Switching the box off gives it back its full alpha, so it can't stay dim while it is away.
    // Switching it on begins again with the dim step.
    craft->SetActive(false);
    EXPECT_EQ(Alpha(), 1);
    craft->SetActive(true);
    EXPECT_EQ(Alpha(), 0.2f);

    // The condition is noticed as time runs on. The end then undoes everything: full alpha, the
    // hint hidden, the arrow destroyed and the component removed.
    done = true;
    Run(0.2);
    EXPECT_EQ(Alpha(), 1);
    EXPECT_FALSE(hint->IsActive());
    EXPECT_FALSE(arrow);
    EXPECT_FALSE(craft->Get<BlinkWhileAction>());
}

TEST_F(Blinking, EndsWithWhatItIsAbout) {
    const Ref<SceneObject> menu = Make("Menu");
    // The condition looks at an object that is destroyed next, so asking it fails. That failure
    // ends the blinking and is reported once, not again at each step.
    BlinkWhileAction::Blink(craft, [menu] { return !menu->IsActive(); });
    menu->DestroyNow();
    Run(0.2);
    EXPECT_EQ(Alpha(), 1);
    EXPECT_EQ(TakeErrors().size(), 1u);

    // An empty list has nothing to blink, and the call has to pass without an error.
    BlinkWhileAction::Blink(BlinkWhileAction::Objects{}, [] { return false; });
    BlinkWhileAction::Blink(craft, [] { return true; });
    EXPECT_FALSE(craft->Get<BlinkWhileAction>()) << "it was over before it began";
    BlinkWhileAction::Blink(craft, [] { return false; });
    // The list may hold null and objects that don't blink. They are passed over, and the box after
    // them still gets its alpha back.
    BlinkWhileAction::Stop({nullptr, Make("Other"), craft});
    EXPECT_EQ(Alpha(), 1);
}
