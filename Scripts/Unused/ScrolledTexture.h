#pragma once
#include "Engine/Engine.h"

// Lets the texture of the model beside it run on, on all that wear the same material.
class ScrolledTexture : public Component {
public:
    Vector2 scroll{0.05f, 0.05f};  // of its size a second

private:
    void OnFrame() override {
        Material material = Object()->Get<Model>()->SharedMaterial();
        const Vector2 offset = material.TextureOffset() + scroll * Time::Delta();
        material.SetTextureOffset({std::fmod(offset.x, 1.f), std::fmod(offset.y, 1.f)});
    }

    DESCRIBE(ScrolledTexture, (Component), (scroll))
};
