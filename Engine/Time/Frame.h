#pragma once
#include <functional>

// What a frame consists of, in this order. Parts of the engine
// put their work at a stage; components and routines have theirs.
enum class Stage {
    Input,
    Results,       // of other threads and services
    PhysicsStart,  // this and the next come once for each physics step
    Simulation,
    Interface,  // notices of widgets, before the frame steps of components
    Navigation,
    Animation,
    Layout,
    Drawing,
    SceneSwitch,  // after everything else
    Count
};

class Frame {
public:
    // Runs one whole frame, as if this much real time had passed since the last one.
    static void Run(double realSeconds);

    // Puts work at a stage for the whole run: `static const Frame::Work simulate(Stage::Simulation, &Simulate);`
    struct Work {
        Work(Stage stage, std::function<void()> deed);
    };
    // Any thread: runs the deed on the main loop, at stage Results of the next frame, in order of arrival.
    static void Later(std::function<void()> deed);

    // Begins a new run, for tests: whatever stands behind BEGINS_ANEW is as it was at the start of the program.
    static void Reset();
};
