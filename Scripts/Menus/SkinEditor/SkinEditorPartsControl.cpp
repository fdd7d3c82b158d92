/*
 * Keeps the small figure in step with the large one: in each frame the button of the current
 * height is marked and the widgets get the pictures of the painters, while a press switches a
 * piece off or on.
 */
#include "SkinEditorPartsControl.h"

#include "Engine/Drawing/TexturePainter.h"

void SkinEditorPartsControl::OnFrame() {
    const Ref<SkinEditorScale> camera = Object()->Get<SkinEditorScale>();
    buttonTop->SetChosen(camera->IsLookingAt(Height));
    buttonMiddle->SetChosen(camera->IsLookingAt(0));
    buttonBottom->SetChosen(camera->IsLookingAt(-Height));
    Show(head, headUI);
    Show(body, bodyUI);
    Show(arms, armsUI);
    Show(footRight, footRightUI);
    Show(footLeft, footLeftUI);
}
void SkinEditorPartsControl::Show(const Ref<SceneObject>& piece, const std::vector<Ref<Widget>>& shown) {
    const std::vector<Ref<TexturePainter>> painted = piece->GetAllBelow<TexturePainter>();
    for (size_t i = 0; i < shown.size(); i++) {
        const Ref<TextureWidget> picture = shown[i]->Object()->Child("painted")->Get<TextureWidget>();
        // Widget and painter belong together by index, so a piece needs at least as many painters
        // as widgets, or at() throws.
        if (picture->Texture() == painted.at(i)->Picture()) continue;
        const auto [from, size] = painted[i]->Front();
        picture->SetTexture(painted[i]->Picture());
        picture->SetSource(from, size);
    }
}

void SkinEditorPartsControl::Toggle(const Ref<SceneObject>& piece, const std::vector<Ref<Widget>>& shown) {
    constexpr float gone = 0.5f;
    // Switched first, because the lines below ask for the new state.
    piece->SetActive(!piece->IsActive());
    for (const Ref<Widget>& widget : shown) {
        widget->Object()->Child("painted")->Get<Widget>()->SetAlpha(piece->IsActive() ? 1 : gone);
        widget->Object()->Child("struck out")->SetActive(!piece->IsActive());
    }
}
