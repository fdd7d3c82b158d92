/*
 * Decides what the partner does about a foe he sees. Act first lets his reaction time pass, then
 * has Decide choose a plan once for this foe, and carries it out through Fight or Hide. Wounds,
 * reloading or a missing weapon can make him hide in spite of a plan to fight, without changing
 * the plan. The plan lives in the partner, where losing the foe resets it.
 */
#include "MeetsFoe.h"

#include "Walls.h"
#include "Weapon.h"
#include "WeaponData.h"

using Plan = Partner::Plan;
static constexpr float nearby = 15;  // meters

bool MeetsFoe::Act() {
    constexpr float hurt = 0.35f, small = 25;  // a share of the health; meters: what is far is noticed late
    if (!_he.senses.Foe()) {
        // Only a foe whom he meant to fight counts as lost, which FollowsSound takes as a reason
        // to run after him.
        if (std::exchange(_he.plan, Plan::None) == Plan::Fight) _he.hasLostFoe = true;
        return false;
    }
    const TargetableObject& foe = *_he.senses.Foe();
    _he.met = Time::Now();
    const float away = Vector3::Distance(foe.Middle(), _he.body->EyePosition());
    // With a reaction of 0.4 seconds, a foe 50 meters away must be seen for 0.4 * (1 + 50 / 25) =
    // 1.2 seconds. Until then he goes on as before.
    if (_he.senses.SeenFor() < _he.temper.reaction * (1 + away / small)) {
        _he.feet.KeepGoing();
        return true;
    }
    _he.wanted.Meet(foe, _he.body->isShoot);
    if (_planned != _he.senses.Foe() || _he.plan == Plan::None) Decide(away);
    _he.arsenal.TakeFor(away);
    const Ref<Weapon>& weapon = _he.body->currWeapon;
    // Courage lowers the limit: at 0 he counts as hurt below 0.7 of his health, at 0.5 below 0.35,
    // and at 1 never.
    const bool isHurt = _he.body->life->HealthLeft() < hurt * (1 - _he.temper.courage) * 2;
    const bool flees = isHurt || (weapon && weapon->IsReload());
    if (flees) Scavenger::CraftToHeal(hurt);
    if (_he.storm.DrivesOn(_he.Place())) {
        if (weapon) _he.hands.Attack(foe.Middle());
        // Only his hands have been used here; the answer false leaves the feet to an activity that
        // takes him out of the storm.
        return false;
    }
    const bool isArmed = Arsenal::IsArmed() || away < nearby || Partner::IsLate();
    if (!weapon || _he.plan == Plan::Hide || flees || !isArmed) Hide(foe);
    else Fight(foe);
    return true;
}

void MeetsFoe::Decide(float away) {
    _planned = _he.senses.Foe();
    // A partner who is searching, or has the foe within 15 meters, fights for certain; otherwise
    // his courage is the chance of it.
    _he.plan = _he.searches || away < nearby || Random::Share() < _he.temper.courage ? Plan::Fight : Plan::Hide;
    _shelter = _he.feet.Goal();
    Partner::Tell(_he.plan == Plan::Fight ? "fights somebody" : "hides from somebody");
}

void MeetsFoe::Fight(const TargetableObject& foe) {
    constexpr float tooClose = 5;
    const bool swings = WeaponData::Instance().LastSlot == Arsenal::Tools;
    _he.hands.Attack(foe.Middle());
    _he.feet.Dodge(foe.Object()->Position(), swings ? 0 : tooClose, _he.hands.Reach() * (swings ? 0.7f : 1));
}

// Out of the foe's sight, behind a wall of his own or the nearest thing.
void MeetsFoe::Hide(const TargetableObject& foe) {
    if (_he.BuildWall(foe.Object()->Position())) return;
    constexpr float run = 14;
    constexpr int tries = 8;
    const Vector3 eyes = foe.Middle() + Vector3::Up * 0.6f;
    // A place is hidden if the ray from a little above the foe's middle to one meter above the
    // place strikes something on the way.
    const auto isHidden = [&](const Vector3& place) {
        const Vector3 way = place + Vector3::Up - eyes;
        return Physics::Ray(eyes, way.Normalized(), way.Length(), Walls::Layers()).has_value();
    };
    const bool needsAnother = _he.feet.IsNear(_shelter) || _he.feet.IsLost() || !isHidden(_shelter);
    if (Time::Now() > _looksForShelter && needsAnother) {
        _looksForShelter = Time::Now() + 0.8;
        const Vector3 way = _he.Place() - foe.Object()->Position(), away = Vector3{way.x, 0, way.z}.Normalized();
        // Straight away from the foe is what remains if none of the tries is hidden. Among those
        // that are, the last one found wins.
        _shelter = _he.feet.ReachableNear(_he.Place() + away * run);
        for (int i = 0; i < tries; i++) {
            const Vector3 aside = Quaternion::Euler(0, Random::Between(-120.f, 120.f), 0) * away;
            const Vector3 place = _he.feet.ReachableNear(_he.Place() + aside * Random::Between(run / 3, run));
            if (isHidden(place)) _shelter = place;
        }
    }
    _he.GoOn(_shelter);
}
