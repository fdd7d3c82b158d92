#include "SkinEditorPartsControl.h"

void SkinEditorPartsControl::OnFrame() {
    const Ref<SkinEditorScale> camera = Object()->Get<SkinEditorScale>();
    buttonTop->SetChosen(camera->IsLookingAt(Height));
    buttonMiddle->SetChosen(camera->IsLookingAt(0));
    buttonBottom->SetChosen(camera->IsLookingAt(-Height));
}

void SkinEditorPartsControl::Toggle(const Ref<SceneObject>& piece, const std::vector<Ref<Widget>>& shown) {
    constexpr float gone = 0.3f;
    piece->SetActive(!piece->IsActive());
    for (const Ref<Widget>& widget : shown) widget->SetAlpha(piece->IsActive() ? 1 : gone);
}
