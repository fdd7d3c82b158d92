#pragma once
#include "Engine/Engine.h"
#include "Engine/Interface/TouchNotices.h"
#include "ShopCharacter.h"
#include "UiOnPressRotator.h"

struct Price;

// Brings the character beside it to life in the garage: it is bored, greets
// whoever taps it, is glad of what the player gets, and turns when it is dragged.
class GarageCharacter : public Component, public TouchNotices {
public:
    void Greet();
    void Make(std::vector<std::string> gestures);  // one of them, but not the last one again

private:
    Ref<ShopCharacter> _character;
    Ref<UiOnPressRotator> _hand;
    Quaternion _home;
    double _moved = 0;  // when he last did something
    std::string _last;

    void OnCreated() override;
    void OnFrame() override;
    void OnClick() override { Greet(); }
    const Ref<SceneObject>& Figure() const { return _character->Figure(); }
    void BeGlad(const Price& change);

    DESCRIBE(GarageCharacter, (Component), (Greet, Make))
};
