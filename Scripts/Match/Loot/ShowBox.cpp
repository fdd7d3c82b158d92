/*
 * Lights enemy boxes within 16 m of the player with one material, whose brightness swells and
 * fades in waves of two seconds. The boxes are chosen anew when a wave ends.
 */
#include "ShowBox.h"

#include "BattleRoyaleBoxes.h"
#include "Life.h"

// Who wears it changes only between two waves, when there is no light.
void ShowBox::OnFrame() {
    constexpr float wave = 2, most = 0.5f;  // seconds; how bright
    _passed += Time::Delta();
    if (_passed >= wave) {
        _passed = 0;
        Choose();
    }
    // Zero at both ends of the wave and 0.5 after one second, so the material changes models
    // unseen.
    const float power = std::sin(_passed / wave * std::numbers::pi_v<float>);
    _light.SetFloat("_VfxValue", most * power * power);
}
void ShowBox::Choose() {
    constexpr float near = 16;  // meters
    // The old list is emptied before anything can return, so without a body no model stays lit.
    for (const Ref<Model>& model : std::exchange(_wearing, {}))
        if (model) model->SetMaterial({});
    const Ref<SceneObject>& me = Life::Mine().body;
    if (!me) return;
    const Vector3 eye = me->Position();
    for (const Ref<BattleRoyaleBoxes>& box : Scenes::FindAll<BattleRoyaleBoxes>())
        if (box->IsEnemy() && Vector3::Distance(box->Object()->Position(), eye) < near)
            _wearing.push_back(box->Object()->GetBelow<Model>());
    for (const Ref<Model>& model : _wearing) model->SetMaterial(_light);
}
