/*
 * Lets plain functions wait in the queue of windows: Show runs Method once, and IsShowing then
 * holds the queue until the function of that name says false.
 */
#pragma once
#include "PopupWindowHandler.h"

// Any code that takes its turn among the windows.
struct MethodPopupData : PopupData {
    // Both must be callable: an empty std::function throws std::bad_function_call when it is
    // called.
    MethodPopupData(std::function<void()> method, std::function<bool()> isShowing)
        : PopupData(PopupWindow::Method), Method(std::move(method)), IsShowing(std::move(isShowing)) {}
    std::function<void()> Method;
    std::function<bool()> IsShowing;  // the next window waits until this is false
};

class PopupMethodHandler : public PopupWindowHandler {
public:
    PopupWindow WindowName() const override { return PopupWindow::Method; }
    void Show(const std::shared_ptr<PopupData>& windowData) override {
        _methodData = std::dynamic_pointer_cast<MethodPopupData>(windowData);
        if (_methodData) _methodData->Method();
    }
    bool IsShowing() const override { return _methodData && _methodData->IsShowing(); }

private:
    // Kept after the turn is over, so what both functions captured lives until the next Show.
    std::shared_ptr<MethodPopupData> _methodData;

    DESCRIBE(PopupMethodHandler, (PopupWindowHandler), ())
};
