/*
 * Carries the number and the description of a new version to the window that shows them. Whoever
 * opens the window makes an UpdatePopupData, and Show finds its two texts again behind the general
 * PopupData.
 */
#pragma once
#include "Engine/Interface/Label.h"
#include "PopupUiHandler.h"

// Says that there is a newer version, and what it brings.
struct UpdatePopupData : PopupData {
    UpdatePopupData(std::string version, std::string text)
        : PopupData(PopupWindow::Update), Version(std::move(version)), Text(std::move(text)) {}
    std::string Version, Text;
};

class UpdatePopupHandler : public PopupUiHandler {
public:
    void Show(const std::shared_ptr<PopupData>& windowData) override {
        PopupUiHandler::Show(windowData);
        // Data of another kind gives null here, and the labels then keep what they said.
        const auto update = std::dynamic_pointer_cast<UpdatePopupData>(windowData);
        if (!update) return;
        _versionUI->SetText(update->Version);
        _messageUI->SetText(update->Text);
    }

private:
    Ref<Label> _versionUI, _messageUI;

    DESCRIBE(UpdatePopupHandler, (PopupUiHandler), (), (_versionUI, _messageUI))
};
