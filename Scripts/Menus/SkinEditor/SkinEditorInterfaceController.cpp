/*
 * Connects the buttons around the figure with the SkinEditorController. In each frame they take
 * their look from the state of the editor, not from the press, so a change made elsewhere shows
 * too. A picked color is set at once, and the end of that stroke brings back the tool used before.
 * Leaving asks first if the skin differs from the saved one.
 */
#include "SkinEditorInterfaceController.h"

#include "Engine/Data/Localization.h"
#include "Events.h"
#include "MenuController.h"
#include "QuestionPanel.h"
#include "SaveNotice.h"
#include "UserSkinsCustom.h"

using Tool = TexturePainter::DrawMode;

void SkinEditorInterfaceController::OnActivated() {
    TexturePainter::onPicked.Add({this, &SkinEditorInterfaceController::Pick});
    TexturePainter::onStrokeEnded.Add({this, &SkinEditorInterfaceController::PutPipetteAway});
}

void SkinEditorInterfaceController::OnFrame() {
    const SkinEditorController& editor = *SkinEditorController::Instance;
    const Tool tool = editor.DrawMode();
    // Follows each tool but the pipette, so it still holds the one to return to while the pipette
    // is in the hand.
    if (tool != Tool::PickColor) _before = tool;
    _brush->SetChosen(tool == Tool::Paint);
    _fill->SetChosen(tool == Tool::Fill);
    _pipette->SetChosen(tool == Tool::PickColor);
    _noise->SetChosen(editor.IsNoisy());
    const bool canUndo = editor.GetUndoEnabled(), couldUndo = _undo->State() != ButtonState::Disabled;
    // Set only when it changes, since Normal in each frame would overwrite any other state that
    // the enabled button is in.
    if (canUndo != couldUndo) _undo->SetState(canUndo ? ButtonState::Normal : ButtonState::Disabled);
    colorSprite->SetColor(editor.CurrentColor());

    const bool isAsked = IsAsked();
    // Escape belongs to the menus only while one of them is seen. Otherwise it closes the palette
    // here if that is open, and leaves the editor if not.
    if (MenuController::Instance) MenuController::Instance->SetEscapeAvailable(isAsked);
    if (!isAsked && MenuController::WentBack()) _palette->IsActive() ? Close() : Exit();
}

// The menus of the garage are open too, but not seen.
bool SkinEditorInterfaceController::IsAsked() {
    const Ref<MenuController> menus = MenuController::Instance;
    const auto isSeen = [](const Ref<MenuBase>& menu) { return menu->Object()->IsActive(); };
    return menus && std::ranges::any_of(menus->GetOpenedMenus(), isSeen);
}

// Whoever has taken a color wants to paint with it.
void SkinEditorInterfaceController::PutPipetteAway() {
    if (SkinEditorController::Instance->DrawMode() == Tool::PickColor) SetTool(_before);
}

void SkinEditorInterfaceController::ClearSkin() {
    QuestionPanel::Show({.text = Localization::Text("0255"), .onYes = [] { SkinEditorController::Instance->Clear(); }});
}

void SkinEditorInterfaceController::Exit() {
    const auto leave = [] { SkinEditorController::Instance->Exit(); };
    if (!SkinEditorController::Instance->IsChanged()) return leave();
    // Yes saves and leaves, special leaves and drops the changes, and no has no handler, so the
    // editor stays open.
    QuestionPanel::Show({.text = Localization::Text("0253"),
        .yes = Localization::Text("0075"),
        .no = Localization::Text("0047"),
        .special = Localization::Text("0077"),
        .onYes = {this, &SkinEditorInterfaceController::SaveAndExit},
        .onSpecial = leave});
}
// The garage is told of the skin, and tells the player, when it is seen again.
void SkinEditorInterfaceController::SaveAndExit() {
    SkinEditorController::Instance->Save();
    SkinEditorController::Instance->Exit();
    Events::CustomSkinUpdate();
    SaveNotice::ShowSoon(UserSkinsCustom::Server.set, &UserSkinsCustom::AreSent);
}
