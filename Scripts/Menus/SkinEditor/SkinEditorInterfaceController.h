#pragma once
#include "Engine/Interface/Interface.h"
#include "SkinEditorController.h"

// The tools beside the figure, and the way out. Brush, fill and
// pipette: one of them is in the hand. The palette opens over them.
class SkinEditorInterfaceController : public Component {
public:
    void SetTool(TexturePainter::DrawMode tool) { SkinEditorController::Instance->SetDrawMode(tool); }
    void ToggleNoise() { SkinEditorController::Instance->ToggleNoise(!SkinEditorController::Instance->IsNoisy()); }
    void Undo() { SkinEditorController::Instance->Undo(); }
    void ClearSkin();
    void Close() { _palette->SetActive(false); }
    void Exit();  // asks when something would be lost
    void SaveAndExit();

private:
    Ref<Button> _brush, _fill, _pipette, _noise, _undo;
    Ref<Widget> colorSprite;
    Ref<SceneObject> _palette;
    TexturePainter::DrawMode _before = TexturePainter::DrawMode::Paint;  // the pipette

    void OnActivated() override;
    void OnFrame() override;
    void Pick(const Color& color) { SkinEditorController::Instance->SetColor(color); }
    void PutPipetteAway();
    static bool IsAsked();

    DESCRIBE(SkinEditorInterfaceController, (Component),
        (SetTool, ToggleNoise, Undo, ClearSkin, Close, Exit, SaveAndExit),
        (_brush, _fill, _pipette, _noise, _undo, colorSprite, _palette))
};
