/*
 * Follows a player from the menus into a battle: which modes and maps he is offered, what holds
 * him back, and what covers the screen while he waits. The tests work on a small list of two maps
 * and press buttons by the names of their objects, then run some frames, because menus and scenes
 * change between frames and not within the click. LoadingMenuController is shared by several kinds
 * of wait, and some tests check that one of them doesn't end or uncover another.
 */
#include <gmock/gmock.h>

#include "Battle.h"
#include "ChoiceModeHub.h"
#include "Engine/Data/GameData.h"
#include "Engine/Data/Localization.h"
#include "Engine/Input/InputFeed.h"
#include "Engine/Interface/Interface.h"
#include "Events.h"
#include "GameMode.h"
#include "GameWorld.h"
#include "LoadingMenuController.h"
#include "Maps.h"
#include "MenuController.h"
#include "MenuType.h"
#include "ModeController.h"
#include "ModeRules.h"
#include "ModeSelectPanel.h"
#include "ObjectTrees.h"
#include "RandomInfoLoading.h"
#include "UserData.h"
#include "UserStatistic.h"

using testing::ElementsAre;

// The menus that lead into a battle, and the way there.
struct BattleChoice : LoggedInWorld {
    BattleChoice() {
        // Two maps with no mode in common, so the maps on offer tell which mode is chosen.
        GameData::Load(R"({"Maps":{
            "Arena1":{"LocalizationKey":"Map_Arena1Title","Modes":"-2,-3,6","MapLevel":"1"},
            "ClashTavrin":{"LocalizationKey":"Map_ClashTavrinTitle","Modes":"4,5","MapLevel":"1"}}})");
        Maps::GetMaps();
        UserData::Level = 1;
        // Refuses() looks for the toast in this panel, so it has to stand before a button is
        // pressed.
        Write("Tests/messages.xml", "<panel><Messages/></panel>");
        Copy("Tests/messages");
        Make("Menus")->Add<MenuController>();
        RunFrames(1);
    }
    static void Click(const std::string& name) { Scenes::Find(name)->Get<Button>()->Click(); }
    // What it says to whoever can't go there yet.
    static std::string Refuses(const std::string& button) {
        const Ref<Label> message = ObjectTrees::FindTransform(Scenes::Find("toast box"), "toast text")->Get<Label>();
        // Emptied before the click, so that an older message can't be taken for the answer to this
        // one.
        message->SetText("");
        Click(button);
        return message->Text();
    }
};

TEST_F(BattleChoice, LeadsIntoTheArenaBehindItsPicture) {
    // The scene holds one object, and whether it can be found tells whether the arena is loaded.
    Write("Scenes/Arena1.xml", "<scene><object name=\"Sand\"/></scene>");
    UserStatistic::MaxScoreArena = 28400;
    MenuEvents::OpenMenuEvent(MenuType::QuickBattle);
    RunFrames(1);
    for (const char* const unplayable : {"mode.bots", "mode.capturePoint"}) EXPECT_FALSE(Scenes::Find(unplayable));
    EXPECT_EQ(Refuses("garage.builder"), Localization::Text("menu.later"));
    EXPECT_FALSE(ModeController::IsInBattle);
    EXPECT_EQ(Scenes::Find("best")->GetBelow<Label>()->Text(), "28 400");
    Click("mode.arena");
    // An impatient second press must not disturb the way that the first has begun.
    Click("mode.arena");
    // The arena is held back behind its picture: it is not there after the first run, and is there
    // after the second, when the picture has gone.
    Run(1);
    EXPECT_FALSE(Scenes::Find("Sand")) << "there is time to read the tip";
    EXPECT_EQ(Scenes::Find("place name")->Get<Label>()->Text(), Localization::Text("Map_Arena1Title"));
    EXPECT_TRUE(Scenes::Find("place picture")->Get<TextureWidget>()->Texture());
    Run(1);
    EXPECT_TRUE(Scenes::Find("Sand"));
    EXPECT_FALSE(Scenes::Find("place name"));
    Battle::End();
    // The same cover again, but this time no arena is being entered, so it must not show the name
    // of the last one.
    LoadingMenuController::Instance()->SetLoadingBetweenScenes(true);
    EXPECT_TRUE(LoadingMenuController::IsShown());
    EXPECT_FALSE(Scenes::Find("place name")) << "he goes to the builder, or home from there";
}

TEST_F(BattleChoice, AModeMayWaitForALevel) {
    ConfigLoader::ConfigData["MinimumLevel-5Android"] = "2";
    MenuEvents::OpenMenuEvent(MenuType::QuickBattle);
    RunFrames(1);
    const auto isOpen = [] {
        return Scenes::Find("mode.story")->Get<Button>()->IsEnabled() &&
            !Scenes::Find("mode.story")->Child("too early")->OwnActive();
    };
    EXPECT_FALSE(isOpen());
    // The level is set before the event tells of it, as the argument is worked out first. The menu
    // stays open and has to unlock the button by itself.
    Events::OnNewLevel(UserData::Level = 2);
    EXPECT_TRUE(isOpen());
}

TEST_F(BattleChoice, TheBackKeyReachesNothingBelowAWait) {
    // The key is held for one frame so that it is seen, and the frames after its release give a
    // menu time to close.
    const auto pressEscape = [] {
        InputFeed::Press(Key::Escape);
        RunFrames(1);
        InputFeed::Release(Key::Escape);
        RunFrames(3);
    };
    MenuEvents::OpenMenuEvent(MenuType::QuickBattle);
    int cancelled = 0;
    const Ref<LoadingMenuController> wait = LoadingMenuController::Instance();
    for (const bool mayCancel : {false, true}) {
        wait->SetLoadingInOneScene(true, mayCancel, [&] { cancelled++; });
        pressEscape();
        // mayCancel counts as 0 or 1 here: after the first round nothing was called, after the
        // second one cancel. The menu below stays open both times.
        EXPECT_EQ(cancelled, mayCancel);
        EXPECT_TRUE(MenuController::IsAnyOpened());
    }
    // From now on the button's own event raises the same count, so the next press brings it from 1
    // to 2.
    Events::cancelButton.Add([&] { cancelled++; });
    wait->SetLoadingReconnect(true, true);
    pressEscape();
    EXPECT_EQ(cancelled, 2) << "he doesn't want to go back to those whom he has lost";
    // The wait is over, and the same key reaches the menu again and closes it.
    wait->SetLoadingReconnect(false);
    pressEscape();
    EXPECT_FALSE(MenuController::IsAnyOpened());
}

TEST_F(BattleChoice, AnAnswerEndsNoWaitThatHasBegunSince) {
    const Ref<LoadingMenuController> wait = LoadingMenuController::Instance();
    const std::function<void()> begins[] = {
        [&] { wait->SetLoadingInOneScene(true); },
        [&] { wait->SetLoadingBetweenScenes(true); },
        [&] { wait->SetLoadingReconnect(true); },
    };
    for (const auto& begin : begins) {
        // Cover() begins a wait and gives back what ends it. Another wait begins before that is
        // called, and the late answer must leave the newer one standing.
        const auto onAnswer = LoadingMenuController::Cover();
        wait->SetPayment(true);
        begin();
        onAnswer();
        wait->SetPayment(false);
        EXPECT_TRUE(LoadingMenuController::IsShown());
        // The loading of a scene ends whichever of the three is still shown.
        Scenes::onLoaded("", Loading::Single);
        EXPECT_FALSE(LoadingMenuController::IsShown());
    }
    // With nothing begun in between, the answer does end its own wait.
    LoadingMenuController::Cover()();
    EXPECT_FALSE(LoadingMenuController::IsShown());
}

// The maps that it offers.
struct MapChoice : BattleChoice {
    static void Open() {
        MenuEvents::OpenMenuEvent(MenuType::ModeSelect);
        RunFrames(2);
    }
    static std::vector<std::string> Offered() {
        std::vector<std::string> names;
        // Slots that are not needed stay among the children and are merely switched off, so they
        // are left out by their own state.
        for (const Ref<SceneObject>& slot : Scenes::Find("maps")->Children())
            if (slot->OwnActive()) names.push_back(slot->Name());
        return names;
    }
    static void Choose(const char* modes, int index) {
        // The index counts the buttons of the group from 0, in the order in which they stand.
        Scenes::Find(modes)->Get<RadioGroupObject>()->SelectButton(index);
        RunFrames(2);
    }
    static std::string Chosen() {
        return Scenes::Find("maps")->Get<RadioGroupObject>()->GetSelectedButton()->Object()->Name();
    }
};

TEST_F(MapChoice, HasNoModesToChooseFromWhereThereIsOne) {
    Open();
    // A single playable mode leaves nothing to choose, so the list is absent altogether, while its
    // description is still shown.
    EXPECT_FALSE(Scenes::Find("modes"));
    EXPECT_EQ(Scenes::Find("description")->Get<Label>()->Text(), Localization::Text("mode.playersMaps.text"));
    EXPECT_THAT(Offered(), ElementsAre("random custom", "own")) << "friends meet on maps of players";
    EXPECT_TRUE(Scenes::Find("to workbench")) << "he has none yet";
    EXPECT_EQ(Chosen(), "random custom");
}

// As soon as they have a match.
TEST_F(MapChoice, FollowsTheMode) {
    // Both lists are static because the tables below hand out references to them from lambdas that
    // capture nothing.
    static const std::vector<ModeRules> usual = ModeRules::All();
    static std::vector<ModeRules> more;
    more = usual;
    // Two more modes borrow the match of the team battle, which makes them playable and brings up
    // the list of modes.
    for (ModeRules& mode : more)
        if (mode.mode == GameMode::DeathMatch || mode.mode == GameMode::CapturePoint)
            mode.match = ModeRules::Of(GameMode::TeamBattle).match;
    const ModeRules::Table playable([]() -> const std::vector<ModeRules>& { return more; });
    Open();
    EXPECT_THAT(Offered(), ElementsAre("random custom", "own"));
    Choose("modes", 2);
    EXPECT_THAT(Offered(), ElementsAre("random", "random custom", "own", "3/ClashTavrin"));
    EXPECT_FALSE(Scenes::Find("to workbench"));
    // Index 3 is the fourth on offer, 3/ClashTavrin.
    Choose("maps", 3);
    EXPECT_EQ(Scenes::Find("description")->Get<Label>()->Text(), Localization::Text("Map_ClashTavrinDescription"));
    Choose("modes", 3);
    EXPECT_THAT(Offered(), ElementsAre("random", "random custom", "own", "3/Arena1"));
    // ClashTavrin is not made for the new mode, so the choice falls back to the first entry.
    EXPECT_EQ(Chosen(), "random") << "the chosen one is gone";
    // 6 stands in the Modes of Arena1 and not in those of ClashTavrin, which is why the offer
    // changed.
    EXPECT_EQ(ModeSelectPanel::SelectedMode, 6);
    Click("rooms");
    MenuEvents::OpenMenuEvent(MenuType::CreateRoom);
    RunFrames(2);
    EXPECT_TRUE(Scenes::Find("1/Arena1")) << "a room of his own is of that mode";
    EXPECT_FALSE(ModeController::IsInBattle) << "he only looks around";
    const ModeRules::Table before([]() -> const std::vector<ModeRules>& { return usual; });
}

TEST_F(BattleChoice, OneOfSeveralModesSaysWhatItIs) {
    // The hub is told by its attributes which of its children are the buttons, the description and
    // the frame.
    Write("Tests/hub.xml", R"(<panel><box name="hub" width="100" height="100">
        <ChoiceModeHub _modeSwitchButton="switch" _roomsListOpenButton="list" _modeDescriptionLabel="about" _modeButtonSelection="frame"/>
        <Button name="switch" text="A"/><Button name="list" text="B"/><label name="about" text="C"/><picture name="frame" of="plain"/></box></panel>)");
    Copy("Tests/hub");
    const Ref<ChoiceModeHub> hub = Scenes::Find("hub")->Get<ChoiceModeHub>();
    EXPECT_FALSE(Scenes::Find("about"));
    // The hub only reports the click; whoever listens decides that it opens. That lets several
    // hubs stand side by side with one of them open.
    hub->OnShowModeButtonClick.Add([](ChoiceModeHub& clicked) { clicked.Show(); });
    Click("switch");
    EXPECT_TRUE(Scenes::Find("about"));
    hub->Hide();
    EXPECT_FALSE(Scenes::Find("list"));
}

TEST_F(BattleChoice, EachWaitHasATipOfItsOwn) {
    Write("Tests/tip.xml",
        R"(<panel><label name="tip"><RandomInfoLoading listLocalizations="tip.04 tip.05 tip.06"/></label></panel>)");
    Copy("Tests/tip");
    const Ref<SceneObject> tip = Scenes::Find("tip");
    std::set<std::string> seen;
    // Switching the label off and on picks a tip anew. If the picks are independent, thirty of
    // them miss one of the three about twice in a hundred thousand runs.
    for (int i = 0; i < 30; i++) {
        seen.insert(tip->Get<Label>()->Text());
        tip->SetActive(false);
        tip->SetActive(true);
    }
    EXPECT_EQ(seen.size(), 3);
}
