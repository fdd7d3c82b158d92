/*
 * Keeps the list of active motions and advances them all in the animation stage of a frame. Events
 * that clips reach on the way are only collected, and are called once every motion has moved.
 */
#include "Motion.h"

#include <algorithm>

#include "Engine/Log/Log.h"
#include "Engine/Time/Frame.h"
#include "Engine/Time/Time.h"

static std::vector<Motion*> active;
static std::vector<std::function<void()>> afterwards;

static const Frame::Work animate(Stage::Animation, &Motion::AdvanceAll);

void Motion::AdvanceAll() {
    // All look for new parts before any of them moves one, since they take them to be at rest.
    for (Motion* motion : active) motion->_joints.Find(*motion->Object());
    for (Motion* motion : active) Guard("an animation", [&] { motion->Advance(Time::Delta()); });
    // Called operations may activate or deactivate motions, which would upset the loop above. The
    // list is taken out first, so deeds added meanwhile wait for the next frame.
    for (const auto& deed : std::exchange(afterwards, {})) Guard("an event of an animation", deed);
}

void Motion::OnCreated() { _joints.Find(*Object()); }
void Motion::OnActivated() { active.push_back(this); }
void Motion::OnDeactivated() { std::erase(active, this); }

void Motion::Rebind() {
    // Find would otherwise keep the old rests of the joints it knows.
    _joints.Release();
    _joints.Find(*Object());
}

void Motion::Afterwards(std::function<void()> deed) { afterwards.push_back(std::move(deed)); }

void Motion::CallEvents(const Clip& clip, float from, float to) {
    for (const Clip::Event& event : clip.events) {
        // The end is left out, so an event at 0.1 between the steps 0 to 0.1 and 0.1 to 0.2 is
        // called once.
        if (event.t < from || event.t >= to) continue;
        Afterwards([object = Object(), &event] {
            if (!object) return;
            const std::vector<Value> arguments = event.value.IsNone() ? std::vector<Value>{} : std::vector{event.value};
            object->Call(event.name, arguments, Receiver::Optional);
        });
    }
}
