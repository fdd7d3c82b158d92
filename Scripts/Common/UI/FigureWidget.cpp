/*
 * Builds a stage with a copy of the figure and a disabled camera on each activation, renders it to
 * this widget's texture after the updates, and takes it down on deactivation.
 */
#include "FigureWidget.h"

#include "Engine/Interface/Style.h"
#include "ObjectTrees.h"

void FigureWidget::OnActivated() {
    TextureWidget::OnActivated();
    _stage = SceneObject::Make("Stage");
    _stage->SetPosition({0, 0, -3000});
    _figure = Copy(figure, _stage);
    // The copy must be on the camera's layer, or it wouldn't be drawn.
    ObjectTrees::SetLayerRecursively(_figure, layer);
    const Ref<SceneObject> eye = SceneObject::Make("Eye", _stage);
    eye->SetLocalPosition({0, 1.08f, 4.2f});
    eye->SetLocalEulerAngles({2, 180, 0});
    _camera = eye->Add<Camera>();
    _camera->SetEnabled(false);  // it draws only into this widget
    _camera->SetFieldOfView(27);
    _camera->layers = LayerMask::Only(layer);
    _camera->clearing = Clearing::Color;
    _camera->background = Style::ColorOf("well");
}
void FigureWidget::OnDeactivated() {
    TextureWidget::OnDeactivated();
    if (_stage) _stage->Destroy();
}
