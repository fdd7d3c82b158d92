#include "PartnerMind.h"

#include "BattleButtons.h"
#include "BattleRoyaleController.h"
#include "CameraController.h"
#include "DamageGetter.h"
#include "Engine/Data/GameData.h"
#include "Engine/Text/Text.h"
#include "Events.h"
#include "Life.h"
#include "PlayerEmotionController.h"
#include "PlayerFlightController.h"
#include "Walls.h"
#include "Weapon.h"
#include "WeaponData.h"

// For whoever tunes them: `grep "partner:" Data/partners/*/game.log`
static void Tell(const std::string& what) {
    const Ref<BattleRoyaleController>& match = BattleRoyaleController::instance;
    const int64_t time = match ? BattleRoyaleTimer::GetServerTime() - match->Timer()->Plan().timeStart : 0;
    const Ref<SceneObject>& me = Life::Mine().body;
    const Vector3 place = me ? me->Position() : Vector3();
    Log::Information(Text::Format("partner: after {0} s at {1} {2} {3} {4}", time, int(place.x), int(place.y), int(place.z), what));
}

static Vector3 Level(const Vector3& way) { return {way.x, 0, way.z}; }

void PartnerMind::OnCreated() {
    _me = Object()->Get<PlayerManager_2>();
    _senses = std::make_unique<Senses>(_me);
    _feet = std::make_unique<Footwork>(_me);
    _hands = std::make_unique<Marksman>(_me);
    _dive = std::make_unique<Skydiver>(_me);
    _wanted = std::make_unique<Wanted>(_me->Object());
    _goal = _home = _me->Object()->Position();
    Events::onMyPlayerDamaged.Add({this, [this](float damage) {
                                       if (damage > 0) FeelHit();
                                   }});
    PlayerFlightController::onLanding.Add({this, [this] { _goal = _me->Object()->Position(), _met = Time::Now(), _feet->SetOff(), Tell("lands"); }});
    Scavenger::onCrafted.Add({this, [](const std::string& item) { Tell("crafts " + item); }});
    Events::onMyPlayerDeath.Add({this, [] { Tell("dies"); }});
}

void PartnerMind::Become(const std::string& character) {
    const auto number = [&](const char* field) { return GameData::Number(character, field); };
    courage = number("Courage"), curiosity = number("Curiosity");
    building = number("Building"), patience = number("Patience");
    _storm.care = number("Care");
    _reaction = number("Reaction");
    _hands->error = number("Error"), _hands->haste = number("Haste");
}

bool PartnerMind::IsBusy() const { return _senses->Foe() || _bricks.IsBuilding() || _arsenal.HoldsGrenade() || _me->trigger.isHeld; }

void PartnerMind::OnFrame() {
    _hands->Fire(false);
    if (_me->dead()) return;
    if (BattleRoyaleController::IsPlayerInUfo()) return _dive->Ride(patience > 0 ? courage : 0);
    if (BattleRoyaleController::IsPlayerFly()) return _dive->Fall(patience > 0 ? courage : 0, *_hands);
    const BattleRoyaleController* const royale = BattleRoyaleController::instance.Get();
    if (royale && royale->startPlayerState == BattleRoyaleController::StartPlayerState::WARM_UP) return Stroll();

    _arsenal.Update();
    _senses->Look();
    _wanted->Watch();
    _senses->glances = false;
    if (_bricks.IsBuilding()) return _feet->Stand(), _bricks.GoOn(*_hands);
    if (ThrowAfter()) return;
    if (_senses->Foe()) return _met = Time::Now(), Meet(*_senses->Foe());
    if (std::exchange(_plan, Plan::None) == Plan::Fight) _chases = true, _heeds = false;
    constexpr float worthIt = 0.6f;  // a medkit, of his health
    if (!Scavenger::CraftToHeal(worthIt)) _arsenal.Heal(worthIt);
    if (const Ref<Weapon>& weapon = _me->currWeapon; weapon && weapon->AmmoInClip() < weapon->Controller()->ClipSize / 2) BattleButtons::Reload();
    Roam();
}

// --- While nothing happens

void PartnerMind::Stroll() {
    constexpr float round = 7;
    if (_me->emotionEnabled) return;
    if (Time::Now() < _rests) return _feet->Stand(), LookAround();
    if (!_feet->IsNear(_goal) && !_feet->IsLost()) return GoOn(_goal);
    _rests = Time::Now() + Random::Between(0.5f, 4.f);
    const std::vector<Ref<TargetableObject>>& people = TargetableObject::All();  // he may be the one himself
    const Vector3 somebody = people.empty() || Random::Share() < 0.3f ? _home : people[size_t(Random::Between(0, int(people.size())))]->Object()->Position();
    _goal = _feet->ReachableNear(somebody + Level(Random::InSphere()) * round);
    const std::vector<std::string>& gestures = GameData::Items("Emotions");
    if (Random::Share() < 0.25f) BattleButtons::Jump();
    else if (Random::Share() < 0.25f && !gestures.empty())
        Object()->Get<PlayerEmotionController>()->StartAnimation(gestures[size_t(Random::Between(0, int(gestures.size())))]);
}

// Whoever walks looks aside now and then, and first to where he heard something: so nobody stands near him unseen.
void PartnerMind::GoOn(const Vector3& place) {
    constexpr double length = 0.8;
    constexpr float aside = 100, back = 25;  // degrees
    _feet->GoTo(place);
    if (_feet->Heading() == Vector3::Zero) return;
    if (Time::Now() > _glances + length) _glances = Time::Now() + Random::Between(2.f, 4.f), _aside = Random::Share() < 0.5f ? aside : -aside;
    const Vector3 side = _senses->Suspicion() ? *_senses->Suspicion() - _me->Object()->Position() : Quaternion::Euler(0, _aside, 0) * _feet->Heading();
    const bool glances = Time::Now() > _glances;
    const float away = _hands->Turn(glances ? side : _feet->Heading());
    _senses->glances = glances || away > back;
}

// Whoever stands turns his head now and then, and to where he heard something.
void PartnerMind::LookAround() {
    if (Time::Now() > _looksAround) {
        _looksAround = Time::Now() + Random::Between(0.6f, 1.8f);
        _view = Quaternion::Euler(Random::Between(-5.f, 12.f), _me->Object()->EulerAngles().y + Random::Between(-110.f, 110.f), 0) * Vector3::Forward;
    }
    _hands->Turn(_senses->Suspicion() ? *_senses->Suspicion() + Vector3::Up * 1.3f - _me->EyePosition() : _view);
}

void PartnerMind::Roam() {
    if (ClearWay()) return;
    if (_storm.DrivesOn(_me->Object()->Position())) return FleeStorm(true);
    if (Time::Now() < _rests) return _feet->Stand(), LookAround();
    if (Climb() || Search() || Follow()) return;
    if (Time::Now() > _thinksAgain) ChooseErrand();
    if (_errand != Scavenger::Nothing) return RunErrand();
    if (_feet->IsNear(_goal) || _feet->IsLost()) return Arrive();
    GoOn(_goal);
}
void PartnerMind::Arrive() {
    _rests = Time::Now() + Random::Between(0.5f, 1 + 3 * (1 - courage));
    ChooseGoal();
}

// At the end to the others, else to a place that stays safe.
void PartnerMind::ChooseGoal() {
    constexpr float walk = 50;
    _feet->SetOff();
    const Vector3 here = _me->Object()->Position();
    const Vector3 toward = Level(WhereOthersAre().value_or(StormWatch::SomewhereSafe(here)) - here);
    _goal = _feet->ReachableNear(here + Level(Random::InSphere()) * (walk / 2) + toward.Normalized() * std::min(toward.Length(), walk));
    if (!_storm.Allows(here, _goal)) _goal = _feet->ReachableNear(StormWatch::SomewhereSafe(here));
}
// Few are left in the last circle.
static bool IsLate() {
    constexpr int few = 3;
    const BattleRoyaleController* const royale = BattleRoyaleController::instance.Get();
    return royale && royale->GetNumAlivePlayers() <= few && royale->Timer()->IsInLastCircle();
}
// Whoever has met nobody for long goes where he hears them, and in the end they look for each other, whatever they have in their hands.
std::optional<Vector3> PartnerMind::WhereOthersAre() const {
    if (patience <= 0 || (!IsLate() && (!Arsenal::IsArmed() || Time::Now() < _met + patience))) return {};
    const Vector3 here = _me->Object()->Position();
    std::optional<Vector3> nearest;
    for (const Ref<TargetableObject>& one : TargetableObject::All()) {
        const Vector3 place = one->Object()->Position();
        const bool isNearer = !nearest || Vector3::Distance(place, here) < Vector3::Distance(*nearest, here);
        if (one->Object() != _me->Object() && one->IsEnemy() && isNearer) nearest = place;
    }
    return nearest;
}

// Round the place where somebody is whom he looks for, until he sees him. On a long way he thinks of it again: another one may be nearer now.
bool PartnerMind::Search() {
    constexpr float first = 8, then = 3;  // meters
    constexpr double often = 8;           // longer than it takes to know that he is lost
    const Vector3 here = _me->Object()->Position();
    const bool isThere = _feet->IsNear(_goal) || _feet->IsLost();
    if (_searches && !isThere && Time::Now() < _searchesAgain) return GoOn(_goal), true;
    _searchesAgain = Time::Now() + often;
    std::optional<Vector3> place = patience > 0 && Arsenal::IsArmed() ? _wanted->ToSearch(_searches && isThere ? then : first) : std::nullopt;
    const auto mayGo = [&] { return StormWatch::IsInSight(*place) || _storm.Allows(here, *place); };
    if (place && _wanted->IsLast() && !mayGo()) place = StormWatch::RefugeNearest(*place);  // there the last one has to come in
    const bool wasSearching = std::exchange(_searches, place && mayGo());
    if (!_searches) return false;
    if (!wasSearching) _errand = Scavenger::Nothing, Tell("looks for somebody");
    else if (isThere) _rests = Time::Now() + Random::Between(0.4f, 1.2f);
    _feet->SetOff();
    _goal = _feet->ReachableNear(*place);
    return true;
}

// Whoever dares goes where he hears something, at once, and lets lie what he wanted; but a person who fights already is left to whom he fights.
// Whom he fought himself he runs after, unless he is badly hurt.
bool PartnerMind::Follow() {
    if (_follows && !_feet->IsNear(_goal) && !_feet->IsLost()) return GoOn(_goal), true;
    _follows = false;
    constexpr float hurt = 0.35f;  // a share of his health
    const std::optional<Vector3>& sound = _senses->Suspicion();
    if (!sound) return _heeds = false;
    if (patience <= 0 || !Arsenal::IsArmed() || std::exchange(_heeds, true)) return false;
    const bool chases = std::exchange(_chases, false) && _me->life->HealthLeft() > hurt;
    _follows = (chases || (Random::Share() < courage * courage && !_wanted->IsInCompany(*sound))) && _storm.Allows(_me->Object()->Position(), *sound);
    if (!_follows) return false;
    _errand = Scavenger::Nothing;
    _feet->SetOff();
    _goal = _feet->ReachableNear(*sound);
    Tell("follows a sound");
    return true;
}

// --- What lies about

// Crafting is done in passing.
bool PartnerMind::ChooseErrand() {
    constexpr double often = 2;
    constexpr float pace = 2, time = 8, apart = 2;  // meters a second; seconds for the rest; meters from where one can stand
    _thinksAgain = Time::Now() + often;
    Scavenger::CraftBest();
    const bool isBusy = Scavenger::Find(_errand);
    const bool isQuiet = !_senses->Suspicion() && Arsenal::IsArmed();
    const Vector3 here = _me->Object()->Position();
    const auto mayGo = [&](const Vector3& place) { return _storm.Allows(here, place); };
    const int before = std::exchange(_errand, _finds.Choose(here, isQuiet && (isBusy || Random::Share() < curiosity), mayGo));
    if (_errand == Scavenger::Nothing) return false;
    if (_errand == before) return true;
    _feet->SetOff();
    const Scavenger::Thing& thing = *Scavenger::Find(_errand);
    if (Vector3::Distance(_feet->ReachableNear(thing.pose.position), thing.pose.position) > apart) {
        _finds.GiveUp(std::exchange(_errand, Scavenger::Nothing));
        _thinksAgain = 0;
        return false;
    }
    const float away = Vector3::Distance(thing.pose.position, here);
    _givesUp = Time::Now() + time + away / pace;
    Tell("goes for " + thing.item + ", " + std::to_string(int(away)) + " m away");
    return true;
}

void PartnerMind::RunErrand() {
    const Scavenger::Thing* const thing = Scavenger::Find(_errand);
    if (thing && (_feet->IsLost() || Time::Now() > _givesUp)) _finds.GiveUp(_errand), Tell("gives up " + thing->item);
    else if (thing && thing->type == TYPEOBJECT::RESOURCE_CONTAINER) return Break(*thing);
    else if (thing) return GoOn(thing->pose.position);
    if (!ChooseErrand()) ChooseGoal();
}

// With his tool, as soon as that reaches it.
void PartnerMind::Break(const Scavenger::Thing& thing) {
    constexpr float reach = 1.9f, low = 0.25f, straight = 6;  // meters, meters above its foot, degrees
    const Vector3 eyes = _me->EyePosition();
    const Ref<Collider> body = thing.place->GetBelow<Collider>();
    const float top = body ? body->WorldBounds().highest.y - low : eyes.y;
    const Vector3 spot{thing.pose.position.x, std::min(eyes.y - low, std::max(top, thing.pose.position.y + low)), thing.pose.position.z}, way = spot - eyes;
    const std::optional<Hit> hit = Physics::Ray(eyes, way.Normalized(), reach, Weapon::LayersOfOthers());
    if (!hit || !hit->object->Get<DamageGetter>()) return GoOn(thing.pose.position);
    _feet->Stand();
    _arsenal.Take(Arsenal::Tools);
    _hands->Fire(_hands->Turn(way) < straight && WeaponData::Instance().LastSlot == Arsenal::Tools);
}

// A crate may fill a doorway or the foot of its stairs. One that still stands after that time may be behind a wall: then he has as long for another way.
bool PartnerMind::ClearWay() {
    constexpr double longest = 12;
    if (_feet->IsStopped() && Time::Now() > _clears) {
        const int nearest = Scavenger::ToBreakAt(_me->Object()->Position());
        _hurdle = nearest == _hurdle ? Scavenger::Nothing : nearest;
        _clears = Time::Now() + longest;
    }
    const Scavenger::Thing* const hurdle = Time::Now() < _clears ? Scavenger::Find(_hurdle) : nullptr;
    if (hurdle) Break(*hurdle);
    return hurdle;
}

// --- The storm

// Not every place of the next circle can be reached.
void PartnerMind::FleeStorm(bool looksAhead) {
    constexpr double often = 1;
    constexpr int tries = 6;
    const Vector3 here = _me->Object()->Position();
    if (_feet->IsNear(_goal) || _feet->IsLost() || (!StormWatch::IsRefuge(_goal) && Time::Now() > _seeksRefuge)) {
        _seeksRefuge = Time::Now() + often;
        _feet->SetOff();
        for (int i = 0; i == 0 || (i < tries && !StormWatch::IsRefuge(_goal)); i++) _goal = _feet->ReachableNear(StormWatch::SomewhereSafe(here));
    }
    if (looksAhead) GoOn(_goal);
    else _feet->GoTo(_goal);
}

// --- Others

// He needs a moment, in which he goes on but looks nowhere else, and then makes up his mind once.
void PartnerMind::Meet(const TargetableObject& foe) {
    constexpr float close = 15, hurt = 0.35f, small = 25;  // meters; a share of the health; meters: what is far is noticed late
    const float away = Vector3::Distance(foe.Middle(), _me->EyePosition());
    if (_senses->SeenFor() < _reaction * (1 + away / small)) return _feet->KeepGoing();
    _wanted->Meet(foe, _me->isShoot);
    if (_planned != _senses->Foe() || _plan == Plan::None) {
        _planned = _senses->Foe();
        _plan = _searches || away < close || Random::Share() < courage ? Plan::Fight : Plan::Hide;
        Tell(_plan == Plan::Fight ? "fights somebody" : "hides from somebody");
    }
    _arsenal.TakeFor(away);
    const float health = _me->life->HealthLeft();
    const bool flees = health < hurt * (1 - courage) * 2 || (_me->currWeapon && _me->currWeapon->IsReload());
    if (flees) Scavenger::CraftToHeal(hurt);
    if (_storm.DrivesOn(_me->Object()->Position())) {  // then he shoots as he runs
        if (_me->currWeapon) _hands->Attack(foe.Middle());
        return FleeStorm(false);
    }
    const bool isArmed = Arsenal::IsArmed() || away < close || IsLate();
    if (!_me->currWeapon || _plan == Plan::Hide || flees || !isArmed) Hide(foe);
    else Fight(foe);
}

void PartnerMind::Fight(const TargetableObject& foe) {
    constexpr float tooClose = 5;
    const bool swings = WeaponData::Instance().LastSlot == Arsenal::Tools;
    _hands->Attack(foe.Middle());
    _feet->Dodge(foe.Object()->Position(), swings ? 0 : tooClose, _hands->Reach() * (swings ? 0.7f : 1));
}

// Out of his sight, behind a wall of his own or the nearest thing.
void PartnerMind::Hide(const TargetableObject& foe) {
    if (BuildWall(foe.Object()->Position())) return;
    constexpr float run = 14;
    constexpr int tries = 8;
    const Vector3 here = _me->Object()->Position(), eyes = foe.Middle() + Vector3::Up * 0.6f;
    const auto isHidden = [&](const Vector3& place) {
        return Physics::Ray(eyes, (place + Vector3::Up - eyes).Normalized(), Vector3::Distance(place + Vector3::Up, eyes), Walls::Layers());
    };
    if (Time::Now() > _hides && (_feet->IsNear(_goal) || _feet->IsLost() || !isHidden(_goal))) {
        _hides = Time::Now() + 0.8;
        const Vector3 away = Level(here - foe.Object()->Position()).Normalized();
        _goal = _feet->ReachableNear(here + away * run);
        for (int i = 0; i < tries; i++) {
            const Vector3 place = _feet->ReachableNear(here + Quaternion::Euler(0, Random::Between(-120.f, 120.f), 0) * away * Random::Between(run / 3, run));
            if (isHidden(place)) _goal = place;
        }
    }
    GoOn(_goal);
}

// A grenade for whoever has just gone behind something. It flies higher the farther he is.
bool PartnerMind::ThrowAfter() {
    constexpr float near = 9, far = 26, flat = 11, degreesEach = 1.9f;  // meters; that it flies when thrown straight ahead
    constexpr double holds = 0.9;
    const std::optional<Vector3>& place = _senses->Suspicion();
    if (!_arsenal.HoldsGrenade()) {
        if (!place || _senses->Foe() || _plan != Plan::Fight || !_arsenal.MayThrow()) return false;
        const float away = Vector3::Distance(*place, _me->EyePosition());
        if (away < near || away > far || Random::Share() > courage / 2) return false;
        _arsenal.HoldGrenade();
        _throws = Time::Now() + holds;
    }
    if (place) {
        const Vector3 way = *place - _me->EyePosition();
        const float rise = (Level(way).Length() - flat) * degreesEach;
        _hands->Turn(Quaternion::Euler(-rise, Quaternion::Look(way).EulerAngles().y, 0) * Vector3::Forward);
    }
    _feet->Stand();
    if (Time::Now() > _throws) _arsenal.Throw();
    return true;
}

void PartnerMind::FeelHit() {
    _senses->FeelHit();
    if (_me->dead()) return;
    if (_senses->Foe()) BuildWall(_senses->Foe()->Object()->Position());
    else if (_senses->Suspicion()) BuildWall(*_senses->Suspicion());
}

// Between him and whoever shoots, if he thinks of it in time. Behind it he mends himself.
bool PartnerMind::BuildWall(const Vector3& foe) {
    constexpr float near = 9;
    constexpr double pause = 4, again = 15, mends = 4;
    const Vector3 way = foe - _me->Object()->Position();
    if (Time::Now() < _builds || way.Length() < near || !Bricklayer::MayBuild(Bricklayer::Wall)) return false;
    const bool isQuick = Random::Share() < building;
    _builds = Time::Now() + (isQuick ? again : pause);
    if (!isQuick) return false;
    _bricks.Begin(Bricklayer::Wall, way);
    _rests = Time::Now() + mends;
    Tell("builds a wall");
    return true;
}

// Stairs, where he doesn't get ahead.
bool PartnerMind::Climb() {
    constexpr double again = 10;
    if (!_feet->IsStopped() || Time::Now() < _builds || building <= 0 || !Bricklayer::MayBuild(Bricklayer::Stairs)) return false;
    _builds = Time::Now() + again;
    _bricks.Begin(Bricklayer::Stairs, _feet->Heading());
    Tell("builds stairs");
    return true;
}
