/*
 * Joins a partner's body, senses, feet, hands and tools into movements that last one frame and
 * have to be asked for again in the next. Walking and standing take a suspicion from the senses
 * and turn the view there; breaking a thing falls back to walking until the thing is within reach.
 * Walls and mending lean on chance and thresholds, and their pauses outlast the frame.
 */
#include "Partner.h"

#include "BattleButtons.h"
#include "BattleRoyaleController.h"
#include "DamageGetter.h"
#include "Engine/Text/Text.h"
#include "Life.h"
#include "RoomClock.h"
#include "Weapon.h"
#include "WeaponData.h"

// Keeps a reference to the temper, not a copy: its owner must outlive this object, and what he
// changes there later counts here at once.
Partner::Partner(const Ref<PlayerManager_2>& its, const Temper& his)
    : body(its), temper(his), senses(its), feet(its), hands(its), wanted(its->Object()) {}

// None where a test lets him play.
static const BattleRoyaleController* Match() { return BattleRoyaleController::instance.Get(); }

// Carrier and fall are asked first, as they don't depend on the state of the match. Without a
// match he counts as being on the island, so that a test can let him play at once.
Partner::Stage Partner::Now() {
    if (BattleRoyaleController::IsPlayerInUfo()) return Stage::Carrier;
    if (BattleRoyaleController::IsPlayerFly()) return Stage::Fall;
    using enum BattleRoyaleController::StartPlayerState;
    return Match() && Match()->startPlayerState == WARM_UP ? Stage::WarmUp : Stage::Island;
}
bool Partner::IsLate() {
    constexpr int few = 3;
    const BattleRoyaleController* const royale = Match();
    return royale && royale->GetNumAlivePlayers() <= few && royale->Timer()->IsInLastCircle();
}

void Partner::Tell(const std::string& what) {
    const int64_t time = Match() ? RoomClock::GetServerTime() - Match()->Timer()->Plan().timeStart : 0;
    const Ref<SceneObject>& me = Life::Mine().body;
    const Vector3 place = me ? me->Position() : Vector3();
    Log::Information(
        Text::Format("partner: after {0} s at {1} {2} {3} {4}", time, int(place.x), int(place.y), int(place.z), what));
}

// Whoever walks looks aside now and then, and first to where he heard something: so nobody stands near him unseen.
void Partner::GoOn(const Vector3& place) {
    constexpr double length = 0.8;
    constexpr float aside = 100, back = 25;  // degrees
    feet.GoTo(place);
    // Without a heading there is nothing to look along, so the view and the mark for glances stay
    // as they are.
    if (feet.Heading() == Vector3::Zero) return;
    // _glances is when the next look aside begins, and it is set anew once that look is over. Set
    // to 13 at time 10, he looks ahead until 13 and aside until 13.8.
    if (Time::Now() > _glances + length) {
        _glances = Time::Now() + Random::Between(2.f, 4.f);
        _aside = Random::Share() < 0.5f ? aside : -aside;
    }
    const std::optional<Vector3>& heard = senses.Suspicion();
    const Vector3 side = heard ? *heard - Place() : Quaternion::Euler(0, _aside, 0) * feet.Heading();
    const bool glances = Time::Now() > _glances;
    const float away = hands.Turn(glances ? side : feet.Heading());
    // Turning back counts as glancing too, as long as more than 25 degrees are missing to where he
    // should look.
    senses.glances = glances || away > back;
}

// Whoever stands turns his head now and then, and to where he heard something.
void Partner::StandAndLook() {
    feet.Stand();
    if (Time::Now() > _looksAround) {
        _looksAround = Time::Now() + Random::Between(0.6f, 1.8f);
        const float yaw = body->Object()->EulerAngles().y + Random::Between(-110.f, 110.f);
        _view = Quaternion::Euler(Random::Between(-5.f, 12.f), yaw, 0) * Vector3::Forward;
    }
    const std::optional<Vector3>& heard = senses.Suspicion();
    // A suspicion is a place on the map, _view a direction: so the eyes are subtracted from the
    // first, raised by 1.3 m to look at a body rather than at its feet.
    hands.Turn(heard ? *heard + Vector3::Up * 1.3f - body->EyePosition() : _view);
}

void Partner::Break(const Scavenger::Thing& thing) {
    constexpr float reach = 1.9f, low = 0.25f, straight = 6;  // meters, meters above its foot, degrees
    const Vector3 eyes = body->EyePosition(), foot = thing.pose.position;
    const Ref<Collider> its = thing.place->GetBelow<Collider>();
    const float top = its ? its->WorldBounds().highest.y - low : eyes.y;
    // The spot stays 0.25 m below the thing's top and below his eyes, but not lower than 0.25 m
    // above its foot, unless his eyes are lower still. With eyes 1.6 m above the foot, a box of 1
    // m is struck at 0.75 m and a wall of 3 m at 1.35 m.
    const Vector3 spot{foot.x, std::min(eyes.y - low, std::max(top, foot.y + low)), foot.z}, way = spot - eyes;
    const std::optional<Hit> hit = Physics::Ray(eyes, way.Normalized(), reach, Weapon::LayersOfOthers());
    // Whatever can take damage will do, also if it stands before the thing that he wants: it has
    // to go first.
    if (!hit || !hit->object->Get<DamageGetter>()) return GoOn(foot);
    feet.Stand();
    arsenal.Take(Arsenal::Tools);
    // Turn stands first in the condition so that he goes on turning while the tool isn't in his
    // hand yet.
    hands.Fire(hands.Turn(way) < straight && WeaponData::Instance().LastSlot == Arsenal::Tools);
}

bool Partner::BuildWall(const Vector3& foe) {
    constexpr float near = 9;
    constexpr double slow = 4, again = 15, mends = 4;
    const Vector3 way = foe - Place();
    if (way.Length() < near || !bricks.MayBuild(Bricklayer::Wall)) return false;
    const bool thinksOfIt = Random::Share() < temper.building;
    // A no costs a pause too, 4 s instead of 15; else a burst of hits would throw the dice so
    // often that a yes were nearly certain.
    bricks.Pause(thinksOfIt ? again : slow);
    if (!thinksOfIt) return false;
    hands.Fire(false);  // what he shot with doesn't build
    bricks.Begin(Bricklayer::Wall, way);
    rests = Time::Now() + mends;
    Tell("builds a wall");
    return true;
}

void Partner::MendInPassing() {
    constexpr float worthIt = 0.6f;  // a medkit, of his health
    // He heals with what he has if crafting came to nothing, so that one call doesn't do both.
    if (!Scavenger::CraftToHeal(worthIt)) arsenal.Heal(worthIt);
    const Ref<Weapon>& weapon = body->currWeapon;
    // With a clip of 30 he reloads at 14 rounds, not yet at 15.
    if (weapon && weapon->AmmoInClip() < weapon->Controller()->ClipSize / 2) BattleButtons::Reload();
}
