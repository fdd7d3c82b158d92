#include "CustomMapObjectInstantiator.h"

#include "ConfigurationValues.h"
#include "Dal/Marrow/Legacy/MapCraft.h"
#include "Engine/Data/Json.h"
#include "Engine/Rooms/NetworkView.h"
#include "Engine/Rooms/Relay.h"
#include "Engine/Text/Text.h"
#include "UserData.h"
#include "Witness.h"

using Marrow::Legacy::MapCraft::ProductPosition;

// --- What stands, for whoever comes later

// Whoever has been there longest is asked first. If nobody knows it, all have just come, and nothing has happened yet.
// Who is silent may be away for hours: the others don't wait for him.
Routine CustomMapObjectInstantiator::Ask() {
    constexpr float patience = 1.5f;
    constexpr int mostTries = 4;
    const auto mayKnow = [](const Ref<CustomMapObjectInstantiator>& self) {
        std::vector<Relay::Player> others = Relay::OtherPlayers();
        std::erase_if(others, [&](const Relay::Player& other) {
            const int actor = other->ActorNumber();
            return self->_answered.contains(actor) || self->_asked[actor] >= mostTries;
        });
        return others;
    };
    while (!mayKnow(this).empty())
        for (const Relay::Player& other : mayKnow(this)) {
            _asked[other->ActorNumber()]++;
            _view->CallOne(other, "TellObjects");
            for (float waited = 0; waited < patience && !_knowsAll; waited += Time::RealDelta()) co_await NextFrame();
            if (_knowsAll) co_return;
        }
    KnowAll();
}
// Until the last answer has come it may tell of blocks that are gone already.
void CustomMapObjectInstantiator::KnowAll() {
    _knowsAll = true;
    if (!MayBeTold()) std::erase_if(_gone, [](const auto& one) { return one.first >= ofEach; });
}
bool CustomMapObjectInstantiator::MayBeTold() const {
    return !_knowsAll || std::ranges::any_of(Relay::OtherPlayers(), [this](const Relay::Player& other) {
        const auto asked = _asked.find(other->ActorNumber());
        return asked != _asked.end() && asked->second > 0 && !_answered.contains(asked->first);
    });
}

void CustomMapObjectInstantiator::TellObjects() const {
    if (!_knowsAll) return _view->CallOne(NetworkView::Sender(), "TakeObjects", {std::string(), std::vector<int>()});
    std::vector<DataForUpdate> built;
    std::vector<int> destroyed;
    for (const auto& [id, thing] : _things) {
        if (thing.isOfMap || thing.type != TYPEOBJECT::BUILD) continue;
        const Vector3& place = thing.pose.position;
        const int turn = ToWhole(Round(thing.pose.rotation.EulerAngles().y));
        built.push_back({place.x, place.y, place.z, turn, ProductPosition::NumberOf(thing.item), id});
    }
    for (const auto& [id, by] : _gone)
        if (id < ofEach) destroyed.push_back(id);
    _view->CallOne(NetworkView::Sender(), "TakeObjects", {Json::Write(built), destroyed});
}
// Each of the blocks must be one that somebody else could have told of when he built it.
void CustomMapObjectInstantiator::TakeObjects(const std::string& built, const std::vector<int>& destroyed) {
    constexpr size_t most = 5000;
    const Relay::Player& sender = NetworkView::Sender();
    std::vector<DataForUpdate> blocks;
    if (!sender || !_asked.contains(sender->ActorNumber()) || !_answered.insert(sender->ActorNumber()).second) return;
    if (built.empty() || destroyed.size() > most || !Json::Read(built, blocks)) return;
    for (const int id : destroyed) {
        if (id < 0 || id >= ofEach) continue;
        const auto thing = _things.find(id);
        const bool isSeen = thing != _things.end() && thing->second.place;
        if (isSeen) thing->second.place->SetActive(false);  // it broke long ago
        Remove(id, {});
    }
    const int last = NumbersOf(Relay::Players().back()) + ofEach, mine = NumbersOf(Relay::LocalPlayer());
    for (const DataForUpdate& one : blocks) {
        const Vector3 place{one.posX, one.posY, one.posZ};
        const bool isOfOthers = one.id >= ofEach && one.id < last && (one.id < mine || one.id >= mine + ofEach);
        if (!isOfOthers || !HasRoom() || IsPlaceFull(TYPEOBJECT::BUILD, place)) continue;
        Create(place, Quaternion::Euler(0, float(one.rot), 0), one.elementId, one.id, int(TYPEOBJECT::BUILD), {});
        if (const auto thing = _things.find(one.id); thing != _things.end()) thing->second.isNew = false;
    }
    KnowAll();
}

// --- What is told while all play

// Two may have taken the last place at once.
bool CustomMapObjectInstantiator::HasRoom() const {
    constexpr int most = 480 + 20;
    return std::ranges::count_if(_things, [](const auto& one) { return !one.second.isOfMap; }) < most;
}
void CustomMapObjectInstantiator::CreateOnOthers(const Vector3& position, const Quaternion& rotation, int idElement,
    int id, int type, const std::vector<int>& resources) {
    if (HasRoom()) SceneObjectInstantiater::CreateOnOthers(position, rotation, idElement, id, type, resources);
}
// What this game doesn't know yet may have been there.
bool CustomMapObjectInstantiator::CouldRemove(const Witness& player, int id) const {
    return (MayBeTold() && !_things.contains(id)) || SceneObjectInstantiater::CouldRemove(player, id);
}
// Walls take their time: the strongest blasts bring down some at once, but nobody razes a whole town.
void CustomMapObjectInstantiator::DestroyOnOthers(int id) {
    constexpr double each = 1, together = 20;  // seconds
    const Relay::Player& sender = NetworkView::Sender();
    if (const auto thing = _things.find(id); sender && thing != _things.end() && thing->second.isOfMap) {
        double& until = _breaks[sender->ActorNumber()];
        const double then = std::max(until, Time::Now()) + each;
        if (then > Time::Now() + together) return Witness::Doubt(sender, "walls fall faster than he can break them");
        until = then;
    }
    SceneObjectInstantiater::DestroyOnOthers(id);
}
// What was built is forgotten when it is gone; what the map has lost is not.
void CustomMapObjectInstantiator::Remove(int id, std::optional<Vector3> by) {
    SceneObjectInstantiater::Remove(id, by);
    if (id >= ofEach && !MayBeTold()) _gone.erase(id);
}

// By the player's class: the first entry belongs to none.
float CustomMapObjectInstantiator::StrengthOfBlocks() const {
    const std::string boosts = ConfigurationValues::GetConfigurationStringByPlatform("BuildElementHpBoost_");
    const std::vector<std::string> all = Text::Split(boosts, ',');
    const size_t tier = size_t(std::max(0, ConfigurationValues::GetTier(UserData::Level)));
    try {
        return all.empty() ? 1 : Value(all[std::min(tier, all.size() - 1)]).As<float>();
    } catch (const BadValue& bad) {
        Log::Error(std::string("How strong blocks are: ") + bad.what());
        return 1;
    }
}
