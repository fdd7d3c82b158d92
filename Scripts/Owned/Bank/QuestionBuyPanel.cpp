#include "QuestionBuyPanel.h"

#include "Engine/Interface/Label.h"
#include "Engine/Interface/Slider.h"
#include "Engine/Text/Text.h"
#include "MenuType.h"

namespace {
    // What the menu is opened with, in this order.
    enum Parameter { Question, ItsPrice, OnYes, OnClose, NonConsumable };
}

void QuestionBuyPanel::Show(const std::string& question, const Price& price, const Callback<int>& onYes,
    const Callback<>& onClose, bool nonConsumable) {
    MenuEvents::OpenMenuEvent(MenuType::QuestionBuy, {question, price, onYes, onClose, nonConsumable});
}

void QuestionBuyPanel::OnShow() {
    const Callback<> unanswered = std::exchange(_onClose, Params().At<Callback<>>(OnClose));
    _asked++;
    _onYes = Params().At<Callback<int>>(OnYes);
    _price = Params().At<Price>(ItsPrice);
    _labelQuestion->SetText(Params().At<std::string>(Question));

    const bool isOne = Params().At<bool>(NonConsumable);
    _scrollBar->SetSteps(isOne ? 1 : Affordable());
    _scrollBar->SetStep(1);
    _scrollBar->Object()->SetActive(_scrollBar->Steps() > 1);
    _countRow->SetActive(!isOne);
    const std::string currency = PrintMember(int(_price.Currency->Type()), MembersOf(_price.Currency->Type()));
    for (const Ref<SceneObject>& row : {_currencies, _funds})
        for (const Ref<SceneObject>& money : row->Children()) money->SetActive(money->Name() == currency);
    ShowCount();
    unanswered();
}

// One at least: whoever sells it says that there is not enough. And no more than a thumb can tell apart on the slider.
int QuestionBuyPanel::Affordable() const {
    constexpr int most = 10;
    return _price.Value > 0 ? std::clamp(_price.Currency->GetUserBalance() / _price.Value, 1, most) : 1;
}

void QuestionBuyPanel::ShowCount() {
    _labelCount->SetText("×" + Text::Grouped(_scrollBar->Step()));
    _labelPrice->SetText(Text::Grouped(int64_t(_price.Value) * _scrollBar->Step()));
}

// As in QuestionPanel, an answer may lead to the next question.
void QuestionBuyPanel::End(Callback<int> answer) {
    const Callback<> closed = std::exchange(_onClose, {});
    const int asked = _asked, count = _scrollBar->Step();
    _onYes = {};
    answer(count);
    closed();
    if (asked == _asked) MenuBase::Close();
}
