/*
 * Lets objects blink by switching the alpha of their widgets until a condition holds. Blink puts
 * the component on the first object, notes which objects were switched on, shows them all and sets
 * the goal last. OnActivated then gathers the widgets and starts Pulse, which ends in Stop.
 * PutBack restores everything, and OnDestroyed calls it too, for when the object goes away early.
 */
#include "BlinkWhileAction.h"

#include <algorithm>

#include "Engine/Interface/Panel.h"
#include "ObjectLoader.h"

void BlinkWhileAction::Blink(
    const Objects& objects, const BlinkWhile& blinkWhile, float duration, ArrowType arrow, Ref<SceneObject> arrowRect) {
    Objects there = objects;
    std::erase_if(there, [](const auto& object) { return !object; });
    // The component sits on the first object that exists, so that one alone tells whether a
    // highlight is running already; a second call is then dropped.
    if (there.empty() || there[0]->Get<BlinkWhileAction>()) return;

    const Ref<BlinkWhileAction> blink = there[0]->Add<BlinkWhileAction>();
    for (const Ref<SceneObject>& object : there) {
        // Has to be read before the object is switched on, as PutBack returns it to this state.
        // Both lists keep the same order.
        blink->_objectStatuses.push_back(object->OwnActive());
        object->SetActive(true);
        if (!arrowRect && object->Get<Widget>()) arrowRect = object;
    }
    blink->objects = there;
    blink->duration = duration;
    if (arrow != ArrowType::None) blink->AddArrow(arrow, arrowRect);
    // A set goal is the sign that all is ready. OnActivated does nothing without one, so it is
    // called by hand here; if the object isn't active yet, its next activation starts the
    // blinking.
    blink->goal = blinkWhile;
    if (blink->IsActive()) blink->OnActivated();
}

void BlinkWhileAction::AddArrow(ArrowType type, const Ref<SceneObject>& corners) {
    const Ref<Panel> panel = objects[0]->GetAbove<Panel>();
    _arrow = Copy(ObjectLoader::Load<Template>("TutorialArrow"), At(panel ? panel->Object() : objects[0]));
    if (!_arrow) return;
    // None is 0, so the corners are counted from one less: TopRight is 3, takes corner 2 and is
    // turned by -135 degrees.
    if (const Ref<Widget> widget = corners ? corners->Get<Widget>() : nullptr)
        _arrow->SetPosition(widget->WorldCorners()[size_t(type) - 1]);
    static constexpr float turns[] = {0, 45, -45, -135, 135};
    _arrow->SetLocalRotation(Quaternion::Euler(0, 0, turns[size_t(type)]));
}

// Whatever is in a widget fades with it, so the outermost ones are enough.
void BlinkWhileAction::AddWidgets(const SceneObject& object) {
    if (const Ref<Widget> widget = object.Get<Widget>()) return _widgets.push_back({widget, widget->Alpha()});
    for (const Ref<SceneObject>& child : object.Children()) AddWidgets(*child);
}

void BlinkWhileAction::OnActivated() {
    if (!goal) return;  // not set up yet
    _widgets.clear();
    if (_arrow) _arrow->SetActive(true);
    for (const Ref<SceneObject>& object : objects)
        if (object) AddWidgets(*object);
    if (_arrow) AddWidgets(*_arrow);
    Start(Pulse());
}
void BlinkWhileAction::OnDeactivated() {
    // The usual alphas must be back before the next OnActivated reads them, or 0.2 would be
    // remembered as the usual one.
    Fade(false);
    if (_arrow) _arrow->SetActive(false);
}

void BlinkWhileAction::Fade(bool faded) const {
    for (const Blinking& one : _widgets)
        if (one.widget) one.widget->SetAlpha(faded ? 0.2f : one.alpha);
}

// A condition that fails, as its menu is closed by now, will never hold.
bool BlinkWhileAction::IsOver() const {
    bool isOver = true;
    Guard("the end of a highlight", [&] { isOver = goal(); });
    return isOver;
}

Routine BlinkWhileAction::Pulse() {
    // Begins faded and changes once per `duration`: at 0.2 seconds a full blink takes 0.4.
    for (bool faded = true; !IsOver(); faded = !faded) {
        Fade(faded);
        co_await Seconds(duration);
    }
    Stop();
}

// Once: what it switches off may be itself, or end it.
void BlinkWhileAction::PutBack() {
    Fade(false);
    _widgets.clear();
    if (_arrow) _arrow->Destroy();
    // The list is emptied before anything is switched, so a second call, as from OnDestroyed after
    // Stop, has no states left to put back.
    const Objects those = std::exchange(objects, {});
    for (size_t i = 0; i < those.size(); i++)
        if (those[i]) those[i]->SetActive(_objectStatuses[i]);
}

void BlinkWhileAction::Stop() {
    PutBack();
    DestroyNow();
}
// Finds a highlight only through the object that carries it, the first one given to Blink; naming
// just another of its objects stops nothing.
void BlinkWhileAction::Stop(const Objects& objs) {
    for (const Ref<SceneObject>& object : objs)
        if (const Ref<BlinkWhileAction> blink = object ? object->Get<BlinkWhileAction>() : nullptr) blink->Stop();
}
