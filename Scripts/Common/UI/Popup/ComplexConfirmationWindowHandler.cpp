/*
 * Fills the four labels of a question and hands the player's answer to the matching callback.
 */
#include "ComplexConfirmationWindowHandler.h"

void ComplexConfirmationWindowHandler::Show(const std::shared_ptr<PopupData>& windowData) {
    const auto data = std::dynamic_pointer_cast<ComplexConfirmationPopupData>(windowData);
    // Data of another type counts as empty, so the window shows its designed texts.
    const ComplexConfirmationPopupData none, &texts = data ? *data : none;
    const std::pair<Ref<Label>, const std::string*> all[] = {
        {_titleLabel, &texts.TitleText},
        {_messageLable, &texts.MessageText},
        {_okLable, &texts.OkButtonText},
        {_cancelLable, &texts.CancelButtonText},
    };
    // Taken once, before the first SetText: later the labels hold the texts of an earlier
    // question.
    if (_designed.empty())
        for (const auto& [label, text] : all) _designed.push_back(label->Text());
    for (size_t i = 0; i < std::size(all); i++)
        all[i].first->SetText(all[i].second->empty() ? _designed[i] : *all[i].second);
    PopupUiHandler::Show(windowData);
}

// Closed before it is answered: the answer may fail, or ask the next question.
void ComplexConfirmationWindowHandler::Answer(std::function<void()> ComplexConfirmationPopupData::*callback) {
    // Held here because CloseWindow clears _popupData, and the callback must outlive that.
    const auto data = std::dynamic_pointer_cast<ComplexConfirmationPopupData>(_popupData);
    CloseWindow();
    if (data && (*data).*callback) ((*data).*callback)();
}
