#pragma once
#include "Engine/Engine.h"
#include "PopupData.h"

// Puts the windows of one kind on the screen.
class PopupWindowHandler : public Component {
public:
    virtual PopupWindow WindowName() const = 0;
    virtual void Show(const std::shared_ptr<PopupData>& windowData) = 0;
    virtual bool IsShowing() const = 0;

private:
    DESCRIBE(PopupWindowHandler, (Component), (WindowName, IsShowing))
};
