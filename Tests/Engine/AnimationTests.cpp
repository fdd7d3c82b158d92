/*
 * Tests how clips pose the parts of a small figure, through a ClipPlayer, an Animator with a state
 * machine, or a Timeline. A test starts with a figure that has an arm, and the arm a hand; it lets
 * seconds or frames pass and compares positions, turns, states and called events with what the
 * clip or machine asks for. A frame is 1/50 s, on which the numbers expected after single frames
 * rest.
 */
#include <algorithm>

#include "Engine/Animation/Animator.h"
#include "Engine/Animation/ClipPlayer.h"
#include "Engine/Animation/Timeline.h"
#include "Tests/World.h"

namespace {
    // Hears what clips call.
    struct Listener : Component {
        std::string heard;
        void Step() { heard += "step "; }
        void Shake(float amount) { heard += "shake " + PrintText(amount) + " "; }
        DESCRIBE(Listener, (Component), (heard, Step, Shake))
    };

    struct AnimationTests : World {
        AnimationTests() {
            Write("Clips/Test/swing.xml", R"(<clip length="1">
                <part name="Arm"><key t="0"/><key t="1" turn="90 0 0" shift="0 1 0"/></part>
                <event t="0.5" name="Shake" value="2"/></clip>)");
            Write("Clips/Test/wave.xml",
                R"(<clip length="1" loop="true"><part name="Hand"><key t="0" turn="0 90 0"/></part><event t="0" name="Step"/></clip>)");
            Write(
                "Clips/Test/nod.xml", R"(<clip length="1"><part name="Arm"><key t="0" turn="10 0 0"/></part></clip>)");
            // A rest away from zero tells a shift from a position: `swing` must lead the arm from
            // 2 to 3, not from 0 to 1.
            arm->SetLocalPosition({0, 2, 0});
        }
        Ref<SceneObject> figure = Make("Figure"), arm = Make("Arm", figure), hand = Make("Hand", arm);

        Ref<ClipPlayer> AddPlayer() {
            const Ref<ClipPlayer> player = figure->Add<ClipPlayer>();
            for (const char* clip : {"Test/swing", "Test/wave", "Test/nod"})
                player->clips.push_back({.clip = Clip::Find(clip)});
            return player;
        }
        Ref<Animator> AddAnimator(const std::string& layers) {
            // Each call writes its machine under a name of its own, so that none meets the text of
            // an earlier one.
            static int files = 0;
            const std::string name = "Test/machine" + std::to_string(++files);
            Write("StateMachines/" + name + ".xml",
                R"(<StateMachine clips="Test" flags="busy" numbers="lean" triggers="go"><choices name="tool" of="swing nod"/>)" +
                    layers + "</StateMachine>");
            const Ref<Animator> animator = figure->Add<Animator>();
            animator->SetMachine(name);
            return animator;
        }
    };
}

TEST_F(AnimationTests, AClipMovesPartsAgainstTheirPlaceAtRest) {
    const Ref<ClipPlayer> player = AddPlayer();
    const Ref<Listener> listener = figure->Add<Listener>();
    player->Play("swing");
    // 0.4 of the way: 2 + 0.4 * 1 = 2.4 high and 0.4 * 90 = 36 degrees, still before the event at
    // 0.5.
    Run(0.4);
    EXPECT_EQ(arm->LocalPosition(), Vector3(0, 2.4f, 0));
    EXPECT_NEAR(arm->LocalEulerAngles().x, 36, 0.01f);
    EXPECT_EQ(listener->heard, "");
    Run(1);
    EXPECT_EQ(listener->heard, "shake 2 ");
    EXPECT_FALSE(player->IsPlaying());
    EXPECT_NEAR(arm->LocalEulerAngles().x, 90, 0.01f) << "it stays as it is at the end";
}

TEST_F(AnimationTests, ClipsWaitInTurn) {
    const Ref<ClipPlayer> player = AddPlayer();
    player->Play("nod");
    player->Queue("wave");
    EXPECT_TRUE(player->Plays("nod"));
    Run(1.1);
    EXPECT_TRUE(player->Plays("wave"));
    EXPECT_NEAR(hand->LocalEulerAngles().y, 90, 0.01f);
    EXPECT_NEAR(arm->LocalEulerAngles().x, 0, 0.01f) << "what a clip does not name goes back to rest";
}

TEST_F(AnimationTests, ACopyOfAMovingFigureKnowsItsRest) {
    AddPlayer()->Play("swing");
    Run(0.5);
    // The copy is taken with the arm at 2.5. If it took that for its rest, the first frame of
    // `swing` would give 2.52 instead of 2 + 0.02.
    const Ref<SceneObject> copy = Copy(figure);
    copy->Get<ClipPlayer>()->Play("wave");
    copy->Get<ClipPlayer>()->Play("swing");
    RunFrames(1);
    EXPECT_NEAR(copy->Child("Arm")->LocalPosition().y, 2.02f, 0.001f);
}

TEST_F(AnimationTests, WhatComesBelowLaterMovesToo) {
    AddPlayer()->Play("wave");
    RunFrames(1);
    // Cut loose, the hand keeps the turn it had. The new Hand stands directly below the figure,
    // yet is found by its name.
    hand->SetParent(nullptr);
    EXPECT_NEAR(hand->LocalEulerAngles().y, 90, 0.01f);
    const Ref<SceneObject> other = Make("Hand", figure);
    RunFrames(2);
    EXPECT_NEAR(other->LocalEulerAngles().y, 90, 0.01f);
    arm->DestroyNow();
    RunFrames(1);
    EXPECT_TRUE(TakeErrors().empty());
}

TEST_F(AnimationTests, StatesChangeAsTheFileSays) {
    const Ref<Animator> animator = AddAnimator(R"(
        <layers name="All">
            <states name="Rest"><changes state="Busy" when="busy and lean > 2" fade="0.5"/></states>
            <states name="Busy" clip="nod"><changes state="Rest"/></states>
            <changes state="Busy" when="go" fade="0"/>
        </layers>)");
    animator->Set("busy", true);
    RunFrames(1);
    EXPECT_EQ(animator->State(0), "Rest");
    // 0.25 s are half of the fade of 0.5, so the arm has half of the 10 degrees of `nod`.
    animator->Set("lean", 3);
    Run(0.25);
    EXPECT_EQ(animator->NextState(0), "Busy");
    EXPECT_NEAR(arm->LocalEulerAngles().x, 5, 0.3f) << "half way there";
    // Otherwise Rest would go straight back to Busy. The change out of Busy has no `when` and
    // comes at the end of the clip.
    animator->Set("busy", false);
    Run(1);
    EXPECT_EQ(animator->State(0), "Rest") << "when its clip is over";

    // The change that stands in the layer itself waits for this. A trigger reads 1 until a change
    // has used it up, then 0.
    animator->Trigger("go");
    EXPECT_EQ(animator->Get("go"), 1);
    RunFrames(1);
    EXPECT_EQ(animator->State(0), "Busy");
    EXPECT_EQ(animator->Get("go"), 0);
}

TEST_F(AnimationTests, WhoComesIntoViewIsInHisPose) {
    const Ref<Animator> animator = AddAnimator(R"(
        <layers name="All">
            <states name="Rest"><changes state="Ready" when="busy" fade="0.5"/></states>
            <states name="Ready"><changes state="Busy" when="busy" fade="0.5"/></states>
            <states name="Busy" clip="nod"><changes state="Rest" when="!busy" fade="0.5"/></states>
        </layers>)");
    // On the first frame both changes are passed at once without their fades; with them the way to
    // Busy would take about a second.
    animator->Set("busy", true);
    RunFrames(1);
    EXPECT_EQ(animator->State(0), "Busy");
    EXPECT_EQ(animator->NextState(0), "");
    EXPECT_GT(arm->LocalEulerAngles().x, 9);
    animator->Set("busy", false);
    RunFrames(1);
    EXPECT_EQ(animator->NextState(0), "Rest") << "from then on changes take their time";
}

TEST_F(AnimationTests, LayersCoverOrAdd) {
    const Ref<Animator> animator = AddAnimator(R"(
        <layers name="Body"><states name="Idle" clip="swing"/></layers>
        <layers name="Tool">
            <states name="Empty"/>
            <states name="Use_{tool}" clip="{tool}"><changes state="Use_{tool}" when="tool != {tool}" fade="0"/></states>
        </layers>
        <layers name="Lean" over="Added"><states name="Lean" clip="swing" follows="lean" from="-1" to="1"/></layers>)");
    // Body gives 45, and `lean` at 0 lies midway between -1 and 1, so Lean adds 45 more.
    Run(0.5);
    EXPECT_NEAR(arm->LocalEulerAngles().x, 45 + 45, 0.5f);
    // Now Lean adds the start of `swing`, which is nothing, and the tool's clip covers Body, so 10
    // remain. The one `Use_{tool}` element stands for a state per choice, numbered from 1: Use_1
    // is `swing`, Use_2 is `nod`.
    animator->Set("lean", -1);
    animator->Choose("tool", "nod");
    animator->Play("Use_2");
    RunFrames(1);
    EXPECT_NEAR(arm->LocalEulerAngles().x, 10, 0.01f);
    EXPECT_EQ(animator->PlayingClip(1)->name, "nod");
    animator->Choose("tool", "swing");
    RunFrames(2);
    EXPECT_EQ(animator->State(1), "Use_1");
}

TEST_F(AnimationTests, FeetKeepPaceWithTheFigure) {
    const Ref<Animator> animator = figure->Add<Animator>();
    const Ref<Listener> listener = figure->Add<Listener>();
    animator->SetMachine("suit");
    // Moves the figure by hand and counts the steps heard, by the one blank that each Step writes.
    // The animator is told no speed and has only the change of place to go by.
    const auto walk = [&](Vector3 speed, double seconds) {
        listener->heard.clear();
        for (int i = 0; i < int(seconds * 50); i++) {
            figure->SetPosition(figure->Position() + speed / 50);
            RunFrames(1);
        }
        return std::ranges::count(listener->heard, ' ');
    };
    walk({0, 0, 2.5f}, 1);
    EXPECT_EQ(animator->State(0), "Move");
    EXPECT_EQ(animator->PlayingClip(0)->name, "walk-forward");
    // 8.4 s are ten rounds of 0.84 s with two steps each; at half the speed there are half as
    // many. One step more or less depends on where in a round the walk begins.
    EXPECT_NEAR(walk({0, 0, 2.5f}, 8.4), 20, 1) << "two steps in 0.84 s";
    EXPECT_NEAR(walk({0, 0, 1.25f}, 8.4), 10, 1);
    walk({2.5f, 0, 0}, 1);
    EXPECT_EQ(animator->PlayingClip(0)->name, "walk-right");
    walk({}, 1);
    EXPECT_EQ(animator->State(0), "Idle");
}

TEST_F(AnimationTests, AClipCanMoveTheFigureItself) {
    Write("Clips/Test/march.xml",
        R"(<clip length="1" loop="true"><part name="."><key t="0"/><key t="1" shift="0 0 2" scale="3"/></part></clip>)");
    const Ref<Animator> animator = AddAnimator(R"(<layers name="All"><states name="March" clip="march"/></layers>)");
    figure->SetPosition({5, 0, 0});
    animator->rootMotion = true;
    // 2.5 rounds of 2 each make 5, with no leap back where a round ends.
    Run(2.5);
    EXPECT_NEAR(figure->Position().z, 5, 0.01f) << "on from where it is";
    animator->rootMotion = false;
    // After 2.75 rounds the clip is at 0.75: that is 0.75 * 2 = 1.5 from rest, and a scale of 1 +
    // 0.75 * 2 = 2.5.
    Run(0.25);
    EXPECT_NEAR(figure->Position().z, 1.5f, 0.01f) << "from its place at rest";
    EXPECT_NEAR(figure->Scale().x, 2.5f, 0.01f);

    animator->Replace("march", Clip::Find("Test/nod"));
    animator->Play("");
    RunFrames(1);
    EXPECT_EQ(animator->PlayingClip(0)->name, "nod");
    EXPECT_NEAR(arm->LocalEulerAngles().x, 10, 0.01f);
}

TEST_F(AnimationTests, SuitsJumpFallAndLand) {
    const Ref<Animator> animator = figure->Add<Animator>();
    animator->SetMachine("suit");
    // A leap with this speed, down to so many meters below; what it looked like, state by state.
    const auto leap = [&](float speed, float depth) {
        // Goes through 150 frames, which are 3 s, with a pull of 20 m/s². Each leap starts at
        // height 0 anew, and a state is noted only when it differs from the one before.
        std::string seen;
        float height = 0;
        for (int i = 0; i < 150; i++) {
            height = std::max(height + speed / 50, -depth);
            speed = height > -depth ? speed - 20.f / 50 : 0;
            figure->SetPosition({0, height, 0});
            RunFrames(1);
            if (!seen.ends_with(animator->State(0) + " ")) seen += animator->State(0) + " ";
        }
        return seen;
    };
    RunFrames(5);
    animator->Trigger("Jump");
    EXPECT_EQ(leap(7.5f, 0), "Jump Fall Land Idle ");
    EXPECT_EQ(leap(0, 0.5f), "Idle ") << "a step down is no fall";
    EXPECT_EQ(leap(0, 15), "Idle Fall LandHard Idle ");
}

TEST_F(AnimationTests, ATimelineCallsWhatItNames) {
    Write("Test/opening.xml", R"(<object name="Opening" active="false">
        <Timeline clip="Test/swing"><moments at="0.6"><actions target="Arm" call="SetName" value="Done"/></moments></Timeline>
        <object name="Arm"/></object>)");
    const Ref<SceneObject> opening = Copy("Test/opening");
    // Time that passes while the object is inactive does not count: the moment at 0.6 comes 0.6 s
    // after SetActive.
    Run(1);
    opening->SetActive(true);
    Run(0.5);
    EXPECT_TRUE(opening->Child("Arm"));
    Run(0.2);
    EXPECT_TRUE(opening->Child("Done"));
}

TEST_F(AnimationTests, AMachineWithMistakesStillRuns) {
    const Ref<Animator> animator = AddAnimator(R"(
        <layers name="Body">
            <states name="Idle" clip="nod"><changes state="Nowhere" when="busy"/><changes state="Rest" when="bsy"/><changes state="Rest" when="busy"/></states>
            <states name="Broken" clip="no such"/>
            <states name="Rest"/>
        </layers>
        <layers name="Nothing"/>)");
    const std::vector<std::string> errors = TakeErrors();
    ASSERT_EQ(errors.size(), 4u);
    EXPECT_NE(errors[0].find("xml:4: there is no clip \"no such\" in Test"), std::string::npos) << errors[0];
    animator->Set("busy", 1);
    RunFrames(2);
    EXPECT_EQ(animator->State(0), "Rest");
    EXPECT_TRUE(TakeErrors().empty());
}

TEST_F(AnimationTests, WhatIsMissingIsLoggedOnce) {
    const Ref<Animator> animator = AddAnimator(R"(<layers name="Body"><states name="Idle" clip="nod"/></layers>)");
    int lines = 0;
    // The lambda refers to the local `lines`, so it must be taken off before the test returns.
    // Three tries with the same missing name make one line, the missing state makes the other.
    const int listener = Log::Listen([&](Log::Kind, const std::string&) { lines++; });
    for (int i = 0; i < 3; i++) animator->Set("nothing", 1);
    animator->Play("Nothing");
    Log::StopListening(listener);
    EXPECT_EQ(lines, 2);
}

TEST_F(AnimationTests, EventsOfTheLastMomentsAreCalledBeforeTheNextState) {
    Write("Clips/Test/late.xml",
        R"(<clip length="1"><part name="Arm"><key t="0"/></part><event t="0.95" name="Step"/></clip>)");
    const Ref<Listener> listener = figure->Add<Listener>();
    AddAnimator(
        R"(<layers name="Body"><states name="Late" clip="late"><changes state="Rest"/></states><states name="Rest" clip="nod"/></layers>)");
    // The event lies 0.05 s before the end, where the change to Rest is due; it must be heard
    // exactly once.
    Run(1.2);
    EXPECT_EQ(listener->heard, "step ");
}
