/*
 * Remembers the looks of all models below, colors them for a tenth of a second and puts them back.
 */
#include "HitFlash.h"

void HitFlash::Begin() {
    // A second hit during the flash would otherwise remember the red as the look to go back to.
    _flash.Stop();
    End();
    _flash = Start(Flash());
}
// How far one sees through him is the matter of others.
void HitFlash::End() {
    for (const Look& look : _before)
        if (look.model) {
            look.model->tint = {look.tint.r, look.tint.g, look.tint.b, look.model->tint.a};
            look.model->glow = look.glow;
        }
    _before.clear();
}
Routine HitFlash::Flash() {
    for (const Ref<Model>& model : Object()->GetAllBelow<Model>()) {
        _before.push_back({model, model->tint, model->glow});
        model->tint = {1, 0.4f, 0.35f, model->tint.a};
        model->glow = 0.4f;
    }
    co_await Seconds(0.1f);
    End();
}
