#pragma once
#include "Engine/Describe/Describe.h"
#include "Engine/Routines/Routine.h"

// The base of everything that gives scene objects a behavior. Its steps come in this order:
// created once, when its object first becomes active; activated and deactivated each time it comes and goes;
// first run once, before the first of the steps that repeat. An
// error that leaves a step is logged and ends only that step.
class Component : public Referable {
public:
    const Ref<SceneObject>& Object() const { return _object; }
    const Class& ItsClass() const { return *_class; }

    bool IsEnabled() const { return _enabled; }
    void SetEnabled(bool enabled);
    bool IsActive() const { return _activated; }  // enabled, on an object that is active in the scene

    // Before the frame is drawn; until then nothing changes.
    void Destroy();
    void DestroyAfter(float seconds);  // of game time
    void DestroyNow();

    // A routine ends with this component, or when its object is switched off. Disabling the component does not end it.
    Routine Start(Routine routine);
    Routine Start(const std::string& operation, const Value& argument = {});  // a name that can't be called is logged
    void StopAll();

    // Calls an operation by name after some game time, also while the object is switched off.
    void CallLater(const std::string& operation, float seconds);
    void CancelCalls(const std::string& operation);

protected:
    Component();
    ~Component() override;

    virtual void OnCreated() {}
    virtual void OnActivated() {}
    virtual void OnFirstRun() {}
    virtual void OnPhysicsStep() {}  // 50 times a second of game time
    virtual void OnFrame() {}
    virtual void OnAfterUpdates() {}  // every frame, after all animation
    virtual void OnDeactivated() {}
    virtual void OnDestroyed() {}

private:
    friend class Copier;
    friend class DelayedCalls;
    friend class SceneObject;
    friend class Steps;
    friend class Routines;

    std::string Place(const std::string& step) const;  // for the log

    Ref<SceneObject> _object;
    const Class* _class = nullptr;
    Routine::Run* _firstRoutine = nullptr;
    int _physicsPlace = -1, _framePlace = -1, _afterUpdatesPlace = -1;  // in the lists of those who take that step
    bool _enabled = true, _waking = false, _created = false, _activated = false, _ran = false, _ended = false;

    DESCRIBE(Component, (), (IsEnabled, SetEnabled, IsActive, Destroy, DestroyAfter, StopAll))
};
