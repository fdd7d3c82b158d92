#pragma once
#include <memory>

#include "EffectStage.h"

// Plays an effect of Assets/Effects at its object. It begins anew each time its
// object becomes active, unless it waits for Play. template="Effects/smoke" gives
// an object with it: what happens once waits, what goes on and on plays at once.
class Particles : public Component {
public:
    const std::string& Effect() const { return _effect; }
    void SetEffect(const std::string& name);  // "smoke"
    bool playAtOnce = true;                   // when the object becomes active
    Color tint = Color::White;
    Ref<SceneObject> target;  // where lines lead and pieces are pulled to

    void Play();  // does nothing while it plays
    void Restart();
    void Stop();   // sends out nothing more; what flies lives on
    void Clear();  // at once
    bool IsPlaying() const;
    int Count() const;  // pieces alive

private:
    std::string _effect;
    EffectStage::Held _running;

    void OnActivated() override;
    void OnDeactivated() override;
    void OnAfterUpdates() override;

    DESCRIBE(Particles, (Component),
        (playAtOnce, tint, target, Effect, SetEffect, Play, Restart, Stop, Clear, IsPlaying, Count), (_effect))
};
