/*
 * Hangs a light on the element for each lamp that its model describes; without model data it adds
 * none.
 */
#include "ElementLamps.h"

#include <algorithm>

#include "Engine/Drawing/Light.h"
#include "Engine/Drawing/Model.h"
#include "Engine/Models/ModelData.h"

void ElementLamps::OnFirstRun() {
    const Ref<::Model> model = Object()->Get<::Model>();
    if (!model->Data()) return;
    for (const ModelData::Lamp& lamp : model->Data()->lamps) {
        const Ref<SceneObject> bulb = SceneObject::Make("Bulb", Object());
        bulb->SetLocalPosition(lamp.place);  // lamps of elements hang on no joint
        const Ref<Light> light = bulb->Add<Light>();
        // The strongest part becomes the intensity and the rest shares of it: 4, 1, 0 gives 4 and
        // the color 1, 0.5, 0. The 0.01 prevents a division by zero.
        const float strength = std::max({lamp.light.r, lamp.light.g, lamp.light.b, 0.01f});
        const auto share = [strength](float part) { return std::sqrt(part / strength); };
        light->color = {share(lamp.light.r), share(lamp.light.g), share(lamp.light.b)};
        light->SetIntensity(strength);
        light->range = lamp.reach;
        light->halo = lamp.halo;
    }
}
