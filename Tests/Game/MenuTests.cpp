/*
 * Opens and closes menus on small panels that the fixture writes itself, and checks which of them
 * are open, in which layers they lie and what they do to the game behind them. The tests ask for
 * menus through MenuEvents and read the result from the controller, whose list has the topmost
 * menu last. Keys go in through InputFeed, with frames run in between, because closing a menu
 * takes several of them. Later tests add the pause, the small windows and the choice of keys.
 */
#include <gmock/gmock.h>

#include "Battle.h"
#include "BattleController.h"
#include "Engine/Data/Localization.h"
#include "Engine/Input/InputFeed.h"
#include "Engine/Interface/Label.h"
#include "Engine/Program/Program.h"
#include "GameMode.h"
#include "GameWorld.h"
#include "KeyInputKeeper.h"
#include "MenuButton.h"
#include "MenuController.h"
#include "MenuType.h"
#include "PauseController.h"
#include "PlayerSettings.h"
#include "PopupWindowsController.h"

using testing::ElementsAre, testing::HasSubstr;

namespace {
    // Adds nothing to its base; it gives the panels below a menu that they can name.
    class SampleMenu : public MenuBase {
        DESCRIBE(SampleMenu, (MenuBase), ())
    };
}

struct Menus : GameWorld {
    Ref<MenuController> menus;

    Menus() {
        // The inner panel is switched off but has depth 4, which the test of the layers counts on.
        // The box is what a menu hides while another one lies on it.
        for (const std::string name : {"Panel_Bank", "Panel_Options", "PanelInfo", "Logbook"})
            Write("UI/Menu/" + name + ".xml",
                R"(<panel><SampleMenu HideList="model"/><panel name="inner" depth="4" active="false"/><box name="model"/></panel>)");
        menus = Make("Menus")->Add<MenuController>();
        RunFrames(1);
    }
    // Reads the last entry right after the request, so it relies on a menu being in the list
    // before any frame has run.
    Ref<MenuBase> Open(MenuType type) {
        MenuEvents::OpenMenuEvent(type);
        return menus->GetOpenedMenus().back();
    }
    std::vector<MenuType> Opened() const {
        std::vector<MenuType> types;
        for (const auto& menu : menus->GetOpenedMenus()) types.push_back(menu->Type());
        return types;
    }
    // Press and release each get a frame of their own, so the game sees both.
    static void PressEscape() {
        InputFeed::Press(Key::Escape);
        RunFrames(1);
        InputFeed::Release(Key::Escape);
        RunFrames(1);
    }
};

TEST_F(Menus, LieOverEachOtherAndHideWhatWouldShowThrough) {
    const Ref<MenuBase> bank = Open(MenuType::Bank), info = Open(MenuType::InfoPanel);
    // Bank begins at 100 and its inner panel reaches 104, so the next menu begins at 105 and
    // reaches 109.
    EXPECT_EQ(bank->BaseLayer(), 100);
    EXPECT_EQ(info->BaseLayer(), 105)
        << "above the highest panel of the one below, also above one that is switched off";
    EXPECT_EQ(info->HigestLayer(), 109);
    EXPECT_FALSE(bank->Object()->Child("model")->OwnActive());

    // A menu that is on top already stays as it is when it is asked for again. One from below is
    // lifted over the highest layer instead, here from 100 to 110, and the boxes change over with
    // it.
    EXPECT_EQ(Open(MenuType::InfoPanel)->BaseLayer(), 105);
    MenuEvents::OpenMenuEvent(MenuType::Bank);
    EXPECT_EQ(bank->BaseLayer(), 110);
    EXPECT_TRUE(bank->Object()->Child("model")->OwnActive());
    EXPECT_FALSE(info->Object()->Child("model")->OwnActive());

    PressEscape();
    EXPECT_THAT(Opened(), ElementsAre(MenuType::InfoPanel)) << "the one on top closes";
    EXPECT_TRUE(info->Object()->Child("model")->OwnActive());
}

TEST_F(Menus, StayOpenWhenTheKeyThatBroughtThemIsReleased) {
    Open(MenuType::Bank);
    menus->HideAll();
    // Two ways in which a menu can appear while the key is down: it is opened, or hidden ones are
    // shown again. The release that follows belongs to a press from before, so it must close
    // nothing. A full press afterwards does.
    for (const auto& bring :
        std::vector<std::function<void()>>{[&] { Open(MenuType::InfoPanel); }, [&] { menus->UnHideAll(); }}) {
        InputFeed::Press(Key::Escape);
        RunFrames(1);
        bring();
        InputFeed::Release(Key::Escape);
        RunFrames(2);
        EXPECT_THAT(Opened(), ElementsAre(MenuType::Bank, MenuType::InfoPanel));
    }
    PressEscape();
    EXPECT_THAT(Opened(), ElementsAre(MenuType::Bank));
}

TEST_F(Menus, CloseInTheOrderOfTheirRequests) {
    int hidden = 0, closed = 0;
    MenuController::onMenuClosed.Add({menus.Get(), [&closed] { closed++; }});
    const auto params = std::make_shared<MenuParams>();
    params->OnHide = [&hidden] { hidden++; };
    MenuEvents::OpenMenuEvent(MenuType::Bank, params);
    const Ref<MenuBase> bank = menus->GetOpenedMenus()[0];
    // Closing goes by frames: after the request the menu still counts as open, one frame later it
    // doesn't, and after another it is gone. The second request must not call the handlers again.
    bank->Close();
    bank->Close();  // a tap and the back key
    EXPECT_TRUE(bank->IsOpened());
    RunFrames(1);
    EXPECT_FALSE(bank->IsOpened());
    RunFrames(1);
    EXPECT_FALSE(bank);
    RunFrames(1);
    EXPECT_EQ(hidden, 1);
    EXPECT_EQ(closed, 1);

    // Opened again in the frame of the request, or in the one after it.
    for (const int frames : {0, 1}) {
        // Asking for the menu again takes back the closing that is under way: the same object must
        // be alive three frames later. A new request then closes it as usual.
        const Ref<MenuBase> menu = Open(MenuType::Bank);
        menu->Close();
        RunFrames(frames);
        Open(MenuType::Bank);
        RunFrames(3);
        ASSERT_TRUE(menu) << frames;
        EXPECT_TRUE(menu->IsOpened());
        menu->Close();
        RunFrames(3);
        EXPECT_FALSE(menu);
    }
}

TEST_F(Menus, OpenByAButtonWithItsTexts) {
    Write("Test/buttons.xml", R"(<panel>
        <box name="bank"><MenuButton MenuType="Bank" Params="Gems 2"/></box>
        <box name="battle"><MenuButton MenuType="QuickBattle"/></box>
        <box name="logbook"><MenuButton MenuType="Logbook"/></box>
        <box><MenuButton MenuType="Logbok"/></box>
    </panel>)");
    Copy("Test/buttons");
    // The misspelt type is reported when the button is made, not when somebody presses it.
    EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("there is no menu Assets/UI/Menu/Logbok.xml")));
    Scenes::Find("bank")->Get<MenuButton>()->CallClick();
    ASSERT_THAT(Opened(), ElementsAre(MenuType::Bank));
    EXPECT_EQ(menus->GetOpenedMenus()[0]->Params().At<std::string>(0), "Gems");
    EXPECT_EQ(menus->GetOpenedMenus()[0]->Params().At<int>(1), 2) << "a text reads as what it spells";

    std::string path;
    // Notes which panel is asked for. The fixture writes none for the quick battle, so the path is
    // all that can be checked.
    const auto note = [&path](MenuType, const MenuEvents::Params&, const std::string& asked) { path = asked; };
    MenuEvents::OnOpenMenu.Add({menus.Get(), note});
    Scenes::Find("battle")->Get<MenuButton>()->CallClick();
    EXPECT_EQ(path, "UI/Menu/Panel_BattleRoyaleStart");
    Scenes::Find("logbook")->Get<MenuButton>()->CallClick();
    EXPECT_EQ(Opened().back(), "Logbook") << "any panel is a menu";
}

TEST_F(Menus, StopOnlyABattleWithoutOtherPeople) {
    Make("Pause")->Add<PauseController>();
    Make("Battle")->Add<BattleController>();
    Battle::Begin(GameMode::Arena);
    RunFrames(1);
    TakeErrors();  // of an arena without tables
    // In the arena the pause stops the time. In a battle with others it runs on, and the title
    // says so with another text.
    for (const auto& [mode, scale, title] :
        {std::tuple(GameMode::Arena, 0.f, "0433"), {GameMode::BattleRoyale, 1.f, "pause.online"}}) {
        Battle::Begin(mode);
        Open(MenuType::Pause);
        EXPECT_EQ(Time::Scale(), scale);
        EXPECT_EQ(Scenes::Find("title")->Get<Label>()->Text(), Localization::Text(title));
        PressEscape();
        RunFrames(2);
        EXPECT_EQ(Time::Scale(), 1);
        EXPECT_THAT(Opened(), ElementsAre()) << "the key that closes a menu opens no other one";
        // Turning to another window must act like the pause menu: scale 0 in the arena, 1 in the
        // battle with others.
        Program::SetFocused(false);
        RunFrames(2);
        EXPECT_EQ(Time::Scale(), scale) << "nobody defends him while he looks at another window";
        Program::SetFocused(true);
        // Leaves no menu open for the next mode.
        MenuController::Instance->CloseAll();
        RunFrames(3);
    }
}

TEST_F(Menus, HoldBackTheSmallWindows) {
    Write("Test/popup.xml",
        R"(<panel><PopupWindowsController _menuController="/Stack"><_windows value="quit"/></PopupWindowsController>
        <box name="Stack"><MenuController/></box>
        <box name="quit"><PopupUiHandler _panel="window" _windowName="QuitMenu"/><panel name="window"/></box></panel>)");
    // The controller of the fixture has to go first, so that the one inside the new panel is the
    // only one.
    menus->Object()->DestroyNow();
    Copy("Test/popup");
    RunFrames(1);
    MenuEvents::OpenMenuEvent(MenuType::Bank);
    // Asked for while a menu is open, the window is held back and appears by itself once the menu
    // has closed.
    PopupWindowsController::Instance->ShowWindow(PopupWindow::QuitMenu);
    RunFrames(3);
    EXPECT_FALSE(PopupWindowsController::AnyPopupOpened());
    PressEscape();
    RunFrames(3);
    EXPECT_TRUE(PopupWindowsController::AnyPopupOpened());
    // Now the other way round, with the menu over the window: the key takes the menu away and
    // leaves the window.
    MenuEvents::OpenMenuEvent(MenuType::Bank);
    PressEscape();
    RunFrames(3);
    EXPECT_FALSE(MenuController::IsAnyOpened());
    EXPECT_TRUE(PopupWindowsController::AnyPopupOpened()) << "the key closes only what lies on top";
}

TEST_F(Menus, AKeyBelongsToOneCommand) {
    KeyInputKeeper::Init("");
    // The text is written with a space after each entry, also after the last.
    EXPECT_EQ(KeyInputKeeper::DictionaryToConfigString(), std::string(KeyInputKeeper::defaultConfig) + " ");
    // A stored text can't give Send another key, but it can leave Reload without one, and
    // WithoutKey then names it.
    KeyInputKeeper::Init("Send R Reload None");
    EXPECT_EQ(KeyInputKeeper::GetKeyCode("Send"), Key::Return) << "nothing reads another one";
    EXPECT_EQ(KeyInputKeeper::WithoutKey(), Localization::Text("keys.Reload"));
    KeyInputKeeper::Init("");
    Make("Options")->Add<KeyInputKeeper>();
    const auto press = [](Key key) {
        InputFeed::Press(key);
        RunFrames(1);
        InputFeed::Release(key);
        RunFrames(1);
    };
    KeyInputKeeper::StartSettingInput("Reload");
    // A refused key doesn't end the choosing; the next press still counts.
    press(Key::X);
    EXPECT_TRUE(KeyInputKeeper::IsSetting()) << "X can't be chosen";
    press(Key::G);
    EXPECT_EQ(KeyInputKeeper::GetKeyCode("Reload"), Key::G);
    // G has gone over to Reload, so Grenade is left without a key rather than sharing it.
    EXPECT_EQ(KeyInputKeeper::GetKeyCode("Grenade"), Key::None);
    KeyInputKeeper::StartSettingInput("Reload");
    press(Key::Escape);
    EXPECT_FALSE(KeyInputKeeper::IsSetting());
    // Back to the keys of the beginning, so that the G below can come from the stored settings
    // alone.
    KeyInputKeeper::Init("");
    PlayerSettings::KeyBindings.Apply();
    EXPECT_EQ(KeyInputKeeper::GetKeyCode("Reload"), Key::G) << "also after a restart";
}
