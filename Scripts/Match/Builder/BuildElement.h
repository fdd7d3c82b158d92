#pragma once
#include "ElementPlace.h"

// A block or a special point on the map that is being built. It stands there, or the player has it: then it is light
// that says whether it may stand where it is, or he has set it down and can turn it.
class BuildElement : public Component {
public:
    // Translate: in the builder's hand, but over no land.
    enum class State { Setuped, Translate, TranslateOnObjectGreen, Edit, Rotating };

    State state = State::Setuped;
    bool isCanSetup = true;  // it may stand where it is

    // Answers whether there may be another one; else it is gone.
    bool Init();
    const PlacedElement& Placed() const { return _placed; }
    bool IsInHand() const { return state == State::Translate || state == State::TranslateOnObjectGreen; }
    // Where it stands if he builds no more: what he holds and what may not stand is back where it stood. None: nowhere.
    std::optional<Pose> Rest() const { return isCanSetup && !IsInHand() ? std::optional(_placed.pose) : _home; }

    void TakeInHand();
    void SetPos(const ElementPlace::Where& where);  // what the pointer means
    void Hover(const Vector3& place);               // over no land
    void SetupBlock();                              // it stands
    void RotateBlock();                             // it is selected
    // It is let go: where it may not stand it goes back to where it stood, if it did.
    void QuitRotateBlock();
    void Turn(int quarters);  // to the right
    void Raise(float way);    // another land has come under it
    void TakeOffBlock();
    void SetColliders(bool state) const;

private:
    PlacedElement _placed;
    std::optional<Pose> _home;     // where it stood last
    State _seen = State::Setuped;  // in the frame before
    bool _destroyed = false;
    bool _looksAtMiddle = false;  // of the map: a new place to begin does, until it is turned by hand

    bool CompareMaxCount() const;
    static void AddCount(const std::string& name, int delta);
    void PutAt(const Pose& place);
    void CheckCanSetup();
    void Show();
    Routine Rotate(float angle);

    DESCRIBE(BuildElement, (Component), (state, isCanSetup, Turn, TakeOffBlock))
};
DESCRIBE_ENUM(BuildElement::State, (Setuped, Translate, TranslateOnObjectGreen, Edit, Rotating))
