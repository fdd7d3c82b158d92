#pragma once
#include "Engine/Interface/Interface.h"

// A control of a battle, or its copy where the player arranges them: that one he drags, and
// taps to change its size. Both stand where he has put the one of their name, else where
// their panel has them. On another one none can be put: it would be pressed for that. Nor can
// one leave the screen, or the stick the half on which it walks.
class ButtonItemControl : public Component, public TouchNotices {
public:
    enum class Type { GameButton, OptionButton };

    // While a finger drags it, where it was: there it may go back to, so others leave that place to it.
    Vector3 Place() const { return OnScreen(_place); }

private:
    Type type = Type::GameButton;
    bool staysLeft = false;
    Vector3 standartPosition;
    float standartScale = 1;
    int _finger = -1;  // that holds it; others do nothing to it meanwhile
    Vector3 _place;    // that the player has given it. A larger one may stand further in
    Vector2 _dragged;  // from there

    void OnActivated() override;
    void OnDeactivated() override;
    void OnPress(bool pressed) override;
    void OnDrag(Vector2 units) override;
    void OnClick() override;
    void HearTouches();
    void CatchString(const std::string& word);
    void UpdatePosition();
    void Put(const Vector3& place);
    Vector3 OnScreen(const Vector3& place) const;
    bool LiesOnAnother() const;
    void SetScale(float scale) { Object()->SetLocalScale(Vector3::One * scale); }

    DESCRIBE(ButtonItemControl, (Component), (), (type, staysLeft, standartScale))
};
DESCRIBE_ENUM(ButtonItemControl::Type, (GameButton, OptionButton))
