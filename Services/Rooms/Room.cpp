#include "Room.h"

#include <algorithm>

Room::Room(const RoomOptions& options)
    : _room{options.name, 0, options.maxPlayers, options.isVisible, options.properties}, _isOpen(options.isOpen), _listedKeys(options.listedKeys) {}

RelayRoom Room::Entry() const {
    RelayRoom entry = _room;
    entry.properties = {};
    for (const std::string& key : _listedKeys)
        if (const auto found = _room.properties.Values().find(key); found != _room.properties.Values().end()) entry.properties.Set(key, found->second);
    return entry;
}

int Room::Refusal(const Guest& guest) const {
    constexpr int32_t mostActors = 0x7fff;  // the number of what he makes holds his own
    if (!_isOpen || _lastActor == mostActors) return RoomIsClosed;
    if (_room.maxPlayers <= 0 || _expected.contains(guest.userId)) return 0;
    return int(_there.size() + _expected.size()) < _room.maxPlayers ? 0 : RoomIsFull;
}

bool Room::IsWhatHeWants(const RoomOptions& options) const {
    const auto valueIn = [](const RelayProperties& properties, const std::string& name) {
        const auto found = properties.Values().find(name);
        return found == properties.Values().end() ? std::nullopt : std::optional(found->second);
    };
    return _room.isVisible && !options.orOneWithSame.empty() &&
           std::ranges::all_of(options.orOneWithSame, [&](const std::string& name) { return valueIn(_room.properties, name) == valueIn(options.properties, name); });
}

Guest* Room::Find(const std::string& userId) const {
    const auto found = std::ranges::find_if(_there, [&](const auto& entry) { return entry.second->userId == userId; });
    return found == _there.end() ? nullptr : found->second;
}
Guest* Room::FindActor(int32_t actor) const {
    const auto found = _there.find(actor);
    return found == _there.end() ? nullptr : found->second;
}

void Room::SendToAll(const std::string& packet, const Guest* but, Way way) const {
    for (auto next = _there.begin(); next != _there.end();) {
        const Guest& guest = *(next++)->second;  // who may leave when he hears it
        if (&guest != but) guest.send(packet, way);
    }
}

void Room::Enter(Guest& guest, const std::string& nickname, const std::vector<std::string>& expected) {
    guest.room = this;
    guest.person = {++_lastActor, guest.userId, nickname, {}};
    _expected.erase(guest.userId);
    for (const std::string& user : expected)
        if (user != guest.userId && !Find(user) && (_room.maxPlayers <= 0 || int(_there.size() + 1 + _expected.size()) < _room.maxPlayers))
            _expected.emplace(user, guest.person.actor);

    SendToAll(Packed(ToGame::PersonCame, guest.person));
    _there[guest.person.actor] = &guest;
    _room.playerCount = int32_t(_there.size());
    if (!_master) _master = guest.person.actor;

    std::vector<Person> people;
    for (const auto& [actor, other] : _there) people.push_back(other->person);
    guest.send(Packed(ToGame::Entered, guest.person.actor, _master, _room, people), Way::Sure);
    for (const Kept& kept : _kept) guest.send(kept.packet, Way::Sure);
}

void Room::Leave(Guest& guest) {
    const int32_t actor = guest.person.actor;
    guest.room = nullptr;
    _there.erase(actor);
    _room.playerCount = int32_t(_there.size());
    std::erase_if(_expected, [&](const auto& entry) { return entry.second == actor; });
    std::erase_if(_views, [&](const auto& entry) { return entry.second.actor == actor && !entry.second.isOfRoom; });
    Forget([&](const Kept& kept) { return kept.view >> 16 && !_views.contains(kept.view); });
    SendToAll(Packed(ToGame::PersonLeft, actor));
    if (_master != actor || _there.empty()) return;
    _master = _there.begin()->first;
    SendToAll(Packed(ToGame::Master, _master));
}

static void CheckSize(const RelayProperties& properties) {
    if (Packed(properties).size() > RoomLimits::message) throw BadPacket("the properties are too long together");
    if (properties.Values().size() > RoomLimits::properties) throw BadPacket("there are too many properties");
    for (const auto& [name, content] : properties.Values())
        if (const auto* text = std::get_if<std::string>(&content); text && text->size() > RoomLimits::text) throw BadPacket("a property is too long");
}
// What they say must leave room for more.
static void Change(RelayProperties& properties, const RelayProperties& changes) {
    RelayProperties changed = properties;
    changed.Merge(changes);
    CheckSize(changed);
    properties = std::move(changed);
}

void Room::Receive(Guest& sender, ToRooms message, PacketReader& content) {
    const int32_t actor = sender.person.actor;
    switch (message) {
        case ToRooms::ChangeRoom: {
            const auto changes = content.Take<RelayProperties>();
            Change(_room.properties, changes);
            return SendToAll(Packed(ToGame::RoomChanged, actor, changes));
        }
        case ToRooms::ShowRoom:
            content >> _room.isVisible;
            return SendToAll(Packed(ToGame::RoomShown, _room.isVisible));
        case ToRooms::ChangeMe: {
            const auto changes = content.Take<RelayProperties>();
            Change(sender.person.properties, changes);
            return SendToAll(Packed(ToGame::PersonChanged, actor, changes));
        }
        case ToRooms::NameMe:
            sender.person.nickname = TakeName(content);
            return SendToAll(Packed(ToGame::PersonNamed, actor, sender.person.nickname), &sender);
        case ToRooms::MakeMaster:
            if (const auto chosen = content.Take<int32_t>(); FindActor(chosen) && chosen != _master) SendToAll(Packed(ToGame::Master, _master = chosen));
            return;
        case ToRooms::Create:
            return Create(sender, content);
        case ToRooms::Destroy:
            return Destroy(sender, content.Take<int32_t>());
        case ToRooms::Call:
            return Call(sender, content);
        case ToRooms::State:
            return PassStates(sender, content);
        default:
            throw BadPacket("it has no place in a room");
    }
}

// The upper half of a view's number is who made it; those of the map's own objects have none.
bool Room::Owns(const Guest& guest, int32_t view) const {
    const auto found = _views.find(view);
    const bool isOfRoom = found == _views.end() ? view >> 16 == 0 : found->second.isOfRoom;
    return isOfRoom ? guest.person.actor == _master : found->second.actor == guest.person.actor;
}

bool Room::Keep(const Guest& sender, Kept kept) {
    size_t& bytes = _keptBytes[sender.userId];
    if (bytes + kept.Size() > RoomLimits::keptOfOne) return false;
    bytes += kept.Size();
    _kept.push_back(std::move(kept));
    return true;
}
void Room::Forget(const std::function<bool(const Kept&)>& isOver) {
    std::erase_if(_kept, [&](const Kept& kept) {
        if (!isOver(kept)) return false;
        _keptBytes[kept.userId] -= kept.Size();
        return true;
    });
}

void Room::Create(Guest& sender, PacketReader& content) {
    const int32_t actor = sender.person.actor, view = content.Take<int32_t>();
    const bool isOfRoom = content.Take<bool>();
    if (view >> 16 != actor || _views.contains(view) || (isOfRoom && actor != _master)) throw BadPacket("he may not make this");
    const std::string packet = Packed(ToGame::Created, actor, view, isOfRoom, content.Take<std::string_view>());
    if (!Keep(sender, {view, sender.userId, packet})) throw BadPacket("he has made too much");
    _views[view] = {actor, isOfRoom};
    SendToAll(packet, &sender);
}

void Room::Destroy(const Guest& sender, int32_t view) {
    if (!_views.contains(view) || (sender.person.actor != _master && !Owns(sender, view))) return;
    _views.erase(view);
    Forget([&](const Kept& kept) { return kept.view == view; });
    SendToAll(Packed(ToGame::Destroyed, view), &sender);
}

void Room::Call(const Guest& sender, PacketReader& content) {
    const auto target = content.Take<CallFor>();
    const auto to = content.Take<int32_t>(), view = content.Take<int32_t>();
    const std::string packet = Packed(ToGame::Called, sender.person.actor, view, content.Take<std::string_view>());
    switch (target) {
        case CallFor::OthersAndLater:
            if (!Keep(sender, {view, sender.userId, packet})) throw BadPacket("he says too much for newcomers");
            [[fallthrough]];
        case CallFor::Others:
            return SendToAll(packet, &sender);
        case CallFor::Master:
        case CallFor::One:
            if (const Guest* const one = FindActor(target == CallFor::Master ? _master : to)) one->send(packet, Way::Sure);
            return;
    }
    throw BadPacket("a call is for nobody");
}

void Room::PassStates(const Guest& sender, PacketReader& content) const {
    const auto time = content.Take<double>();
    auto states = content.Take<std::vector<StateOfView>>();
    std::erase_if(states, [&](const StateOfView& state) { return !Owns(sender, state.view); });
    if (!states.empty()) SendToAll(Packed(ToGame::States, sender.person.actor, time, states), &sender, Way::Loose);
}
