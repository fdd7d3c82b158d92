/*
 * Makes one small square sprite per light when the component is created, walking once around the
 * four sides.
 */
#include "LightChain.h"

#include "Engine/Interface/Sprite.h"

void LightChain::OnCreated() {
    // Each side leaves its end corner to the next: with 12 across the shares run from 0 to 11/12.
    const float stepAcross = 1.f / float(std::max(across, 1)), stepDown = 1.f / float(std::max(down, 1));
    for (int i = 0; i < across; i++) Hang(float(i) * stepAcross, 1);
    for (int i = 0; i < down; i++) Hang(1, 1 - float(i) * stepDown);
    for (int i = 0; i < across; i++) Hang(1 - float(i) * stepAcross, 0);
    for (int i = 0; i < down; i++) Hang(0, float(i) * stepDown);
}

void LightChain::Hang(float x, float y) {
    const Ref<Sprite> light = SceneObject::Make("Light", Object())->Add<Sprite>();
    light->SetPicture("plain");
    light->SetWidth(Length::Fixed(size));
    light->SetHeight(Length::Fixed(size));
    light->left = {{}, x, -size / 2};
    light->bottom = {{}, y, -size / 2};
}
