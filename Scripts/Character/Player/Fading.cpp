#include "Fading.h"

// What it has taken into its hand meanwhile fades too.
void Fading::Show(float share) {
    if (share == 1 && _shown == 1) return;
    _shown = share;
    for (const Ref<Model>& model : Object()->GetAllBelow<Model>()) {
        auto part = std::ranges::find(_parts, model, &Part::model);
        if (part == _parts.end()) part = _parts.insert(part, {model, model->tint.a});
        model->tint.a = part->alpha * share;
    }
    if (share == 1) _parts.clear();
}
