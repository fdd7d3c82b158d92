#pragma once
#include "Joints.h"

DESCRIBE_ENUM(Joints::Over, (Named, All, Added))

// What makes a state give way to another.
struct MachineChange {
    std::string state;
    // "Speed > 3 and !is_dead"; all must hold. Without when and after: when its clip is over.
    std::string when;
    float after = 0;     // seconds in this state
    float fade = 0.15f;  // seconds

    struct Test {
        int parameter = 0;
        char how = '!';  // = < > or ! for "is not 0"
        float value = 0;
        bool expected = true;
    };
    std::vector<Test> tests;
    std::vector<int> states;  // one, or one for each choice of the parameter; -1 where there is none
    int parameter = -1;

    DESCRIBE(MachineChange, (), (state, when, after, fade))
};

// Plays one clip, several that are blended, or none.
struct MachineState {
    struct Place {  // of a clip among several that are blended
        std::string clip;
        Vector2 at;

        const Clip* found = nullptr;

        DESCRIBE(Place, (), (clip, at))
    };

    std::string name, clip;
    std::vector<Place> clips;
    // The parameters that blend them; without these it is the figure's own movement, which they keep pace with.
    std::string x, y;
    float speed = 1;
    std::string lasts;    // a parameter that says how many seconds it takes, in place of its clip; 0: as long as that
    std::string follows;  // a parameter that leads through the clip, from its start to its end, in place of time
    float from = 0, to = 1;
    std::vector<MachineChange> changes;

    int xParameter = 0, yParameter = 0, leader = -1, duration = -1;
    bool keepsPace = false;

    DESCRIBE(MachineState, (), (name, clip, clips, x, y, speed, lasts, follows, from, to, changes))
};

// Is in one state at a time and lays its pose over those of the layers before it.
struct MachineLayer {
    std::string name;
    std::vector<std::string> parts;           // that it rules, with all that hangs on them; without these: all
    Joints::Over over = Joints::Over::Named;  // what lies below
    std::vector<MachineState> states;         // it begins with the first one
    std::vector<MachineChange> changes;       // from any state

    std::vector<int> partNumbers;

    int FindState(std::string_view name) const;  // -1 when there is none

    DESCRIBE(MachineLayer, (), (name, parts, over, states, changes))
};

// How a figure behaves: which clips it plays, on which layers, and what makes it change.
// A file below Assets/StateMachines; Docs/animation.md explains it. Here as above, the
// fields that are described stand in the file, the others are worked out from it.
struct StateMachine {
    struct Choice {
        std::string name;
        std::vector<std::string> of;

        DESCRIBE(Choice, (), (name, of))
    };

    std::vector<std::string> clips;  // the folders that clips are looked for in, one after another
    std::vector<std::string> flags, numbers, triggers;
    std::vector<Choice> choices;
    std::vector<MachineLayer> layers;

    enum class Kind { Number, Flag, Trigger, Choice };
    struct Parameter {
        std::string name;
        Kind kind = Kind::Number;
        std::vector<std::string> choices;  // their numbers begin with 1; 0 is none of them
    };
    // These the animator measures by itself, in meters a second, as seen from the figure.
    enum Measured { Speed, Forward, Sideways, Upward };

    std::string path;
    std::vector<Parameter> parameters;

    int FindParameter(std::string_view name) const;  // -1 when there is none
    const Clip* FindClip(std::string_view name) const;

    // By its path below Assets/StateMachines. Kept for as long as the program runs; none when there is none.
    static const StateMachine* Find(std::string_view path);

    DESCRIBE(StateMachine, (), (clips, flags, numbers, triggers, choices, layers))
};
