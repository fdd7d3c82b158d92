#include "GarageCharacter.h"

#include "HeldWeapon.h"
#include "UserSuits.h"

void GarageCharacter::OnCreated() {
    UserSuits::Instance().OnCurrentSuitUpdate.Add({this, &GarageCharacter::SetUpCurrentSuit});
    SetUpCurrentSuit();
}

// Without a template for the suit it keeps the one that it has.
void GarageCharacter::SetUpCurrentSuit() {
    if (const Template suit = UserSuits::GetSuitObject(UserSuits::Instance().CurrentSuit)) {
        _suit->Destroy();
        _suit = Copy(suit, Object());
        _suit->Add<HeldWeapon>();
    }
    _suit->Get<Animator>()->Set("shop", true);
}
