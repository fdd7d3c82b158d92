/*
 * Turns hits and kills into experience and messages for banners. Each hit overwrites the kind of
 * the last one; OnKill then reads that kind, has CheckKillInfo send the messages, and sets it back
 * to Common. So a hit must be told before the kill that it causes.
 */
#include "KillingInfo.h"

#include "DamageGetter.h"
#include "Engine/Events/AlwaysHears.h"
#include "Falling.h"
#include "ModeController.h"
#include "ModeRules.h"
#include "WeaponData.h"

// Nothing uses the name: constructing the object is what ties SetLastShootData to the hits.
static const AlwaysHears hears(&DamageGetter::onMyHit, &KillingInfo::SetLastShootData);
void KillingInfo::SetLastShootData(const std::string& weaponName, bool IsHeadShot, float distance) {
    // The order decides: a blast or a tool keeps its own kind even if the head was hit.
    lastHit = Falling::IsBlast(weaponName) ? TypeKill::ExplosionKill
        : WeaponData::IsTool(weaponName)   ? TypeKill::Butcher
        : IsHeadShot                       ? TypeKill::HeadShot
                                           : TypeKill::Common;
    lastDistance = distance;
}

// Where the last one wins his place does, and among friends nothing.
static bool DoKillsPay() {
    const ModeRules& rules = ModeController::Rules();
    return ModeController::isOnline && !rules.lastOneWins && !rules.isFriendly;
}

int KillingInfo::OnKill(int expCommon) {
    // Counted first, so that the messages and the experience below include this kill.
    if (ModeController::Rules().killsInARow) KillingRange++;
    if (!DoKillsPay()) {
        CheckKillInfo(0, 0);
        lastHit = TypeKill::Common;  // an ally's kill may come next
        return expCommon;
    }
    // A special kind adds 1: 10 becomes 11 with a head shot.
    const int exp = expCommon + (lastHit != TypeKill::Common), ofRange = GetExpForCurrentRange();
    CheckKillInfo(exp, ofRange);
    lastHit = TypeKill::Common;
    return exp + (ExpForRanges.contains(KillingRange) ? ofRange : 0);
}

// That of the longest row that is not longer than this one.
int KillingInfo::GetExpForCurrentRange() {
    // With entries for 2 and 4, a row of 3 gets that of 2, and a row of 1 gets 0.
    const auto longer = ExpForRanges.upper_bound(KillingRange);
    return !ModeController::isOnline || longer == ExpForRanges.begin() ? 0 : std::prev(longer)->second;
}

void KillingInfo::CheckKillInfo(int exp, int expForMultikill) {
    const bool isSpecial = lastHit != TypeKill::Common;
    // The exchange empties exp, so that a message about the row, if one follows, doesn't show the
    // same experience again.
    if (isSpecial) onShowKillInfo({lastHit, std::exchange(exp, 0), KillingRange});
    const auto inARow = [&](TypeKill type) { onShowKillInfo({type, expForMultikill + exp, KillingRange}); };
    if (KillingRange >= 5) inARow(TypeKill::Multikill);
    else if (KillingRange == 4) inARow(TypeKill::Destroyer);
    else if (KillingRange == 3) inARow(TypeKill::TripleKill);
    else if (KillingRange == 2) inARow(TypeKill::DoubleKill);
    else if (!isSpecial) onShowKillInfo({TypeKill::Common, exp, KillingRange});
}
