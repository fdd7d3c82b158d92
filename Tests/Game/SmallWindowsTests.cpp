/*
 * Drives the windows that open on their own (questions, prizes, passing messages) and the smallest
 * menus through their real panels, and checks text, place and lifetime. The fixture copies a popup
 * panel out of XML and adds a menu controller. Each test then asks for a window through
 * PopupWindowsController, Messages or MenuEvents, lets frames or seconds pass, and looks the
 * result up by object name. That pause matters, because slides and layouts need time to settle
 * before a place is measured. Where windows could cover one another, their screen boxes are
 * compared at several screen sizes.
 */
#include "ApplicationMessageController.h"
#include "ComplexConfirmationWindowHandler.h"
#include "Engine/Interface/Button.h"
#include "Engine/Program/Screen.h"
#include "GlobalMessage.h"
#include "MenuController.h"
#include "MenuType.h"
#include "Messages.h"
#include "OpenMenuButton.h"
#include "PrizePopupHandler.h"
#include "PrizeType.h"
#include "ScreenBox.h"
#include "StartedGame.h"
#include "Tools/Panels/PanelTables.h"
#include "UserArmors.h"

// The windows that come by themselves, and the smallest menus, each with its real panel.
struct SmallWindows : LoggedInWorld {
    Ref<PopupWindowsController> popups;
    SmallWindows() {
        // The popup controller and Messages sit on the same panel, so switching off
        // popups->Object() hides the passing messages as well. The test with the hidden screen
        // depends on that.
        Write("Test/popups.xml",
            R"(<panel><PopupWindowsController _templates="UI/Popup/Confirmation UI/Popup/Prize UI/Popup/Message"/><Messages/></panel>)");
        popups = Copy("Test/popups")->Get<PopupWindowsController>();
        Make("Menus")->Add<MenuController>();
        RunFrames(1);
    }
    static std::string Text(const std::string& label) { return Scenes::Find(label)->Get<Label>()->Text(); }
    // Presses the first button whose label reads exactly this text and leaves the loop at once,
    // since a click may close the window that owns the remaining buttons. Of two buttons with
    // equal text just the first found is pressed, and no match fails the test.
    static void Click(const std::string& text) {
        for (const Ref<Button>& button : Scenes::FindAll<Button>())
            if (const Ref<Label> label = button->Object()->GetBelow<Label>(); label && label->Text() == text)
                return button->Click();
        FAIL() << "no button says " << text;
    }
};

TEST_F(SmallWindows, AQuestionIsAnsweredOnce) {
    std::string answers;
    const auto question = std::make_shared<ComplexConfirmationPopupData>();
    question->MessageText = "Paint the pier?";
    question->OkButtonText = "Paint";
    question->OkCallback = [&] { answers += "ok "; };
    question->CancelCallback = [&] { answers += "cancel "; };
    popups->ShowPopup(question);
    RunFrames(1);
    EXPECT_EQ(Text("text"), "Paint the pier?");
    EXPECT_EQ(Text("no text"), "No") << "what is left empty stays as it is designed";
    Click("Paint");
    RunFrames(1);
    EXPECT_FALSE(PopupWindowsController::AnyPopupOpened());

    // The same data is shown a second time with its callbacks unchanged. The answers are collected
    // in one string, so "ok cancel " at the end proves that each window called one callback, once.
    question->OkButtonText = "";
    popups->ShowPopup(question);
    RunFrames(1);
    EXPECT_EQ(Text("yes text"), "Yes");
    Click("No");
    EXPECT_EQ(answers, "ok cancel ");
}

TEST_F(SmallWindows, AMessageSlidesInStaysAndGoes) {
    const auto place = [] { return Scenes::Find("toast frame"); };
    Messages::Show("first", 1);
    Run(0.5);
    ASSERT_TRUE(place());
    const float shown = place()->LocalPosition().y;
    Messages::Show("second", 1);
    EXPECT_EQ(Text("toast text"), "second");
    EXPECT_GT(place()->LocalPosition().y, shown) << "it comes anew";
    // Counted from the second message, which is given 1 s: at 0.9 s it still rests at the height
    // of the first one, at 1.2 s it is already sliding back up, and at 1.5 s it is gone.
    Run(0.9);
    EXPECT_EQ(place()->LocalPosition().y, shown);
    Run(0.3);
    EXPECT_GT(place()->LocalPosition().y, shown);
    Run(0.3);
    EXPECT_FALSE(place());
    Messages::Show("third", 1);
    Time::SetScale(0);
    Run(1.5);
    EXPECT_FALSE(place()) << "in a pause, too: else it came back with the battle";
}

// As by the painter, or by a scene of the story.
TEST_F(SmallWindows, AMessageThatCameWhileTheScreenWasHiddenIsReadAfterwardsAndGoes) {
    const Ref<SceneObject> screen = popups->Object();
    screen->SetActive(false);
    Messages::Show("Ben is in your squad.", 1);
    // The panel is off for three times the second that the message is given. It can still be read
    // afterwards only if its time doesn't run down while the panel is inactive.
    Run(3);
    screen->SetActive(true);
    Run(0.5);
    EXPECT_TRUE(Scenes::Find("toast frame"));
    EXPECT_EQ(Text("toast text"), "Ben is in your squad.");
    Run(2);
    EXPECT_FALSE(Scenes::Find("toast frame"));
}

TEST_F(SmallWindows, AMessageMakesRoomForTheTitlesOfMenus) {
    const auto height = [] { return Scenes::Find("toast frame")->LocalPosition().y; };
    Messages::Show("still here", 10);
    Run(0.5);
    const float shown = height();
    MenuEvents::OpenMenuEvent(MenuType::InfoPanel, {std::string("Low tide")});
    RunFrames(3);
    // A greater y is the direction from which messages slide in, so the message moves back that
    // way while a menu is open and returns to its exact old height once all are closed.
    EXPECT_GT(height(), shown);
    MenuController::Instance->CloseAll();
    RunFrames(3);
    EXPECT_EQ(height(), shown);
}

TEST_F(SmallWindows, AMessageLeavesTheShopAndItsBalancesFree) {
    LoadPanelTables();
    Write("Test/messages.xml", R"(<panel><Messages narrow="364-" lines="5"/></panel>)");
    Copy("Test/messages");
    UserData::Coins = 124800;
    UserData::Energy = 13500;
    const auto box = [](const char* name) { return ScreenBox::Of(*Scenes::Find(name)->Get<Widget>()); };
    MenuEvents::OpenMenuEvent(MenuType::Shop);
    for (const auto& [width, height] : {std::pair{1280, 720}, {1280, 800}, {960, 720}, {540, 960}}) {
        Screen::SetSize(width, height);
        // The message is shown anew after each change of size and gets half a second to slide in,
        // so its resting place is what is measured. Its 5 s outlast the comparison.
        Messages::Show("Quest done: Reach the end of wave 24 in the arena without a scratch", 5);
        Run(0.5);
        for (const char* const part : {"back", "coins", "gems", "goods"})
            EXPECT_FALSE(box("toast frame").Meets(box(part))) << part << ", " << width << "x" << height;
    }
}

TEST_F(SmallWindows, AMissingConnectionIsNamedOverMenusWhereNothingCanBePressed) {
    LoadPanelTables();
    UserData::Coins = 124800;
    UserData::Energy = 13500;
    Copy("UI/NoInternetMenu");
    RunFrames(2);
    // Without a menu the long notice "whole" is there. Once a menu opens, "short" takes over, and
    // in the shop its right edge ends 16 units left of the coins, give or take 1.
    EXPECT_TRUE(Scenes::Find("whole"));
    EXPECT_FALSE(Scenes::Find("short"));
    const auto box = [](const char* name) { return ScreenBox::Of(*Scenes::Find(name)->Get<Widget>()); };
    const auto open = [](const MenuType& menu) {
        MenuController::Instance->CloseAll();
        Run(0.5);
        MenuEvents::OpenMenuEvent(menu);
        Run(0.5);
    };
    open(MenuType::Shop);
    EXPECT_FALSE(Scenes::Find("whole"));
    EXPECT_NEAR(box("short").right, box("coins").left - 16, 1);
    const std::pair<MenuType, std::vector<const char*>> menus[] = {
        {MenuType::Shop, {"back", "coins", "gems", "goods"}},
        {MenuType::Bank, {"close", "coins", "gems", "coins tab"}},
        {MenuType::Settings, {"close", "player name", "language"}},
    };
    for (const auto& [menu, parts] : menus) {
        open(menu);
        for (const auto& [width, height] : {std::pair{1280, 720}, {960, 720}, {540, 960}}) {
            Screen::SetSize(width, height);
            RunFrames(2);
            for (const char* const part : parts)
                EXPECT_FALSE(box("short").Meets(box(part))) << part << ", " << width << "x" << height;
        }
    }
}

// Quests are often done with the end of a match.
TEST_F(SmallWindows, ALongMessageCoversNoTitleOfAResult) {
    const auto isTitleFree = [] {
        Messages::Show("Quest done: Reach the end of wave 24 in the arena without a scratch", 5);
        Run(0.5);
        const ScreenBox message = ScreenBox::Of(*Scenes::Find("toast frame")->Get<Widget>());
        return !message.Meets(ScreenBox::Of(*Scenes::Find("title bar")->Get<Widget>()));
    };
    MenuEvents::OpenMenuEvent(MenuType::BattleRoyaleFinish);
    EXPECT_TRUE(isTitleFree());
    MenuController::Instance->CloseAll();
    // The long message still has most of its 5 s left. An empty one with no duration takes its
    // place, so the second result is measured with a message that has slid in anew.
    Messages::Show("", 0);
    Run(0.5);
    Copy("UI/Battle/Finish/Classic");
    EXPECT_TRUE(isTitleFree());
}

TEST_F(SmallWindows, AnInformationSaysWhatItIsGiven) {
    MenuEvents::OpenMenuEvent(MenuType::InfoPanel, {std::string("Low tide")});
    EXPECT_EQ(Text("text"), "Low tide");
    EXPECT_EQ(Text("title"), "Harbor notice");
    Click("OK");
    RunFrames(3);
    EXPECT_FALSE(MenuController::IsAnyOpened());

    // The button has two reactions, OpenMenuButton and an onClick that would destroy the panel.
    // Finding "info" after the click shows that the onClick isn't run.
    Write("Test/button.xml",
        R"(<panel><button name="info"><OpenMenuButton _menuType="InfoPanel"/><onClick target="/" call="Destroy"/></button></panel>)");
    Copy("Test/button");
    Scenes::Find("info")->Get<Button>()->Click();
    EXPECT_EQ(Text("text"), "All quiet in the harbor.");
    EXPECT_TRUE(Scenes::Find("info")) << "it does nothing else";
}

struct Prizes : StartedGame {};
TEST_F(Prizes, TheFirstVestIsGivenOnce) {
    EnterGarage();
    MenuController::Instance->CloseAll();
    RunFrames(3);
    const auto prize = std::make_shared<PrizePopupData>();
    // Only the difference counts, so it doesn't matter what the account owns already. The same
    // prize is shown twice, and both rounds have to find one more than before: the second showing
    // adds nothing.
    const int before = UserArmors::Instance().CountUserArmorOfLevelUpgrade(1);
    for (int i = 0; i < 2; i++) {
        PopupWindowsController::Instance->ShowPopup(prize);
        RunFrames(2);
        EXPECT_TRUE(UserArmors::Has(PrizePopupData::ARMOR));
        EXPECT_EQ(UserArmors::Instance().CountUserArmorOfLevelUpgrade(1), before + 1);
        Scenes::FindFirst<PrizePopupHandler>()->CloseWindow();
    }
    prize->prize = PrizePopupData::PrizeType::TaskPrize;
    // The picture is 32 high but has to be displayed 50 high, so the window sets the height and
    // not the texture.
    prize->texture = Texture(64, 32);
    prize->count = 12;
    PopupWindowsController::Instance->ShowPopup(prize);
    RunFrames(2);
    const Ref<SceneObject> window = Scenes::FindFirst<PrizePopupHandler>()->Object();
    EXPECT_EQ(window->GetBelow<TextureWidget>()->Height(), 50);
}
