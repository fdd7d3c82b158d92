/*
 * Reads actions from XML, checks them against the operations of their target, and runs them along
 * with the handlers that code has added. The number of arguments and the written values are
 * settled while reading, whereas arguments that come from objects are fetched anew at each run.
 */
#include "ActionList.h"

#include <algorithm>

#include "Engine/Content/DataFile.h"
#include "Engine/Log/Log.h"

void ActionList::Add(const Handler<>& handler) {
    if (!std::ranges::count(_handlers, handler)) _handlers.push_back(handler);
}

bool ActionList::Calls(std::string_view operation) const {
    return std::ranges::any_of(_actions, [&](const Action& action) {
        // Without a dot, rfind gives npos, and npos + 1 is 0, so "Open" is compared whole; of
        // "Light.SetIntensity" only "SetIntensity" is left.
        return std::string_view(action.call).substr(action.call.rfind('.') + 1) == operation;
    });
}

void ActionList::operator()() const {
    // What a call adds or removes counts from the next run on, as this copy is walked to its end.
    const ActionList now = *this;
    for (const Action& action : now._actions) {
        if (!action.target) continue;
        Guard([&] { return "the action " + action.call; },
            [&] {
                std::vector<Value> arguments;
                // Read just before its own action, so an earlier action can change what a later
                // one passes.
                for (const Argument& argument : action.arguments) arguments.push_back(argument.Now());
                action.target->CallOne(action.call, arguments);
            });
    }
    for (const Handler<>& handler : now._handlers) Guard("a handler", handler);
}

static Ref<SceneObject> ReadObject(std::string_view path, const LinkPlace& place) {
    Ref<SceneObject> object;
    TypeOf<Ref<SceneObject>>().Read(&object, path, place);
    return object;
}

void ReadElementOf(ActionList& list, const pugi::xml_node& element, const LinkPlace& place) {
    // Of three onClick elements, the first drops the actions that the list already had, and the
    // other two are appended.
    if (IsFirstOfItsName(element)) list._actions.clear();

    const Ref<SceneObject> target = ReadObject(element.attribute("target").as_string("."), place);
    ActionList::Action action{target, element.attribute("call").value(), {}};
    const std::vector<const Type*>& parameters = action.target->OperationOf(action.call).parameters;
    const auto add = [&](const pugi::xml_node& from) {
        if (action.arguments.size() == parameters.size())
            throw BadValue(action.call + " takes no more than " + std::to_string(parameters.size()) + " arguments");
        ActionList::Argument argument;
        if (const pugi::xml_attribute object = from.attribute("object")) {
            argument.object = ReadObject(object.value(), place);
            argument.read = from.attribute("read").value();
            if (!argument.read.empty()) argument.object->CheckReadable(argument.read);
        } else {
            // The number of arguments so far is the index of the parameter whose type reads this
            // one; the check above keeps it in range.
            argument.value = parameters[action.arguments.size()]->Spelled(from.attribute("value").value(), place);
        }
        action.arguments.push_back(std::move(argument));
    };
    // An argument on the element itself comes before those of its children.
    if (element.attribute("value") || element.attribute("object")) add(element);
    for (const pugi::xml_node& argument : element.children("argument")) add(argument);
    if (action.arguments.size() < parameters.size())
        throw BadValue(action.call + " takes " + std::to_string(parameters.size()) + " arguments");
    list._actions.push_back(std::move(action));
}

// Handlers belong to those who added them, not to copies of the list.
void FollowLinks(ActionList& copied) {
    copied._handlers.clear();
    for (ActionList::Action& action : copied._actions) {
        action.target = Copying::Follow(action.target);
        for (ActionList::Argument& argument : action.arguments) argument.object = Copying::Follow(argument.object);
    }
}
