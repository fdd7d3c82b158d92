/*
 * Draws health and armor as two bars with their numbers. Both events lead to Show, which reads
 * everything anew from Life, so it doesn't matter which of them came or how often.
 */
#include "HPBar.h"

#include "Engine/Interface/Style.h"
#include "Events.h"
#include "Life.h"

void HPBar::OnCreated() {
    instance = this;
    Events::onHealthChanged.Add({this, &HPBar::Show});
    Events::onArmorChanged.Add({this, &HPBar::Show});
}

// Whoever lives has at least 1.
static std::string Points(float value) {
    // Taken off before rounding up, so that 50.0001 reads 50 and not 51, while 0.4 still reads 1.
    constexpr float inexact = 0.001f;
    return std::to_string(std::max(0, int(std::ceil(value - inexact))));
}
static void Fill(
    const Ref<ProgressBar>& bar, const Ref<Label>& label, const Ref<Label>& mostLabel, float value, float most) {
    bar->SetValue(most > 0 ? value / most : 0);
    label->SetText(Points(value));
    mostLabel->SetText("/ " + Points(most));
}

void HPBar::Show() {
    constexpr float low = 0.2f, shortest = 0.08f;
    const Life& life = Life::Mine();
    const float armor = life.Armor();
    // Armor above its own maximum counts as the maximum, so the bar is just full.
    const float mostArmor = std::max(life.mostArmor, armor);
    const float health = life.Health();
    const float mostHealth = life.mostHealth;
    _armorRow->SetActive(armor > 0);
    // With 100 health at most, 50 armor gets half the width, 5 is kept at 0.08 to stay visible,
    // and 150 ends at the full width.
    armorSprite->SetWidth({Length::Kind::Share, mostHealth > 0 ? Clamp(mostArmor / mostHealth, shortest, 1.f) : 1});
    Fill(armorSprite, armorLabel, _mostArmor, armor, mostArmor);
    Fill(mySprite, hpLabel, _mostHealth, health, mostHealth);
    // Of 100 points, 19 are low and 20 aren't.
    const bool isLow = mostHealth > 0 && health / mostHealth < low;
    _healthRow->SetInk(Style::ColorOf(isLow ? "danger" : "accent"));
    lowHP->SetActive(isLow && health > 0);  // one hears the heart beat
}
