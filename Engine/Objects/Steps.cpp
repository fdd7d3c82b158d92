/*
 * Calls the repeating steps of components from three lists kept in order of entry. A component
 * waits in a queue until RunFirst enters it in its lists and gives it its first run; from then on
 * Walk reaches it until it leaves. It holds its own index in each list, negative while outside, so
 * leaving needs no search.
 */
#include "Steps.h"

#include "Component.h"
#include "Engine/Log/Log.h"
#include "SceneObject.h"

namespace {
    std::vector<Ref<Component>> awaiting;

    // Components in the order in which they came; who leaves leaves a gap until the walk is over.
    struct List {
        std::vector<Component*> all;
        size_t gaps = 0;
    };
    List lists[3];
}

template <class Member>
void Steps::Walk(int which, Member step, const char* name, int Component::*place) {
    List& list = lists[which];
    const size_t end = list.all.size();
    Component* component = nullptr;
    for (size_t i = 0; i < end;) {
        // The border stands outside of the inner loop, so that it costs nothing while all goes well.
        try {
            // The index moves on before the call, so after an exception the walk resumes with the
            // next component.
            while (i < end)
                if ((component = list.all[i++])) (component->*step)();
        } catch (...) {
            LogCurrentError(component->Place(name));
        }
    }
    if (!list.gaps) return;

    std::erase(list.all, nullptr);
    // Places must follow the shift, or Leave would blank a neighbour: in A, gap, C the place of C
    // goes from 2 to 1.
    for (size_t i = 0; i < list.all.size(); i++) list.all[i]->*place = int(i);
    list.gaps = 0;
}

void Steps::AwaitFirstRun(Component& component) { awaiting.push_back(&component); }

void Steps::Enter(Component& component) {
    const Class::Steps& steps = component.ItsClass().steps;
    const auto enter = [&](bool has, List& list, int& place) {
        if (!has || place >= 0) return;
        place = int(list.all.size());
        list.all.push_back(&component);
    };
    enter(steps.physics, lists[0], component._physicsPlace);
    enter(steps.frame, lists[1], component._framePlace);
    enter(steps.afterUpdates, lists[2], component._afterUpdatesPlace);
}

void Steps::Leave(Component& component) {
    const auto leave = [](List& list, int& place) {
        if (place < 0) return;
        // Erasing here would shift the entries under a running Walk.
        list.all[place] = nullptr;
        list.gaps++;
        place = -1;
    };
    leave(lists[0], component._physicsPlace);
    leave(lists[1], component._framePlace);
    leave(lists[2], component._afterUpdatesPlace);
}

void Steps::RunFirst() {
    // A first run may activate others; they run in the same go.
    for (size_t i = 0; i < awaiting.size(); i++) {
        Component* const component = awaiting[i].Get();
        // Only an activated component gets the mark; a duplicate in the queue finds it set and is
        // skipped.
        if (!component || !component->_activated || std::exchange(component->_ran, true)) continue;
        // Entered first, so that a Leave from within the first run finds the places to clear.
        Enter(*component);
        Guard([&] { return component->Place("first run"); }, [&] { component->OnFirstRun(); });
    }
    awaiting.clear();
}

void Steps::RunPhysics() { Walk(0, &Component::OnPhysicsStep, "physics step", &Component::_physicsPlace); }
void Steps::RunFrame() { Walk(1, &Component::OnFrame, "frame step", &Component::_framePlace); }
void Steps::RunAfterUpdates() {
    Walk(2, &Component::OnAfterUpdates, "step after updates", &Component::_afterUpdatesPlace);
}
