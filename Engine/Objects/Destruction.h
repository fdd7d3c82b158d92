#pragma once
#include "Ref.h"

enum class DestructionCause { Play, SceneUnload, Quitting };

// The things that are to be destroyed later in the frame, or after some time.
class Destruction {
public:
    static void Ask(Referable& target, float seconds = 0);
    // Whether it will be gone when the next frame is drawn.
    static bool IsAsked(const Referable& target);
    static void RunDue();

    // Why things are being destroyed right now.
    static DestructionCause Cause();
    // Holds another cause for as long as it lives.
    class Because {
    public:
        explicit Because(DestructionCause cause);
        ~Because();

    private:
        DestructionCause _before;
    };
};
