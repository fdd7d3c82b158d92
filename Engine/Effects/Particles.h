#pragma once
#include <memory>

#include "EffectStage.h"

// Plays an effect of Assets/Effects at its object. It begins anew each time its object becomes active, unless it waits for Play.
class Particles : public Component {
public:
    std::string effect;      // "smoke"
    bool playAtOnce = true;  // when the object becomes active
    Color tint = Color::White;
    Ref<SceneObject> target;  // where lines lead and pieces are pulled to

    void Play();  // does nothing while it plays
    void Restart();
    void Stop();   // sends out nothing more; what flies lives on
    void Clear();  // at once
    bool IsPlaying() const;
    int Count() const;  // pieces alive

private:
    EffectStage::Held _running;

    void OnActivated() override;
    void OnDeactivated() override;
    void OnAfterUpdates() override;

    DESCRIBE(Particles, (Component), (effect, playAtOnce, tint, target, Play, Restart, Stop, Clear, IsPlaying, Count))
};
