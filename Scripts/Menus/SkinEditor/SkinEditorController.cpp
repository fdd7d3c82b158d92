/*
 * Holds the one texture that all pieces of the figure wear, and hands mode, color and noise on to
 * the painter of each piece. Strokes, undo and clearing only mark the draft as old. OnFrame writes
 * it at intervals, while pause, quit and deactivation write it without waiting. With the draft
 * goes the saved skin it was made from, so that the next opening can tell whether it still fits.
 */
#include "SkinEditorController.h"

#include "AchievementController.h"
#include "Engine/Data/StoredSettings.h"
#include "PostponeController.h"
#include "SaveNotice.h"
#include "SkinEditorLoader.h"
#include "TextureTexts.h"
#include "UserSkinsCustom.h"

void SkinEditorController::OnCreated() {
    Instance = this;
    body = character->GetAllBelow<Model>();
    bodyPaints = character->GetAllBelow<TexturePainter>();
    TexturePainter::onStrokeEnded.Add({this, [this] { _isDraftOld = true; }});

    const std::string& saved = UserSkinsCustom::GetStringTexture(SkinId);
    // Goes through a texture and back, because IsChanged() compares it with Text(), which is
    // written the same way. A stored text of another form would otherwise count as a change.
    _saved = TextureTexts::ConvertTextureToString(TextureTexts::ConverStringToTexture(saved));
    // Another machine may have saved a newer one.
    const bool isOfThis = StoredSettings::Account().Get(Basis(), saved) == saved;
    // A draft is taken only if its basis equals the skin saved now. Without a stored basis the
    // default makes them equal, and without a draft the saved skin is used.
    ApplyTexture(TextureTexts::ConverStringToTexture(isOfThis ? StoredSettings::Account().Get(Draft(), saved) : saved));
    TexturePainter::BeginAnew();
    character->SetActive(true);
}

// All pieces share one material, so they share the picture.
void SkinEditorController::ApplyTexture(const Texture& texture) {
    Material paint(Shading::Lit, "skin");
    paint.SetMainTexture(texture);
    for (const Ref<Model>& piece : body) piece->SetMaterial(paint);
    _skin = texture;
}

std::string SkinEditorController::Text() const { return TextureTexts::ConvertTextureToString(_skin); }

void SkinEditorController::Save() {
    _saved = Text();
    UserSkinsCustom::AddSkin("CustomSkin" + std::to_string(SkinId), _saved);
    PostponeController::SaveNow();  // the draft goes from the disk at once, and the game may be killed then
    AchievementController::CheckSoon();
}
// Nobody yet: light gray wherever a figure is seen.
static Texture PlainSkin() {
    constexpr Color plain{242 / 255.f, 241 / 255.f, 241 / 255.f};
    // The copy keeps the alpha of the blank skin: pixels with alpha 0 stay as they are, and the
    // others become plain.
    Texture skin = TextureTexts::BlankSkin().Copy();
    for (int y = 0; y < skin.Height(); y++)
        for (int x = 0; x < skin.Width(); x++)
            if (skin.Pixel(x, y).a > 0) skin.SetPixel(x, y, plain);
    skin.SetSmooth(false);
    skin.Apply();
    return skin;
}
void SkinEditorController::Clear() {
    ApplyTexture(PlainSkin());
    TexturePainter::BeginAnew();
    _isDraftOld = true;
}
void SkinEditorController::Exit() {
    if (StoredSettings::Account().Has(Draft())) StoredSettings::Account().Delete(Draft());
    // Deactivation calls KeepDraft(), which would store the discarded picture again if the mark
    // were still set.
    _isDraftOld = false;
    Object()->SetActive(false);
    SkinEditorLoader::CloseSkinEditor();
}

// --- The tools

void SkinEditorController::SetDrawMode(TexturePainter::DrawMode mode) {
    _mode = mode;
    for (const Ref<TexturePainter>& painter : bodyPaints) painter->mode = mode;
}
void SkinEditorController::SetColor(const Color& color) {
    _currentColor = color;
    for (const Ref<TexturePainter>& painter : bodyPaints) painter->color = color;
}
void SkinEditorController::ToggleNoise(bool state) {
    _noise = state;
    for (const Ref<TexturePainter>& painter : bodyPaints) painter->noise = state;
}
void SkinEditorController::ActivatePainting(bool state) {
    for (const Ref<TexturePainter>& painter : bodyPaints) painter->touchPainting = painter->mousePainting = state;
}

// --- What isn't saved yet

std::string SkinEditorController::Basis(int id) { return "SkinDraftOf_" + std::to_string(id); }
std::string SkinEditorController::Draft(int id) { return "SkinDraft_" + std::to_string(id); }
void SkinEditorController::KeepForLater(int id, const std::string& skin) {
    // A draft that is there already is not overwritten, and a skin equal to the stored one needs
    // none.
    if (!StoredSettings::Account().Has(Draft(id)) && UserSkinsCustom::GetStringTexture(id) != skin) SetDraft(id, skin);
}
bool SkinEditorController::SetDraft(int id, const std::string& skin) {
    return SaveNotice::KeepDraft({{Draft(id), skin}, {Basis(id), UserSkinsCustom::GetStringTexture(id)}});
}
void SkinEditorController::KeepDraft() {
    // The mark is taken away first and comes back below if SetDraft() returns false, so that
    // OnFrame tries again. If undo has led back to the saved skin, the draft is deleted instead.
    if (!std::exchange(_isDraftOld, false) || StoredSettings::OpenedAccount().empty()) return;
    if (IsChanged()) _isDraftOld = !SetDraft(SkinId, Text());
    else StoredSettings::Account().Delete(Draft());
}
void SkinEditorController::OnFrame() {
    constexpr double pause = 3;
    if (TexturePainter::IsPainting()) _isDraftOld = true;  // the scene may end before the stroke
    // Waits for the end of the stroke and for 3 seconds since the last turn here: after one at 8,
    // a stroke that ends at 10 is kept at 11.
    if (!_isDraftOld || TexturePainter::IsPainting() || Time::Real() < _keptAt + pause) return;
    _keptAt = Time::Real();
    KeepDraft();
}
void SkinEditorController::OnPause(bool paused) {
    if (paused) KeepDraft();
}
