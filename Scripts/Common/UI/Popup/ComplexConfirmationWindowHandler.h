#pragma once
#include "Engine/Interface/Label.h"
#include "PopupUiHandler.h"

// A question with two answers. What is left empty keeps the text of the window.
struct ComplexConfirmationPopupData : PopupData {
    ComplexConfirmationPopupData() : PopupData(PopupWindow::ComplexConfirmation) {}
    std::string TitleText, MessageText, OkButtonText, CancelButtonText;
    std::function<void()> OkCallback, CancelCallback;  // closing it by a key calls neither
};

class ComplexConfirmationWindowHandler : public PopupUiHandler {
public:
    PopupWindow WindowName() const override { return PopupWindow::ComplexConfirmation; }
    void Show(const std::shared_ptr<PopupData>& windowData) override;

    void OkCallback() { Answer(&ComplexConfirmationPopupData::OkCallback); }
    void CancellCallback() { Answer(&ComplexConfirmationPopupData::CancelCallback); }

private:
    Ref<Label> _titleLabel, _messageLable, _okLable, _cancelLable;
    std::vector<std::string> _designed;  // texts of the four

    void Answer(std::function<void()> ComplexConfirmationPopupData::*callback);

    DESCRIBE(ComplexConfirmationWindowHandler, (PopupUiHandler), (OkCallback, CancellCallback),
        (_titleLabel, _messageLable, _okLable, _cancelLable))
};
