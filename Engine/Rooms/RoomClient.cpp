/*
 * Keeps this game's picture of the rooms and turns messages into changes of it and into notices. A
 * packet goes from Receive to Take, and from there to TakeInRoom if there is a room; what concerns
 * objects is handed on to _objects. Requests go out through _send, and their answers come back the
 * same way as other messages. Enter fills the room, the players and the master, and ForgetRoom
 * empties them, both when the player leaves and when the line ends.
 */
#include "RoomClient.h"

#include <utility>

#include "Engine/Log/Log.h"
#include "Engine/Time/Time.h"

RoomClient::RoomClient(Player me, std::function<void(std::string, Way)> send, std::function<void(Notice)> tell)
    : _me(std::move(me)), _send(std::move(send)), _tell(std::move(tell)) {}

std::vector<RoomClient::Player> RoomClient::Players() const {
    std::vector<Player> players;
    for (const auto& [actor, player] : _players) players.push_back(player);
    return players;
}
RoomClient::Player RoomClient::Find(int actorNumber) const {
    const auto found = _players.find(actorNumber);
    return found == _players.end() ? nullptr : found->second;
}

// A packet that can't be read costs this one message and not the connection. Other kinds of
// exceptions pass through.
void RoomClient::Receive(std::string_view packet) try {
    PacketReader content(packet);
    const auto message = content.Take<ToGame>();
    Take(message, content);
} catch (const BadPacket& bad) {
    Log::Error(std::string("A message from the rooms is dropped: ") + bad.what());
}

void RoomClient::Take(ToGame message, PacketReader& content) {
    switch (message) {
        case ToGame::Time:
            return TakeTime(content);
        case ToGame::Rooms:
            return TakeRooms(content);
        case ToGame::Entered:
            return Enter(content);
        case ToGame::NotCreated: {
            if (!Arrives()) return;
            const auto why = content.Take<std::string>();
            return _tell([why](RelayNotices& listener) { listener.OnRoomCreationFailed(why); });
        }
        case ToGame::NotEntered: {
            if (!Arrives()) return;
            const int code = content.Take<int16_t>();
            const auto why = content.Take<std::string>();
            return _tell([code, why](RelayNotices& listener) { listener.OnJoinRoomFailed(code, why); });
        }
        case ToGame::Left:
            // LeaveRoom has already told of the room's end; the lobby is told of when the rooms
            // confirm it.
            return _tell([](RelayNotices& listener) { listener.OnJoinedLobby(); });
        case ToGame::People: {
            const auto users = content.Take<std::vector<std::string>>();
            const auto rooms = content.Take<std::vector<std::string>>();
            std::map<std::string, std::string> found;
            // Users and rooms belong together by their place in the two lists. If one list is
            // longer, its surplus is left out.
            for (size_t i = 0; i < std::min(users.size(), rooms.size()); i++) found[users[i]] = rooms[i];
            return _tell([found](RelayNotices& listener) { listener.OnPeopleFound(found); });
        }
        default:
            if (_room) TakeInRoom(message, content);  // else it was under way when he left
    }
}

// The first list says that he is let in.
void RoomClient::TakeRooms(PacketReader& content) {
    _rooms = content.Take<std::vector<RelayRoom>>();
    // Just the first list after a connection brings these two notices, ahead of OnRoomList; later
    // lists bring OnRoomList alone.
    if (!std::exchange(_isConnected, true)) {
        AskTime();
        _tell([](RelayNotices& listener) { listener.OnConnected(); });
        _tell([](RelayNotices& listener) { listener.OnJoinedLobby(); });
    }
    _tell([](RelayNotices& listener) { listener.OnRoomList(); });
}

void RoomClient::TakeInRoom(ToGame message, PacketReader& content) {
    switch (message) {
        case ToGame::RoomChanged:
            return ChangeRoom(content);
        case ToGame::RoomStays:
            return KeepRoom(content);
        case ToGame::RoomShown:
            return void(content >> _room->isVisible);
        case ToGame::PersonCame: {
            const Player player = Add(content.Take<Person>());
            return _tell([player](RelayNotices& listener) { listener.OnPlayerJoined(player); });
        }
        case ToGame::PersonLeft:
            return RemovePerson(content.Take<int32_t>());
        case ToGame::PersonChanged:
            return ChangePerson(content);
        case ToGame::PersonNamed:
            if (const Player player = Find(content.Take<int32_t>())) content >> player->nickname;
            return;
        case ToGame::Master:
            content >> _master;
            // Master() is asked after the new number is in _master, so that the notice names the
            // new one.
            return _tell([master = Master()](RelayNotices& listener) { listener.OnMasterChanged(master); });
        default:
            return _objects(message, content);
    }
}

void RoomClient::End(const std::string& why) {
    if (!why.empty()) Log::Information("The line to the rooms has ended: " + why);
    // The state is emptied before the notices go out, and OnLeftRoom isn't told here. The clock is
    // forgotten too, so Clock gives 0 until the rooms answer again.
    ForgetRoom();
    _rooms.clear();
    _knowsClock = false;
    if (std::exchange(_isConnected, false)) _tell([](RelayNotices& listener) { listener.OnDisconnected(); });
    else _tell([why](RelayNotices& listener) { listener.OnFailedToConnect(why); });
}

// --- The way into a room and out

void RoomClient::CreateRoom(const RoomOptions& options, const std::vector<std::string>& expectedUsers) {
    _isEntering = true;
    _send(Packed(ToRooms::CreateRoom, options, expectedUsers), Way::Sure);
}
void RoomClient::JoinRoom(
    const std::string& name, const std::vector<std::string>& expectedUsers, const std::string& password) {
    _isEntering = true;
    _send(Packed(ToRooms::JoinRoom, name, expectedUsers, password), Way::Sure);
}

// The rooms have answered. False if he has turned back meanwhile.
bool RoomClient::Arrives() {
    _isEntering = false;
    // Turning back cancels one answer and no more. After JoinRoom, LeaveRoom and another JoinRoom,
    // the first answer is passed over and the second counts.
    return !std::exchange(_hasTurnedBack, false);
}
void RoomClient::Enter(PacketReader& content) {
    if (!Arrives()) return;
    _players.clear();
    // Counts left from an earlier room would hold back other players' changes in this one.
    _underWay.clear();
    // The order matters: Add knows this player by his actor number and writes the count of players
    // into _room, so both must be there before the first person is added.
    content >> _me->_actorNumber >> _master;
    _room = std::make_shared<RelayRoom>(content.Take<RelayRoom>());
    for (const Person& person : content.Take<std::vector<Person>>()) Add(person);
    AskTime();
    _tell([](RelayNotices& listener) { listener.OnLeftLobby(); });
    _tell([](RelayNotices& listener) { listener.OnJoinedRoom(); });
}

void RoomClient::LeaveRoom() {
    // While the answer is still awaited, the request to leave goes out once, however often this is
    // called. Arrives then drops the answer.
    if (_isEntering && !std::exchange(_hasTurnedBack, true)) _send(Packed(ToRooms::LeaveRoom), Way::Sure);
    if (!_room) return;
    _send(Packed(ToRooms::LeaveRoom), Way::Sure);
    // The room is gone here at once, without waiting for the rooms. Messages about it that are
    // still under way are ignored, as Take passes them on just while _room is set.
    ForgetRoom();
    _tell([](RelayNotices& listener) { listener.OnLeftRoom(); });
}
void RoomClient::ForgetRoom() {
    _room.reset();
    _players.clear();
    _master = 0;
    _isEntering = _hasTurnedBack = false;
    // _me outlives the room, so what belonged to the room is taken off him here; his name and user
    // id stay.
    _me->_actorNumber = -1;
    _me->_properties = {};
}

// --- The people

RoomClient::Player RoomClient::Add(const Person& person) {
    // This player keeps the same object in each room, so that whoever holds it goes on seeing his
    // current values.
    const Player player = person.actor == _me->ActorNumber() ? _me : std::make_shared<RelayPlayer>(person.actor, false);
    player->_userId = person.userId;
    player->nickname = person.nickname;
    player->_properties = person.properties;
    _players[person.actor] = player;
    _room->playerCount = int32_t(_players.size());
    return player;
}
void RoomClient::RemovePerson(int actor) {
    const Player player = Find(actor);
    if (!player) return;
    _players.erase(actor);
    _room->playerCount = int32_t(_players.size());
    // The number has already been taken out of the packet, so it is packed again for _objects. His
    // objects are dealt with before OnPlayerLeft is told.
    const std::string who = Packed(int32_t(actor));
    PacketReader content(who);
    _objects(ToGame::PersonLeft, content);
    _tell([player](RelayNotices& listener) { listener.OnPlayerLeft(player); });
}

void RoomClient::SetMyProperties(const RelayProperties& changes) const {
    if (_room) _send(Packed(ToRooms::ChangeMe, changes), Way::Sure);
}
void RoomClient::ChangePerson(PacketReader& content) {
    const Player player = Find(content.Take<int32_t>());
    const auto changes = content.Take<RelayProperties>();
    if (!player) return;
    if (player != _me) player->_properties.Merge(changes);  // here they hold already, and may have changed again
    _tell([player, changes](RelayNotices& listener) { listener.OnPlayerPropertiesChanged(player, changes); });
}

// --- The room

void RoomClient::SetRoomProperties(const RelayProperties& changes) {
    // The new values hold here at once, before the rooms have agreed. _underWay counts for each
    // name how many own changes are still unanswered; ChangeRoom and KeepRoom count them down.
    if (!_room) return;
    _room->properties.Merge(changes);
    for (const auto& [name, value] : changes.Values()) _underWay[name]++;
    _send(Packed(ToRooms::ChangeRoom, changes), Way::Sure);
}
void RoomClient::ShowRoom(bool isVisible) {
    if (!_room) return;
    _room->isVisible = isVisible;
    _send(Packed(ToRooms::ShowRoom, isVisible), Way::Sure);
}
void RoomClient::ChangeRoom(PacketReader& content) {
    const bool isMine = content.Take<int32_t>() == _me->ActorNumber();
    const auto changes = content.Take<RelayProperties>();
    for (const auto& [name, value] : changes.Values()) {
        int& underWay = _underWay[name];
        // An own change that comes back isn't set again, as a newer one may hold already: after
        // setting 1 and then 2, the answer to 1 must not bring 1 back. Another player's value is
        // passed over while an own change is under way, because the answer to that one decides.
        if (isMine) underWay--;
        else if (underWay == 0) _room->properties.Set(name, value);
    }
    // The notice carries the changes as they came; the room itself may hold newer values of its
    // own.
    _tell([changes](RelayNotices& listener) { listener.OnRoomPropertiesChanged(changes); });
}

// Somebody was quicker, or it is no longer his to say.
void RoomClient::KeepRoom(PacketReader& content) {
    const auto names = content.Take<std::vector<std::string>>();
    const auto asItIs = content.Take<RelayProperties>();
    for (const std::string& name : names) {
        // While a later own change is unanswered, its value stays. After the last one the rooms'
        // value is put back, and a name that they don't have is removed.
        if (--_underWay[name] > 0) continue;
        const auto found = asItIs.Values().find(name);
        if (found == asItIs.Values().end()) _room->properties.Remove(name);
        else _room->properties.Set(name, found->second);
        Log::Information("The rooms leave " + name + " as it was");
    }
}

// --- The clock

// One question arrives whatever the line is like.
void RoomClient::AskTime() {
    // Lets the first new answer count, even if it is slower than those of an earlier round.
    _quickest = std::numeric_limits<double>::max();
    for (const Way way : {Way::Sure, Way::Loose, Way::Loose}) _send(Packed(ToRooms::AskTime, Time::Real()), way);
}
// The quickest answer of a few is the truest. One that came late says little, as when the game stood still while a
// scene loaded: a clock that may be right stays then, and it asks again.
void RoomClient::TakeTime(PacketReader& content) {
    constexpr double late = 0.3;
    const auto asked = content.Take<double>(), theirs = content.Take<double>();
    const double now = Time::Real(), took = now - asked;
    // An answer that isn't quicker than the best of this round adds nothing.
    if (took < 0 || took >= _quickest) return;
    _quickest = took;
    // The rooms read their clock at some moment between asking and now, which gives the bounds.
    // Asked at 10, answered at 12 with 500, the clock is 488 to 490 ahead: 489.5 stays, 495
    // becomes 490.
    if (took > late && _knowsClock) _clockAhead = std::clamp(_clockAhead, theirs - now, theirs - asked);
    else _clockAhead = theirs + took / 2 - now;
    _knowsClock = true;
    if (took > late) _send(Packed(ToRooms::AskTime, Time::Real()), Way::Loose);
}
// Seconds on the rooms' clock, or 0 as long as it isn't known. Because it begins anew after about
// 49.7 days, a later moment can have the smaller number.
double RoomClient::Clock() const {
    constexpr double round = 4294967.296;  // it begins anew after 2^32 milliseconds
    return _knowsClock ? std::fmod(Time::Real() + _clockAhead, round) : 0;
}
