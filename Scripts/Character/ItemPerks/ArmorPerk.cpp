/*
 * Passes events on to the armor perks that are armed and works out how strong each one is from the
 * set worn now. ArmWorn, called when what is worn changes, decides which are armed. The
 * coefficients go another way: they are asked of the perks in Worn directly, without a look at
 * whether these are armed.
 */
#include "ArmorPerk.h"

#include "ArmorController.h"
#include "Engine/Data/GameData.h"
#include "Engine/Data/Localization.h"
#include "Engine/Events/AlwaysHears.h"
#include "Events.h"
#include "VirtualPlayer.h"

ArmorPerk::ArmorPerk(Type type) : Perk(type) {
    // Every perk listens from its making on and asks at each event whether it is armed, so arming
    // adds no handlers.
    const auto whileArmed = [this](void (ArmorPerk::*hook)()) {
        return [this, hook] {
            if (IsArmed()) (this->*hook)();
        };
    };
    Events::onMyPlayerDeath.Add({this, whileArmed(&ArmorPerk::OnPlayerDeath)});
    Events::onArmorChanged.Add({this, whileArmed(&ArmorPerk::OnArmorChanged)});
    Events::onMyPlayerDamaged.Add({this, [hear = whileArmed(&ArmorPerk::OnGetDamage)](float) { hear(); }});
    using Player = const std::shared_ptr<VirtualPlayer>&;
    const auto hearKill = [hear = whileArmed(&ArmorPerk::OnKill)](Player killer, Player, const std::string&) {
        if (killer->IsMyPlayer()) hear();
    };
    Events::OnPlayerKill.Add({this, hearKill});
}

static const AlwaysHears follows(&ArmorController::onWorn, &ArmorPerk::ArmWorn);
void ArmorPerk::ArmWorn() {
    // All are disarmed first, so that what was taken off undoes its bonus before the new ones
    // begin.
    PerkList<ArmorPerk>::ForEach([](ArmorPerk& perk) { perk.Disarm(); });
    for (ArmorPerk* perk : Worn()) perk->Arm();
}
std::vector<ArmorPerk*> ArmorPerk::Worn() {
    std::vector<ArmorPerk*> worn;
    for (const Type perk : ArmorController::Instance()->curSet().GetActivePerks()) worn.push_back(&Get(perk));
    return worn;
}

float ArmorPerk::GetValue() const {
    const ArmorSet& worn = ArmorController::Instance()->curSet();
    // With too few pieces this is 0, which makes GetOwnCoef 1: no change.
    return worn.HaveFullBonus(type) ? ExtraValue() : worn.HaveHalfBonus(type) ? Value() : 0;
}
float ArmorPerk::GetCoef(Type type) {
    float coefficient = 1;
    // A perk that is listed twice counts twice: at 10 percent, 1.1 * 1.1 = 1.21.
    for (const ArmorPerk* perk : Worn())
        if (perk->type == type) coefficient *= perk->GetOwnCoef();
    return coefficient;
}
void ArmorPerk::TellOf(Type type) {
    // Exactly 1 means that nothing worn changed the number, so there is nothing to hear.
    if (GetCoef(type) != 1) Get(type).Tell();
}
float ArmorPerk::GetFullDamageCoef(const std::string& weapon) {
    float coefficient = 1;
    for (const ArmorPerk* perk : Worn()) coefficient *= perk->GetDamageCoef(weapon);
    return coefficient;
}

std::string ArmorPerk::GetLocalizedText(const std::string& set) const {
    const std::string half = Localization::Text(Name() + "Power", int(Value()));
    const bool isOnePiece = GameData::Whole(set, "BonusHalf") == 1;
    const std::string text = Perk::GetLocalizedText() + " ";
    if (isOnePiece) return text + Localization::Text("shop.piece.power", half);
    return text + Localization::Text("shop.set.power", half, int(ExtraValue()));
}
