/*
 * Lets a new block grow into view and makes it solid once my player no longer stands in it, so
 * that he isn't caught inside. After that the component switches itself off.
 */
#include "BuiltBlock.h"

#include "BuildGrid.h"
#include "BuildInGameDamage.h"
#include "GlobalVariables.h"

void BuiltBlock::OnCreated() {
    _form->SetPath(_look->Path());
    Object()->SetTag(Object()->Get<BuildInGameDamage>()->Material());
    Start(Grow());
}

Routine BuiltBlock::Grow() {
    constexpr float length = 0.2f;  // seconds
    Effects::Play("block-placed", Object()->WorldPose());
    for (float passed = 0; passed < length; passed += Time::Delta()) {
        _look->Object()->SetLocalScale(Vector3::One * std::max(0.01f, passed / length));
        co_await NextFrame();
    }
    // The loop ends before it reaches the full size, so that is set here.
    _look->Object()->SetLocalScale(Vector3::One);
}

void BuiltBlock::OnPhysicsStep() {
    const Ref<SceneObject>& me = GlobalVariables::myPlayer;
    if (me && BuildGrid::Holds(_form, me->Position())) return;
    _form->SetTrigger(false);
    SetEnabled(false);
}
