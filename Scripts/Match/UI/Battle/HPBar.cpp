#include "HPBar.h"

#include "Engine/Interface/Style.h"
#include "Events.h"
#include "GlobalVariables.h"

void HPBar::OnCreated() {
    instance = this;
    Events::onHealthChanged.Add({this, &HPBar::Show});
    Events::onArmorChanged.Add({this, &HPBar::Show});
}

static float Share(float value, float of) { return of > 0 ? Clamp01(value / of) : 0; }
// Whoever lives has at least 1.
static std::string Hundredths(float share) {
    constexpr float inexact = 0.001f;
    return std::to_string(int(std::ceil(share * 100 - inexact)));
}

void HPBar::Show() {
    constexpr float usualArmor = 60, low = 0.2f;
    const float armor = GlobalVariables::playerArmor(), mostArmor = GlobalVariables::maxPlayerArmor, mostHealth = GlobalVariables::maxPlayerHealth;
    const float armorShare = Share(armor, mostArmor > 0 ? mostArmor : usualArmor), healthShare = Share(GlobalVariables::playerHealth(), mostHealth);
    _armorRow->SetActive(armor > 0);
    armorSprite->SetValue(armorShare);
    armorLabel->SetText(Hundredths(armorShare));
    mySprite->SetValue(healthShare);
    hpLabel->SetText(Hundredths(healthShare));
    const bool isLow = mostHealth > 0 && GlobalVariables::playerHealth() / mostHealth < low;
    _healthRow->SetInk(Style::ColorOf(isLow ? "danger" : "accent"));
    lowHP->SetActive(isLow);
}
