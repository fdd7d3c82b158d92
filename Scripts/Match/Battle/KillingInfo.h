#pragma once
#include <map>

#include "Engine/Engine.h"

// What the kills of this machine's player were, how many they are since he came back, and which experience that adds.
// Each hit tells it with what, so that the kill which may follow is known by it.
class KillingInfo {
public:
    enum class TypeKill {
        Common,
        Butcher,
        Destroyer,
        DoubleKill,
        TripleKill,
        ExplosionKill,
        HeadShot,
        Multikill,
        Flagship
    };
    struct KillingMessage {
        TypeKill typeKill;
        int expKill, killingRange;  // experience, and the kills in a row
    };

    static inline std::map<int, int> ExpForRanges;  // experience by kills in a row
    static inline int KillingRange = 0;             // kills in a row, where the mode counts them
    static inline TypeKill lastHit = TypeKill::Common;
    static inline float lastDistance = 0;  // of that hit, in meters
    BEGINS_ANEW(ExpForRanges, KillingRange, lastHit, lastDistance)

    // For banners: one kill may tell two things.
    static inline HandlerList<const KillingMessage&> onShowKillInfo;

    static void SetLastShootData(const std::string& weaponName, bool IsHeadShot, float distance = 0);
    static int OnKill(int expCommon);  // answers the experience of this kill
    static int GetExpForCurrentRange();
    static void ResetKillingRange() { KillingRange = 0; }

private:
    static void CheckKillInfo(int exp, int expForMultikill);
};
DESCRIBE_ENUM(KillingInfo::TypeKill,
    (Common, Butcher, Destroyer, DoubleKill, TripleKill, ExplosionKill, HeadShot, Multikill, Flagship))
