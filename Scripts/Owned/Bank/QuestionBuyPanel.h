#pragma once
#include "MenuBase.h"
#include "Price.h"

class Label;
class Slider;

// Asks whether the player wants to buy something, and how many of it: at most as many as he can pay, and ten at once.
// Nothing is paid here, `onYes` buys them.
class QuestionBuyPanel : public MenuBase {
public:
    static void Show(const std::string& question, const Price& price, const Callback<int>& onYes,
        const Callback<>& onClose = {}, bool nonConsumable = false);

    void OnPressYes() { End(_onYes); }
    void Close() override { End({}); }

private:
    Ref<Label> _labelQuestion, _labelPrice, _labelCount;
    Ref<Slider> _scrollBar;
    Ref<SceneObject> _countRow;
    Ref<SceneObject> _currencies, _funds;  // for each kind of money its icon, and how much of it he has, by its name
    Price _price;
    Callback<int> _onYes;
    Callback<> _onClose;
    int _asked = 0;

    void OnShow() override;
    void OnFrame() override { ShowCount(); }
    void ShowCount();
    int Affordable() const;
    void End(Callback<int> answer);

    DESCRIBE(QuestionBuyPanel, (MenuBase), (OnPressYes),
        (_labelQuestion, _labelPrice, _labelCount, _scrollBar, _countRow, _currencies, _funds))
};
