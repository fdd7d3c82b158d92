#pragma once
#include "Engine/Engine.h"
#include "Engine/Interface/TextureWidget.h"

// Shows a figure on a panel. It stands on a stage of its own,
// far from everything, which only this widget's camera sees.
class FigureWidget : public TextureWidget {
public:
    Template figure;

    const Ref<SceneObject>& Figure() const { return _figure; }

private:
    static constexpr int layer = 8;  // that no other camera draws
    Ref<SceneObject> _stage, _figure;
    Ref<Camera> _camera;

    void OnActivated() override;
    void OnAfterUpdates() override { SetTexture(_camera->Render(Width(), Height())); }
    void OnDeactivated() override;

    DESCRIBE(FigureWidget, (TextureWidget), (figure))
};
