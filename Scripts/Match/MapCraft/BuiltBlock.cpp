#include "BuiltBlock.h"

#include "BuildGrid.h"
#include "BuildInGameDamage.h"
#include "Life.h"

void BuiltBlock::OnCreated() {
    Object()->SetTag(Object()->Get<BuildInGameDamage>()->Material());
    if (isNew) _growth = Start(Grow());
}

// It protects from the first moment on, so most of it is seen at once.
Routine BuiltBlock::Grow() {
    constexpr float length = 0.2f, first = 0.5f;  // seconds; its size then
    Effects::Play("block-placed", BuildGrid::Upright(Object()->Name(), Object()->WorldPose()));
    Sounds::PlayAt(Sound::Find("things/block/place-" + Object()->Tag()), Object()->Position());
    for (float passed = 0; passed < length; passed += Time::Delta()) {
        const float missing = 1 - passed / length;
        _look->Object()->SetLocalScale(Vector3::One * (1 - (1 - first) * missing * missing));
        co_await NextFrame();
    }
    _look->Object()->SetLocalScale(Vector3::One);
}
// What is far from the player is switched off, also while it grows.
void BuiltBlock::OnDeactivated() { _look->Object()->SetLocalScale(Vector3::One); }

void BuiltBlock::OnPhysicsStep() {
    const Ref<SceneObject>& me = Life::Mine().body;
    if (me && BuildGrid::Holds(_form, me->Position())) return;
    _form->SetTrigger(false);
    if (!_growth.IsRunning()) SetEnabled(false);
}
