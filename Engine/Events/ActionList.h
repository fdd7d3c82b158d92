#pragma once
#include "Engine/Objects/SceneObject.h"
#include "HandlerList.h"

// What happens when a button is clicked, a zone is entered or a time is over: first the actions that the data sets,
// then the handlers that code has added. In data files it is a field with an element for each action:
//     <onClick target="../Door" call="Open"/>
//     <onClick target="../Lamp" call="Light.SetIntensity" value="2"/>
//     <onClick target="../Shop" call="Buy">
//         <argument object="."/>
//         <argument object="../Amount" read="Slider.value"/>
//     </onClick>
// `call` names an operation of the target, and its class where that is needed; `read` is read when the action runs.
class ActionList {
public:
    void Add(const Handler<>& handler);  // an equal one is kept once
    void Remove(const Handler<>& handler) { std::erase(_handlers, handler); }
    void Clear() { *this = {}; }
    bool HasDataActions() const { return !_actions.empty(); }
    bool Calls(std::string_view operation) const;  // whether an action from the data does

    // An action may change or destroy the list that it stands in.
    void operator()() const;

private:
    friend void ReadElementOf(ActionList& list, const pugi::xml_node& element, const LinkPlace& place);
    friend void FollowLinks(ActionList& copied);

    struct Argument {
        Value value;
        Ref<SceneObject> object;
        std::string read;  // of that object
        Value Now() const { return !object ? value : read.empty() ? Value(object) : object->Read(read); }
    };
    struct Action {
        Ref<SceneObject> target;
        std::string call;
        std::vector<Argument> arguments;
    };

    std::vector<Action> _actions;
    std::vector<Handler<>> _handlers;
};
void ReadElementOf(ActionList& list, const pugi::xml_node& element, const LinkPlace& place);
void FollowLinks(ActionList& copied);
