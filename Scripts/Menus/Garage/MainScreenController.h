#pragma once
#include "BuildingCameraAnimation.h"
#include "PanelUserCurrency.h"
#include "PopupWindowsController.h"

// Switches the garage between its two views: the character with the way into battle, and the building of maps. The
// balances that both know hang below it.
class MainScreenController : public Component {
public:
    enum class State { MAIN, BUILD };

    static inline Ref<MainScreenController> Instance;
    static bool AreAllWindowsClosed() { return PopupWindowsController::IsScreenFree(); }
    // For routines that need a free screen: co_await MainScreenController::waitAllWindowsClosed();
    static Until waitAllWindowsClosed() { return Until(&AreAllWindowsClosed); }

    // Nothing happens outside of the garage.
    static void SwitchToGarage() { SwitchTo(State::MAIN); }
    static bool CanBuild() { return Instance && !Instance->_building.empty(); }
    static bool IsInCraft() { return Instance && Instance->_state == State::BUILD; }
    static void SwitchToCraft() { SwitchTo(State::BUILD); }
    void OnMain() { SwitchToGarage(); }
    void OnBattleChest();  // makes room for a look at something; SwitchToGarage brings all back
    void OnDevConsole();

private:
    std::vector<Ref<SceneObject>> _main, _building;
    std::vector<Ref<SceneObject>> _figures;  // in the room: whoever builds turns his back on them
    Ref<BuildingCameraAnimation> _camera;
    Ref<SceneObject> _buttonDevConsole;
    Ref<PanelUserCurrency> _currencyPanel;
    State _state = State::MAIN;

    void OnCreated() override { Instance = this; }
    void OnFirstRun() override;
    static void SwitchTo(State state);
    void ShowCurrency(bool shown);

    DESCRIBE(MainScreenController, (Component), (SwitchToGarage, SwitchToCraft, OnMain, OnBattleChest, OnDevConsole),
        (_main, _building, _figures, _camera, _buttonDevConsole, _state))
};
DESCRIBE_ENUM(MainScreenController::State, (MAIN, BUILD))
