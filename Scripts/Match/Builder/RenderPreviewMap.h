#pragma once
#include "Engine/Engine.h"

// Takes pictures of the map that stands in the scene: one from the side
// for menus, and one from above for the corner of a battle's screen.
class RenderPreviewMap : public Component {
public:
    static inline Ref<RenderPreviewMap> instance;

    Texture RenderTexturePreview() const;
    Texture RenderTextureMinimap() const;
    size_t CountBlocks() const;  // in a battle, where they are built and broken

private:
    Ref<Camera> _preview, _minimap;  // disabled: they only see for their pictures

    void OnCreated() override { instance = this; }

    DESCRIBE(RenderPreviewMap, (Component), (), (_preview, _minimap))
};
