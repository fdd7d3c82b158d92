#include "QuestionPanel.h"

#include "DateManager.h"
#include "Engine/Data/Localization.h"
#include "Engine/Interface/Label.h"
#include "MenuType.h"

void QuestionPanel::Show(const Question& question) {
    MenuEvents::OpenMenuEvent(MenuType::Question, std::vector<Value>{question});
}

void QuestionPanel::OnShow() {
    const Callback<> unanswered = TakeOut();
    const int asked = ++_asked;
    _question = Params().At<Question>(0);
    ShowTexts();
    if (_question.closeAfter > 0) {
        Sounds::Play(Sound::Find("interface/message"));  // somebody waits, and the player may look elsewhere
        DateManager::Instance()->SetTimeCounter(_question.closeAfter, [panel = Ref(this), asked] {
            if (panel && panel->IsOpened() && panel->_asked == asked) panel->Close();
        });
    }
    unanswered();
}
// It goes with its scene, as when a leader takes the player along. Whoever has asked would wait for ever.
void QuestionPanel::OnDestroyed() {
    if (Destruction::Cause() == DestructionCause::SceneUnload) TakeOut()();
}

void QuestionPanel::ShowTexts() {
    constexpr float withTwoButtons = 388, withThreeButtons = 470, beside = 24;  // the title
    _labelQuestion->SetText(_question.text);
    _labelButtonYes->SetText(_question.yes.empty() ? Localization::Text("0099") : _question.yes);
    _labelButtonNo->SetText(_question.no.empty() ? Localization::Text("0098") : _question.no);
    _labelTitle->SetText(_question.title);
    _title->SetActive(!_question.title.empty());
    _labelButtonSpecial->SetText(_question.special);
    _buttonSpecial->SetActive(!_question.special.empty());
    const float title = _title->OwnActive() ? float(_title->Get<Widget>()->Width()) + 2 * beside : 0;
    const float buttons = _buttonSpecial->OwnActive() ? withThreeButtons : withTwoButtons;
    _widgetFrame->SetWidth(Length::Fixed(std::max(buttons, title)));
}

// The callbacks go first, since an answer may lead to the next question, which is shown by this same panel.
void QuestionPanel::End(Callback<> answer) {
    const Callback<> closed = TakeOut();
    const int asked = _asked;
    answer();
    closed();
    if (asked == _asked) MenuBase::Close();
}
Callback<> QuestionPanel::TakeOut() { return std::exchange(_question, {}).onClose; }
