/*
 * Shows either the objects of the main view or those of building, and sends the camera along when
 * the view changes. SwitchTo does all of it through Instance; OnBattleChest hides both sets
 * without touching the state, so a later switch can restore them.
 */
#include "MainScreenController.h"

#include "BuilderController.h"
#include "LevelLoader.h"
#include "MenuController.h"
#include "TestParams.h"

void MainScreenController::OnFirstRun() {
    _currencyPanel = PanelUserCurrency::Add(Object(), 1);
    ShowCurrency(_state == State::MAIN);
    if (_buttonDevConsole) _buttonDevConsole->SetActive(TestParams::IsDevelopment);
    // Taken back as it is read, so the wish opens the building view only once.
    if (std::exchange(BuilderController::loadBuilderMenu, false)) SwitchToCraft();
}

void MainScreenController::ShowCurrency(bool shown) {
    if (_currencyPanel) _currencyPanel->Object()->SetActive(shown);
}

static void SetActive(const std::vector<Ref<SceneObject>>& objects, bool active) {
    for (const Ref<SceneObject>& object : objects)
        if (object) object->SetActive(active);
}

void MainScreenController::SwitchTo(State state) {
    if (!Instance) return;
    const bool isMain = state == State::MAIN;
    const bool isOther = std::exchange(Instance->_state, state) != state;
    // Only a real change starts a flight; a switch to the same view still brings back what was
    // hidden.
    if (isOther && Instance->_camera) isMain ? Instance->_camera->GoBack() : Instance->_camera->GoToHorse();
    SetActive(Instance->_figures, true);
    // Hidden first, shown second: an object in both lists stays visible.
    SetActive(isMain ? Instance->_building : Instance->_main, false);
    SetActive(isMain ? Instance->_main : Instance->_building, true);
    if (isMain && MenuController::Instance) {
        MenuController::Instance->UnHideAll();
        MenuController::Instance->SetEscapeAvailable(true);
    }
    Instance->ShowCurrency(isMain);
}

void MainScreenController::OnBattleChest() {
    SetActive(_main, false);
    SetActive(_building, false);
    SetActive(_figures, false);
    ShowCurrency(false);
}
void MainScreenController::OnDevConsole() {
    // Checked again here, as hiding the button doesn't stop other callers.
    if (TestParams::IsDevelopment) LevelLoader::LoadLevel("DevConsole");
}
