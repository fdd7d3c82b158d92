/*
 * Takes each report of the battle royale's timer about the storm, moves the safe circle, and
 * derives from it the screen effects, the damage and the danger that the music tells. SetCicle
 * stores both circles before anything else, because Where and IsOutside, which the later steps
 * ask, read them. Until its first call IsOutside is false everywhere.
 */
#include "StormController.h"

#include "Engine/Rooms/Relay.h"
#include "Events.h"
#include "Maps.h"
#include "MusicContainer.h"
#include "PlayerEyes.h"
#include "PlayerManager_2.h"
#include "StormEffectController.h"

using PlayerState = BattleRoyaleController::PlayerState;

static void ShowEffects(bool shown) {
    if (StormEffectController::instance) StormEffectController::instance->ActivateEffects(shown);
}

void StormController::OnCreated() {
    instance = this;
    _stages = ServerDataReducing::All();
    BattleRoyaleTimer::onStorm.Add({this, &StormController::SetCicle});
    // Its course ends then, too, so nobody else would tell them.
    Events::OnBattleRoyalEnd.Add({this, [] { ShowEffects(false); }});
}

PlayerState StormController::Where(const Vector3& place) const {
    const auto away = [&](const ZoneCycles& circle) { return (Vector2{place.x, place.z} - circle.Middle()).Length(); };
    // The next circle is asked first, so its inside wins over the present one. At the end of a
    // plan its radius is 0, and no distance is less than that, so it shelters nobody.
    if (away(_next) < _next.radius) return PlayerState::GAME_INSIDE_LITTLE_CIRCLE;
    return away(_circle) > _circle.radius ? PlayerState::GAME_OUTSIDE_BIG_CIRCLE : PlayerState::GAME_BETWEEN_CIRCLES;
}

bool StormController::IsHeard() {
    const Ref<BattleRoyaleController>& match = BattleRoyaleController::instance;
    return !match || match->playerState != PlayerState::MATCH_OVER || match->isObserve;
}

void StormController::SetCicle(const ZoneCycles& from, const ZoneCycles& to, float share) {
    _circle = ZoneCycles::Between(from, to, share, Maps::SizeHere());
    _next = to;
    _rages = true;
    const Ref<SceneObject>& followed = PlayerEyes::followed;
    // Without a followed figure the effects go off; StormEffectController reads its position when
    // they come on.
    ShowEffects(IsHeard() && followed && IsOutside(followed->Position()));
    PlayerDamage();
    TellDanger();
}

// The music doesn't come to rest any more when few are left, or little room.
void StormController::TellDanger() const {
    constexpr int few = 3;
    constexpr float storm = 0.7f, end = 0.5f;
    const Ref<PlayerManager_2> me = PlayerManager_2::Mine();
    const Ref<BattleRoyaleController>& match = BattleRoyaleController::instance;
    if (!me || me->dead() || !match || !match->IsActive) return;
    if (IsOutside(me->Object()->Position())) MusicContainer::FeelDanger(storm);
    else if (match->Timer()->IsInLastCircle() || match->GetNumAlivePlayers() <= few) MusicContainer::FeelDanger(end);
}

float StormController::Damage() const {
    // Without stages the upper bound below would be -1. With five of them, circle 7 is clamped to
    // index 4.
    if (_stages.empty()) return 0;
    const Ref<BattleRoyaleController>& match = BattleRoyaleController::instance;
    const int stage = match ? match->Timer()->CurrentCircle() : 0;
    // In the end all is storm, as strong as it was last.
    return _stages[size_t(Clamp(stage, 0, int(_stages.size()) - 1))].damage;
}

// Whoever runs in and out is hurt no more often than once a second.
void StormController::PlayerDamage() {
    const Ref<PlayerManager_2> me = PlayerManager_2::Mine();
    if (!me || me->dead()) return;
    const PlayerState state = Where(me->Object()->Position());
    const Ref<BattleRoyaleController>& match = BattleRoyaleController::instance;
    // From DEAD on, a place no longer overwrites the state.
    if (match && match->playerState < PlayerState::DEAD) match->playerState = state;
    if (match && !match->MayBeHurt()) return;
    const double now = Time::Now();
    if (state != PlayerState::GAME_OUTSIDE_BIG_CIRCLE || now < _nextHit) return;
    // Counts from the due time, not from this frame, so that hits don't drift: due at 10.00 and
    // met at 10.02 in a frame of 0.03 s, the next is due at 11.00. After a long pause it counts
    // from about now, so missed hits aren't made up for.
    _nextHit = std::max(_nextHit, now - Time::Delta()) + 1;
    Effects::Play("storm-damage", {});
    me->GetDamage(Damage(), Relay::LocalPlayer()->ActorNumber(), "Storm");
    if (me->dead()) onKill();
}
