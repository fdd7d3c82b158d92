/*
 * Plays the states of a StateMachine on a figure, blending clips within a state and states within
 * a layer. Each frame Advance measures the figure's movement into parameters, lets every layer
 * take a change that holds, moves the playing states on and lays their clips into _joints by
 * weight. Code outside steers it through parameters or starts a state with CrossFade; both ways
 * end in Begin, which puts the new state last in its layer. States and parameters are kept as
 * indices into the present machine, so SetMachine has to reset all that depends on them.
 */
#include "Animator.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "Engine/Log/Log.h"
#include "StateMachine.h"

std::string Animator::Machine() const { return _machine ? _machine->path : std::string(); }
void Animator::SetMachine(const std::string& machine) {
    // Looked up first, so that an unknown name throws before anything of the present machine is
    // lost.
    const StateMachine* found = StateMachine::Find(machine);
    if (!found) throw BadValue("there is no state machine \"" + machine + "\" below Assets/StateMachines");
    _machine = found;
    _values.assign(_machine->parameters.size(), 0);
    // Replacements are found by the address of the machine's own clip, and layers hold its state
    // indices; neither means anything in another machine.
    _replacements.clear();
    _layers.clear();
}

// --- Parameters

int Animator::FindParameter(const std::string& name) const {
    const int parameter = _machine ? _machine->FindParameter(name) : -1;
    if (parameter < 0) LogUnknown("parameter", name);
    return parameter;
}

void Animator::LogUnknown(const std::string& kind, const std::string& name) const {
    // Each pair of kind and name is logged once, as callers may ask every frame. The list is
    // mutable because const methods log too.
    if (std::ranges::count(_unknown, kind + name)) return;
    _unknown.push_back(kind + name);
    const std::string whose = "the state machine \"" + Machine() + "\" of " + Object()->Name();
    Log::Warning(whose + " has no " + kind + " \"" + name + "\"");
}

float Animator::Get(const std::string& name) const {
    const int parameter = FindParameter(name);
    return parameter >= 0 ? _values[size_t(parameter)] : 0;
}

void Animator::Set(const std::string& name, float value) {
    const int parameter = FindParameter(name);
    if (parameter >= 0) _values[size_t(parameter)] = value;
}

void Animator::Choose(const std::string& name, const std::string& choice) {
    const int parameter = FindParameter(name);
    if (parameter < 0) return;
    const auto& choices = _machine->parameters[size_t(parameter)].choices;
    const auto found = std::ranges::find(choices, choice);
    if (found == choices.end()) return LogUnknown(name, choice);
    // Choices count from 1, and 0 means none: the second of three is stored as 2, and TakeChange
    // takes 1 off again to find the state.
    Set(name, float(found - choices.begin() + 1));
}

// --- What plays

void Animator::CrossFade(const std::string& name, float seconds, int layer) {
    if (!_machine) return LogUnknown("state", name);
    // Layers are empty after SetMachine until the first Advance, and this may be called before
    // that.
    _layers.resize(_machine->layers.size());
    // AnyLayer is -1, so the loop starts at 0 and goes through all layers until one has the state;
    // with layer 2 it looks at 2 alone.
    for (int i = std::max(layer, 0); i < int(_layers.size()) && (layer == AnyLayer || i == layer); i++) {
        const Layer& playing = _layers[size_t(i)];
        // Without a name the leading state starts again, or the machine's first state when nothing
        // plays yet.
        int state = playing.empty() ? 0 : playing.back().state;
        if (!name.empty()) state = _machine->layers[size_t(i)].FindState(name);
        if (state >= 0) return Begin(i, state, seconds);
    }
    LogUnknown("state", name);
}

void Animator::CrossFadeShare(const std::string& name, float share, int layer) {
    const int count = _machine ? int(_machine->layers.size()) : 0;
    for (int i = 0; i < count; i++) {
        if (layer != AnyLayer && i != layer) continue;
        const MachineLayer& searched = _machine->layers[size_t(i)];
        const int state = searched.FindState(name);
        // The layer found here is passed on, since the length belongs to its state: a share of
        // 0.25 of a state of 2 seconds fades for 0.5 seconds.
        if (state >= 0) return CrossFade(name, share * Length(searched.states[size_t(state)]), i);
    }
    LogUnknown("state", name);
}

void Animator::Begin(int layer, int state, float fade) {
    Layer& playing = _layers[size_t(layer)];
    // Without a fade nothing older would be seen, so it goes at once. Otherwise the oldest gives
    // way when four play already, which keeps a layer at four states at most.
    if (fade <= 0) playing.clear();
    else if (playing.size() > 3) playing.erase(playing.begin());
    playing.push_back({.state = state, .fade = fade});
}

int Animator::LayerOf(const std::string& name) const {
    if (_machine)
        for (size_t i = 0; i < _machine->layers.size(); i++)
            if (_machine->layers[i].name == name) return int(i);
    LogUnknown("layer", name);
    return AnyLayer;
}

std::string Animator::State(int layer) const {
    if (layer < 0 || size_t(layer) >= _layers.size() || _layers[size_t(layer)].empty()) return {};
    return _machine->layers[size_t(layer)].states[size_t(_layers[size_t(layer)].back().state)].name;
}
std::string Animator::NextState(int layer) const {
    // While a fade runs, the layer holds more than one state; Advance removes the covered ones.
    const bool fades = layer >= 0 && size_t(layer) < _layers.size() && _layers[size_t(layer)].size() > 1;
    return fades ? State(layer) : std::string();
}

const Clip* Animator::PlayingClip(int layer) const {
    if (State(layer).empty()) return nullptr;
    const MachineState& state = _machine->layers[size_t(layer)].states[size_t(_layers[size_t(layer)].back().state)];
    if (state.clips.empty()) return nullptr;
    const std::vector<float> shares = Shares(state);
    // The clip with the greatest share speaks for the whole blend; among equals it is the first.
    return &Actual(*state.clips[size_t(std::ranges::max_element(shares) - shares.begin())].found);
}

float Animator::LengthOf(const std::string& clip) const {
    const Clip* found = _machine ? _machine->FindClip(clip) : nullptr;
    return found ? Actual(*found).length : 0;
}

void Animator::Replace(const std::string& clip, const Clip* by) {
    const Clip* found = _machine ? _machine->FindClip(clip) : nullptr;
    if (!found) return LogUnknown("clip", clip);
    // The earlier replacement goes first, so a clip has one at most, and a null brings back the
    // machine's own clip.
    std::erase_if(_replacements, [&](const Replacement& replacement) { return replacement.clip == found; });
    if (by) _replacements.push_back({found, by});
}

const Clip& Animator::Actual(const Clip& clip) const {
    const auto found = std::ranges::find(_replacements, &clip, &Replacement::clip);
    return found == _replacements.end() ? clip : *found->by;
}

// --- Each frame

void Animator::OnActivated() {
    Animation::OnActivated();
    // The next Measure then only notes the place. Otherwise the way covered while inactive would
    // count as the speed of one frame.
    _measured = false;
}

void Animator::Advance(float seconds) {
    if (!_machine) return;
    _layers.resize(_machine->layers.size());
    // Comes before the changes and shares, so that both see this frame's speed.
    Measure(seconds);

    _joints.Begin();
    for (size_t i = 0; i < _layers.size(); i++) {
        const MachineLayer& layer = _machine->layers[i];
        Layer& playing = _layers[i];
        const bool begins = playing.empty();
        if (begins) Begin(int(i), 0, 0);
        TakeChange(int(i));
        // Whoever comes into view has been in his pose for long: the changes that hold by then take no time.
        constexpr int most = 8;  // some lead in a ring
        // Each round drops the state before the change and its fade, then looks for a further
        // change from the new state. It ends when the layer holds one state alone.
        for (int k = 0; begins && k < most && playing.size() > 1; k++) {
            playing = {{.state = playing.back().state}};
            TakeChange(int(i));
        }

        // The weight that is still to be given out, from the newest state to the oldest. With a
        // leader 0.1 seconds into a fade of 0.4 it gets 0.25, and a fully faded-in state below it
        // gets the other 0.75.
        float left = 1;
        for (size_t k = playing.size(); k-- > 0;) {
            const MachineState& state = layer.states[size_t(playing[k].state)];
            // Only the newest state leads, so fading ones call no events and don't carry the
            // figure. The time moves on before Share is read.
            AdvancePhase(state, playing[k], seconds, k + 1 == playing.size());
            const float share = left * playing[k].Share();
            const std::vector<float> shares = Shares(state);
            for (size_t n = 0; n < state.clips.size(); n++) {
                const Clip& clip = Actual(*state.clips[n].found);
                _joints.Lay(clip, playing[k].phase * clip.length, share * shares[n]);
            }
            left -= share;
            // A state that has faded in takes all that is left, which makes this exactly 0.
            // Whatever is older can't be seen any more and is removed.
            if (left > 0) continue;
            playing.erase(playing.begin(), playing.begin() + long(k));
            break;
        }
        _joints.EndLayer(layer.over, layer.partNumbers);
    }
    _joints.Apply(!rootMotion);
}

// How the figure moves in the world, evened out since frames and physics steps don't fall together.
void Animator::Measure(float seconds) {
    // A frame without time has no speed, and the division would fail.
    if (seconds <= 0) return;
    const Vector3 place = Object()->Position(), way = (place - _before) / seconds;
    _before = place;
    constexpr float Fastest = 60, Inertia = 0.06f;  // whatever is faster was put there
    // The place is noted above in any case, so after a jump the next frame measures from the new
    // place.
    if (!std::exchange(_measured, true) || way.Length() > Fastest) return;

    const Vector3 forward = Object()->Forward();
    // Without its height, so that a figure that looks up or down still has its full speed ahead.
    const Vector3 ahead = Vector3{forward.x, 0, forward.z}.Normalized();
    const Vector3 right{ahead.z, 0, -ahead.x};
    // Evens out alike at any frame rate: 0.02 seconds close about 28 % of the gap, just as two
    // frames of 0.01 do together.
    const float share = 1 - std::exp(-seconds / Inertia);
    const auto approach = [&](float& value, float measured) { value = Lerp(value, measured, share); };
    approach(_values[StateMachine::Forward], Vector3::Dot(way, ahead));
    approach(_values[StateMachine::Sideways], Vector3::Dot(way, right));
    approach(_values[StateMachine::Upward], way.y);
    // Taken from the evened-out values and without Upward, so falling doesn't count as speed.
    _values[StateMachine::Speed] = std::hypot(_values[StateMachine::Sideways], _values[StateMachine::Forward]);
}

// Takes the first change that holds, those of the whole layer before those of the state, and at
// most one per call.
void Animator::TakeChange(int index) {
    const MachineLayer& layer = _machine->layers[size_t(index)];
    const Playing& leader = _layers[size_t(index)].back();
    const MachineState& state = layer.states[size_t(leader.state)];
    for (const auto* changes : {&layer.changes, &state.changes})
        for (const MachineChange& change : *changes) {
            if (!Holds(change, leader, state)) continue;
            size_t which = 0;
            if (change.parameter >= 0) {
                const float chosen = _values[size_t(change.parameter)];
                // The parameter picks the target: 2 means the second state in the list. With 0 or
                // a number beyond the list the change is passed over.
                if (chosen < 1 || chosen > float(change.states.size())) continue;
                which = size_t(chosen) - 1;
            }
            if (change.states[which] < 0) continue;
            bool triggered = false;
            for (const MachineChange::Test& test : change.tests)
                if (_machine->parameters[size_t(test.parameter)].kind == StateMachine::Kind::Trigger) {
                    // A trigger is used up by the change that it causes; otherwise it would cause
                    // it again in the next frame.
                    _values[size_t(test.parameter)] = 0;
                    triggered = true;
                }
            // A change of the whole layer goes on holding in the state that it led to and would
            // restart it each frame. Only a trigger may do that.
            if (changes == &layer.changes && change.states[which] == leader.state && !triggered) continue;
            // A state that fades calls no more events: those of its last moments come now.
            const Clip* const clip = PlayingClip(index);
            // This concerns changes that start by themselves before the end of a clip that doesn't
            // loop. Infinity as the end includes an event at the very last moment.
            if (change.when.empty() && change.after == 0 && clip && !clip->loop && state.leader < 0 && leader.phase < 1)
                CallEvents(*clip, leader.phase * clip->length, std::numeric_limits<float>::infinity());
            return Begin(index, change.states[which], change.fade);
        }
}

static bool Passes(const MachineChange::Test& test, float value) {
    if (test.how == '=') return value == test.value;
    if (test.how == '<') return value < test.value;
    if (test.how == '>') return value > test.value;
    return value != 0;
}
bool Animator::Holds(const MachineChange& change, const Playing& playing, const MachineState& state) const {
    for (const MachineChange::Test& test : change.tests)
        if (Passes(test, _values[size_t(test.parameter)]) != test.expected) return false;
    // A change with neither condition nor time comes at the end, early enough for its fade: at 1.5
    // seconds in a state of 2 with a fade of 0.5.
    if (change.when.empty() && change.after == 0) return playing.time >= Length(state) - change.fade;
    return playing.time >= change.after;
}

// Seconds that its clips take, blended as they are now.
float Animator::Length(const MachineState& state) const {
    // A duration parameter above 0 overrides the clips and the speed.
    if (state.duration >= 0 && _values[size_t(state.duration)] > 0) return _values[size_t(state.duration)];
    float length = 0;
    const std::vector<float> shares = Shares(state);
    for (size_t i = 0; i < state.clips.size(); i++) length += shares[i] * Actual(*state.clips[i].found).length;
    // Clips of 1 and 2 seconds in equal shares give 1.5 seconds, and at speed 1.5 just 1. Without
    // speed the state never ends, and AdvancePhase gets 0 rounds a second from it.
    return state.speed > 0 ? length / state.speed : std::numeric_limits<float>::infinity();
}

void Animator::AdvancePhase(const MachineState& state, Playing& playing, float seconds, bool leads) {
    // Counted for states without clips as well, since Share and Holds go by it.
    playing.time += seconds;
    if (state.clips.empty()) return;
    if (state.leader >= 0) {
        // The parameter sets the phase itself: 2.5 between 0 and 10 gives 0.25. Such a state calls
        // no events and carries nothing.
        playing.phase = Clamp01((_values[size_t(state.leader)] - state.from) / (state.to - state.from));
        return;
    }
    const std::vector<float> shares = Shares(state);
    float rounds = 1 / Length(state);  // a second
    if (state.keepsPace) {
        // One round of each clip takes the figure some way; together they have to take it as far as it really goes.
        Vector2 way;
        for (size_t i = 0; i < shares.size(); i++)
            way += state.clips[i].at * (shares[i] * Actual(*state.clips[i].found).length);
        // A blend that covers 3 units in a round plays 2 rounds a second at speed 6, but never
        // more than three times its usual rate. One that stays in place keeps that rate.
        if (const float far = way.Length(); far > 1e-3f)
            rounds = std::min(3 * rounds, _values[StateMachine::Speed] / far);
    }

    const size_t strongest = size_t(std::ranges::max_element(shares) - shares.begin());
    const Clip& clip = Actual(*state.clips[strongest].found);
    const float before = playing.phase, now = before + rounds * seconds;
    // A phase of 1.3 becomes 0.3 in a loop; other clips stop at 1, and the check below then keeps
    // their events from coming again.
    playing.phase = now < 1 ? now : clip.loop ? now - std::floor(now) : 1;
    if (!leads || seconds <= 0 || before >= 1) return;

    constexpr float End = std::numeric_limits<float>::infinity();
    // When the clip comes round, the span is cut in two: the rest up to the end, then the
    // beginning up to the new phase.
    CallEvents(clip, before * clip.length, now < 1 ? now * clip.length : End);
    if (now >= 1 && clip.loop) CallEvents(clip, 0, playing.phase * clip.length);
    if (!rootMotion) return;
    CarryAlong(clip, before * clip.length, std::min(now, 1.f) * clip.length);
    if (now >= 1 && clip.loop) CarryAlong(clip, 0, playing.phase * clip.length);
}

// Moves the figure as the clip moves "." between two moments.
void Animator::CarryAlong(const Clip& clip, float from, float to) {
    for (const Clip::Part& part : clip.parts) {
        // Number 0 is ".", the figure itself.
        if (part.number != 0) continue;
        const Pose start = part.At(from), end = part.At(to);
        const Quaternion back = start.rotation.Inverse();
        // The step is expressed in the directions of the starting pose, so it goes ahead wherever
        // the figure faces now.
        const Pose step{back * (end.position - start.position), back * end.rotation};
        Object()->SetLocalPose(Object()->LocalPose() * step);
    }
}

// The way from one place of a blend to another. Among movements it is how much
// faster and how far turned, so that a slow step ahead is still one ahead.
static Vector2 WayBetween(Vector2 from, Vector2 to, float measure, bool movements) {
    if (!movements) return to - from;
    const float across = from.x * to.y - from.y * to.x, along = from.x * to.x + from.y * to.y;
    // From (0, 1) to (0, 3) with a measure of 2 gives (1, 0): faster by the mean speed, and not
    // turned.
    return {(to.Length() - from.Length()) / measure, 2 * std::atan2(across, along)};
}

// How much each clip of a state counts: most the one whose place is nearest to where the parameters are; in all 1.
std::vector<float> Animator::Shares(const MachineState& state) const {
    const auto& clips = state.clips;
    std::vector<float> shares(clips.size(), 1);
    // A single clip counts fully, and the parameters are not even read.
    if (clips.size() < 2) return shares;
    const Vector2 here{_values[size_t(state.xParameter)], _values[size_t(state.yParameter)]};
    float sum = 0;
    for (size_t i = 0; i < clips.size(); i++) {
        for (size_t other = 0; other < clips.size(); other++) {
            if (other == i) continue;
            const float measure = (clips[i].at.Length() + clips[other].at.Length()) / 2;
            const Vector2 way = WayBetween(clips[i].at, here, measure, state.keepsPace);
            const Vector2 side = WayBetween(clips[i].at, clips[other].at, measure, state.keepsPace);
            // Against each other clip the share falls from 1 at its own place to 0 at the other's,
            // and the smallest counts. With clips at (0, 0) and (0, 1), a position of (0, 0.25)
            // gives 0.75 and 0.25.
            shares[i] = std::min(shares[i], Clamp01(1 - (way.x * side.x + way.y * side.y) / side.SquaredLength()));
        }
        sum += shares[i];
    }
    // With three or more clips the shares needn't add up to 1 by themselves.
    for (float& share : shares) share /= sum;
    return shares;
}
