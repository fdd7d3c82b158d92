#pragma once
#include "Engine/Interface/Interface.h"

// A control of a battle, or its copy where the player arranges them: that one he drags, and
// taps to change its size. Both stand where he has put the one of their name, else where
// their panel has them. On another one none can be put: it would be pressed for that.
class ButtonItemControl : public Component, public TouchNotices {
public:
    enum class Type { GameButton, OptionButton };

private:
    Type type = Type::GameButton;
    Vector3 standartPosition;
    float standartScale = 1;
    Vector2 _dragged;  // since it was pressed
    Vector3 _from;     // where it stood then

    void OnActivated() override;
    void OnDeactivated() override;
    void OnPress(bool pressed) override;
    void OnDrag(Vector2 units) override;
    void OnClick() override;
    void HearTouches();
    void CatchString(const std::string& word);
    void UpdatePosition();
    bool LiesOnAnother() const;
    void SetScale(float scale) { Object()->SetLocalScale(Vector3::One * scale); }

    DESCRIBE(ButtonItemControl, (Component), (), (type, standartScale))
};
DESCRIBE_ENUM(ButtonItemControl::Type, (GameButton, OptionButton))
