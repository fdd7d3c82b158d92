#pragma once
#include "MenuBase.h"

class Label;
class Widget;

// Asks the player something over all other menus: yes, no, and perhaps a third answer.
// A new question takes the place of one that is still open.
class QuestionPanel : public MenuBase {
public:
    struct Question {
        std::string text, title;
        // What stands on the buttons: usual words unless they are given. The third one is there only with a text.
        std::string yes, no, special;
        Callback<> onYes, onNo, onSpecial;
        Callback<> onClose;    // last, however it ends
        float closeAfter = 0;  // seconds; 0: it waits for its answer
    };
    static void Show(const Question& question);

    void OnPressYes() { End(_question.onYes); }
    void OnPressNo() { End(_question.onNo); }
    void OnPressSpecial() { End(_question.onSpecial); }
    void Close() override { End({}); }
    void Back() override { OnPressNo(); }

private:
    Ref<Label> _labelTitle, _labelQuestion, _labelButtonYes, _labelButtonNo, _labelButtonSpecial;
    Ref<SceneObject> _title, _buttonSpecial;
    Ref<Widget> _widgetFrame;
    Question _question;  // until it is answered
    int _asked = 0;

    void OnShow() override;
    void OnDestroyed() override;
    void ShowTexts();
    void End(Callback<> answer);
    Callback<> TakeOut();

    DESCRIBE(QuestionPanel, (MenuBase), (OnPressYes, OnPressNo, OnPressSpecial),
        (_labelTitle, _labelQuestion, _labelButtonYes, _labelButtonNo, _labelButtonSpecial, _title, _buttonSpecial,
            _widgetFrame))
};
