/*
 * Plays a character in place of a person. Each frame OnFrame picks one behavior from the stage of
 * the match: riding, falling, strolling before the start, or, on the island, meeting a foe or
 * roaming. `_senses` says who is seen or heard, `_feet` walk, and `_hands` turn and shoot.
 * Strolling, roaming, fleeing and hiding share `_goal`, so whichever set it last decides where he
 * walks, and `_rests` holds the time until which he stands still.
 */
#include "PartnerMind.h"

#include "BattleButtons.h"
#include "BattleRoyaleController.h"
#include "CameraController.h"
#include "ConsumableHealthController.h"
#include "Engine/Data/GameData.h"
#include "Events.h"
#include "GlobalVariables.h"
#include "NetworkController.h"
#include "PlayerEmotionController.h"
#include "PlayerFlightController.h"
#include "StormController.h"
#include "UserConsumables.h"
#include "Weapon.h"

// For whoever tunes them: `grep "partner:" Data/partners/*/game.log`
static void Tell(const std::string& what) {
    const Ref<BattleRoyaleController>& match = BattleRoyaleController::instance;
    Log::Information("partner: " + what + " at " + std::to_string(match ? BattleRoyaleTimer::GetServerTime() - match->Timer()->Plan().timeStart : 0) + " s");
}

// Drops the height, so that lengths are measured along the ground.
static Vector3 Level(const Vector3& way) { return {way.x, 0, way.z}; }

void PartnerMind::OnCreated() {
    _me = Object()->Get<PlayerManager_2>();
    _senses = std::make_unique<Senses>(_me);
    _feet = std::make_unique<Footwork>(_me);
    _hands = std::make_unique<Marksman>(_me);
    _goal = _home = _me->Object()->Position();
    Events::onMyPlayerDamaged.Add({this, [this](float damage) {
                                       if (damage > 0) _senses->FeelHit();
                                   }});
    // Until now the goal was the place where he was created, which may be far from where he comes
    // down.
    PlayerFlightController::onLanding.Add({this, [this] { _goal = _me->Object()->Position(), Tell("lands"); }});
    Events::onMyPlayerDeath.Add({this, [] { Tell("dies"); }});
}

// Courage and curiosity are used as chances and belong between 0 and 1; care and reaction are
// seconds.
void PartnerMind::Become(const std::string& character) {
    const auto number = [&](const char* field) { return GameData::Number(character, field); };
    courage = number("Courage"), care = number("Care"), curiosity = number("Curiosity");
    _reaction = number("Reaction");
    _hands->error = number("Error"), _hands->haste = number("Haste");
}

void PartnerMind::OnFrame() {
    // Let go at the start of every frame, even when he is dead, so that fire goes on only while
    // something asks for it again.
    GlobalVariables::isFire = false;
    if (_me->dead) return;
    if (BattleRoyaleController::IsPlayerInUfo()) return Ride();
    if (BattleRoyaleController::IsPlayerFly()) return Fall();
    const BattleRoyaleController* const royale = BattleRoyaleController::instance.Get();
    if (royale && royale->startPlayerState == BattleRoyaleController::StartPlayerState::WARM_UP) return Stroll();

    _senses->Look();
    if (_senses->Foe()) return Meet(*_senses->Foe());
    // With nobody in sight the decision lapses, and the next meeting is decided afresh, even with
    // the same foe.
    _plan = Plan::None;
    Heal();
    // With a clip of 30 he reloads from 14 rounds down, and only here, where no foe is in sight.
    if (const Ref<Weapon>& weapon = _me->currWeapon; weapon && weapon->AmmoInClip() < weapon->Controller()->ClipSize / 2) BattleButtons::Reload();
    Roam();
}

// --- How he comes to the island

// He leaves the carrier where it comes nearest to the place that he likes.
void PartnerMind::Ride() {
    // Chosen once and kept for the fall. Without any places it is the origin of the map.
    if (!_landing) {
        const std::vector<Pose> places = NetworkController::Places("Loot");
        _landing = places.empty() ? Vector3() : places[size_t(Random::Between(0, int(places.size())))].position;
    }
    const float away = Level(*_landing - GlobalVariables::currentPlayer->Position()).Length();
    // Distances of 120, 90, 80 and 85 make him jump at 85, the first that isn't a new minimum. If
    // he may not jump yet, he tries again in later frames while he gets no nearer.
    const bool comesNearer = away < _nearest;
    _nearest = std::min(_nearest, away);
    if (!comesNearer && PlayerFlightController::instance->MayJump()) PlayerFlightController::instance->Jump();
}

// Far away he looks ahead to glide, above the place straight down.
void PartnerMind::Fall() {
    constexpr float above = 4, wide = 60, flat = 35, steep = 78;
    const Vector3 way = Level(_landing.value_or(Vector3()) - _me->Object()->Position());
    // From 60 meters on he looks down by 35 degrees, at 30 meters by 56.5 and right above the
    // place by 78.
    const float away = way.Length(), pitch = Lerp(steep, flat, Clamp01(away / wide));
    // Within a meter the direction says little and would swing about, so he keeps his view.
    if (away > 1) _hands->Turn(Quaternion::Euler(pitch, Quaternion::Look(way).EulerAngles().y, 0) * Vector3::Forward);
    _me->SetMoveDirection(away > above ? way.Normalized() : Vector3());
}

// --- While nothing happens

void PartnerMind::Stroll() {
    constexpr float round = 7;
    if (_me->emotionEnabled) return;
    if (Time::Now() < _rests) return _feet->Stand(), LookAround();
    if (!_feet->IsNear(_goal) && !_feet->IsLost()) return GoOn(_goal);
    // Reached only when he has arrived or lost his way. The new goal is set at once, but he walks
    // there after the rest.
    _rests = Time::Now() + Random::Between(0.5f, 4.f);
    const std::vector<Ref<TargetableObject>>& people = TargetableObject::All();  // he may be the one himself
    // In three of ten cases, or with nobody there, he stays around his first place; otherwise he
    // drifts toward somebody.
    const Vector3 somebody = people.empty() || Random::Share() < 0.3f ? _home : people[size_t(Random::Between(0, int(people.size())))]->Object()->Position();
    _goal = _feet->ReachableNear(somebody + Level(Random::InSphere()) * round);
    const std::vector<std::string>& gestures = GameData::Items("Emotions");
    // The second draw happens only if the first fails, so a gesture comes in about 19 of 100
    // cases, not 25.
    if (Random::Share() < 0.25f) BattleButtons::Jump();
    else if (Random::Share() < 0.25f && !gestures.empty())
        Object()->Get<PlayerEmotionController>()->StartAnimation(gestures[size_t(Random::Between(0, int(gestures.size())))]);
}

void PartnerMind::GoOn(const Vector3& place) {
    _feet->GoTo(place);
    // Without a heading there is nothing to look along, so the view stays.
    if (_feet->Heading() != Vector3::Zero) _hands->Turn(_feet->Heading());
}

// Whoever stands turns his head now and then, and to where he heard something.
void PartnerMind::LookAround() {
    if (Time::Now() > _looksAround) {
        _looksAround = Time::Now() + Random::Between(0.6f, 1.8f);
        _view = Quaternion::Euler(Random::Between(-5.f, 12.f), _me->Object()->EulerAngles().y + Random::Between(-110.f, 110.f), 0) * Vector3::Forward;
    }
    // A suspicion is a place, so the eye's position is subtracted to get a direction, aimed 1.3
    // meters above that place. The random view is a direction already.
    _hands->Turn(_senses->Suspicion() ? *_senses->Suspicion() + Vector3::Up * 1.3f - _me->EyePosition() : _view);
}

void PartnerMind::Roam() {
    // Comes before the rest, or he would stand while the time for his way runs out.
    if (IsStormDue()) return FleeStorm(true);
    if (Time::Now() < _rests) return _feet->Stand(), LookAround();
    if (_feet->IsNear(_goal) || _feet->IsLost()) return Arrive();
    GoOn(_goal);
}
void PartnerMind::Arrive() {
    constexpr size_t remembers = 12;
    // Also done when he got lost, so that NextThing doesn't send him straight back to a thing that
    // he can't reach.
    _seen.push_back(_goal);
    if (_seen.size() > remembers) _seen.erase(_seen.begin());
    // With courage 1 he rests for 2 to 4 seconds, with 0 for up to 12. This must precede
    // ChooseGoal, which clears the rest when he follows a sound.
    _rests = Time::Now() + Random::Between(2.f, 4.f + 8 * (1 - courage));
    ChooseGoal();
}

// After a sound, if he dares; else to a thing nearby, or somewhere that stays safe.
void PartnerMind::ChooseGoal() {
    constexpr float walk = 50;
    // Squared, so that the timid seldom go: courage of 0.5 gives a chance of one in four.
    if (_senses->Suspicion() && Random::Share() < courage * courage) {
        _goal = _feet->ReachableNear(*_senses->Suspicion());
        _rests = 0;
        // Forgotten once followed, or the same sound could draw him again on arrival.
        return _senses->Forget();
    }
    // If nothing unknown lies near, he goes on to the random walk below.
    if (Random::Share() < curiosity)
        if (const std::optional<Vector3> thing = NextThing()) return void(_goal = _feet->ReachableNear(*thing));
    const StormController* const storm = StormController::instance.Get();
    const Vector3 here = _me->Object()->Position();
    Vector3 toward;
    if (storm && storm->Next().radius > 0) toward = Vector3{storm->Next().plannedPosX, 0, storm->Next().plannedPosZ} - Level(here);
    // Half the way to the middle of the next circle, but at most 50 meters, is added to the random
    // step: 30 for a middle 60 meters off, 50 for one 300 off.
    _goal = _feet->ReachableNear(here + Level(Random::InSphere()) * walk + toward.Normalized() * std::min(toward.Length() / 2, walk));
}
std::optional<Vector3> PartnerMind::NextThing() const {
    constexpr float far = 60, same = 3;
    const Vector3 here = _me->Object()->Position();
    std::optional<Vector3> nearest;
    for (const Pose& thing : NetworkController::Places("Loot")) {
        const float away = Vector3::Distance(thing.position, here);
        // Measured flat and with some room, because what he remembers is the reachable spot near a
        // thing, not the thing itself.
        const bool isKnown = std::ranges::any_of(_seen, [&](const Vector3& place) { return Level(place - thing.position).Length() < same; });
        if (!isKnown && away < far && (!nearest || away < Vector3::Distance(*nearest, here))) nearest = thing.position;
    }
    return nearest;
}

// --- The storm

static bool IsWithin(const ZoneCycles& circle, const Vector3& place, float share) {
    return Vector2{place.x - circle.plannedPosX, place.z - circle.plannedPosZ}.Length() < circle.radius * share;
}

// He leaves in time for his way, and some seconds earlier.
bool PartnerMind::IsStormDue() const {
    constexpr float pace = 4;  // meters a second, with all turns
    const StormController* const storm = StormController::instance.Get();
    if (!storm || storm->Next().radius <= 0) return false;
    const ZoneCycles& next = storm->Next();
    const Vector3 here = _me->Object()->Position();
    if (IsWithin(next, here, 0.9f)) return false;
    // At 200 meters from the middle of a circle of 100, the way is 200 - 90 = 110 meters or 27.5
    // seconds. With care of 10 he leaves when less than 37.5 seconds are left.
    const float way = Vector2{here.x - next.plannedPosX, here.z - next.plannedPosZ}.Length() - next.radius * 0.9f;
    return float(next.timeToStartReduce - BattleRoyaleTimer::GetServerTime()) < way / pace + care;
}
void PartnerMind::FleeStorm(bool looksAhead) {
    const ZoneCycles& next = StormController::instance->Next();
    // A goal that lies well inside is kept, so that he doesn't change direction every frame.
    if (!IsWithin(next, _goal, 0.9f) || _feet->IsLost()) {
        // Drawn within 0.8 of the radius, so that it still passes the test for 0.9 when the
        // reachable spot lies a little aside.
        const Vector3 anywhere = Random::InSphere() * (next.radius * 0.8f);
        _goal = _feet->ReachableNear({next.plannedPosX + anywhere.x, _me->Object()->Position().y, next.plannedPosZ + anywhere.z});
    }
    // In a fight only the feet get the goal, since GoOn would turn his aim away from the foe.
    if (looksAhead) GoOn(_goal);
    else _feet->GoTo(_goal);
}

// --- Others

// He needs a moment, and then makes up his mind once.
void PartnerMind::Meet(const TargetableObject& foe) {
    constexpr float close = 15, hurt = 0.35f, small = 25;  // meters; a share of the health; meters: what is far is noticed late
    const float away = Vector3::Distance(foe.Middle(), _me->EyePosition());
    // With a reaction of 0.4 seconds, a foe 50 meters away is noticed after 0.4 * 3 = 1.2 seconds;
    // until then he goes on as if alone.
    if (_senses->SeenFor() < _reaction * (1 + away / small)) return Roam();
    // Drawn once for each foe. A new draw every frame would sooner or later make even a timid one
    // fight.
    if (_planned != _senses->Foe() || _plan == Plan::None) {
        _planned = _senses->Foe();
        _plan = away < close || Random::Share() < courage ? Plan::Fight : Plan::Hide;
    }
    const float health = GlobalVariables::playerHealth() / std::max(1.f, GlobalVariables::maxPlayerHealth);
    // Asked every frame, whatever the plan. Courage of 0 flees below 70% of the health, 0.5 below
    // 35%, and 1 never for that reason; a reload sends anybody into cover.
    const bool flees = health < hurt * (1 - courage) * 2 || (_me->currWeapon && _me->currWeapon->IsReload());
    if (IsStormDue()) {  // then he shoots as he runs
        if (_me->currWeapon) _hands->Attack(foe.Middle());
        return FleeStorm(false);
    }
    if (!_me->currWeapon || _plan == Plan::Hide || flees) Hide(foe);
    else Fight(foe);
}

void PartnerMind::Fight(const TargetableObject& foe) {
    constexpr float tooClose = 5;
    _hands->Attack(foe.Middle());
    _feet->Dodge(foe.Object()->Position(), tooClose, _hands->Reach());
}

// Out of his sight, behind the nearest thing.
void PartnerMind::Hide(const TargetableObject& foe) {
    constexpr int directions = 8;
    constexpr float run = 14;
    static const LayerMask walls = Value("Default Terrain").As<LayerMask>();
    const Vector3 here = _me->Object()->Position(), eyes = foe.Middle() + Vector3::Up * 0.6f;
    const auto isHidden = [&](const Vector3& place) {
        // Hidden means that a ray from the foe's eyes to a meter above the place meets a wall on
        // its way.
        return Physics::Ray(eyes, (place + Vector3::Up - eyes).Normalized(), Vector3::Distance(place + Vector3::Up, eyes), walls);
    };
    // Looks for cover at most every 0.8 seconds, as each search casts several rays, and only if
    // the present goal no longer serves.
    if (Time::Now() > _hides && (_feet->IsNear(_goal) || _feet->IsLost() || !isHidden(_goal))) {
        _hides = Time::Now() + 0.8;
        const Vector3 away = Level(here - foe.Object()->Position()).Normalized();
        // Straight away from the foe is the fallback. Eight tries follow, up to 120 degrees to
        // either side and about 5 to 14 meters far; each hidden one replaces the goal, so the last
        // one found counts.
        _goal = _feet->ReachableNear(here + away * run);
        for (int i = 0; i < directions; i++) {
            const Vector3 place = _feet->ReachableNear(here + Quaternion::Euler(0, Random::Between(-120.f, 120.f), 0) * away * Random::Between(run / 3, run));
            if (isHidden(place)) _goal = place;
        }
    }
    GoOn(_goal);
}

void PartnerMind::Heal() {
    constexpr float worthIt = 0.6f;
    // Of 100 at most, he heals from 60 down.
    if (GlobalVariables::playerHealth() > GlobalVariables::maxPlayerHealth * worthIt) return;
    const auto* const item = UserConsumables::Instance().GetNotEmpty(CONSUMABLE_TYPE::Health);
    if (!item) return;
    // Made on first need and then kept, so that later presses go to the same controller.
    if (!_medkit) _medkit = std::make_unique<ConsumableHealthController>(item->Id, 0);
    _medkit->OnButtonDown();
}
