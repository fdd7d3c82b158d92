/*
 * Builds small panels from markup and follows their numbers and bars through simulated time: a bar
 * that trails a change of its value, a label that counts up to a new text, and a counter that
 * grows with each step. A test opens its panel through the fixture, starts an animation, lets time
 * run and compares text, size, color or opacity. The moments lie near the middle of an animation
 * or just past a step, so a change of timing in the components shows up here.
 */
#include "Engine/Interface/Style.h"
#include "GameWorld.h"
#include "LabelCountAnimator.h"
#include "ValueBar.h"

struct CountersOnScreen : GameWorld {
    static Ref<SceneObject> Open(const std::string& name, const std::string& inside) {
        Write("Test/" + name + ".xml", "<panel>" + inside + "</panel>");
        const Ref<SceneObject> panel = Copy("Test/" + name);
        // The one frame lets the new components start before a test touches them.
        RunFrames(1);
        return panel;
    }
};

TEST_F(CountersOnScreen, ABarTrailsBehindItsValue) {
    for (const bool hasBack : {true, false}) {
        const std::string back = hasBack ? R"( _imageFillBack="back")" : "";
        const Ref<SceneObject> panel = Open(hasBack ? "bar with back" : "bar",
            R"(<ValueBar _rootWidget="root" _text="text" _imageFill="front")" + back +
                R"(/><box name="root"><label name="text" text="0"/><FilledSprite name="front" width="9"/><FilledSprite name="back" width="9"/></box>)");
        const auto fill = [](const char* name) { return Scenes::Find(name)->Get<FilledSprite>()->FillAmount(); };
        const Ref<Widget> root = Scenes::Find("root")->Get<Widget>();
        const Ref<ValueBar> bar = panel->Get<ValueBar>();
        bar->AnimateAndHide(80, 100, -20);
        EXPECT_EQ(Scenes::Find("text")->Get<Label>()->Text(), "60/100");
        // 80 with a change of -20 is 60 of 100. With a back sprite the front jumps to 0.6 at once;
        // without one the front still shows the old 0.8.
        EXPECT_FLOAT_EQ(fill("front"), hasBack ? 0.6f : 0.8f);
        Run(0.5);
        EXPECT_EQ(root->Alpha(), 1);
        // Halfway from 0.8 to 0.6 after half a second, so the whole slide takes about one second.
        if (hasBack) EXPECT_NEAR(fill("back"), 0.7f, 0.02f);
        Run(0.6);
        EXPECT_EQ(root->Alpha(), hasBack ? 0 : 1) << "it hides when its animation ends";

        // One that disappears halfway is at its end when it comes back.
        bar->AnimateAndHide(80, 100, -20);
        panel->SetActive(false);
        // No frame runs in between, so switching the object off has to finish the animation at
        // once.
        EXPECT_EQ(root->Alpha(), hasBack ? 0 : 1);
        panel->DestroyNow();
    }
}

TEST_F(CountersOnScreen, ARewardIsCountedUpToInItsOwnRoom) {
    Open("reward", R"(<label name="reward" text="soon"><CountsUp/></label>)");
    const Ref<Label> label = Scenes::Find("reward")->Get<Label>();
    EXPECT_EQ(label->Text(), "soon");
    label->SetText("+200");
    // Taken before the counting and compared in the middle of it: shorter numbers on the way must
    // not make the label narrower.
    const int width = label->Width();
    Run(0.35);
    EXPECT_NEAR(Value(label->Text()).As<int>(), 100, 10);
    EXPECT_EQ(label->Width(), width);
    Run(0.4);
    EXPECT_EQ(label->Text(), "+200");
}

TEST_F(CountersOnScreen, ANumberCountsUpAndGrows) {
    Open("number", R"(<label name="number" text="10"><LabelCountAnimator/></label>)");
    const Ref<Label> label = Scenes::Find("number")->Get<Label>();
    const Ref<LabelCountAnimator> counter = label->Object()->Get<LabelCountAnimator>();
    counter->StartAnimation(3);
    for (const auto& [text, size, isGolden] : {std::tuple{"11", 1.1f, false}, {"12", 1.2f, true}, {"13", 1.3f, true}}) {
        // A step takes a little less than 0.24 seconds. 10 + 3 passes 11, 12 and 13, and each step
        // adds 0.1 to the scale.
        Run(0.24);
        EXPECT_EQ(label->Text(), text);
        EXPECT_FLOAT_EQ(label->Object()->LocalScale().x, size);
        EXPECT_EQ(label->Color() == Style::ColorOf("money"), isGolden) << text;
    }
    Run(0.6);
    EXPECT_EQ(label->Object()->LocalScale().x, 1);

    // With two numbers the second is the end itself, so the text reads 500 and not 13 + 500.
    counter->StartAnimation(0, 500);
    Run(0.74);
    EXPECT_EQ(label->Text(), "500") << "a long way takes no longer";
    counter->StartAnimation(0, 5);
    Run(0.3);
    // The text is still on its way to 5 here. The sum starts from that goal and not from the
    // number seen at the moment: 5 + 5 = 10.
    counter->StartAnimation(5);
    Run(0.8);
    EXPECT_EQ(label->Text(), "10") << "on top of what it was counting to";
    label->SetText("many");
    counter->StartAnimation(5);
    Run(0.5);
    EXPECT_EQ(label->Text(), "many");
}
