#pragma once
#include "PopupWindowHandler.h"

// Shows its window by switching a panel on.
class PopupUiHandler : public PopupWindowHandler {
public:
    PopupWindow WindowName() const override { return _windowName; }
    void Show(const std::shared_ptr<PopupData>& windowData) override;
    bool IsShowing() const override { return _panel && _panel->IsActive(); }
    virtual void CloseWindow();
    bool CloseForEscape() const { return _closeForEscape; }

protected:
    std::shared_ptr<PopupData> _popupData;  // on the screen now

private:
    Ref<SceneObject> _panel;
    PopupWindow _windowName = PopupWindow::None;
    bool _closeForEscape = true;

    void OnCreated() override { _panel->SetActive(false); }

    DESCRIBE(PopupUiHandler, (PopupWindowHandler), (CloseWindow), (_panel, _windowName, _closeForEscape))
};

// Closes by itself after some seconds of game time.
class PopupSelfClosingHandler : public PopupUiHandler {
public:
    void Show(const std::shared_ptr<PopupData>& windowData) override;

private:
    float _seconds = 3;
    Routine _closing;  // of the window that is shown
    Routine CloseSoon();

    DESCRIBE(PopupSelfClosingHandler, (PopupUiHandler), (), (_seconds))
};
