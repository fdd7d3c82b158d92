/*
 * Loads state machines from XML files and keeps them by path. ReadFields fills in the plain
 * fields; Reader then turns their texts into numbers and pointers: parameters first, then the
 * states of each layer, then the changes between them, as each step looks up what the one before
 * has set. A mistake is thrown as BadValue inside ForEach, which ties it to the element it came
 * from. The content check reads all files in the same way but keeps nothing.
 */
#include "StateMachine.h"

#include <algorithm>
#include <map>
#include <memory>

#include "Engine/Content/ContentCheck.h"
#include "Engine/Content/DataFile.h"
#include "Engine/Content/Resources.h"
#include "Engine/Time/RunState.h"

namespace {
    using Machine = StateMachine;

    std::string Replaced(std::string text, const std::string& what, const std::string& by) {
        for (size_t at; (at = text.find(what)) != text.npos;) text.replace(at, what.size(), by);
        return text;
    }

    // Works out what the texts of a file mean.
    class Reader {
    public:
        Reader(Machine& machine, const DataFile& file) : _machine(machine), _file(file) {}

        void Read() {
            const pugi::xml_node top = _file.Top();
            if (std::string_view(top.name()) != "StateMachine")
                return _file.Report(top, "this should be a <StateMachine>");
            ReadFields(ClassOf<Machine>(), &_machine, top, {nullptr, nullptr, &_file});

            // These four come first because ReadClips falls back on fixed positions such as
            // Machine::Forward, so their order must agree with those constants. A parameter listed
            // under one of these names is never found, since FindParameter takes the first.
            for (const char* name : {"Speed", "Forward", "Sideways", "Upward"})
                _machine.parameters.push_back({name, Machine::Kind::Number, {}});
            for (const auto& name : _machine.numbers) _machine.parameters.push_back({name, Machine::Kind::Number, {}});
            for (const auto& name : _machine.flags) _machine.parameters.push_back({name, Machine::Kind::Flag, {}});
            for (const auto& name : _machine.triggers)
                _machine.parameters.push_back({name, Machine::Kind::Trigger, {}});
            for (const auto& choice : _machine.choices)
                _machine.parameters.push_back({choice.name, Machine::Kind::Choice, choice.of});

            // The layers come after all parameters, which their tests, blends and braces look up
            // by name.
            ForEach(top, "layers", _machine.layers,
                [&](MachineLayer& layer, const pugi::xml_node& element) { ReadLayer(layer, element); });
            if (_machine.layers.empty()) _file.Report(top, "a state machine has at least one layer");
        }

    private:
        // The entries of a list beside the elements that they were read from, for the place of a mistake.
        template <class Entry, class Deed>
        void ForEach(const pugi::xml_node& parent, const char* name, std::vector<Entry>& list, Deed deed) {
            size_t next = 0;
            // Entries and elements are matched by their order alone. The position moves on before
            // deed runs, so an entry that fails does not shift those after it.
            for (const pugi::xml_node& element : parent.children(name))
                if (next < list.size()) _file.Try(element, [&] { deed(list[next++], element); });
        }

        void ReadLayer(MachineLayer& layer, const pugi::xml_node& element) {
            // NumberOf rather than FindNumber, which gives -1 for a part that no clip names;
            // Joints uses such numbers as positions in a table.
            for (const std::string& part : layer.parts) layer.partNumbers.push_back(Clip::NumberOf(part));

            // First all states, since changes lead to them.
            std::vector<MachineState> all;
            std::vector<pugi::xml_node> elements;
            ForEach(element, "states", layer.states, [&](MachineState& state, const pugi::xml_node& from) {
                // One entry of the file can become several states or none. The element is stored
                // beside each state, so that the changes can later be read from the right one, and
                // both are added only after ReadClips has accepted the state.
                const size_t before = all.size();
                for (MachineState& one : Each(state)) {
                    ReadClips(one);
                    all.push_back(std::move(one));
                    elements.push_back(from);
                }
                if (all.size() == before) throw BadValue("there is none of the clips \"" + state.clip + "\"");
            });
            layer.states = std::move(all);
            if (layer.states.empty()) {
                // An empty state is put in before the mistake is raised, so that even then the
                // layer has a state.
                layer.states.emplace_back();
                throw BadValue("a layer has at least one state");
            }
            for (size_t i = 0; i < layer.states.size(); i++) ReadChanges(elements[i], layer.states[i].changes, layer);
            ReadChanges(element, layer.changes, layer);
        }

        // Those with a mistake never come.
        void ReadChanges(const pugi::xml_node& parent, std::vector<MachineChange>& changes, const MachineLayer& layer) {
            ForEach(parent, "changes", changes,
                [&](MachineChange& change, const pugi::xml_node&) { ReadChange(change, layer); });
            // ReadChange sets the states as its last step, so they are still empty if anything
            // before that has thrown.
            std::erase_if(changes, [](const MachineChange& change) { return change.states.empty(); });
        }

        // "Shoot_{weapon}" stands for as many states as there are weapons; -1 for ordinary names.
        int ChoiceIn(const std::string& name) const {
            // In "Shoot_{weapon}" the braces stand at 6 and 13, and the 6 characters from 7 on
            // give "weapon". An unknown name throws in ParameterOf, so the result can be used as a
            // position.
            const size_t from = name.find('{'), to = name.find('}', from);
            if (from == name.npos || to == name.npos) return -1;
            const int parameter = ParameterOf(name.substr(from + 1, to - from - 1));
            if (_machine.parameters[size_t(parameter)].kind != Machine::Kind::Choice)
                throw BadValue(name + ": only choices stand in braces");
            return parameter;
        }
        // A weapon for which there is no such clip has no such state.
        std::vector<MachineState> Each(const MachineState& state) const {
            const int choice = ChoiceIn(state.name);
            if (choice < 0) return {state};
            const Machine::Parameter& parameter = _machine.parameters[size_t(choice)];
            const std::string braces = "{" + parameter.name + "}";
            std::vector<MachineState> all;
            for (size_t i = 0; i < parameter.choices.size(); i++) {
                // States are told apart by number, clips by the choice's name. With the choices
                // pistol and rifle, "Shoot_{weapon}" playing "shoot_{weapon}" becomes Shoot_1 with
                // shoot_pistol and Shoot_2 with shoot_rifle. The numbers don't close up: without a
                // clip for the pistol, the rifle still has Shoot_2.
                const std::string number = std::to_string(i + 1);
                const std::string clip = Replaced(state.clip, braces, parameter.choices[i]);
                // Only the single clip decides whether the state exists. A missing one in the list
                // of a blend is a mistake, which ReadClips raises.
                if (!clip.empty() && !_machine.FindClip(clip)) continue;
                MachineState& one = all.emplace_back(state);
                one.name = Replaced(one.name, braces, number);
                one.clip = clip;
                for (MachineState::Place& place : one.clips)
                    place.clip = Replaced(place.clip, braces, parameter.choices[i]);
                // Only the condition is filled in. The state that the change leads to keeps its
                // braces, from which ReadChange makes one target for each choice.
                for (MachineChange& change : one.changes) change.when = Replaced(change.when, braces, number);
            }
            return all;
        }

        void ReadClips(MachineState& state) const {
            if (!state.clip.empty()) {
                if (!state.clips.empty()) throw BadValue("a state has one clip or several, not both");
                // From here on a single clip is a blend of one, so what follows deals with the
                // list alone.
                state.clips = {{state.clip, {}}};
            } else {
                // Only a blend of several clips that names no parameter for either axis keeps
                // pace; one that names x or y does not.
                state.keepsPace = state.x.empty() && state.y.empty() && state.clips.size() > 1;
            }
            for (MachineState::Place& place : state.clips) {
                place.found = _machine.FindClip(place.clip);
                if (place.found) continue;
                const std::string where = _machine.clips.empty() ? "" : " in " + PrintFolders();
                throw BadValue("there is no clip \"" + place.clip + "\"" + where);
            }
            // Compares each clip with those before it, so a single clip always passes.
            for (size_t i = 1; i < state.clips.size(); i++)
                for (size_t other = 0; other < i; other++)
                    if (state.clips[i].at == state.clips[other].at)
                        throw BadValue("each clip of a blend has a place of its own; say at=\"...\"");
            // Axes without a name are steered by the built-in sideways and forward parameters.
            state.xParameter = state.x.empty() ? Machine::Sideways : ParameterOf(state.x);
            state.yParameter = state.y.empty() ? Machine::Forward : ParameterOf(state.y);
            if (!state.follows.empty()) state.leader = ParameterOf(state.follows);
            if (!state.lasts.empty()) state.duration = ParameterOf(state.lasts);
            if (state.from == state.to) throw BadValue("from and to are two different values");
        }
        std::string PrintFolders() const { return TypeOf<std::vector<std::string>>().Print(&_machine.clips); }

        void ReadChange(MachineChange& change, const MachineLayer& layer) const {
            std::string_view rest = change.when;
            while (!rest.empty()) {
                // "Speed>2 and !armed" is cut at 7 into "Speed>2" and, after the 5 characters of "
                // and ", "!armed". Without a further " and " both limits fall on the end of the
                // text, which ends the loop. An empty text gives no tests.
                const size_t end = std::min(rest.find(" and "), rest.size());
                change.tests.push_back(ReadTest(rest.substr(0, end)));
                rest.remove_prefix(std::min(end + 5, rest.size()));
            }
            change.parameter = ChoiceIn(change.state);
            std::vector<int> states;
            if (change.parameter < 0) {
                states = {layer.FindState(change.state)};
            } else {
                const Machine::Parameter& parameter = _machine.parameters[size_t(change.parameter)];
                const std::string braces = "{" + parameter.name + "}";
                // The state for choice i stands at position i - 1, and a choice without a state
                // leaves -1 there, so that the positions still fit the choices.
                for (size_t i = 1; i <= parameter.choices.size(); i++)
                    states.push_back(layer.FindState(Replaced(change.state, braces, std::to_string(i))));
            }
            // Some choices may lack a state, but not all. The test for emptiness comes first,
            // since max needs at least one element.
            if (states.empty() || std::ranges::max(states) < 0)
                throw BadValue("this layer has no state \"" + change.state + "\"");
            change.states = std::move(states);
        }

        MachineChange::Test ReadTest(std::string_view text) const {
            MachineChange::Test test;
            // A leading "!" and the sign "!=" both turn the expected answer round, so together
            // they cancel out. "!armed" has no sign and ends after its name, expecting false.
            if (text.starts_with('!')) {
                test.expected = false;
                text.remove_prefix(1);
            }
            size_t sign = text.find_first_of("!=<>");
            std::string_view name = text.substr(0, sign);
            while (name.ends_with(' ')) name.remove_suffix(1);
            test.parameter = ParameterOf(name);
            if (sign == text.npos) return test;

            if (text.substr(sign).starts_with("!=")) {
                test.expected = !test.expected;
                sign++;
            }
            // In "weapon!=rifle" the sign has moved from 6 to 7, so what remains is an "=" test
            // with false expected.
            test.how = text[sign];
            std::string_view value = text.substr(sign + 1);
            while (value.starts_with(' ')) value.remove_prefix(1);
            const auto& choices = _machine.parameters[size_t(test.parameter)].choices;
            const auto choice = std::ranges::find(choices, value);
            // Choices count from 1, as in the state names that Each makes: with pistol and rifle,
            // "weapon=rifle" and "weapon=2" both give 2. Other kinds of parameter have no choices,
            // so their value is read as a number.
            if (choice != choices.end()) test.value = float(choice - choices.begin() + 1);
            else ReadText(value, test.value);
            return test;
        }

        int ParameterOf(std::string_view name) const {
            const int parameter = _machine.FindParameter(name);
            // Callers use the result as a position without looking at it, so an unknown name must
            // throw and never give -1.
            if (parameter >= 0) return parameter;
            const std::string unknown = "there is no parameter \"" + std::string(name) + "\"";
            throw BadValue(unknown + "; list it in flags, numbers, triggers or choices");
        }

        Machine& _machine;
        const DataFile& _file;
    };

    std::unique_ptr<Machine> ReadMachine(const std::filesystem::path& found, const std::string& path) {
        const DataFile file(found, path);
        auto machine = std::make_unique<Machine>();
        Reader(*machine, file).Read();
        return machine;
    }

    const ContentCheck::Part check([](const ContentCheck::Part::Report&) {
        // The machines read here are dropped at once and don't get into the map that Find uses;
        // the reading itself brings mistakes to light.
        for (const std::string& path : Resources::All("StateMachines", ".xml"))
            ReadMachine(Resources::Find(path, ".xml"), path);
    });
}

int MachineLayer::FindState(std::string_view name) const {
    const auto found = std::ranges::find(states, name, &MachineState::name);
    return found == states.end() ? -1 : int(found - states.begin());
}

int StateMachine::FindParameter(std::string_view name) const {
    const auto found = std::ranges::find(parameters, name, &Parameter::name);
    return found == parameters.end() ? -1 : int(found - parameters.begin());
}

const Clip* StateMachine::FindClip(std::string_view name) const {
    // The folders are tried in their order and the first hit wins. With the folder "character",
    // "run" is looked up as "character/run" and only then as a path of its own.
    for (const std::string& folder : clips)
        if (const Clip* found = Clip::Find(folder + "/" + std::string(name))) return found;
    return Clip::Find(name);
}

static std::map<std::string, std::shared_ptr<const StateMachine>, Resources::PathOrder> machines;
BEGINS_ANEW(machines)

const StateMachine* StateMachine::Find(std::string_view path) {
    const auto known = machines.find(path);
    if (known != machines.end()) return known->second.get();

    const std::string whole = "StateMachines/" + std::string(path);
    const std::filesystem::path file = Resources::Find(whole, ".xml");
    // A missing file isn't remembered, so the next call looks for it again.
    if (file.empty()) return nullptr;
    auto machine = ReadMachine(file, whole);
    // Set before the machine goes into the map, which holds it as const.
    machine->path = path;
    return machines.emplace(path, std::move(machine)).first->second.get();
}
