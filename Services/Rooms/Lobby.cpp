/*
 * Leads guests from the list of rooms into a room and back. Enter sends the list, Receive answers
 * what concerns the lobby and hands the rest to the guest's Room, and TellOfRooms keeps the list
 * fresh for those who are in none. The lobby owns its rooms and drops one when the last guest
 * leaves it, but it only points to guests, so each must Leave before he is destroyed. It takes no
 * lock, so its calls must come one after another.
 */
#include "Lobby.h"

#include <algorithm>

void Lobby::Enter(Guest& guest) {
    const auto found = std::ranges::find(_guests, guest.userId, [](const Guest* one) { return one->userId; });
    if (found != _guests.end()) {
        Guest& twin = **found;
        // He leaves before he is sent away. If his connection then calls Leave as well, that does
        // nothing: his room is null and he is no longer in the set.
        Leave(twin);
        twin.sendAway();
    }
    _guests.insert(&guest);
    // Whoever comes back gets the same Paces as long as they still count, so a new connection
    // doesn't wipe out what he has done.
    guest.paces = _paces.Of(guest.userId, _clock());
    guest.send(Packed(ToGame::Rooms, List()), Way::Sure);
}
void Lobby::Leave(Guest& guest) {
    LeaveRoom(guest);
    _guests.erase(&guest);
}

std::vector<RelayRoom> Lobby::List() const {
    std::vector<RelayRoom> list;
    for (const auto& [name, room] : _rooms) {
        if (room->IsClosed()) continue;
        // A room whose entry is too long is left out of the list, but can still be joined by its
        // name.
        if (RelayRoom entry = room->Entry(); entry.isVisible && Packed(entry).size() <= RoomLimits::listed)
            list.push_back(std::move(entry));
    }
    return list;
}
void Lobby::TellOfRooms() {
    std::string list = Packed(ToGame::Rooms, List());
    // The rooms lie sorted by name, so the packed lists can be compared as they are, and nothing
    // is sent while nothing changes.
    if (list == _told) return;
    _told = std::move(list);
    for (const Guest* const guest : _guests)
        if (!guest->room) guest->send(_told, Way::Sure);
}

void Lobby::Receive(Guest& guest, std::string_view packet) {
    if (!_guests.contains(&guest)) return;  // this was still under way
    PacketReader content(packet);
    const auto message = content.Take<ToRooms>();
    const auto* const rule = RoomRules::Find(_rules.messages, message, &RoomRules::Message::kind);
    // A message without a rule has no limit here. Whoever wants to join or create gets an answer
    // when he is too quick; the others fail with SaidTooOften.
    if (rule && !guest.paces->Allow(rule->eachSecond, _clock())) {
        if (message == ToRooms::JoinRoom) return Refuse(guest, TooOften);
        if (message == ToRooms::CreateRoom)
            return guest.send(Packed(ToGame::NotCreated, "he comes and goes too often"), Way::Sure);
        throw SaidTooOften("he says this too often");
    }
    switch (message) {
        case ToRooms::AskTime:
            // Without it nobody can begin.
            return guest.send(Packed(ToGame::Time, content.Take<double>(), _clock()), Way::Sure);
        case ToRooms::CreateRoom:
            return CreateRoom(guest, content);
        case ToRooms::JoinRoom:
            return JoinRoom(guest, content);
        case ToRooms::FindPeople:
            return FindPeople(guest, content.Take<std::vector<std::string>>());
        case ToRooms::LeaveRoom:
            if (!guest.room) return;
            LeaveRoom(guest);
            guest.send(Packed(ToGame::Left), Way::Sure);
            return guest.send(Packed(ToGame::Rooms, List()), Way::Sure);
        default:
            if (guest.room) guest.room->Receive(guest, message, content);  // else it was under way when he left
    }
}

std::vector<std::string> Lobby::TakeExpected(PacketReader& content) const {
    auto expected = content.Take<std::vector<std::string>>();
    return expected.size() <= _rules.mostExpected ? expected : throw BadPacket("he expects too many people");
}

void Lobby::CreateRoom(Guest& guest, PacketReader& content) {
    auto options = content.Take<RoomOptions>();
    options.name = CheckedName(options.name);
    const auto expected = TakeExpected(content);
    if (guest.room) throw BadPacket("he is in a room");
    // Creating can end in joining: if a room has the properties he names in orOneWithSame, and he
    // and those he expects fit in, he enters that one. A Refusal of 0 means that he may.
    for (const auto& [name, room] : _rooms)  // his list was made before somebody else opened it
        if (room->IsWhatHeWants(options) && !room->Refusal(guest, options.password) && room->HasRoomForAll(expected))
            return room->Enter(guest, expected);
    if (options.name.empty() || _rooms.contains(options.name))
        return guest.send(Packed(ToGame::NotCreated, "there is a room of this name"), Way::Sure);
    const auto originOf = [](const auto& entry) { return entry.second->Origin(); };
    // Counts the rooms that still exist and were opened from the same Origin: an address, or one
    // account if the game is the host's.
    if (size_t(std::ranges::count(_rooms, guest.Origin(), originOf)) >= _rules.mostRooms)
        return guest.send(Packed(ToGame::NotCreated, "there are enough rooms from where he is"), Way::Sure);
    // The right side of an assignment is evaluated first, so a Room that fails in its constructor
    // leaves no empty entry in the map.
    Room& room = *(_rooms[options.name] = std::make_unique<Room>(options, guest.Origin(), _rules, _clock));
    room.Enter(guest, expected);
}

void Lobby::JoinRoom(Guest& guest, PacketReader& content) {
    const std::string name = TakeName(content);
    const auto expected = TakeExpected(content);
    const auto password = content.Take<std::string>();
    if (guest.room) throw BadPacket("he is in a room");
    const auto found = _rooms.find(name);
    const int refusal = found == _rooms.end() ? int(RoomIsGone) : found->second->Refusal(guest, password);
    if (refusal) return Refuse(guest, refusal);
    found->second->Enter(guest, expected);
}
void Lobby::Refuse(const Guest& guest, int why) {
    // Each reason that Refusal can return needs its sentence here, as at() throws without one.
    static const std::map<int, const char*> sentences{
        {RoomIsGone, "there is no such room"},
        {RoomIsClosed, "the room is closed"},
        {PasswordIsWrong, "the password is wrong"},
        {TooOften, "he comes and goes too often"},
        {RoomIsFull, "the room is full"},
    };
    guest.send(Packed(ToGame::NotEntered, int16_t(why), sentences.at(why)), Way::Sure);
}

void Lobby::LeaveRoom(Guest& guest) {
    // Kept in a variable, because Room::Leave sets guest.room to null.
    Room* const room = guest.room;
    if (!room) return;
    room->Leave(guest);
    // The name is copied, as the room it comes from is destroyed by the erase.
    if (room->IsEmpty()) _rooms.erase(std::string(room->Name()));
}

void Lobby::FindPeople(const Guest& guest, const std::vector<std::string>& users) const {
    if (users.size() > RoomLimits::peopleSought) throw BadPacket("he looks for too many people");
    std::vector<std::string> rooms;
    for (const std::string& user : users) {
        const auto found = std::ranges::find_if(_rooms, [&](const auto& entry) { return entry.second->Find(user); });
        // One answer for each user, in the order asked, and empty for whoever is in no room: if
        // only the second of two is in "A", they are "" and "A".
        rooms.push_back(found == _rooms.end() ? "" : found->first);
    }
    guest.send(Packed(ToGame::People, users, rooms), Way::Sure);
}
