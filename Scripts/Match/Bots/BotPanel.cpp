/*
 * Decides which kinds of bots may come, finds places for them and keeps the list of those in
 * battle. SpawnBot reads a kind's figures from the table, asks GetSpawn for a place, fills in the
 * new bot and then tells the eyes to refresh their targets. GetSpawn narrows the map's places step
 * by step, from what is ruled out to what is merely unwelcome.
 */
#include "BotPanel.h"

#include "Engine/Data/GameData.h"
#include "Events.h"
#include "Life.h"
#include "Maps.h"
#include "Walls.h"

void BotPanel::OnCreated() {
    Instance = this;
    for (const Pose& node : Maps::PlacesHere("Patrol")) _nodes.push_back(node.position);
}

// --- Kinds
static std::vector<std::string> KindsWhere(const std::function<bool(const std::string& kind)>& fits) {
    std::vector<std::string> kinds = GameData::Items("Bots");
    std::erase_if(kinds, [&](const std::string& kind) { return !fits(kind); });
    return kinds;
}
std::vector<std::string> BotPanel::GetBotsByWave(int wave) {
    return KindsWhere([digits = std::to_string(wave)](const std::string& kind) {
        const std::string& waves = GameData::Text(kind, "Waves");
        // Without the first test the 1 in "-1" would match wave 1.
        return waves != "-1" && waves.find(digits) != std::string::npos;
    });
}
std::vector<std::string> BotPanel::GetBotsByLevel(int level) {
    // Levels up to 2 give band 1, 3 to 5 band 2, 6 to 11 band 3, and from 12 on band 4: level 7
    // gets the kinds marked 3.
    const int band = level <= 2 ? 1 : level <= 5 ? 2 : level <= 11 ? 3 : 4;
    return KindsWhere([band](const std::string& kind) { return GameData::Whole(kind, "DM") == band; });
}

// --- Coming and going
bool BotPanel::IsTaken(const Vector3& place) const {
    const auto isNear = [&](const Ref<SceneObject>& somebody) {
        return somebody && Vector3::Distance(somebody->Position(), place) < 1.5f;
    };
    return isNear(Life::Mine().body) ||
        std::ranges::any_of(_bots, [&](const Ref<BotController>& bot) { return isNear(bot->Object()); });
}
static bool IsNearPlayer(const Vector3& place, float meters) {
    const Ref<SceneObject>& player = Life::Mine().body;
    return player && Vector3::Distance(player->Position(), place) < meters;
}
static bool IsSeenByPlayer(const Vector3& place) {
    const Ref<SceneObject>& player = Life::Mine().body;
    if (!player) return false;
    // From the eyes to the chest of one who would stand there. Where the player looks doesn't
    // matter, since he can turn at once.
    const Vector3 eyes = player->Position() + Vector3::Up * 1.62f, way = place + Vector3::Up * 1.3f - eyes;
    return !Physics::Ray(eyes, way.Normalized(), way.Length(), Walls::Layers());
}
// Unless none would be left.
static void LeaveOut(std::vector<Pose>& places, const std::function<bool(const Vector3& place)>& isBad) {
    // Good places move to the front and the bad ones are what is returned. If those begin at the
    // very front, no good one exists and the list stays whole: 2 bad of 5 leave 3, but 5 bad of 5
    // leave 5.
    const auto bad = std::ranges::partition(places, [&isBad](const Pose& place) { return !isBad(place.position); });
    if (bad.begin() != places.begin()) places.erase(bad.begin(), bad.end());
}
// Some of those that are nearest to the player.
static void KeepNear(std::vector<Pose>& places) {
    constexpr size_t choice = 3;
    const Ref<SceneObject>& player = Life::Mine().body;
    if (!player || places.size() <= choice) return;
    const Vector3 here = player->Position();
    const auto away = [&](const Pose& place) { return Vector3::Distance(place.position, here); };
    // Only the three nearest need to be in order; the rest is cut off.
    std::ranges::partial_sort(places, places.begin() + choice, {}, away);
    places.resize(choice);
}
// Out of nothing, or right beside the player, they only come where that can't be helped.
Pose BotPanel::GetSpawn(const std::string& places, bool isNear, float air) const {
    const std::vector<Pose> all = Maps::PlacesHere(places);
    std::vector<Pose> free = all;
    // Unlike the wishes below this may leave nothing, since two bodies can't share a place.
    std::erase_if(free, [this](const Pose& place) { return IsTaken(place.position); });
    LeaveOut(free, [air](const Vector3& place) { return IsNearPlayer(place, air); });
    // Works on what the distance left over, so distance goes before sight where no place meets
    // both.
    LeaveOut(free, &IsSeenByPlayer);
    if (isNear) KeepNear(free);
    if (!free.empty()) return free[size_t(Random::Between(0, int(free.size())))];
    if (all.empty()) Log::Error("The map has no places where bots begin: " + places);
    // All places are taken, or there are none: he comes a meter beside the first, or beside the
    // panel itself.
    const Pose first = all.empty() ? Object()->WorldPose() : all[0];
    return {first.position + Vector3::Forward, first.rotation};
}

void BotPanel::SpawnBot(const std::shared_ptr<VirtualPlayer>& virtualPlayer, const std::string& places, bool hunts) {
    // The kind is what stands before the last '#': "guard#3" gives "guard". Without one the whole
    // Id is the kind.
    const std::string key = virtualPlayer->Id.substr(0, virtualPlayer->Id.rfind('#'));
    const Template figure("Bots/" + GameData::Text(key, "model"));
    if (!figure) return Log::Error("There is no bot " + key);
    const Pose place = GetSpawn(places, hunts);
    At at(place.position, place.rotation);
    // Filled in here because the bot's first run already takes his weapon, armor and sight from
    // these fields.
    at.prepare = [&](SceneObject& made) {
        const Ref<BotController> bot = made.Get<BotController>();
        const auto read = [&](const char* field) { return GameData::Number(key, field); };
        bot->VirtualPlayer = virtualPlayer;
        bot->botKey = key;
        bot->alwaysSeePlayer = hunts;
        bot->hp = bot->maxHP = read("Health");
        bot->botAccuracy = read("Spread");
        bot->damageCoeff = read("Power");
        bot->strafeSpeed = read("StrafeSpeed");
        bot->weapon = GameData::Text(key, "Weapon");
        bot->botType = GameData::Text(key, "Type") == "melee" ? BotType::MELEE : BotType::GUNNER;
        // Biters have a fixed reach, whatever the table says.
        bot->shootDistance = bot->botType == BotType::MELEE ? 1.5f : read("ShootDistance");
        bot->aims = read("aims");
    };
    _bots.push_back(Copy(figure, at)->Get<BotController>());
    onSpawned(*_bots.back());
    Events::BotsRefreshTargets();
}
void BotPanel::ClearBots() {
    // The list is emptied before the first is destroyed, so nothing that happens meanwhile can
    // change what this loop walks over.
    for (const Ref<BotController>& bot : std::exchange(_bots, {})) bot->Object()->Destroy();
}
void BotPanel::GiveAir(const std::string& places) {
    constexpr float air = 18;  // meters: the quickest is there when the player's protection ends
    // Those within 18 m start anew at a place chosen with the same distance; the others go on
    // undisturbed.
    for (const Ref<BotController>& bot : _bots)
        if (IsNearPlayer(bot->Object()->Position(), air)) bot->BeginAt(GetSpawn(places, false, air).position);
}
void BotPanel::HuntThePlayer() {
    // Reaches only those present; later ones get it from SpawnBot's hunts.
    for (const Ref<BotController>& bot : _bots) bot->alwaysSeePlayer = true;
}
