/*
 * The driver reads commands line by line, plays them as keys, fingers and clicks, and writes each
 * with its outcome to a stream. The tests feed it short scripts, mostly through Play, and compare
 * the printed text with what happened in the scene. Act and frames must take turns, since a
 * command such as a press or a wait lasts over several frames. Input and Cursor are static, so
 * what a test changes there reaches beyond its own objects.
 */
#include "Engine/Driver/Driver.h"

#include <gmock/gmock.h>

#include <sstream>

#include "Engine/Drawing/Camera.h"
#include "Engine/Input/Cursor.h"
#include "Engine/Input/Input.h"
#include "Engine/Interface/Button.h"
#include "Engine/Interface/Touches.h"
#include "Engine/Physics/Collider.h"
#include "Tests/World.h"

namespace {
    // Walks while W is held.
    class Hiker : public Component {
    public:
        // Grows by one in each frame that sees W held, so it tells how long a press lasted.
        int steps = 0;
        void Say(const std::string& text, int times) {
            for (int i = 0; i < times; i++) Log::Information(text);
        }

    private:
        void OnFrame() override { steps += Input::IsHeld(Key::W); }
        DESCRIBE(Hiker, (Component), (steps, Say))
    };
}

struct DriverTests : World {
    // What the driver prints for a text, playing it to its end.
    static std::string Play(const std::string& text) {
        std::istringstream lines(text);
        std::ostringstream results;
        // One frame runs after each Act that wants to go on. The driver lives just as long as this
        // loop, so each call of Play starts with a new one.
        for (Driver driver(lines, results); driver.Act();) RunFrames(1);
        return results.str();
    }
};

TEST_F(DriverTests, PlaysLikeAPerson) {
    const auto pier = Make("Pier");
    Make("Tom", pier)->Add<Hiker>();
    // It must not show up in the tree, which lists active objects.
    Make("Asleep", pier)->SetActive(false);
    pier->SetPosition({1, 2.5f, 3});
    // The comment line leaves no trace in the results. A press of 0.1 s is seen in five frames,
    // and the wait for the log finds the line that the call before it had written, hence after 0
    // s.
    EXPECT_EQ(Play("# a walk\n"
                   "tree\n"
                   "press W 0.1\n"
                   "read @Hiker steps\n"
                   "call Pier/Tom Say \"Good day\" 2\n"
                   "wait log Good\n"
                   "where Pier\n"),
        "tree -> \n  Pier\n    Tom: Hiker\n"
        "press W 0.1 -> ok\n"
        "read @Hiker steps -> 5\n"
        "call Pier/Tom Say \"Good day\" 2 -> ok\n"
        "wait log Good -> after 0 s\n"
        "where Pier -> 1 2.5 3\n");
}

TEST_F(DriverTests, StopsAtTheFirstLineThatFails) {
    // The third line isn't even printed, because the script ends with the failure.
    EXPECT_EQ(Play("wait 0.1\nwait object Ghost 0.5\nwait 1"),
        "wait 0.1 -> ok\nwait object Ghost 0.5 -> failed: it did not come within 0.5 s\n");
    // This is logged before the driver exists, so waiting for it must fail.
    Log::Information("Good night");
    EXPECT_THAT(Play("wait log night 0.1"), testing::HasSubstr("did not come"))
        << "nobody keeps the log while there is no driver";
    EXPECT_EQ(Play("where Ghost"), "where Ghost -> failed: there is no active object Ghost\n");
    EXPECT_THAT(Play("dance"), testing::StartsWith("dance -> failed: there is no \"dance\""));
}

TEST_F(DriverTests, ADragEndsWhereItShould) {
    std::vector<Vector2> path;
    std::istringstream lines("drag 10 10 110 60 0.1");
    std::ostringstream results;
    // The frame runs in the loop's last part, so the pointers are looked at between each Act and
    // its frame. The first and last places must be exactly those of the command.
    for (Driver driver(lines, results); driver.Act(); RunFrames(1))
        for (const Touch& touch : Input::Pointers()) path.push_back(touch.position);
    ASSERT_GT(path.size(), 5u);
    EXPECT_EQ(path.front(), (Vector2{10, 10}));
    EXPECT_EQ(path.back(), (Vector2{110, 60}));
}

TEST_F(DriverTests, SeveralFingersPlayAtOnce) {
    // Set for this test and taken back at its end, since the setting isn't part of the scene.
    Input::SetPhoneLike(true);
    EXPECT_EQ(Play("finger 1 100 100\nfinger 2 500 100\nfinger 2 600 150 0.1"),
        "finger 1 100 100 -> ok\nfinger 2 500 100 -> ok\nfinger 2 600 150 0.1 -> ok\n");
    const auto places = [] {
        std::vector<Vector2> all;
        for (const Touch& touch : Input::Touches()) all.push_back(touch.position);
        return all;
    };
    EXPECT_THAT(places(), testing::ElementsAre(Vector2{100, 100}, Vector2{600, 150}));
    // The fingers stay down from one Play to the next although each has its own driver. The wait
    // gives the lifted one time to vanish.
    Play("lift 1\nwait 0.1");
    EXPECT_THAT(places(), testing::ElementsAre(Vector2{600, 150}));
    EXPECT_THAT(Play("lift 1"), testing::HasSubstr("isn't on the screen"));
    Input::SetPhoneLike(false);
}

TEST_F(DriverTests, ClicksWhatAPersonCouldClick) {
    // The lid reaches from 190 to 290 and so hides sell, which ends at 264; it comes later in the
    // file and lies on top. The button far ends at -400, left of the screen.
    Write("Tests/shop.xml", R"(<panel>
        <Button name="buy" width="100" height="64" left="10" top="10"><label name="price" text="5"/></Button>
        <Button name="sell" width="100" height="64" left="10" top="200"/>
        <Button name="lid" width="200" height="100" left="0" top="190"/>
        <Button name="far" width="100" height="64" left="-500" top="10"/>
    </panel>)");
    int bought = 0;
    Copy("Tests/shop")->GetBelow<Button>()->onClick.Add([&] { bought++; });
    RunFrames(1);
    // A click on the label inside the button counts for the button too, which makes two purchases.
    EXPECT_EQ(Play("click buy\nclick buy/price"), "click buy -> ok\nclick buy/price -> ok\n");
    EXPECT_EQ(bought, 2);
    EXPECT_THAT(Play("click sell"), testing::HasSubstr("/lid covers it"));
    EXPECT_THAT(Play("click far"), testing::HasSubstr("off the screen"));
    // With a locked cursor a click has no place on the screen, so even the free button can't be
    // reached.
    Cursor::SetLocked(true);
    EXPECT_THAT(Play("click buy"), testing::HasSubstr("only turns the view"));
}

TEST_F(DriverTests, ClicksAlsoWhatHasJustComeUp) {
    Write("Tests/street.xml", R"(<panel><Button name="open" width="100"/></panel>)");
    Write("Tests/shop.xml", R"(<panel depth="2"><Button name="buy" width="100"/></panel>)");
    int bought = 0;
    // The second panel, with its button, comes into being during the first click. The next command
    // must already find it there, above the street.
    Copy("Tests/street")->GetBelow<Button>()->onClick.Add([&] {
        Copy("Tests/shop")->GetBelow<Button>()->onClick.Add([&] { bought++; });
    });
    RunFrames(1);
    EXPECT_EQ(Play("click open\nclick buy"), "click open -> ok\nclick buy -> ok\n");
    EXPECT_EQ(bought, 1);
}

TEST_F(DriverTests, ClicksThingsInTheWorld) {
    Make("Eye")->Add<Camera>()->main = true;
    // The three stand on one line through the camera: Near hides the one at 9, and the one at -5
    // is behind the eye.
    for (const auto& [name, distance] : {std::pair("Near", 5.f), {"Hidden", 9.f}, {"Behind", -5.f}}) {
        const auto bell = Make(name);
        bell->SetPosition({0, 0, distance});
        bell->Add<BoxCollider>();
    }
    RunFrames(1);
    EXPECT_EQ(Play("click Near"), "click Near -> ok\n");
    EXPECT_EQ(Touches::Selected(), Scenes::Find("Near"));
    EXPECT_THAT(Play("click Hidden"), testing::HasSubstr("Near covers it"));
    EXPECT_THAT(Play("click Behind"), testing::HasSubstr("behind the camera"));
}
