/*
 * Opens and closes the panel, swaps it for the widget samples, and changes daylight and language.
 * Escape closes the samples if they are shown, else it toggles the panel. Jumping, shooting,
 * reloading and the change of view are passed on to the component found in the scene at that
 * moment, so no references to them are kept.
 */
#include "PlaygroundMenu.h"

#include "Engine/Data/Localization.h"
#include "Engine/Input/Cursor.h"
#include "Engine/Input/Input.h"
#include "LevelLoader.h"
#include "Rifle.h"

// Started by itself it has no garage to go back to.
void PlaygroundMenu::OnCreated() {
    const bool hasGarage = bool(LevelLoader::CurrentLevelLoad);
    _leave->SetActive(hasGarage);
    _tools->SetActive(!hasGarage);
}
void PlaygroundMenu::Leave() { LevelLoader::LoadLevel("GaragePlayer"); }

void PlaygroundMenu::OnFrame() {
    if (Input::WentDown(Key::Escape)) _widgets ? ShowWidgets() : Toggle();
    if (Input::WentDown(Key::T)) SwitchDaylight();
}

void PlaygroundMenu::Toggle() {
    _panel->SetActive(!_panel->OwnActive());
    // The cursor is locked while the panel is hidden, except on phones.
    Cursor::SetLocked(!_panel->OwnActive() && !Input::IsPhoneLike());
}
void PlaygroundMenu::ShowWidgets() {
    // Panel and samples take turns: one call hides the panel and makes the samples, the next
    // destroys them and shows the panel again.
    Toggle();
    if (_widgets) _widgets->Destroy();
    else _widgets = Copy("Interface/samples");
}

void PlaygroundMenu::SwitchDaylight() { Sky::SetDark(!Sky::IsDark()); }
void PlaygroundMenu::SwitchLanguage() { Localization::SetLanguage(Localization::Language() == "English" ? "Русский" : "English"); }

template <class T>
static void Do(void (T::*deed)()) {
    // With no such component in the scene nothing happens.
    if (const Ref<T> one = Scenes::FindFirst<T>()) (one.Get()->*deed)();
}
void PlaygroundMenu::Jump() { Do(&Walker::Jump); }
void PlaygroundMenu::Fire() { Do(&Rifle::Fire); }
void PlaygroundMenu::Reload() { Do(&Rifle::Reload); }
void PlaygroundMenu::SwitchView() { Do(&WalkerEyes::Switch); }
