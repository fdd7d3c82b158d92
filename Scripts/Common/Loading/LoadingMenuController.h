#pragma once
#include <array>

#include "Engine/Interface/Button.h"
#include "Engine/Interface/Label.h"
#include "SingletonComponent.h"

// What covers the screen while the player waits: inside a scene, between two, for a lost battle to come back, or for a
// payment to be checked. At most one is seen, the last one that has come. Whoever ends his own leaves each other one as
// it is.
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
    // Until an answer comes, whenever that is: what this gives back ends it, but nothing that has come since.
    static std::function<void()> Cover();

private:
    Ref<SceneObject> LoadingInOneScene, LoadingBetweenScenes, LoadingReconnect, _payment;
    Ref<SceneObject> CancelLoading, CancelLoadingReconnect, LoadingTips, modeLabel;
    Ref<Label> _waitsFor;
    std::function<void()> _onCancelAction;
    int _begun = 0;  // waits, so that whoever ends his own knows it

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
