#pragma once
#include "BattleButtons.h"
#include "Engine/Data/Localization.h"
#include "Engine/Engine.h"
#include "Engine/Interface/Interface.h"
#include "Engine/Interface/Tween.h"
#include "FastUpgrade.h"
#include "PrizeType.h"

// For the screens of battles: figures of modes that nobody can play yet, and other ways to press and to tell.

// A free-for-all: how many the player has killed, and the label that the timer of the match writes to.
class DeathmatchPanel : public Component {
public:
    void SetKills(int kills) { _kills->SetText(std::to_string(kills)); }
    const Ref<Label>& GetTimer() const { return _timer; }

private:
    Ref<Label> _kills, _timer;

    DESCRIBE(DeathmatchPanel, (Component), (SetKills), (_kills, _timer))
};

// Two teams: the points of the player's and of the other one, and the same label.
class TeamBattlePanel : public Component {
public:
    void SetMyPoints(int points) { _bluePoints->SetText(std::to_string(points)); }
    void SetEnemyPoints(int points) { _redPoints->SetText(std::to_string(points)); }
    const Ref<Label>& GetTimer() const { return _timer; }

private:
    Ref<Label> _bluePoints, _redPoints, _timer;

    DESCRIBE(TeamBattlePanel, (Component), (SetMyPoints, SetEnemyPoints), (_bluePoints, _redPoints, _timer))
};

// A mark on what leads to a bar of slots that isn't seen: something better can be made for it.
class SlotsPanelNotifier : public Component {
    Ref<Widget> tex;
    PrizeType panelToWatch = PrizeType::GUN;  // or ARMOR

    void OnFrame() override { tex->SetAlpha(FastUpgrade::Next(panelToWatch) ? 1 : 0); }

    DESCRIBE(SlotsPanelNotifier, (Component), (), (tex, panelToWatch))
};

// A button that does what its kind says as soon as it is pressed. What
// it sends is the name of an operation, of its object or of one above.
class TS_MobileButton : public Component, public TouchNotices {
public:
    enum class ButtonType {
        hudSetItem,
        reload,
        switch_flags,
        slider_plus,
        slider_minus,
        send_stringX2,
        send_string,
        send_string_name,
        string_GO
    };

    void SliderMove(float value) {
        if (const Ref<Slider> slider = Object()->GetAbove<Slider>()) slider->SetValue(slider->Value() + value);
    }

private:
    ButtonType buttonType = ButtonType::hudSetItem;
    std::string MessageToMainMenu = "none", MessageToMainMenu2 = "none";
    Ref<SceneObject> GOtoSend;

    void OnPress(bool isPressed) override {
        if (isPressed) Do();
    }
    void Do() {
        constexpr float step = 0.2f;
        const auto send = [this](const std::vector<Value>& arguments, Receiver receiver) {
            Object()->CallUpwards(MessageToMainMenu, arguments, receiver);
        };
        switch (buttonType) {
            case ButtonType::hudSetItem:
                return;
            case ButtonType::reload:
                return BattleButtons::Reload();
            case ButtonType::switch_flags:
                return ChooseLanguage();
            case ButtonType::slider_plus:
                return SliderMove(step);
            case ButtonType::slider_minus:
                return SliderMove(-step);
            case ButtonType::send_stringX2:
                return send({MessageToMainMenu2}, Receiver::Optional);
            case ButtonType::send_string:
                return send({}, Receiver::Optional);
            case ButtonType::send_string_name:
                return send({Object()->Name()}, Receiver::Required);
            case ButtonType::string_GO:
                return send({GOtoSend}, Receiver::Required);
        }
    }
    // The one that it is named after; of the flags beside it only its own is marked.
    void ChooseLanguage() const {
        for (const Ref<SceneObject>& flag : Object()->Parent()->Children())
            if (flag->ChildCount()) flag->Child(0)->SetActive(flag == Object());
        Localization::SetLanguage(Object()->Name() == "Russian" ? "Русский" : Object()->Name());
    }

    DESCRIBE(TS_MobileButton, (Component), (SliderMove), (buttonType, MessageToMainMenu, MessageToMainMenu2, GOtoSend))
};
DESCRIBE_ENUM(TS_MobileButton::ButtonType,
    (hudSetItem, reload, switch_flags, slider_plus, slider_minus, send_stringX2, send_string, send_string_name,
        string_GO))

// Says how much comes on top of a reward: first its badge appears, then, when that calls ShowValue, the number.
class RewardBonusItem : public Component {
public:
    virtual void Show(int value) {
        _valueLabel->SetText("+" + std::to_string(value));
        _valueTween->Object()->SetActive(false);
        Play(_mainTween);
    }
    virtual void ShowValue() {
        _valueTween->Object()->SetActive(true);
        Play(_valueTween);
    }

private:
    Ref<Label> _valueLabel;
    Ref<Tween> _mainTween, _valueTween;

    static void Play(const Ref<Tween>& tween) {
        tween->Reset();
        tween->SetEnabled(true);
    }

    DESCRIBE(RewardBonusItem, (Component), (Show, ShowValue), (_valueLabel, _mainTween, _valueTween))
};
