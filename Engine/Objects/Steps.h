#pragma once

class Component;

// Calls the steps that repeat, for the components that have them.
// Who enters during a walk takes part from the next one on.
class Steps {
public:
    static void AwaitFirstRun(Component& component);
    static void Enter(Component& component);
    static void Leave(Component& component);

    static void RunFirst();
    static void RunPhysics();
    static void RunFrame();
    static void RunAfterUpdates();

private:
    template <class Member>
    static void Walk(int which, Member step, const char* name, int Component::*place);
};
