/*
 * Keeps the life of a breakable thing and shows what happens to it. A hit goes through TakeDamage,
 * which lowers the life, tells the listeners of onHit, and then either starts the wobble or asks
 * the instantiater to remove the thing. The effect of breaking waits for OnDestroyed, so it also
 * appears when the removal didn't begin with a hit here.
 */
#include "BuildInGameDamage.h"

#include "BuildGrid.h"
#include "Engine/Data/GameData.h"
#include "Engine/Effects/Marks.h"
#include "Engine/Models/Surfaces.h"
#include "Engine/Objects/Destruction.h"
#include "Engine/Text/Text.h"
#include "Ground.h"
#include "RunningMatch.h"

void BuildInGameDamage::OnCreated() {
    const float known = GameData::Number(Object()->Name(), "HP");
    const Ref<SceneObjectInstantiater>& things = SceneObjectInstantiater::Instance;
    // A number of 0 or less in the tables counts as none: with the default of 270 and a strength
    // of 2, the thing starts with 540.
    _life = _maxLife = (known > 0 ? known : HP_IN_BATTLE_ROYALE) * (things ? things->StrengthOfBlocks() : 1);
}

void BuildInGameDamage::TakeDamage(float damage, const Killer&, const Hit& hit, const std::string&) {
    if (IsDead()) return;
    ShowHit(hit);
    // The life stops at 0, so with 30 left a hit of 50 reports 30 and 0 to the listeners, not -20.
    const float before = std::exchange(_life, std::max(0.f, _life - damage));
    onHit(before, _life, _maxLife);
    if (IsDead()) return Death();
    BuildInGameDamage::SeeHit();
}
void BuildInGameDamage::SeeHit() {
    _wobble.Stop();
    if (hitScaleTransform) _wobble = Start(ScaleHit());
}
void BuildInGameDamage::ShowHit(const Hit& hit) const {
    Effects::Play("impact-" + Ground::MaterialOf(hit), {hit.point, Quaternion::FromTo(Vector3::Up, hit.normal)});
}
void BuildInGameDamage::ShowBreak() const {
    Effects::Play("break-" + Material(), BuildGrid::Upright(Object()->Name(), Object()->WorldPose()));
}
void BuildInGameDamage::Death() { SceneObjectInstantiater::Instance->DestroyInScene(SceneObjectId); }

Routine BuildInGameDamage::ScaleHit() {
    // Size, seconds.
    constexpr std::pair<float, float> steps[] = {
        {1.06f, 0.1f}, {0.97f, 0.07f}, {1.03f, 0.06f}, {0.985f, 0.04f}, {1, 0.02f}};
    for (const auto& [size, seconds] : steps) {
        // A new hit cuts the old wobble off halfway; starting from the present size avoids a jump.
        const float from = hitScaleTransform->LocalScale().x;
        for (float passed = 0; passed < seconds;) {
            co_await NextFrame();
            passed += Time::Delta();
            hitScaleTransform->SetLocalScale(Vector3::One * Lerp(from, size, Clamp01(passed / seconds)));
        }
    }
}

// Blocks and boxes stand upright.
Bounds BuildInGameDamage::Space() const {
    const Ref<Model> model = Object()->GetBelow<Model>();
    if (!model || !model->Data()) return Bounds::Around(Object()->Position(), Vector3::One);
    const Bounds space = Surfaces::SpaceOf(*model->Data());
    const Vector3 size = space.Size(), middle = Object()->ToWorld(space.Middle());
    const Vector3 right = Object()->Right() * size.x, ahead = Object()->Forward() * size.z;
    // The box has to lie along the world's axes. A model 4 wide and 1 deep that is turned by 90
    // degrees has its right along z, which gives a width of 1 and a depth of 4.
    const float wide = std::abs(right.x) + std::abs(ahead.x), deep = std::abs(right.z) + std::abs(ahead.z);
    return Bounds::Around(middle, {wide, size.y, deep});
}

// The tables say of which set a block is.
std::string BuildInGameDamage::Material() const {
    const std::string& set = GameData::Text(Text::Replace(Object()->Name(), "InGame", ""), "Set");
    return set == "STONE" ? "stone" : set == "CITY" ? "metal" : "wood";
}
void BuildInGameDamage::OnDestroyed() {
    // Without these conditions, things that vanish for other causes than play, or while no match
    // runs, would burst as well.
    if (Destruction::Cause() != DestructionCause::Play || !RunningMatch::Now || !Object()->OwnActive()) return;
    Marks::Wipe(Space());
    ShowBreak();
}
