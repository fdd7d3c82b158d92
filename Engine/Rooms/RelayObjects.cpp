/*
 * Makes, destroys and updates the objects that the games in a room share, and keeps their views in
 * _views by number. What this player does goes out through Create, Destroy, Lose and SendStates;
 * what others do comes in through Receive and is carried out by Do. Until the room's map is there,
 * Receive puts messages into _waiting, and DoWaiting later does them in the order in which they
 * came. Clear sets this back, so that the next room waits for its own map.
 */
#include "RelayObjects.h"

#include <algorithm>

#include "Arguments.h"
#include "Engine/Events/AlwaysHears.h"
#include "Engine/Log/Log.h"
#include "Engine/Scenes/Scene.h"
#include "Engine/Time/Frame.h"
#include "Engine/Time/Time.h"
#include "RoomClient.h"
#include "Streamed.h"

// --- Made here

Ref<SceneObject> RelayObjects::Make(
    const Template& source, const Relay::Creation& creation, const std::function<void(NetworkView&)>& prepare) {
    // The view is filled while the copy is being prepared. It is used without a look for null, so
    // Create and MakeTold first make sure that the template has a NetworkView at its top.
    At at(creation.position, creation.rotation);
    at.prepare = [&](SceneObject& copy) {
        const Ref<NetworkView> view = copy.Get<NetworkView>();
        view->data = creation.data;
        prepare(*view);
    };
    return Copy(source, at);
}

Ref<SceneObject> RelayObjects::Create(const Template& source, const Relay::Creation& creation, bool isOfRoom) {
    if (!source || !source.Top()->Get<NetworkView>()) {
        Log::Error("\"" + source.Path() + "\" is no template with a NetworkView at its top");
        return {};
    }
    // NaN and infinity are turned away before anything is sent or copied, and offline too, so that
    // the mistake also shows in a game played alone.
    const bool hasPlace = NetworkView::IsFinite(creation.position) && NetworkView::IsFinite(creation.rotation);
    if (!hasPlace || !std::ranges::all_of(creation.data, &NetworkView::IsFinite)) {
        Log::Error(source.Path() + " can't be made: its place or data hold what is no number");
        return {};
    }
    if (Relay::IsOffline()) return Make(source, creation, [](NetworkView&) {});
    if (!Relay::Room()) {
        Log::Error(source.Path() + " can't be made for others: the player is in no room");
        return {};
    }

    // Each player numbers within a range of his own, so no game has to ask for a number. The
    // fourth object of player 2, with _made at 3, gets 2 * 65536 + 3 = 131075.
    constexpr int ofEach = 1 << 16;
    const int me = Relay::LocalPlayer()->ActorNumber(), id = me * ofEach + _made++ % ofEach;
    // MakeTold takes path, position, rotation and data in this same order.
    const std::string what = Packed(source.Path(), creation.position, creation.rotation, creation.data);
    // This goes before what its first steps may call.
    Relay::Online()->Send(Packed(ToRooms::Create, int32_t(id), isOfRoom, std::string_view(what)));
    return Make(source, creation, [&](NetworkView& view) {
        view.id = id;
        view._owner = me;
        view._isOfRoom = isOfRoom;
    });
}

void RelayObjects::Destroy(const Ref<SceneObject>& object) {
    if (!object) return;
    const Ref<NetworkView> view = object->Get<NetworkView>();
    if (view && view->id && Relay::Room()) {
        if (!view->IsMine()) return Log::Error(object->Name() + " belongs to another player");
        Relay::Online()->Send(Packed(ToRooms::Destroy, int32_t(view->id)));
        // The entry goes before the object does: Lose then finds nothing under this number and
        // doesn't send a second message.
        _views.erase(view->id);
    }
    object->Destroy();
}

void RelayObjects::Add(NetworkView& view) { _views[view.id] = &view; }
// What hung on somebody who leaves, such as an arrow, goes with him. Who comes later would still see it.
void RelayObjects::Lose(const NetworkView& view) {
    // Things of the room don't pass IsOwn, so their loss here isn't told to the others.
    if (!Relay::Room() || !IsOwn(view) || Find(view.id) != &view) return;
    _views.erase(view.id);
    Relay::Online()->Send(Packed(ToRooms::Destroy, int32_t(view.id)));
}
NetworkView* RelayObjects::Find(int id) {
    const auto found = _views.find(id);
    return found == _views.end() ? nullptr : found->second.Get();
}

// Works in three steps, because destroying an object can change _views through Lose, which must
// not happen during the walk over it. The views are gathered first, and each is looked at again
// before its turn, as it may have gone together with an earlier one.
void RelayObjects::Remove(const std::function<bool(const NetworkView&)>& leaves) {
    std::vector<Ref<NetworkView>> gone;
    for (const auto& [id, view] : _views)
        if (view && leaves(*view)) gone.push_back(view);
    for (const Ref<NetworkView>& view : gone)
        if (view) view->Object()->Destroy();
    std::erase_if(_views, [](const auto& entry) { return !entry.second || entry.second->Object()->IsLeaving(); });
}
void RelayObjects::Clear() {
    // Views with owner 0 were not made by a player and stay.
    Remove([](const NetworkView& view) { return view._owner != 0; });
    _waiting.clear();
    _mapIsThere = _mapIsComing = false;
    _made = 0;
}

// --- Told by others

// This player's own things go when he says so, never because others do.
bool RelayObjects::IsOwn(const NetworkView& view) {
    return view._owner && !view._isOfRoom && view._owner == Relay::LocalPlayer()->ActorNumber();
}

// Once the map is there, messages are done at once. Before that their bytes are copied for later,
// except states, which newer ones replace anyway.
void RelayObjects::Receive(ToGame message, PacketReader& content) {
    if (_mapIsThere) return Do(message, content);
    if (message != ToGame::States) _waiting.push_back({message, std::string(content.Rest())});
}
void RelayObjects::WaitForMap(bool isComing) {
    // Acts just on the change from coming to come: true and then false plans DoWaiting once, while
    // a second false does nothing.
    if (std::exchange(_mapIsComing, isComing) && !isComing && Relay::Room()) Frame::Later(&RelayObjects::DoWaiting);
}
void RelayObjects::DoWaiting() {
    // Another map may have begun to load since this call was planned; the messages then wait on. A
    // second call for the same map does no harm, since the first has emptied the queue.
    if (_mapIsComing) return;
    _mapIsThere = true;
    for (const Told& told : std::exchange(_waiting, {}))
        Guard("what another player did before the map was there", [&] {
            PacketReader content(told.content);
            Do(told.message, content);
        });
}

void RelayObjects::Do(ToGame message, PacketReader& content) {
    switch (message) {
        case ToGame::Created:
            return MakeTold(content);
        case ToGame::Destroyed:
            if (const auto id = content.Take<int32_t>(); NetworkView* const view = Find(id)) {
                if (IsOwn(*view)) return Log::Error(view->Object()->Name() + " stays: nobody else can take it away");
                view->Object()->Destroy();
                _views.erase(id);
            }
            return;
        case ToGame::PersonLeft:
            // The number is taken once, when the lambda is made, as the lambda runs for each view.
            // What he made for the room stays.
            return Remove([actor = content.Take<int32_t>()](const NetworkView& view) {
                return view._owner == actor && !view._isOfRoom && !IsOwn(view);
            });
        case ToGame::Called:
            return CallTold(content);
        case ToGame::States:
            return ReadStates(content);
        default:
            throw BadPacket("it is of no known kind");
    }
}

void RelayObjects::MakeTold(PacketReader& content) {
    const auto actor = content.Take<int32_t>(), id = content.Take<int32_t>();
    const bool isOfRoom = content.Take<bool>();
    if (!isOfRoom && !Relay::FindPlayer(actor)) return;  // he has left before the map was there
    // A number already in use must not be given to a second view, or the first could no longer be
    // found.
    if (actor == Relay::LocalPlayer()->ActorNumber() || Find(id))
        throw BadPacket("it is there already, or this player would have made it");
    PacketReader what(content.Take<std::string_view>());
    const Template source(what.Take<std::string>());
    Relay::Creation creation;
    what >> creation.position >> creation.rotation >> creation.data;
    if (!source || !source.Top()->Get<NetworkView>()) throw BadPacket("a player makes what nobody can make for others");
    Make(source, creation, [&](NetworkView& view) {
        view.id = id;
        view._owner = actor;
        view._isOfRoom = isOfRoom;
    });
}

void RelayObjects::CallTold(PacketReader& content) {
    const auto actor = content.Take<int32_t>(), id = content.Take<int32_t>();
    NetworkView* const view = Find(id);
    const Relay::Player sender = Relay::FindPlayer(actor);
    // Without a sender the silence is meant: he has left, and his objects went with him.
    if (!view && sender) Log::Error("A call to the unknown object " + std::to_string(id) + " is dropped");
    if (!view) return;
    // Here a call without a sender, or from this player, is his own game's: nobody else speaks for him.
    if (sender ? sender->IsLocal() : view->_owner && !view->_isOfRoom)
        return Log::Error("A call to " + view->Object()->Name() + " is dropped: nobody could have made it");
    PacketReader call(content.Take<std::string_view>());
    const auto operation = call.Take<std::string>();
    view->Receive(sender, operation, call.Take<std::vector<Value>>());
}

void RelayObjects::ReadStates(PacketReader& content) {
    // It must still be taken, or the time would be read from the wrong bytes.
    content.Take<int32_t>();  // who: the service has looked that they are his
    const auto sentAt = content.Take<double>();
    for (const StateOfView& state : content.Take<std::vector<StateOfView>>()) {
        const NetworkView* const view = Find(state.view);
        if (!view || view->IsMine()) continue;
        PacketReader from(state.bytes);
        // Each component has its own part, matched by nothing but the order of GetAll, so the
        // object needs the same Streamed components in the same order in both games. An empty part
        // is skipped but still uses up its place.
        for (const Ref<Streamed>& one : view->Object()->GetAll<Streamed>())
            if (PacketReader its(from.Take<std::string_view>()); !its.IsAtEnd()) one->ReadState(its, sentAt);
    }
}

// --- Shown to others

// Who has nothing to show still says once a second that he is there:
// the rooms take a silent master for one who has stopped playing.
void RelayObjects::SendStates() {
    constexpr double pause = 1 / 15., silence = 1;
    constexpr size_t fitsOnce = 1100;  // bytes: a larger packet would travel in parts
    if (!Relay::Room() || Time::Real() < _nextStates) return;
    // Keeps to 15 sendings a second on average without making up for a long stop. If the next was
    // due at 10.0 and it is 10.01, the one after is due at 10.067; if it is already 12, the plan
    // goes on from 12.
    _nextStates = std::max(_nextStates + pause, Time::Real());
    std::vector<StateOfView> states;
    size_t size = 0;
    const auto send = [&] {
        if (states.empty() && Time::Real() < _lastStates + silence) return;
        Relay::Online()->Send(Packed(ToRooms::State, Relay::Clock(), states), Way::Loose);
        _lastStates = Time::Real();
        states.clear();
        size = 0;
    };
    for (const auto& [id, view] : _views) {
        if (!view || !view->IsMine()) continue;
        PacketWriter all;
        bool isEmpty = true;
        for (const Ref<Streamed>& one : view->Object()->GetAll<Streamed>()) {
            PacketWriter its;
            one->WriteState(its);
            // One component with something to show is enough to send the view, and then the empty
            // parts go along to keep the places.
            isEmpty &= its.Bytes().empty();
            all << its.Bytes();
        }
        if (isEmpty) continue;
        // Sends what is gathered before this view would make it too large. Of three views with 500
        // bytes each, two go together and the third follows; a view above the limit travels
        // without others.
        if (size + all.Bytes().size() > fitsOnce) send();
        size += all.Bytes().size();
        states.push_back({id, all.Bytes()});
    }
    send();
}

// What waits for the map is done when it has come up.
static const AlwaysHears watchesMaps(&Scenes::onLoaded, [](const std::string&, Loading loading) {
    // Any other kind of loading isn't taken for the room's map.
    if (loading == Loading::Single && Relay::Room()) Frame::Later(&RelayObjects::DoWaiting);
});
