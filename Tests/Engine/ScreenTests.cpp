/*
 * Checks which window size is remembered when a window is fitted to a smaller screen, goes full
 * screen or is resized by code. A stored "WindowSize" is set before Screen::Open, as opening
 * starts from it.
 */
#include "Engine/Data/StoredSettings.h"
#include "Engine/Program/Screen.h"
#include "Engine/Program/Window.h"
#include "Tests/OwnDisplay.h"

struct ScreenTests : World {};

TEST_F(ScreenTests, AWindowThatHadToFitASmallerScreenIsLargeAgainOnTheOtherOne) {
    if (!OwnDisplay::CanDraw) GTEST_SKIP();
    if (!OwnDisplay::IsHere()) return OwnDisplay::RunTest();
    const auto remembered = [] {
        Screen::RememberSize();
        return StoredSettings::Protected().Get("WindowSize", Vector2());
    };
    const Vector2 large{1600, 1000}, chosen{1000, 600};
    StoredSettings::Protected().Set("WindowSize", large);
    Screen::Open("Fitted");
    // 1600 by 1000 is fitted to 1280 by 720, but the stored wish must stay 1600 by 1000.
    EXPECT_EQ(Window::OwnSize(), std::pair(1280, 720));
    EXPECT_EQ(remembered(), large);
    Screen::SetFull(false);
    EXPECT_EQ(remembered(), large);
    // A size set while in a window is a choice, so it replaces the stored one.
    Window::SetSize(int(chosen.x), int(chosen.y));
    EXPECT_EQ(remembered(), chosen);
    Screen::SetFull(true);
    EXPECT_EQ(remembered(), chosen);
}

TEST_F(ScreenTests, WhoHasClosedAMaximizedWindowFindsOneThatHeCanSee) {
    if (!OwnDisplay::CanDraw) GTEST_SKIP();
    if (!OwnDisplay::IsHere()) return OwnDisplay::RunTest();
    StoredSettings::Protected().Set("WindowSize", Vector2{1, 1});
    Screen::Open("Maximized");
    EXPECT_EQ(Window::OwnSize(), std::pair(1280, 720));
}
