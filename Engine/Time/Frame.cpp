/*
 * Drives one pass of the main loop. Frame::Run moves the clocks on, then runs the work of the
 * stages in a fixed order, with as many physics steps after Results as the unsimulated game time
 * holds. Work put at a stage stays for the whole program, while a deed given to Frame::Later runs
 * once. The Time getters read the same clocks that the loop changes; the results have a lock
 * because other threads add to them.
 */
#include "Frame.h"

#include <algorithm>
#include <array>
#include <mutex>
#include <vector>

#include "Engine/Log/Log.h"
#include "Engine/Objects/DelayedCalls.h"
#include "Engine/Objects/Destruction.h"
#include "Engine/Objects/Steps.h"
#include "Engine/Routines/Routine.h"
#include "RunState.h"
#include "Time.h"

namespace {
    struct {
        float delta = 0, realDelta = 0, scale = 1;
        double now = 0, real = 0, unsimulated = 0;
        long frame = 0;
        bool inPhysics = false;
    } clocks;
    BEGINS_ANEW(clocks)

    using Deeds = std::vector<std::function<void()>>;
    // Made at first use, so that a static Frame::Work in another file finds it in whatever order
    // files are initialised.
    std::array<Deeds, size_t(Stage::Count)>& AllWork() {
        static std::array<Deeds, size_t(Stage::Count)> work;
        return work;
    }
    void Do(Stage stage) {
        for (const auto& deed : AllWork()[size_t(stage)]) Guard("a part of the engine", deed);
    }

    std::mutex resultsLock;
    Deeds results;
    Deeds TakeAll() {
        std::lock_guard guard(resultsLock);
        // The deeds leave the list under the lock but run without it, so a deed may call
        // Frame::Later without a deadlock; what it adds waits for the next frame.
        return std::exchange(results, {});
    }
    void TakeResults() {
        for (const auto& deed : TakeAll()) Guard("a result from outside", deed);
    }
}

float Time::Delta() { return clocks.inPhysics ? PhysicsStep : clocks.delta; }
float Time::RealDelta() { return clocks.realDelta; }
double Time::Now() { return clocks.now; }
double Time::Real() { return clocks.real; }
long Time::FrameNumber() { return clocks.frame; }
float Time::Scale() { return clocks.scale; }
void Time::SetScale(float scale) { clocks.scale = scale > 0 ? scale : 0; }

void Time::Advance(double realSeconds) {
    clocks.realDelta = float(realSeconds);
    clocks.real += realSeconds;
    // The cap comes before the scale: 2 real seconds count as 1/3 s at scale 1, and as 1/6 s at
    // scale 0.5.
    const double passed = std::min<double>(realSeconds, LongestFrame) * clocks.scale;
    clocks.delta = float(passed);
    clocks.now += passed;
    clocks.unsimulated += passed;
    clocks.frame++;
}

Frame::Work::Work(Stage stage, std::function<void()> deed) { AllWork()[size_t(stage)].push_back(std::move(deed)); }

void Frame::Later(std::function<void()> deed) {
    std::lock_guard guard(resultsLock);
    results.push_back(std::move(deed));
}

void Frame::Reset() {
    // Deeds still waiting are dropped without being run, so none reaches the new run.
    TakeAll();
    RunState::BeginAnew();
    Burial::Clear();
}

void Frame::Run(double realSeconds) {
    Time::Advance(realSeconds);
    Routines::BeginFrame();
    Do(Stage::Input);
    TakeResults();
    Do(Stage::Results);

    // A hair of tolerance, so that frames of exactly one step's length hold exactly one step.
    while (clocks.unsimulated >= Time::PhysicsStep - 1e-6) {
        // The rest stays for later frames: 0.05 s gives two steps and leaves 0.01 s.
        clocks.unsimulated -= Time::PhysicsStep;
        clocks.inPhysics = true;
        Steps::RunFirst();
        Do(Stage::PhysicsStart);
        Steps::RunPhysics();
        Routines::ResumeAfterPhysicsStep();
        Do(Stage::Simulation);
        clocks.inPhysics = false;
    }

    Steps::RunFirst();
    Do(Stage::Interface);
    Steps::RunFrame();
    DelayedCalls::RunDue();
    Routines::ResumeDue();
    Steps::RunFirst();
    Do(Stage::Navigation);
    Do(Stage::Animation);
    Steps::RunAfterUpdates();
    Steps::RunFirst();
    Destruction::RunDue();
    Do(Stage::Layout);
    Do(Stage::Drawing);
    Routines::ResumeAtEndOfFrame();
    Destruction::RunDue();
    Do(Stage::SceneSwitch);
    Burial::Clear();
}
