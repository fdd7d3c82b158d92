/*
 * Switches four covering screens on and off through Show, which lights the wanted one and puts out
 * the others. A scene loaded in single mode ends them all. While one is up, OnFrame turns the back
 * key into a click on its button, and for the screen inside a scene that click ends in Cancel,
 * which runs the action given last.
 */
#include "LoadingMenuController.h"

#include <algorithm>

#include "Engine/Data/Localization.h"
#include "Engine/Input/Input.h"
#include "Engine/Text/Text.h"
#include "KeyInputKeeper.h"

void LoadingMenuController::Begin() {
    ActionList& clicks = CancelLoading->GetBelow<Button>()->onClick;
    clicks.Clear();
    clicks.Add({this, &LoadingMenuController::Cancel});
    Scenes::onLoaded.Add({this, &LoadingMenuController::EndWithScene});
    Log::Information(Text::Format("LoadingInOneScene:{0} LoadingBetweenScenes:{1} LoadingReconnect:{2} ",
        LoadingInOneScene->OwnActive(), LoadingBetweenScenes->OwnActive(), LoadingReconnect->OwnActive()));
}

// What was waited for is there, whoever asked for it.
void LoadingMenuController::EndWithScene(std::string, Loading loading) {
    if (loading == Loading::Single) Show("EndWithScene", {}, false);
}

static bool IsOn(const Ref<SceneObject>& overlay) { return overlay && overlay->OwnActive(); }
// Instantiated comes first, so that Instance isn't called where there is no controller.
bool LoadingMenuController::IsShown() { return Instantiated() && std::ranges::any_of(Instance()->Overlays(), &IsOn); }

// What lies below doesn't hear the back key; it stands for the button here, where there is one.
void LoadingMenuController::OnFrame() {
    const auto overlays = Overlays();
    const auto shown = std::ranges::find_if(overlays, &IsOn);
    if (shown == overlays.end()) return;
    for (const Key key : {Key::Escape, KeyInputKeeper::GetKeyCode("Menu")}) {
        if (key == Key::None) continue;
        // Read before Take, so that this screen's own claim on the key can't count against it.
        const bool isPressed = Input::WentDown(key) && !Input::IsTaken(key);
        Input::Take(key);
        if (key != Key::Escape && *shown == LoadingReconnect) continue;  // he wants to see the table of the match
        const Ref<Button> cancel = (*shown)->GetBelow<Button>(Switched::LeftOut);
        if (isPressed && cancel) return cancel->Click();
    }
}

void LoadingMenuController::Cancel() {
    // A copy, because setting another action would destroy the function while it still runs.
    const std::function<void()> action = _onCancelAction;  // which may set another one
    if (action) action();
}

// False when the screens are gone with their scene.
bool LoadingMenuController::Show(const std::string& name, const Ref<SceneObject>& shown, bool state) {
    Log::Information(Text::Format("LoadingMenuController  {0}  state: {1}", name, state));
    // This one screen stands for all four here.
    if (!LoadingBetweenScenes) return false;
    if (state) _begun++;
    // Three cases: with state true each overlay is set, and only the shown one goes on; with false
    // and a screen, only that one goes off; with false and none, all go off.
    for (const Ref<SceneObject>& overlay : Overlays())
        if (state || !shown || overlay == shown) overlay->SetActive(state && overlay == shown);
    return true;
}
std::function<void()> LoadingMenuController::Cover() {
    const Ref<LoadingMenuController> self = Instance();
    if (!self) return [] {};
    self->SetLoadingInOneScene(true);
    // If _begun was 3 when this wait began and another screen has come since, it is 4, and the
    // call does nothing.
    return [self, wait = self->_begun] {
        if (self && self->_begun == wait) self->SetLoadingInOneScene(false);
    };
}

void LoadingMenuController::SetLoadingInOneScene(
    bool state, bool buttonCancel, std::function<void()> callback, const std::string& text) {
    if (!Show("SetLoadingInOneScene", LoadingInOneScene, state)) return;
    CancelLoading->SetActive(buttonCancel);
    _waitsFor->SetText(text.empty() ? Localization::Text("loading.search") : text);
    // Ending the wait comes through here too, with an empty callback, so the old action doesn't
    // stay behind.
    _onCancelAction = std::move(callback);
}
void LoadingMenuController::SetLoadingBetweenScenes(bool state, bool tips, bool showMode) {
    if (!Show("SetLoadingBetweenScenes", LoadingBetweenScenes, state)) return;
    LoadingTips->SetActive(tips);
    modeLabel->SetActive(showMode);
}
void LoadingMenuController::SetLoadingReconnect(bool state, bool buttonCancel) {
    if (Show("SetLoadingReconnect", LoadingReconnect, state)) CancelLoadingReconnect->SetActive(buttonCancel);
}
