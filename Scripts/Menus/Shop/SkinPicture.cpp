#include "SkinPicture.h"

#include "Engine/Engine.h"
#include "ObjectTrees.h"
#include "TextureTexts.h"

// It stands far from everything for a moment, on a layer that no other camera draws.
Texture SkinPicture::Of(const std::string& skin) {
    constexpr int layer = 8, size = 188;  // texels: sharp on large screens too
    const Ref<SceneObject> stage = SceneObject::Make("Stage");
    stage->SetPosition({0, 0, -3500});
    const Ref<SceneObject> figure = Copy("Models/painted", stage);
    const Ref<Model> model = figure->Get<Model>();
    model->SetMaterial(TextureTexts::ConverStringToMaterial(skin));
    model->glow = 0.6f;  // there are no lamps
    ObjectTrees::SetLayerRecursively(figure, layer);
    const Ref<SceneObject> eye = SceneObject::Make("Eye", stage);
    const Quaternion view = Quaternion::Euler(6, 194, 0);  // as all figures are seen
    eye->SetLocalPosition(Vector3{0, 1.42f, 0} - view * Vector3::Forward * 6);
    eye->SetLocalRotation(view);
    const Ref<Camera> camera = eye->Add<Camera>();
    camera->SetEnabled(false);
    camera->SetFieldOfView(10.5f);
    camera->layers = LayerMask::Only(layer);
    camera->clearing = Clearing::Color;
    camera->background = Color::Clear;
    const Texture picture = camera->Render(size, size);
    stage->DestroyNow();
    return picture;
}
