#pragma once
#include <array>

#include "Engine/Interface/Button.h"
#include "Engine/Interface/Label.h"
#include "SingletonComponent.h"

// What covers the screen while the player waits: inside a scene, between two, for a lost battle to come back, or for a
// payment to be checked. At most one is seen.
class LoadingMenuController : public SingletonComponent<LoadingMenuController> {
public:
    LoadingMenuController() { Persistent = true; }

    static constexpr const char* Template = "UI/LoadingsController";

    // The text says what he waits for, in place of the usual one.
    void SetLoadingInOneScene(
        bool state, bool buttonCancel = false, std::function<void()> callback = {}, const std::string& text = "");
    void SetLoadingBetweenScenes(bool state, bool tips = false, bool showMode = false);
    void SetLoadingReconnect(bool state, bool buttonCancel = false);
    void SetPayment(bool state) { Show("SetPayment", _payment, state); }
    static bool IsShown();

private:
    Ref<SceneObject> LoadingInOneScene, LoadingBetweenScenes, LoadingReconnect, _payment;
    Ref<SceneObject> CancelLoading, CancelLoadingReconnect, LoadingTips, modeLabel;
    Ref<Label> _waitsFor;
    std::function<void()> _onCancelAction;

    std::array<Ref<SceneObject>, 4> Overlays() const {
        return {LoadingInOneScene, LoadingBetweenScenes, LoadingReconnect, _payment};
    }
    void Begin() override;
    void OnFrame() override;
    void EndWithScene(std::string scene, Loading loading);
    void Cancel();
    bool Show(const std::string& name, const Ref<SceneObject>& shown, bool state);

    DESCRIBE(LoadingMenuController, (SingletonComponent<LoadingMenuController>),
        (SetLoadingBetweenScenes, SetLoadingReconnect),
        (LoadingInOneScene, LoadingBetweenScenes, LoadingReconnect, _payment, CancelLoading, CancelLoadingReconnect,
            LoadingTips, modeLabel, _waitsFor))
};
