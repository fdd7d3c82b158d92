#pragma once
#include "Animation.h"

struct MachineChange;
struct MachineState;
struct StateMachine;

// Lets a figure behave as its state machine says. Code tells it what happens by parameters, or plays a state at once.
// A state or parameter that the machine lacks is ignored, with one line in the log.
class Animator : public Animation {
public:
    static constexpr int AnyLayer = -1;  // the first one that has the state

    bool rootMotion = false;  // whether the figure itself goes where its clips move "."

    std::string Machine() const;                  // "suit"
    void SetMachine(const std::string& machine);  // begins anew

    // Numbers and flags as they are, triggers as whether they wait, choices by their number.
    float Get(const std::string& parameter) const;
    void Set(const std::string& parameter, float value);
    void Trigger(const std::string& trigger) { Set(trigger, 1); }
    void Choose(const std::string& parameter, const std::string& choice);

    // From its start; without a name the present state.
    void Play(const std::string& state, int layer = AnyLayer) { CrossFade(state, 0, layer); }
    void CrossFade(const std::string& state, float seconds, int layer = AnyLayer);
    void CrossFadeShare(const std::string& state, float share, int layer = AnyLayer);  // of the state's own length

    int LayerOf(const std::string& name) const;
    std::string State(int layer) const;      // that it is in or goes to
    std::string NextState(int layer) const;  // that it goes to; empty when it has arrived
    const Clip* PlayingClip(int layer) const;
    float LengthOf(const std::string& clip) const;  // 0 when the machine has none of that name
    void Replace(const std::string& clip, const Clip* by);

private:
    struct Replacement {
        const Clip *clip = nullptr, *by = nullptr;
    };
    struct Playing {
        int state = 0;
        float time = 0;   // seconds in this state
        float phase = 0;  // 0 to 1: how far its clips are
        float fade = 0;   // seconds in which it covers those before it
        float Share() const { return time < fade ? time / fade : 1; }
    };
    using Layer = std::vector<Playing>;  // the last one leads, the others fade

    const StateMachine* _machine = nullptr;
    std::vector<float> _values;  // of the parameters
    std::vector<Replacement> _replacements;
    std::vector<Layer> _layers;
    mutable std::vector<std::string> _unknown;  // names that were logged
    Vector3 _before;
    bool _measured = false;

    void OnActivated() override;
    void Advance(float seconds) override;
    void Measure(float seconds);
    void TakeChange(int layer);
    bool Holds(const MachineChange& change, const Playing& playing, const MachineState& state) const;
    void Begin(int layer, int state, float fade);
    void AdvancePhase(const MachineState& state, Playing& playing, float seconds, bool leads);
    void CarryAlong(const Clip& clip, float from, float to);
    std::vector<float> Shares(const MachineState& state) const;
    float Length(const MachineState& state) const;
    const Clip& Actual(const Clip& clip) const;
    int FindParameter(const std::string& name) const;
    void LogUnknown(const std::string& kind, const std::string& name) const;

    DESCRIBE(Animator, (Animation),
        (rootMotion, Machine, SetMachine, Get, Set, Trigger, Choose, Play, CrossFade, CrossFadeShare, LayerOf, State,
            NextState, PlayingClip, LengthOf, Replace),
        (_machine, _values, _replacements))
};
