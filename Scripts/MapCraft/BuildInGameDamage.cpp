/*
 * The life of what can be broken in a battle. A hit lowers it and tells onHit, then the object
 * either wobbles or dies. Death merely asks for the removal in all games; the sound and look of
 * breaking wait for OnDestroyed, so they come in each game when its own object goes.
 */
#include "BuildInGameDamage.h"

#include "BattleController.h"
#include "Engine/Data/GameData.h"
#include "Engine/Objects/Destruction.h"
#include "Engine/Text/Text.h"
#include "Ground.h"

void BuildInGameDamage::OnCreated() {
    const float known = GameData::Number(Object()->Name(), "HP");
    _life = _maxLife = known > 0 ? known : HP_IN_BATTLE_ROYALE;
}

void BuildInGameDamage::TakeDamage(float damage, const Killer&, const Hit& hit, const std::string&) {
    // Hits may still arrive between death and removal; they must not ask for it again.
    if (IsDead()) return;
    Effects::Play("impact-" + Ground::MaterialOf(hit), {hit.point, Quaternion::FromTo(Vector3::Up, hit.normal)});
    // Life stops at 0: a hit of 50 on a life of 30 reports 30 and 0.
    const float before = std::exchange(_life, std::max(0.f, _life - damage));
    onHit(before, _life, _maxLife);
    if (IsDead()) return Death();
    // Two wobbles at once would both set the scale.
    _wobble.Stop();
    _wobble = Start(ScaleHit());
}
void BuildInGameDamage::Death() { SceneObjectInstantiater::Instance->DestroyInScene(SceneObjectId); }

Routine BuildInGameDamage::ScaleHit() {
    constexpr std::pair<float, float> steps[] = {{1.06f, 0.1f}, {0.97f, 0.07f}, {1.03f, 0.06f}, {0.985f, 0.04f}, {1, 0.02f}};  // size, seconds
    const Ref<SceneObject> part = hitScaleTransform ? hitScaleTransform : Object();
    for (const auto& [size, seconds] : steps) {
        // Begins at the present size, so a wobble that was cut short goes on without a jump.
        const float from = part->LocalScale().x;
        for (float passed = 0; passed < seconds;) {
            co_await NextFrame();
            passed += Time::Delta();
            part->SetLocalScale(Vector3::One * Lerp(from, size, Clamp01(passed / seconds)));
        }
    }
}

// The tables say of which set a block is.
std::string BuildInGameDamage::Material() const {
    const std::string& set = GameData::Text(Text::Replace(Object()->Name(), "InGame", ""), "Set");
    return set == "STONE" ? "stone" : set == "CITY" ? "metal" : "wood";
}
void BuildInGameDamage::OnDestroyed() {
    // Leaving the battle destroys blocks too, but should not sound like breaking.
    if (Destruction::Cause() == DestructionCause::Play && BattleController::GetController()) Effects::Play("break-" + Material(), Object()->WorldPose());
}
