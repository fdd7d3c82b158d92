#pragma once
#include "MenuBase.h"

class Label;
class Widget;

// Asks the player something over all other menus: yes, no, and perhaps a third answer. However it ends, `onClose` runs last.
// A new question takes the place of one that is still open.
class QuestionPanel : public MenuBase {
public:
    // Empty texts give the usual ones, and 0 seconds a question that waits for its answer.
    static void Show(const std::string& question, const std::string& textYes = "", const std::string& textNo = "", const std::string& textTitle = "",
        const Callback<>& onYes = {}, const Callback<>& onNo = {}, const Callback<>& onClose = {}, float closeAfter = 0, const std::string& textSpecial = "",
        const Callback<>& onSpecial = {});

    void OnPressYes() { End(_onYes); }
    void OnPressNo() { End(_onNo); }
    void OnPressSpecial() { End(_onSpecial); }
    void Close() override { End({}); }

private:
    Ref<Label> _labelTitle, _labelQuestion, _labelButtonYes, _labelButtonNo, _labelButtonSpecial;
    Ref<SceneObject> _title, _buttonSpecial;
    Ref<Widget> _widgetFrame;
    Callback<> _onYes, _onNo, _onClose, _onSpecial;
    int _asked = 0;

    void OnShow() override;
    void ShowTexts();
    void End(Callback<> answer);
    Callback<> TakeOut();

    DESCRIBE(QuestionPanel, (MenuBase), (OnPressYes, OnPressNo, OnPressSpecial),
        (_labelTitle, _labelQuestion, _labelButtonYes, _labelButtonNo, _labelButtonSpecial, _title, _buttonSpecial, _widgetFrame))
};
