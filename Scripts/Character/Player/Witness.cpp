#include "Witness.h"

#include <ctime>

#include "ConfigurationValues.h"
#include "Engine/Data/GameData.h"
#include "Engine/Program/Program.h"
#include "Engine/Rooms/Gap.h"
#include "Engine/Rooms/NetworkView.h"
#include "Engine/Rooms/Relay.h"
#include "Engine/Time/RunState.h"
#include "GameDataValues.h"
#include "GunPerk.h"
#include "PlayerManager_2.h"
#include "PlayerStream.h"
#include "RoomValues.h"

static constexpr float late = 15;      // meters that somebody may be away from where he was last seen
static constexpr double justCome = 5;  // seconds: he is still being put into his place, and hears of all that is there
static constexpr float fastest = 80;   // meters a second, in a fall
static constexpr double bomb = 5;      // seconds after his death, in which his armor may burst

// While this game stood still the others went on, and then all their news comes at once:
// for a while they may be anywhere, as if they had just come. Driven games stand still
// by their own clock, so the machine's counts: that which goes on while it sleeps.
static double MachineTime() {
    timespec time{};
    clock_gettime(CLOCK_BOOTTIME, &time);
    return double(time.tv_sec) + 1e-9 * double(time.tv_nsec);
}
static double looked = 0, halted = -justCome;  // looked: 0 until somebody has asked
static const RunState runState(looked, halted);
static bool HasJustHalted() {
    constexpr double halt = 2;  // seconds
    const double now = MachineTime();
    if (const double before = std::exchange(looked, now); before > 0 && before + halt < now) halted = Time::Now();
    return Time::Now() < halted + justCome;
}

// For others time goes on while this game is slow, and where all shall be quick they may be quicker. What they do in a
// long frame arrives at once. The clock that is ahead counts, for uneven frames must not add up to more time than
// either shows; the other one follows, so that no halt is made up for later.
static double byMachine = 0, byGame = 0, machineWas = 0, gameWas = 0, listened = 0;
static const RunState timesAreNew(byMachine, byGame, machineWas, gameWas, listened);
static double TimeOfOthers() {
    constexpr double apart = 0.5;
    const double machine = MachineTime() * Program::Speed(), game = Time::Real();
    byMachine += machine - std::exchange(machineWas, machine);
    byGame += game - std::exchange(gameWas, game);
    const double passed = std::max(byMachine, byGame);
    byMachine = std::max(byMachine, passed - apart);
    byGame = std::max(byGame, passed - apart);
    return passed;
}
static ShotPace::Moment AsOthersHaveIt() {
    constexpr double afterHalt = 10;
    const double now = TimeOfOthers();
    return {now, HasJustHalted() ? afterHalt : now - listened};
}

Ref<Witness> Witness::Of(const std::shared_ptr<RelayPlayer>& player) {
    const auto isHis = [&](const Ref<Witness>& one) { return one && one->_player->Owner() == player; };
    const auto found = std::ranges::find_if(_all, isHis);
    if (!player || found == _all.end()) return {};
    Witness& his = **found;
    const bool hasComeBack = his._isDead && !his.IsDead();  // to life, in this frame
    if (HasJustHalted() || hasComeBack) his._place = his._stream->Told().position;
    if (player == NetworkView::Sender() && !player->IsLocal()) his._stream->Hear();
    return *found;
}
void Witness::Doubt(const std::shared_ptr<RelayPlayer>& player, const std::string& what) {
    constexpr size_t most = 100;
    const int number = player ? player->ActorNumber() : 0;
    const std::string line = "Player " + std::to_string(number) + " isn't believed: " + what;
    if (_doubted.size() < most && _doubted.insert(line).second) Log::Information(line);
}

// --- What is seen

void Witness::OnCreated() {
    _all.push_back(this);
    _since = Time::Now();
    _place = _stream->Told().position;
    _heard = _stream->HeardAt();
    HasJustHalted();                          // the first frame may be the longest
    if (_player->isMine()) _doubted.clear();  // another match
}
void Witness::OnDestroyed() {
    std::erase_if(_all, [this](const Ref<Witness>& one) { return !one || one.Get() == this; });
}
void Witness::OnFrame() {
    constexpr double pause = 0.1, remembered = 3;
    const double now = Time::Now();
    listened = TimeOfOthers();
    Follow();
    if (!_places.empty() && now < _places.back().first + pause) return;
    _places.emplace_back(now, Place());
    while (_places.front().first < now - remembered) _places.pop_front();
}
// Others are shown where they should be by now. Here counts what they have told, when they could get there since they
// last did: nobody is all over the map within a second, but after a gap in the network he is far away at once. Whoever
// was put elsewhere is believed there a little later, and the dead lie where they fell.
void Witness::Follow() {
    const Vector3 way = _stream->Told().position - _place;
    const bool hasHalted = HasJustHalted();  // asked in each frame: what lies between two looks counts as a halt
    const double unheard = _stream->HeardAt() - std::exchange(_heard, _stream->HeardAt());
    const bool wasDead = std::exchange(_isDead, IsDead());
    if ((wasDead && !_isDead) || Time::Now() < _since + justCome || hasHalted) _place += way;
    else if (!wasDead) _place += way * std::min(1.f, fastest * float(unheard) / std::max(way.Length(), 0.001f));
}
Vector3 Witness::Place() const { return _player->isMine() ? Object()->Position() : _place; }
bool Witness::IsDead() const { return _player->dead() || RoomValues::GetPlayerBool(_player->Owner(), "Defeated"); }

void Witness::WeaponName(const std::string& weapon) {
    constexpr size_t most = 100;  // he never has so many
    if (_weapons.size() < most && !GameData::Text(weapon, "model").empty()) _weapons.insert(weapon);
}
void Witness::Death(int killer, const std::string& weapon, const Vector3&) {
    _died = Time::Now();
    _leavesBomb = true;
    _pace.Refill();
    if (const Ref<Witness> his = Of(Relay::FindPlayer(killer))) his->_pace.SawKill(weapon, AsOthersHaveIt());
}

static bool Flies(const std::string& weapon) { return !GameData::Text(weapon, "projectile").empty(); }
// Whoever has just come hears of all that lies there, from wherever it was thrown.
void Witness::SawSentOff(const std::string& weapon, const Vector3& from, const Vector3& metersPerSecond) {
    constexpr size_t most = 100;
    constexpr float longestFlight = 6;  // seconds
    constexpr float wanders = 40;       // meters, what runs by itself or sticks to somebody, with its blast
    const double now = Time::Now();
    double leaves = now;
    std::erase_if(_sentOff, [now](const SentOff& one) { return one.until < now || one.hits <= 0; });
    if (_sentOff.size() >= most || !Flies(weapon)) return;
    if (now > _since + justCome) {
        constexpr float runs = 15;  // meters a second: nobody shoots while he falls
        if (!WasWithin(late + runs * float(_stream->Silence()), from))
            return Doubt(_player->Owner(), "something flies from where he isn't");
        const std::optional<double> wait = _pace.Next(weapon, AsOthersHaveIt());
        if (!wait && IsJustBack()) return;
        if (!wait) return Doubt(_player->Owner(), "he sends off too much with " + weapon);
        leaves += *wait;
    }

    const float life = std::max(3.f, GameData::Number(weapon, "LifeTime"));
    const float pause = GameData::Number(weapon, "RapidDamage");
    // WeaponGrenade multiplies by 5 at most, and throws upward besides.
    const float fastest = std::max(1.f, GameData::Number(weapon, "throw")) * 7;
    const int splinters = GameData::Whole(weapon, "splinters"), works = pause > 0 ? ToWhole(life / pause) : 0;
    const float reach = std::min(metersPerSecond.Length(), fastest) * std::min(life, longestFlight) + wanders;
    const int hits = 2 * (1 + splinters + works) + 2;
    _sentOff.push_back({weapon, from, reach, leaves, now + life * 2 + 10, hits});
}

// --- What could be true

// Whoever plays on while his network is gone does things all
// along his way. They arrive together, wherever he is by then.
float Witness::Unseen() const { return fastest * float(_stream->Silence()); }
bool Witness::IsJustBack() const { return _stream->Silence() > 0; }
double Witness::Delay() const {
    constexpr double ofBadLine = 2, longest = Gap::longest / 1000.;
    const bool hasWaited = Time::Now() <= _since || HasJustHalted();  // until the map was there, or this game went on
    return hasWaited ? longest : std::min(ofBadLine + _stream->Silence(), longest);
}
bool Witness::WasWithin(float meters, const Vector3& place) const {
    const auto isNear = [&](const auto& one) { return Vector3::Distance(one.second, place) <= meters; };
    return Vector3::Distance(Place(), place) <= meters || std::ranges::any_of(_places, isNear);
}
float Witness::NearestTo(const Witness& other) const {
    float nearest = Vector3::Distance(Place(), other.Place());
    for (const auto& [then, place] : _places) nearest = std::min(nearest, Vector3::Distance(place, other.Place()));
    for (const auto& [then, place] : other._places) nearest = std::min(nearest, Vector3::Distance(Place(), place));
    return nearest;
}

// All that one has at a time: the best upgrade, a hit on the head, the ability of the weapon, and what armor adds. A
// bomb in the mail brings a part of all pellets once more.
static float StrongestHit(const std::string& weapon) {
    constexpr int best = 100;
    constexpr float ofArmor = 2;
    const GunPerk& perk = GunPerk::GetByGunName(weapon);
    const float strongest = std::max(perk.Value(), perk.ExtraValue()) / 100;
    const float again = perk.type == Perk::Type::SurpriseAmmo ? strongest * GameData::Number(weapon, "pellets") : 0;
    const float onHead = ConfigurationValues::GetConfigFloat("DamageHeadshotMod_");
    const float ofBlast = ConfigurationValues::GetConfigFloat("DamageAreaMod_");
    const float damage = GameDataValues::GameDataGetProperty(weapon, "Damage", best);
    return damage * std::max({1.f, onHead, ofBlast}) * std::max(1 + strongest, again) * ofArmor;
}
// Through a scope one hits at half as far again, and by chance at twice that.
static float Reach(const std::string& weapon) { return GameData::Number(weapon, "Distance") * 3 + late; }

bool Witness::HasSentThere(const SentOff& one, const Witness& victim) const {
    const Vector3 way = victim.Place() - one.from;
    return one.until > Time::Now() && one.hits > 0 && Vector3(way.x, 0, way.z).Length() <= one.reach;
}

std::optional<double> Witness::HitsIn(const Witness& victim, float damage, const std::string& weapon) {
    constexpr float strongestBomb = 300;  // the best armor, more than twice
    const bool isDead = IsDead(), hasJustDied = isDead && Time::Now() < _died + bomb;
    if (weapon.empty()) {
        const bool mayBurst = hasJustDied && damage > 0 && damage <= strongestBomb && NearestTo(victim) <= late;
        return mayBurst && std::exchange(_leavesBomb, false) ? std::optional(0.) : std::nullopt;
    }
    if (std::abs(damage) > StrongestHit(weapon) || (damage < 0 && GameData::Whole(weapon, "heals") != 1)) return {};

    const auto mayBeIt = [&](const SentOff& one) { return one.weapon == weapon && HasSentThere(one, victim); };
    const auto sent = std::ranges::find_if(_sentOff, mayBeIt);
    if (sent != _sentOff.end()) {
        sent->hits--;
        return std::max(0., sent->leaves - Time::Now());
    }
    const bool comesLater = hasJustDied && GunPerk::GetByGunName(weapon).type == Perk::Type::SurpriseAmmo;
    const bool couldShoot = !Flies(weapon) && _weapons.contains(weapon) && (!isDead || comesLater);
    const bool reaches = couldShoot && NearestTo(victim) <= Reach(weapon);
    if (!reaches) return {};
    return _pace.Next(weapon, AsOthersHaveIt(), ShotPace::ShareOfHit(weapon));
}

bool Witness::CouldTouch(const Vector3& thing) const {
    constexpr float arm = 5;
    return !IsDead() && WasWithin(late + arm + Unseen(), thing);
}
bool Witness::CouldBreak(const Vector3& thing) const {
    const auto reaches = [&](const std::string& weapon) { return WasWithin(Reach(weapon), thing); };
    const auto hasSent = [&](const SentOff& one) {
        return one.until > Time::Now() && Vector3::Distance(one.from, thing) <= one.reach;
    };
    if (CouldTouch(thing) || std::ranges::any_of(_sentOff, hasSent)) return true;
    if (IsDead()) return Time::Now() < _died + bomb && WasWithin(late, thing);
    return std::ranges::any_of(_weapons, reaches);
}
bool Witness::CouldLay(const Vector3& thing) const {
    const Vector3 way = thing - Place();
    return Time::Now() < _since + justCome || Vector3(way.x, 0, way.z).Length() <= 2 * late + Unseen();
}
