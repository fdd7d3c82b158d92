/*
 * Runs all active animations once a frame in three rounds: find new parts, move them, then call
 * the events that came due. Activation order is the order in the list, so later ones lay their
 * poses over earlier ones.
 */
#include "Animation.h"

#include <algorithm>

#include "Engine/Log/Log.h"
#include "Engine/Time/Frame.h"
#include "Engine/Time/Time.h"

static std::vector<Animation*> active;
static std::vector<std::function<void()>> afterwards;

static const Frame::Work animate(Stage::Animation, &Animation::AdvanceAll);

void Animation::AdvanceAll() {
    // All look for new parts before any of them moves one, since they take them to be at rest.
    for (Animation* animation : active) animation->_joints.Find(*animation->Object());
    for (Animation* animation : active) Guard("an animation", [&] { animation->Advance(Time::Delta()); });
    // The queue is emptied before the calls, so a deed that queues another one leaves it for the
    // next frame.
    for (const auto& deed : std::exchange(afterwards, {})) Guard("an event of an animation", deed);
}

void Animation::OnCreated() { _joints.Find(*Object()); }
void Animation::OnActivated() { active.push_back(this); }
void Animation::OnDeactivated() { std::erase(active, this); }

void Animation::Rebind() {
    _joints.Release();
    _joints.Find(*Object());
}

void Animation::Afterwards(std::function<void()> deed) { afterwards.push_back(std::move(deed)); }

void Animation::CallEvents(const Clip& clip, float from, float to) {
    for (const Clip::Event& event : clip.events) {
        // The start counts and the end doesn't, so spans that follow each other call an event
        // once.
        if (event.t < from || event.t >= to) continue;
        Afterwards([object = Object(), &event] {
            if (!object) return;
            const std::vector<Value> arguments = event.value.IsNone() ? std::vector<Value>{} : std::vector{event.value};
            object->Call(event.name, arguments, Receiver::Optional);
        });
    }
}
