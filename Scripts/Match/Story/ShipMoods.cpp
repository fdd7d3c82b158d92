/*
 * Switches a ship's parts, clip and hum to those of a named mood; an unknown name or the present
 * one changes nothing.
 */
#include "ShipMoods.h"

void ShipMoods::Show(const std::string& name) {
    constexpr float soft = 0.25f;
    const auto next = std::ranges::find(moods, name, &Mood::name);
    if (name == _now || next == moods.end()) return;
    _now = name;
    for (const Mood& mood : moods)
        for (const Ref<SceneObject>& part : mood.shows) part->SetActive(std::ranges::count(next->shows, part));
    if (_clips && !next->clip.empty()) _clips->CrossFade(next->clip, soft);
    // A hum that both moods share plays on without starting afresh.
    if (!_voice || _voice->Clip() == next->hum) return;
    _voice->SetClip(next->hum);
    if (next->hum) _voice->Play();
}
