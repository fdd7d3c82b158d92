/*
 * Checks the panels that ask the player something: what they show, which answer they tell and in
 * what order, and what happens when one question takes the place of another. Tell gives callbacks
 * that write a word into told, so the tests can read off who was told what, and when. One menu
 * controller serves every question, and IsAsking goes by its count of open menus. Later tests add
 * closing after a time and the panel for buying.
 */
#include "DateManager.h"
#include "Engine/Input/InputFeed.h"
#include "Engine/Interface/Interface.h"
#include "Engine/Interface/InterfaceRoot.h"
#include "GameWorld.h"
#include "MenuController.h"
#include "QuestionBuyPanel.h"
#include "QuestionPanel.h"
#include "UserData.h"

struct Questions : GameWorld {
    // It also owns the callbacks made by Tell.
    Ref<MenuController> menus = Make("Menus")->Add<MenuController>();
    std::string told;

    // Gives the menu controller a frame to start before anything is asked.
    Questions() { RunFrames(1); }
    Callback<> Tell(const std::string& what) {
        return {menus.Get(), [this, what] { told += what + " "; }};
    }
    // The frames after the click let the panel close, or the next question open.
    static void Click(const std::string& button) {
        Scenes::Find(button)->Get<Button>()->Click();
        RunFrames(3);
    }
    static std::string TextOf(const std::string& label) { return Scenes::Find(label)->Get<Label>()->Text(); }
    static Ref<Widget> Frame() { return Scenes::Find("frame")->Get<Widget>(); }
    bool IsAsking() const { return menus->OpenedMenuCount() > 0; }
};

TEST_F(Questions, ShowWhatWasAskedAndTellTheAnswerOnce) {
    QuestionPanel::Show(
        {.text = "Leave?", .no = "Stay", .onYes = Tell("yes"), .onNo = Tell("no"), .onClose = Tell("closed")});
    RunFrames(1);
    EXPECT_EQ(TextOf("question"), "Leave?");
    EXPECT_EQ(TextOf("yes text"), "Yes");
    EXPECT_EQ(TextOf("no text"), "Stay");
    EXPECT_FALSE(Scenes::Find("title bar")) << "nothing stands in it";
    EXPECT_FALSE(Scenes::Find("special"));
    EXPECT_EQ(Frame()->Width(), 388);
    const Ref<Button> yes = Scenes::Find("yes")->Get<Button>();
    yes->Click();
    // The panel still stands when this second click comes in the same frame, yet the answer must
    // be told only once.
    yes->Click();
    RunFrames(3);
    // The answer comes first and onClose after it. Every way of closing ends with onClose.
    EXPECT_EQ(told, "yes closed ");
    EXPECT_FALSE(IsAsking());

    QuestionPanel::Show({
        .text = "Save?",
        .title = "The map",
        .special = "Later",
        .onSpecial = Tell("later"),
        .onClose = Tell("closed"),
    });
    RunFrames(1);
    EXPECT_EQ(TextOf("title"), "The map");
    // The frame grows from 388 to 470 to make room for the third button. Below, a long title
    // widens it too.
    EXPECT_EQ(Frame()->Width(), 470);
    Click("special");
    EXPECT_EQ(told, "yes closed later closed ");

    QuestionPanel::Show({.text = "Save?", .title = "A map with a name that takes its room"});
    RunFrames(1);
    EXPECT_GT(Frame()->Width(), Scenes::Find("title bar")->Get<Widget>()->Width() + 24);
}

TEST_F(Questions, MayLeadToTheNextOne) {
    const auto ask = [this](const std::string& question) {
        QuestionPanel::Show({.text = question, .onClose = Tell(question)});
    };
    // The second question is asked while the first is still closing, and that closing must not
    // take the second one away.
    QuestionPanel::Show({.text = "first", .onYes = [&] { ask("second"); }, .onClose = Tell("first")});
    Click("yes");
    EXPECT_TRUE(IsAsking());
    EXPECT_EQ(TextOf("question"), "second");
    EXPECT_EQ(told, "first ");
    // There is room for one question only. The second is pushed out and hears of its closing at
    // once, though nobody has answered it.
    ask("third");  // somebody else's
    EXPECT_EQ(told, "first second ") << "it will get no answer any more";
    InputFeed::Press(Key::Escape);
    RunFrames(1);
    InputFeed::Release(Key::Escape);
    RunFrames(3);
    EXPECT_EQ(told, "first second third ");
    EXPECT_FALSE(IsAsking());
}

TEST_F(Questions, AreNotAnsweredByTheSecondHalfOfADoubleClickOnTheOneBefore) {
    const auto replace = [this] { QuestionPanel::Show({.text = "Replace the other map?", .onYes = Tell("replaced")}); };
    QuestionPanel::Show({.text = "Save?", .onYes = replace});
    // A question that has just appeared takes no click yet, so the first one needs time as well.
    Run(1);
    const Ref<Widget> yes = Scenes::Find("yes")->Get<Widget>();
    // Goes through the mouse instead of Button::Click, as a player's hand would. Halfway between
    // two opposite corners lies the middle of the button.
    const auto click = [&] {
        const std::array<Vector3, 4> corners = yes->WorldCorners();
        InputFeed::MoveMouseTo(InterfaceRoot::Above(*yes->Object()).ToPixels((corners[0] + corners[2]) / 2));
        InputFeed::Press(Key::Mouse0);
        RunFrames(1);
        InputFeed::Release(Key::Mouse0);
        RunFrames(1);
    };
    click();
    // This falls on the new question and has to be lost. After 0.3 seconds more a click counts
    // again.
    click();
    EXPECT_EQ(TextOf("question"), "Replace the other map?");
    EXPECT_EQ(told, "");
    Run(0.3);
    click();
    EXPECT_EQ(told, "replaced ");
}

TEST_F(Questions, CloseByThemselvesButNeverTheNextOne) {
    // Moves the server's date forward and has the counters checked at once, so no real seconds
    // need to pass.
    const auto pass = [](float seconds) {
        GetServerDateTime::dtm = GetServerDateTime::dtm + TimeSpan::FromSeconds(seconds);
        DateManager::Instance()->CheckCountersImidiately();
        RunFrames(3);
    };
    QuestionPanel::Show({.text = "soon over", .onClose = Tell("closed"), .closeAfter = 2});
    pass(1);
    EXPECT_TRUE(IsAsking());
    // Answered after one of its two seconds. The countdown would run out in the next pass, when
    // another question stands there, and must not close that one.
    Click("no");
    QuestionPanel::Show({.text = "another"});
    pass(2);
    EXPECT_TRUE(IsAsking());
    EXPECT_EQ(told, "closed ");
    QuestionPanel::Show({.text = "soon over", .onClose = Tell("again"), .closeAfter = 2});
    pass(3);
    EXPECT_FALSE(IsAsking());
    EXPECT_EQ(told, "closed again ");
}

TEST_F(Questions, AreHeardWhenTheyEndByThemselves) {
    const auto isHeard = [](float closeAfter) {
        QuestionPanel::Show({.text = "who looks away?", .closeAfter = closeAfter});
        RunFrames(2);
        return IsHeard("interface/message");
    };
    // 0 means that the question stays until it is answered, and then it makes no sound. It comes
    // first, because the sound of the other might still be heard.
    EXPECT_FALSE(isHeard(0));
    EXPECT_TRUE(isHeard(10));
}

TEST_F(Questions, OfferNoMoreThanThePlayerCanPay) {
    UserData::Coins = 250;
    int bought = 0;
    const auto ask = [&](int price, bool once) {
        QuestionBuyPanel::Show("Crates?", Price::GetPrice(price, Currency::Coins),
            {menus.Get(), [&bought](int count) { bought += count; }}, Tell("closed"), once);
        RunFrames(1);
    };
    // 250 coins pay for two at 100 each, so the slider has two steps.
    ask(100, false);
    const Ref<Slider> slider = Scenes::Find("slider")->Get<Slider>();
    EXPECT_EQ(slider->Steps(), 2);
    EXPECT_EQ(TextOf("price"), "100");
    EXPECT_TRUE(Scenes::Find("COINS"));
    EXPECT_FALSE(Scenes::Find("ENERGY"));
    // 1 is the far end of the slider and not a count: it stands for both pieces, 200 coins.
    slider->SetValue(1);
    RunFrames(1);
    EXPECT_EQ(TextOf("price"), "200");
    EXPECT_EQ(TextOf("count"), "×2");
    Click("buy");
    EXPECT_EQ(bought, 2);

    // There is nothing to slide if it is sold only once, if 300 is more than the player has, or if
    // it costs nothing and the coins set no limit.
    for (const auto& [price, once] : {std::pair{100, true}, {300, false}, {0, false}}) {
        ask(price, once);
        EXPECT_FALSE(Scenes::Find("slider")) << price;
        EXPECT_EQ(bool(Scenes::Find("count")), !once);
        Click("close");
    }
    EXPECT_EQ(bought, 2);
    // Once for the purchase and once for each of the three that were closed without buying.
    EXPECT_EQ(told, "closed closed closed closed ");
    EXPECT_EQ(UserData::Coins, 250) << "whoever asked sells it";
}
