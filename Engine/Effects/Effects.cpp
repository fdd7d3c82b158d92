/*
 * Starts an effect by name on the stage, then fills in tint, target or carrier through the shared
 * handle that comes back. No handle is kept here or given to the caller. An unknown name yields an
 * empty one, which has to be checked before anything is set.
 */
#include "Effects.h"

#include "EffectStage.h"
#include "Engine/Log/Log.h"

static EffectStage::Held Begin(std::string_view effect, const Pose& place, const Color& tint) {
    const EffectFile* file = EffectFile::Find(effect);
    if (!file) {
        Log::Warning("There is no effect \"" + std::string(effect) + "\".");
        return {};
    }
    const EffectStage::Held begun = EffectStage::Begin(*file, place);
    begun->tint = tint;
    return begun;
}

void Effects::Play(std::string_view effect, const Pose& place, const Color& tint) { Begin(effect, place, tint); }

void Effects::PlayToward(std::string_view effect, const Pose& place, const Vector3& target, const Color& tint) {
    const EffectStage::Held begun = Begin(effect, place, tint);
    if (!begun) return;
    begun->run.target = target;
    begun->run.hasTarget = true;
}

void Effects::PlayOn(std::string_view effect, const Ref<SceneObject>& carrier, const Color& tint) {
    // The carrier must exist: its pose is read before the name is even looked up.
    const EffectStage::Held begun = Begin(effect, carrier->WorldPose(), tint);
    if (!begun) return;
    begun->carrier = carrier;
    begun->carried = true;
}

void Effects::Clear() { EffectStage::Clear(); }
int Effects::Count() { return EffectStage::Count(); }
