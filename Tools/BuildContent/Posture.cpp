/*
 * Bends a figure into the pose that a named clip holds at one moment, by folding the clip's poses
 * into the rest poses of matching parts; it throws BadValue when there is no such clip.
 */
#include "Posture.h"

#include <algorithm>
#include <mutex>

#include "Art.h"
#include "Engine/Animation/Clip.h"

void PutInto(ModelData& figure, const std::string& clip, float time) {
    static std::mutex reading;  // the engine reads clips in one thread
    const std::lock_guard lock(reading);
    const Clip* const found = Clip::Find("character/" + clip);
    if (!found) throw BadValue("there is no clip \"" + clip + "\" for figures");
    Art::Note("Assets/Clips/character/" + clip + ".xml");
    for (const Clip::Part& part : found->parts) {
        const auto joint = std::ranges::find_if(figure.parts, [&](const ModelData::Part& one) { return Clip::FindNumber(one.name) == part.number; });
        // A clip may move parts that this figure lacks; those are passed over.
        if (joint == figure.parts.end()) continue;
        const Pose moved = part.At(time);
        joint->rest = {joint->rest.position + moved.position, joint->rest.rotation * moved.rotation, joint->rest.scale * moved.scale};
    }
}
