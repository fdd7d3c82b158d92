/*
 * Hangs particle streams on the wrists and feet of a figure, with effect and colors read from the
 * game's tables, or makes a plain model of a trail. The TrailPlayer put on the figure keeps the
 * streams and takes them away when it goes.
 */
#include "TrailPlayer.h"

#include "Engine/Data/GameData.h"
#include "Engine/Text/Text.h"
#include "ObjectTrees.h"

static bool IsTrail(const std::string& id) { return GameData::Text(id, "Slot") == "Lines"; }

static std::string EffectOf(const std::string& trailId, bool isOwn) {
    // For "pieces" the model names the effect; other kinds name it themselves, and only a ribbon
    // on somebody else gets the wide form.
    const std::string& kind = GameData::Text(trailId, "effect");
    if (kind == "pieces") return "trail-" + GameData::Text(trailId, "model");
    return kind == "ribbon" && !isOwn ? "trail-ribbon-wide" : "trail-" + kind;
}

// Each stream has the next color of the trail's paint.
Ref<TrailPlayer> TrailPlayer::SpawnTrails(const std::string& trailId, const Ref<SceneObject>& figure, bool isOwn) {
    if (!IsTrail(trailId)) return {};
    const std::string effect = EffectOf(trailId, isOwn);
    const std::string& paint = GameData::Text(trailId, "paint");
    // White stands in for a missing paint, so there is a color to take below.
    const std::vector<std::string> colors = Text::Split(paint.empty() ? "#ffffff" : paint, ' ');
    std::vector<const char*> points{"Wrist_Right", "Wrist_Left"};
    if (GameData::Whole(trailId, "OnlyArms") != 1) points.insert(points.end(), {"Foot_Right", "Foot_Left"});

    const Ref<TrailPlayer> trail = figure->Add<TrailPlayer>();
    for (const char* const name : points) {
        const Ref<SceneObject> point = ObjectTrees::FindTransform(figure, name);
        if (!point) continue;
        const Ref<SceneObject> stream = SceneObject::Make("Trail", point);
        const Ref<Particles> pieces = stream->Add<Particles>();
        // Counts the streams made, not the points tried, so a missing point uses up no color. Two
        // colors on four points alternate.
        pieces->tint = Value(colors[trail->_streams.size() % colors.size()]).As<Color>();
        pieces->SetEffect(effect);
        pieces->Play();
        trail->_streams.push_back(stream);
    }
    return trail;
}

Ref<SceneObject> TrailPlayer::InstantiateOffline(const std::string& trailId, const Ref<SceneObject>& parentTo) {
    if (!IsTrail(trailId)) return {};
    const Ref<SceneObject> object = SceneObject::Make(trailId, parentTo);
    object->Add<Model>()->SetPath(trailId);
    return object;
}

// The streams hang on the figure's points, not on this component, so they would outlive it there.
void TrailPlayer::OnDestroyed() {
    for (const Ref<SceneObject>& stream : _streams)
        if (stream) stream->Destroy();
}
