/*
 * Checks that popup windows take turns, close by the keys that lead back, and that the notice of
 * an update appears when it should. Open writes a small panel with two windows and a method, and
 * returns the controller that is asked to show them. Windows change from frame to frame, so frames
 * have to run between a request and a look at Shown. The update test plays the server itself and
 * loads the same scene four times.
 */
#include "Engine/Input/InputFeed.h"
#include "Engine/Interface/Label.h"
#include "Engine/Program/Options.h"
#include "GameWorld.h"
#include "KeyInputKeeper.h"
#include "MenuEvents.h"
#include "MenuType.h"
#include "PopupUiHandler.h"
#include "PopupWindowsController.h"
#include "Tests/Answers.h"

struct Popups : GameWorld {
    // The values in _windows name the boxes below. Only the quit window refuses Escape, so a test
    // can hold the queue there.
    Ref<PopupWindowsController> Open() {
        Write("Interface/popups.xml", R"(<panel>
            <PopupWindowsController><_windows value="rate"/><_windows value="quit"/><_windows value="method"/></PopupWindowsController>
            <box name="rate"><PopupUiHandler _panel="rate window" _windowName="RateMe"/><panel name="rate window"/></box>
            <box name="quit"><PopupUiHandler _panel="quit window" _windowName="QuitMenu" _closeForEscape="false"/><panel name="quit window"/></box>
            <box name="method"><PopupMethodHandler/></box>
        </panel>)");
        return Copy("Interface/popups")->Get<PopupWindowsController>();
    }
    // Down in one frame and up in the next, so that a later press counts as a new one.
    static void PressEscape(Key key = Key::Escape) {
        InputFeed::Press(key);
        RunFrames(1);
        InputFeed::Release(key);
        RunFrames(1);
    }
    static std::string Shown() {
        for (const char* const name : {"rate window", "quit window"})
            if (const auto window = Scenes::Find(name); window && window->IsActive()) return name;
        return "none";
    }
};

TEST_F(Popups, ComeOneAfterTheOther) {
    const auto popups = Open();
    bool isBusy = true;
    int answers = 0;
    popups->ShowWindow(PopupWindow::RateMe, false, [&](const PopupResult&) { answers++; });
    popups->ShowWindow(PopupWindow::Update);  // there is no such window here
    // This holds its turn for as long as the second function says true.
    popups->ShowMethod([] {}, [&] { return isBusy; });
    RunFrames(1);
    EXPECT_EQ(Shown(), "rate window");
    // Asked for last, but the true lets it go ahead of the method that has been waiting.
    popups->ShowWindow(PopupWindow::QuitMenu, true);

    PressEscape();
    RunFrames(1);
    EXPECT_EQ(answers, 1);
    EXPECT_EQ(Shown(), "quit window");
    PressEscape();
    EXPECT_EQ(Shown(), "quit window") << "it wants an answer";

    Scenes::Find("quit")->Get<PopupUiHandler>()->CloseWindow();
    RunFrames(2);
    EXPECT_TRUE(popups->CheckQueue(PopupWindow::Method));
    isBusy = false;
    RunFrames(2);
    EXPECT_FALSE(PopupWindowsController::AnyPopupOpened());
}

TEST_F(Popups, CloseByEachKeyThatLeadsBack) {
    const auto popups = Open();
    // Binds K to the menu, which makes it lead back just as Escape does.
    KeyInputKeeper::Init("Menu K");
    for (const Key key : {Key::Escape, Key::K}) {
        popups->ShowWindow(PopupWindow::RateMe);
        RunFrames(1);
        EXPECT_EQ(Shown(), "rate window");
        PressEscape(key);
        EXPECT_EQ(Shown(), "none");
    }
}

TEST_F(Popups, TellOnceOfANewerVersion) {
    const auto notice = [](const std::string& version) {
        return Answers::With("<Update><Active>1</Active><Version>" + version +
            "</Version><Link>https://a.example</Link><English>New paint</English></Update>");
    };
    // The first two answers bring no window. The third does name a newer version, but the player
    // has moved on by then; that doesn't count as told, so the same answer shows the window the
    // fourth time.
    Answers server({notice("1.0.0.7"), notice("new"), notice("1.0.1"), notice("1.0.1")});
    Options::Read({"--set", "UpdateRoot=" + server.url, "--set", "ReachabilityHost=localhost"});
    const auto isShown = [] {
        const auto window = Scenes::Find("update window");
        return window && window->IsActive();
    };
    for (size_t i = 1; i <= 4; i++) {
        EXPECT_FALSE(isShown());
        Scenes::Load("GaragePlayer");
        RunFrames(3);
        if (i == 3) MenuEvents::OpenMenuEvent(MenuType::Settings);  // he goes on before it has its turn
        ASSERT_TRUE(RunUntil([&] { return server.asked.size() == i; }));
        // The answer travels in real time, which frames alone don't wait for, hence the short
        // sleeps between them.
        for (int j = 0; j < 30; j++) {
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
            RunFrames(1);
        }
    }
    EXPECT_TRUE(isShown());
    EXPECT_EQ(Scenes::Find("update text")->Get<Label>()->Text(), "New paint");
}
