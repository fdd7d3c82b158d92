#pragma once
#include "Engine/Drawing/TexturePainter.h"
#include "Engine/Engine.h"

// The skin that is being painted: a figure of several pieces that wear one picture, each with a TexturePainter.
// What the player has painted and not saved yet stays on the disk until he says what shall become of it.
class SkinEditorController : public Component, public AppNotices {
public:
    static inline int16_t SkinId = 0;  // which of his skins; set before the editor is opened
    BEGINS_ANEW(SkinId)
    static inline Ref<SkinEditorController> Instance;  // of the open editor

    void ApplyTexture(const Texture& texture);
    const Texture& Skin() const { return _skin; }
    std::string Text() const;                            // as it is kept
    bool IsChanged() const { return Text() != _saved; }  // since it was saved
    void Save();
    void Clear();  // leaves a plain one
    void Exit();   // without a question
    // One that was saved, but didn't arrive: he finds it when he paints there again.
    static void KeepForLater(int id, const std::string& skin);

    void Undo() {
        TexturePainter::Undo();
        _isDraftOld = true;
    }
    bool GetUndoEnabled() const { return TexturePainter::CanUndo(); }
    TexturePainter::DrawMode DrawMode() const { return _mode; }
    void SetDrawMode(TexturePainter::DrawMode mode);
    const Color& CurrentColor() const { return _currentColor; }
    void SetColor(const Color& color);
    bool IsNoisy() const { return _noise; }
    void ToggleNoise(bool state);
    void ActivatePainting(bool state);

private:
    Ref<SceneObject> character;
    std::vector<Ref<Model>> body;
    std::vector<Ref<TexturePainter>> bodyPaints;
    Texture _skin;
    std::string _saved;  // as it is without what he has painted now
    Color _currentColor;
    TexturePainter::DrawMode _mode = TexturePainter::DrawMode::Paint;
    bool _noise = false, _isDraftOld = false;
    double _keptAt = 0;

    void OnCreated() override;
    void OnFrame() override;
    void OnPause(bool paused) override;
    void OnQuit() override { KeepDraft(); }
    void OnDeactivated() override { KeepDraft(); }
    void KeepDraft();
    static bool SetDraft(int id, const std::string& skin);
    static std::string Draft(int id = SkinId);  // under which name it is kept
    static std::string Basis(int id = SkinId);  // the same of what it was made of

    DESCRIBE(SkinEditorController, (Component),
        (Save, Clear, Exit, Undo, GetUndoEnabled, Text, IsChanged, ActivatePainting), (character))
};
