#pragma once
#include "Engine/Interface/Interface.h"

// The colors to paint with: a swatch for each texel of a small picture, row by row.
class SkinEditorSelectColor : public Component {
public:
    void Select(const Color& color);

private:
    Texture texture;
    Ref<SceneObject> _swatch;  // what they are copies of, beside them
    std::vector<Ref<Button>> _swatches;
    std::vector<Color> _colors;

    void OnFirstRun() override;
    void OnFrame() override;

    DESCRIBE(SkinEditorSelectColor, (Component), (), (texture, _swatch))
};
