#pragma once
#include "Dal/DAL/Settings.h"
#include "Engine/Interface/Label.h"
#include "Engine/Interface/TextureWidget.h"
#include "PopupUiHandler.h"

// The window that offers a prize for an advertisement, where the configuration
// wants it: some seconds after the player has come home from a match.
class RewardedInterstitialsMenuController : public PopupUiHandler {
public:
    void OnShowAds();
    void CloseShow();

private:
    Ref<Label> _reward;
    Ref<TextureWidget> _picture;

    void OnActivated() override {
        if (DAL::Settings::HasWebHost()) Start(ShowPopup());
    }
    Routine ShowPopup();
    void Show(const std::shared_ptr<PopupData>& windowData) override;

    DESCRIBE(RewardedInterstitialsMenuController, (PopupUiHandler), (OnShowAds, CloseShow), (_reward, _picture))
};
