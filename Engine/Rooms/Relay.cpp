/*
 * Stands between the game and the RoomClient, which speaks for the current connection, and the
 * RoomLine that carries its packets. Connect makes the client first, asks for admission and only
 * then opens the line; End takes all of it down. Answers, packets and ends that arrive late carry
 * the number of their connection and are ignored once _connection has moved on. Work from the line
 * is put off with Frame::Later, and so are notices to the game. Most questions go through Online,
 * which gives no client in the offline mode, so they have an answer without a connection too.
 */
#include "Relay.h"

#include <algorithm>
#include <mutex>
#include <thread>

#include "Engine/Log/Log.h"
#include "Engine/Scenes/Scene.h"
#include "Engine/Time/Frame.h"
#include "Engine/Time/Time.h"
#include "NetworkView.h"
#include "RelayObjects.h"
#include "RoomClient.h"
#include "RoomLine.h"

// --- The connection

static std::mutex lineLock;
// Set along with the other statics, so it is the thread that starts the program.
static const std::thread::id mainThread = std::this_thread::get_id();

// Whatever came before is ended first. If connection 4 is still there, End makes the number 5 and
// this makes it 6; only being different counts. The reference holds until the next End.
RoomClient& Relay::Begin(std::function<void(std::string, Way)> send) {
    End("another connection begins");
    _connection++;
    _client = std::make_shared<RoomClient>(_local, std::move(send), &Relay::Tell);
    _client->Reaches(&RelayObjects::Receive);
    return *_client;
}

void Relay::Connect() {
    _offline = false;
    // A connection that exists or is still being made is kept.
    if (_client) return;
    // Until admission is given there is no line, and packets sent so far are dropped.
    Begin([](std::string packet, Way way) {
        if (_line) _line->Send(std::move(packet), way);
    });
    // Can be called from the line, so it only leaves a note for a later frame. The number is
    // compared then, not now, as another connection may have begun in between.
    const auto end = [connection = _connection](const std::string& why) {
        Frame::Later([=] {
            if (connection == _connection) End(why);
        });
    };
    if (!_settings.askForAdmission) return end("there is no account");
    _settings.askForAdmission([end, connection = _connection](const RelaySettings::Admission& admission) {
        // The answer may take a while; by now the player may have given up or connected anew.
        if (connection != _connection || !_client) return;
        if (admission.ticket.empty()) return end(admission.why);
        // Packets wait for the frame too, so the client handles them between the game's own steps.
        const auto receive = [connection](std::string packet) {
            Frame::Later([connection, packet = std::move(packet)] {
                if (connection == _connection && _client) _client->Receive(packet);
            });
        };
        // Disconnect may look at _line from another thread just now.
        const std::lock_guard guard(lineLock);
        const RoomLine::Address address{
            _settings.address, _settings.port, admission.ticket, admission.key, _settings.version};
        _line = std::make_shared<RoomLine>(address, receive, end);
    });
}

// Here it is over at once, so that the next connection can begin; what
// was said before still leaves. Other threads only close the line.
void Relay::Disconnect() {
    if (std::this_thread::get_id() == mainThread) return End("it was given up");
    const std::lock_guard guard(lineLock);
    // Without a line, as while admission is being asked for, there is nothing to close, so the end
    // is left to a frame.
    if (_line) _line->Close();
    else
        Frame::Later([connection = _connection] {
            if (connection == _connection) End("it was given up");
        });
}

void Relay::DisconnectAfter(float seconds) {
    if (_line) _line->CloseAfter(seconds);
}
void Relay::KeepConnected() {
    if (_line) _line->StayOpen();
}

// Switching it off only clears the flag; Connect is what leads back to the rooms.
void Relay::SetOffline(bool offline) {
    if (offline) End("the offline mode begins");
    _offline = offline;
}

void Relay::End(const std::string& why) {
    // Makes a second end do nothing, so the line may still report its own after Disconnect.
    if (!_client) return;
    RelayObjects::Clear();
    _client->End(why);
    Frame::Later([former = std::move(_client)] {});  // it may be in the middle of a message that led here
    // From here on whatever the former line or its admission still brings fails the comparison of
    // numbers.
    _connection++;
    const std::lock_guard guard(lineLock);
    _line.reset();
}

bool Relay::IsConnected() { return _offline || (_client && _client->IsConnected()); }
// In the offline mode there is no shared time, so this stays 0.
double Relay::Clock() { return Online() ? _client->Clock() : 0; }
void Relay::RefreshClock() {
    if (Online() && _client->IsConnected()) _client->AskTime();
}

// --- The lobby and the room

bool Relay::IsInLobby() { return Online() && _client->IsInLobby(); }
// Without a client the list is a static empty one, so that the reference is good. One from the
// client shouldn't be kept beyond the connection.
const std::vector<RelayRoom>& Relay::Rooms() {
    static const std::vector<RelayRoom> none;
    return Online() ? _client->Rooms() : none;
}
// Outside the lobby this and the two below do nothing, and nobody is told.
void Relay::FindPeople(const std::vector<std::string>& users) {
    if (IsInLobby()) _client->FindPeople(users);
}
void Relay::CreateRoom(const RoomOptions& options, const std::vector<std::string>& expectedUsers) {
    if (IsInLobby()) _client->CreateRoom(options, expectedUsers);
}
void Relay::JoinRoom(
    const std::string& name, const std::vector<std::string>& expectedUsers, const std::string& password) {
    if (IsInLobby()) _client->JoinRoom(name, expectedUsers, password);
}
std::shared_ptr<RelayRoom> Relay::Room() { return Online() ? _client->Room() : nullptr; }
void Relay::LeaveRoom() {
    if (!Online()) return;
    // Cleared while the client still knows the room, before it leaves.
    if (Room()) RelayObjects::Clear();
    _client->LeaveRoom();
}

// Others take only finite numbers.
static RelayProperties Finite(const RelayProperties& wanted) {
    RelayProperties changes;
    for (const auto& [name, value] : wanted.Values()) {
        const double* const number = std::get_if<double>(&value);
        // Only a property whose number isn't finite is left out; the others in the same change
        // still go.
        if (!number || std::isfinite(*number)) changes.Set(name, value);
        else Log::Error("The property " + name + " is left as it was: others take only finite numbers");
    }
    return changes;
}
void Relay::SetRoomProperties(const RelayProperties& changes) {
    if (Room()) _client->SetRoomProperties(Finite(changes));
}
void Relay::ShowRoom(bool isVisible) {
    if (Room()) _client->ShowRoom(isVisible);
}

// --- The people

std::vector<Relay::Player> Relay::Players() { return Online() ? _client->Players() : std::vector<Player>(); }
std::vector<Relay::Player> Relay::OtherPlayers() {
    std::vector<Player> others = Players();
    std::erase(others, _local);
    return others;
}
Relay::Player Relay::FindPlayer(int actorNumber) {
    // The local player is found without asking the client, so this also works offline.
    if (actorNumber == _local->ActorNumber()) return _local;
    return Online() ? _client->Find(actorNumber) : nullptr;
}
bool Relay::IsMaster() { return _offline || (_client && _client->IsMaster()); }
Relay::Player Relay::Master() { return _offline ? _local : _client ? _client->Master() : nullptr; }
// Offline there is no Room, so nothing happens although IsMaster is true.
void Relay::MakeMaster(const Player& player) {
    if (player && IsMaster() && Room()) _client->MakeMaster(*player);
}
void RelayPlayer::SetProperties(const RelayProperties& wanted) {
    const RelayProperties changes = Finite(wanted);
    // Holds here at once, before anybody else hears of it.
    _properties.Merge(changes);
    // In a room the local player's change goes to the rooms. In other cases, such as before
    // joining or for another player, it stays on this machine and is only told to listeners here.
    if (Relay::Room() && _isLocal) return Relay::SendMyProperties(changes);
    const Relay::Player player = shared_from_this();
    Relay::Tell([player, changes](RelayNotices& listener) { listener.OnPlayerPropertiesChanged(player, changes); });
}
// Needs a client: the caller must have seen that Room isn't empty.
void Relay::SendMyProperties(const RelayProperties& changes) { _client->SetMyProperties(changes); }

// --- Objects

Ref<SceneObject> Relay::Create(const std::string& path, const Creation& creation) {
    return RelayObjects::Create(Template(path), creation, false);
}
// Gives an empty Ref to whoever isn't master. Offline it works, as the player is his own master.
Ref<SceneObject> Relay::CreateForRoom(const std::string& path, const Creation& creation) {
    return IsMaster() ? RelayObjects::Create(Template(path), creation, true) : Ref<SceneObject>();
}
void Relay::Destroy(const Ref<SceneObject>& object) { RelayObjects::Destroy(object); }
void Relay::WaitForMap(bool isComing) { RelayObjects::WaitForMap(isComing); }

// Used by being made: it enters SendStates as work of the Layout stage.
static const Frame::Work sendStates(Stage::Layout, &RelayObjects::SendStates);

// --- Notices

void Relay::AddReceiver(const Ref<SceneObject>& object) {
    // Receivers that were destroyed are dropped here, and one that is added twice is kept once, so
    // it doesn't hear a notice twice.
    std::erase_if(_receivers, [](const auto& receiver) { return !receiver; });
    if (object && !std::ranges::count(_receivers, object)) _receivers.push_back(object);
}
// Counts only those that still exist, so Tell turns to all listeners again when the last receiver
// is gone.
size_t Relay::CountReceivers() {
    return size_t(std::ranges::count_if(_receivers, [](const auto& receiver) { return bool(receiver); }));
}

void Relay::Tell(const std::function<void(RelayNotices&)>& notice) {
    Frame::Later([notice] {
        // Who hears it is settled at delivery, not when Tell is called. The list is complete
        // before the first is told, since a notice may change _receivers or destroy objects; hence
        // each listener is looked at again before its turn.
        std::vector<Ref<RelayNotices>> listeners;
        if (!CountReceivers()) listeners = Scenes::FindAll<RelayNotices>();
        else
            for (const Ref<SceneObject>& receiver : _receivers)
                if (receiver) std::ranges::copy(receiver->GetAll<RelayNotices>(), std::back_inserter(listeners));
        for (const Ref<RelayNotices>& listener : listeners)
            if (listener) Guard("a notice of the room", [&] { notice(*listener); });
    });
}

// --- Types of the game's own

void Relay::RegisterType(CustomType type) {
    // A code that is registered again replaces the former type. Pointers from FindType hold only
    // until the next registration, as the vector may move.
    std::erase_if(_types, [&](const CustomType& known) { return known.code == type.code; });
    _types.push_back(std::move(type));
}
const Relay::CustomType* Relay::FindType(const Type& type) {
    // Compared by address, so the type must be registered with the same Type object that its
    // values report.
    const auto found = std::ranges::find(_types, &type, &CustomType::type);
    return found == _types.end() ? nullptr : &*found;
}
const Relay::CustomType* Relay::FindType(uint8_t code) {
    const auto found = std::ranges::find(_types, code, &CustomType::code);
    return found == _types.end() ? nullptr : &*found;
}
