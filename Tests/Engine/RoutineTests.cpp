/*
 * Checks when routines go on after each kind of wait, and what ends them: their object, a stop, an
 * error or the end of the game. Worker counts its progress in done, so a number shows how far its
 * routines came. A routine made by calling a method does nothing until it is started, and then
 * runs at once up to its first wait. The frames here last 0.02 s, so a second takes 50.
 */
#include <gmock/gmock.h>

#include "Engine/Routines/LastingWork.h"
#include "Tests/World.h"

using testing::ElementsAre;

namespace {
    class Worker : public Component {
    public:
        int done = 0;
        std::function<void()> deed;

        Routine Work(int times) {
            for (int i = 0; i < times; i++) {
                co_await Seconds(1);
                done++;
            }
        }
        template <class Wait>
        Routine After(Wait wait) {
            co_await wait;
            done++;
            // Runs between two waits, which lets a test act from inside a running routine.
            if (deed) deed();
            co_await NextFrame();
            done++;
        }
        Routine Both() {
            co_await After(Seconds(1));
            done += 10;
        }
        Routine StopFirst() {
            StopAll();
            done++;
            co_await Both();
        }
        Routine Fail() {
            co_await NextFrame();
            throw std::runtime_error("the border holds");
        }

    private:
        // Being described lets Work be started by its name.
        DESCRIBE(Worker, (Component), (done, Work))
    };
}

struct RoutineTests : World {
    Ref<Worker> worker = Make()->Add<Worker>();
};

TEST_F(RoutineTests, EachWaitTakesItsTime) {
    const auto holds = [] { return true; };
    const struct {
        const char* wait;
        Routine routine;
        // Counted after the frame in which it was started; 0 means that it goes on within that
        // same frame.
        int frames;  // until it goes on
    } cases[] = {
        {"next frame", worker->After(NextFrame()), 1},
        {"end of frame", worker->After(EndOfFrame()), 0},
        {"physics step", worker->After(NextPhysicsStep()), 0},
        {"no time", worker->After(Seconds(0)), 1},
        {"a tenth of a second", worker->After(Seconds(0.1f)), 5},
        {"one second", worker->After(Seconds(1)), 50},
        {"real time", worker->After(RealSeconds(0.1f)), 5},
        {"a condition that holds", worker->After(Until(holds)), 1},
        {"a routine that is over", worker->After(Routine()), 1},
    };
    for (const auto& [wait, routine, frames] : cases) {
        worker->done = 0;
        // Begun in the frame step of a frame, as most are.
        Routine started;
        Frame::Later([&] { started = worker->Start(routine); });
        RunFrames(1);
        int passed = 0;
        // The bound of 100 ends the loop if a wait never does.
        for (; !worker->done && passed < 100; passed++) RunFrames(1);
        EXPECT_EQ(passed, frames) << wait;
        // Lets the second wait of After pass. The handle then still refers to a routine, but one
        // that is over.
        RunFrames(2);
        EXPECT_FALSE(started.IsRunning());
        EXPECT_TRUE(started);
    }
}

TEST_F(RoutineTests, GameTimeStandsStillWhileRealTimeGoesOn) {
    Time::SetScale(0);
    worker->Start(worker->After(Seconds(0.1f)));
    worker->Start(worker->After(NextPhysicsStep()));
    RunFrames(20);
    EXPECT_EQ(worker->done, 0);
    worker->Start(worker->After(RealSeconds(0.1f)));
    // Five frames make up the 0.1 s and one more brings the second count; the two that wait for
    // game time add nothing.
    RunFrames(7);
    EXPECT_EQ(worker->done, 2);
}

TEST_F(RoutineTests, TheyEndWithTheirObjectButNotWhenDisabled) {
    const Routine work = worker->Start("Work", 3), both = worker->Start(worker->Both());
    worker->SetEnabled(false);
    Run(1);
    // One from Work and one from After within Both, as disabling the component stops neither.
    EXPECT_EQ(worker->done, 2);
    worker->Object()->SetActive(false);
    EXPECT_FALSE(work.IsRunning() || both.IsRunning());
    // Started on an inactive object it doesn't run, nor does it catch up once the object is active
    // again.
    worker->Start("Work", 3);
    worker->Object()->SetActive(true);
    Run(3);
    EXPECT_EQ(worker->done, 2);
    EXPECT_EQ(Routines::Running(), 0);
}

TEST_F(RoutineTests, OneThatIsStoppedFromInsideEndsItsStretch) {
    worker->deed = [&] {
        worker->StopAll();
        worker->done++;
    };
    worker->Start(worker->Both());
    Run(2);
    // After counts 1 and the deed 2. The code runs on to its next wait and ends there, so the 10
    // of Both is never added.
    EXPECT_EQ(worker->done, 2);
    worker->Start(worker->StopFirst());
    EXPECT_EQ(worker->done, 3);
    EXPECT_EQ(Routines::Running(), 0);
}

static Routine CountFrames(int* count) {
    // Counts only after a wait is over. The number pointed to has to outlive the routine.
    for (;; ++*count) co_await NextFrame();
}

TEST_F(RoutineTests, WorkOfTheGameGoesOnOverScenesAndEndsWithTheGame) {
    int done = 0;
    const Routine lasting = LastingWork::Start(CountFrames(&done));
    Write("Scenes/Test/Next.xml", "<scene/>");
    Scenes::Load("Scenes/Test/Next");
    RunFrames(5);
    EXPECT_EQ(done, 5);
    Scenes::Clear(DestructionCause::Quitting);
    EXPECT_FALSE(lasting.IsRunning());
    LastingWork::Start(CountFrames(&done));
    // Resetting the frames must end lasting work too, even without the scenes being cleared.
    Frame::Reset();
    EXPECT_EQ(Routines::Running(), 0) << "nothing of it gets into the next run";
}

TEST_F(RoutineTests, AnErrorEndsOnlyTheRoutineThatItLeaves) {
    const Routine failing = worker->Start(worker->Fail()), working = worker->Start("Work", 1);
    // Here the error comes from the condition while the routine waits, not from its own body.
    const Routine asking =
        worker->Start(worker->After(Until([]() -> bool { throw std::runtime_error("the border holds"); })));
    const Routine unknown = worker->Start("Wrok", 1);
    RunFrames(2);
    EXPECT_FALSE(failing.IsRunning() || asking.IsRunning() || unknown.IsRunning());
    EXPECT_TRUE(working.IsRunning());
    EXPECT_EQ(TakeErrors().size(), 3);
}
