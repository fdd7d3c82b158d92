/*
 * Keeps a record of each enemy and picks one for the partner to go and search for. Watch, once a
 * second, notes where each has stayed, when he was last in the air and when he last had company;
 * Meet adds the partner's own encounters. From these records ToSearch finds whoever has hidden too
 * long or been alone too long, and leaves him to another partner who is nearer. It knows only
 * those whom Watch has already entered.
 */
#include "Wanted.h"

#include "BattleRoyaleScene.h"
#include "PlayerManager_2.h"
#include "RoomValues.h"
#include "Walls.h"

static Ref<PlayerManager_2> PlayerOf(const TargetableObject& one) { return one.Object()->Get<PlayerManager_2>(); }
static bool IsPartner(const TargetableObject& one) {
    const Ref<PlayerManager_2> player = PlayerOf(one);
    return player && player->Owner() && RoomValues::GetPlayerBool(player->Owner(), "Partner");
}
// A target without a player is neither a partner nor a person.
static bool IsPerson(const TargetableObject& one) { return PlayerOf(one) && !IsPartner(one); }
static bool Shoots(const TargetableObject& one) { return PlayerOf(one) && PlayerOf(one)->isShoot; }
static bool IsInTheAir(const TargetableObject& one) {
    constexpr float jump = 5;
    // Measured from the middle of the body, with enough room that a mere jump doesn't count as
    // flying.
    return BattleRoyaleScene::HeightAboveGround(one.Middle()) > jump;
}

// Behind a wall one passes by without a word.
bool Wanted::IsBeside(const TargetableObject& one, const TargetableObject& somebody) const {
    constexpr float near = 30;  // meters
    const Vector3 way = one.Middle() - somebody.Middle();
    // The partner himself is no company for others here; his own meetings come in through Meet.
    const bool isNear = &one != &somebody && one.Object() != _me && !one.IsDead() && way.Length() < near;
    return isNear && !Physics::Ray(somebody.Middle(), way.Normalized(), way.Length(), Walls::Layers());
}
bool Wanted::HasCompany(const TargetableObject& somebody) const {
    const auto isBeside = [&](const Ref<TargetableObject>& one) { return IsBeside(*one, somebody); };
    return std::ranges::any_of(TargetableObject::All(), isBeside);
}
// Whoever only runs past him may not even have been seen.
bool Wanted::IsFoughtWith(const TargetableObject& somebody) const {
    return std::ranges::any_of(TargetableObject::All(), [&](const Ref<TargetableObject>& one) {
        // One of the two shooting is enough, whichever it is, as long as no wall stands between
        // them.
        return (Shoots(*one) || Shoots(somebody)) && IsBeside(*one, somebody);
    });
}

bool Wanted::IsInCompany(const Vector3& place) const {
    constexpr float about = 30;  // meters
    return std::ranges::any_of(_others, [&](const Other& other) {
        // Between two rounds of Watch a record may outlive its target, so each reader checks who
        // first.
        if (!other.who || !IsPerson(*other.who)) return false;
        return Vector3::Distance(other.who->Object()->Position(), place) < about && HasCompany(*other.who);
    });
}

void Wanted::Watch() {
    constexpr double often = 1;
    const double now = Time::Now();
    if (now < _looks) return;
    _looks = now + often;
    // Clears the dead records before the loops below, which use who without a check. Whoever
    // becomes an enemy again starts with a new record.
    std::erase_if(_others, [](const Other& other) { return !other.who || !other.who->IsEnemy(); });
    for (const Ref<TargetableObject>& one : TargetableObject::All()) {
        if (one->Object() == _me || !one->IsEnemy() || std::ranges::count(_others, one, &Other::who)) continue;
        // Whoever stands still is soon looked for, whoever walks up and down in his house a little later.
        const Vector3 place = one->Object()->Position();
        // Both stays begin at the same place and run side by side: 2 meters to and fro for over 30
        // seconds fulfils the first, 8 meters only the second, after 60.
        const Stay still{.room = 3, .patience = 30, .place = place, .since = now};
        const Stay inHouse{.room = 10, .patience = 60, .place = place, .since = now};
        _others.push_back({.who = one, .stays = {still, inHouse}, .landed = now});
    }
    for (Other& other : _others) {
        const Vector3 place = other.who->Object()->Position();
        for (Stay& stay : other.stays)
            if (Vector3::Distance(stay.place, place) > stay.room) {
                // The place moves only when he leaves the room around it, so a slow drift can't
                // pass for staying: it adds up until he is outside.
                stay.place = place;
                stay.since = now;
            }
        // Renewed as long as he is in the air, so afterwards it holds about the time of his
        // landing. Company up there doesn't count.
        if (IsInTheAir(*other.who)) other.landed = now;
        else if (other.HasFought() ? HasCompany(*other.who) : IsFoughtWith(*other.who)) other.met = now;
    }
}
void Wanted::Meet(const TargetableObject& foe, bool shoots) {
    const auto met = std::ranges::find_if(_others, [&](const Other& other) { return other.who.Get() == &foe; });
    // A mere sight renews the time only for whoever has fought before; shots always do, provided
    // Watch has a record of him.
    if (met != _others.end() && (shoots || met->HasFought())) met->met = Time::Now();
}

const Wanted::Stay* Wanted::Hideout(const Other& other) {
    const auto isLong = [](const Stay& one) { return Time::Now() > one.since + one.patience; };
    // The narrow stay comes first, so its closer place is preferred when both have lasted long
    // enough.
    const auto stay = std::ranges::find_if(other.stays, isLong);
    return stay == other.stays.end() ? nullptr : &*stay;
}
// Everybody has time to find a weapon first. Whoever is far away
// sets out sooner: where few play, the way to him takes a minute.
bool Wanted::IsAlone(const Other& other) const {
    constexpr double arrives = 30, rests = 45;  // seconds after his landing, and after he had company
    constexpr float pace = 6;                   // meters a second
    const double way = Vector3::Distance(_me->Position(), other.who->Object()->Position()) / pace;
    // The way is counted as time already passed: at 120 meters it takes 20 seconds, so he may set
    // out 10 seconds after the landing, and from 180 meters on at once.
    if (IsInTheAir(*other.who) || Time::Now() + way < other.landed + arrives) return false;
    // Unless IsLast holds, partners aren't sought for being alone, only for hiding.
    return IsLast() || (IsPerson(*other.who) && Time::Now() > other.met + rests);
}

// Whoever hides himself looks for nobody, and people may do as they like.
bool Wanted::IsNearest(const Other& wanted) const {
    const Vector3 place = wanted.who->Object()->Position();
    const float away = Vector3::Distance(_me->Position(), place);
    return std::ranges::none_of(_others, [&](const Other& other) {
        if (&other == &wanted || !other.who || !IsPartner(*other.who) || Hideout(other)) return false;
        // Strictly nearer, so of two at the same distance neither holds the other back and
        // somebody goes.
        return Vector3::Distance(other.who->Object()->Position(), place) < away;
    });
}

std::optional<Vector3> Wanted::ToSearch(float about) const {
    for (const Other& other : _others) {
        if (!other.who || !other.who->IsEnemy()) continue;
        const Stay* const hideout = Hideout(other);
        // A hideout is searched at the place where the stay began, not where he stands now, which
        // may be off by the room of that stay.
        const Vector3 place = hideout ? hideout->place : other.who->Object()->Position();
        // The first in the order of the records is taken, not the nearest. The scatter keeps the
        // partner from walking straight up to somebody whom he can't see; with about at 0 he
        // would.
        if ((hideout || IsAlone(other)) && IsNearest(other)) return place + Random::InSphere() * about;
    }
    return {};
}
