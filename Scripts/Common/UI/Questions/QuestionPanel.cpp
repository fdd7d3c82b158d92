#include "QuestionPanel.h"

#include "DateManager.h"
#include "Engine/Data/Localization.h"
#include "Engine/Interface/Label.h"
#include "MenuType.h"

namespace {
    // What the menu is opened with, in this order.
    enum Parameter { Question, TextYes, TextNo, TextTitle, OnYes, OnNo, CloseAfter, OnClose, TextSpecial, OnSpecial };
}

void QuestionPanel::Show(const std::string& question, const std::string& textYes, const std::string& textNo, const std::string& textTitle, const Callback<>& onYes,
    const Callback<>& onNo, const Callback<>& onClose, float closeAfter, const std::string& textSpecial, const Callback<>& onSpecial) {
    MenuEvents::OpenMenuEvent(MenuType::Question, {question, textYes, textNo, textTitle, onYes, onNo, closeAfter, onClose, textSpecial, onSpecial});
}

void QuestionPanel::OnShow() {
    const Callback<> unanswered = TakeOut();
    const int asked = ++_asked;
    _onYes = Params().At<Callback<>>(OnYes);
    _onNo = Params().At<Callback<>>(OnNo);
    _onClose = Params().At<Callback<>>(OnClose);
    _onSpecial = Params().At<Callback<>>(OnSpecial);
    ShowTexts();
    if (const float seconds = Params().At<float>(CloseAfter); seconds > 0)
        DateManager::Instance()->SetTimeCounter(seconds, [panel = Ref(this), asked] {
            if (panel && panel->IsOpened() && panel->_asked == asked) panel->Close();
        });
    unanswered();
}

void QuestionPanel::ShowTexts() {
    constexpr float withTwoButtons = 388, withThreeButtons = 470, beside = 24;  // the title
    const auto text = [this](Parameter parameter, const char* usual) {
        const std::string given = Params().At<std::string>(parameter);
        return given.empty() && *usual ? Localization::Text(usual) : given;
    };
    _labelQuestion->SetText(text(Question, ""));
    _labelButtonYes->SetText(text(TextYes, "0099"));
    _labelButtonNo->SetText(text(TextNo, "0098"));
    _labelTitle->SetText(text(TextTitle, ""));
    _title->SetActive(!_labelTitle->Text().empty());
    _labelButtonSpecial->SetText(text(TextSpecial, ""));
    _buttonSpecial->SetActive(!_labelButtonSpecial->Text().empty());
    const float title = _title->OwnActive() ? float(_title->Get<Widget>()->Width()) + 2 * beside : 0;
    _widgetFrame->SetWidth(Length::Fixed(std::max(_buttonSpecial->OwnActive() ? withThreeButtons : withTwoButtons, title)));
}

// The callbacks go first, since an answer may lead to the next question, which is shown by this same panel.
void QuestionPanel::End(Callback<> answer) {
    const Callback<> closed = TakeOut();
    const int asked = _asked;
    answer();
    closed();
    if (asked == _asked) MenuBase::Close();
}
Callback<> QuestionPanel::TakeOut() {
    _onYes = _onNo = _onSpecial = {};
    return std::exchange(_onClose, {});
}
