/*
 * Carries calls of operations between the copies of a networked object and decides who may make
 * them. Call and CallOne split a call into a part for this machine, which goes to Receive, and a
 * part for others, which Send packs for the rooms. Receive checks the caller, the numbers and the
 * parameter counts before the object's components get the call, so local calls obey the same
 * rules. An id of 0 means that the object isn't known to others.
 */
#include "NetworkView.h"

#include <algorithm>
#include <cmath>

#include "Arguments.h"
#include "Engine/Log/Log.h"
#include "Engine/Objects/Destruction.h"
#include "RelayObjects.h"
#include "RoomClient.h"

void NetworkView::OnCreated() {
    if (id) RelayObjects::Add(*this);
}
// Only what goes in the course of play is reported; other causes of destruction stay silent.
void NetworkView::OnDestroyed() {
    if (id && Destruction::Cause() == DestructionCause::Play) RelayObjects::Lose(*this);
}

// An object without an owner, or one of the room, is decided by the master. Offline all is mine.
bool NetworkView::IsMine() const {
    if (Relay::IsOffline()) return true;
    return _owner && !_isOfRoom ? _owner == Relay::LocalPlayer()->ActorNumber() : Relay::IsMaster();
}
NetworkView::Player NetworkView::Owner() const {
    if (Relay::IsOffline()) return Relay::LocalPlayer();
    return _owner && !_isOfRoom ? Relay::FindPlayer(_owner) : Relay::Master();
}

bool NetworkView::IsFinite(const Value& value) {
    const auto areFinite = [](auto... numbers) { return (std::isfinite(numbers) && ...); };
    if (value.Kind() == &TypeOf<Value::List>()) return std::ranges::all_of(value.As<Value::List>(), &IsFinite);
    if (value.Kind() == &TypeOf<Vector2>()) return areFinite(value.As<Vector2>().x, value.As<Vector2>().y);
    if (value.Kind() == &TypeOf<Vector3>())
        return areFinite(value.As<Vector3>().x, value.As<Vector3>().y, value.As<Vector3>().z);
    if (value.Kind() == &TypeOf<Quaternion>()) {
        const Quaternion turn = value.As<Quaternion>();
        return areFinite(turn.x, turn.y, turn.z, turn.w);
    }
    double number;
    // Whatever isn't a number passes; the order keeps number from being read before it is set.
    return !value.ToNumber(number) || std::isfinite(number);
}

// All becomes Others, since Call does the caller's own part itself.
static CallFor OthersAmong(NetworkView::Target target) {
    using enum NetworkView::Target;
    if (target == OthersAndLater) return CallFor::OthersAndLater;
    if (target == Lasting) return CallFor::Lasting;
    if (target == Master) return CallFor::Master;
    return CallFor::Others;
}
void NetworkView::Call(const std::string& operation, Target target, const std::vector<Value>& arguments) {
    const bool isForMe = target == Target::All || (target == Target::Master && Relay::IsMaster());
    const bool isForOthers = !(target == Target::Master && isForMe);
    // Sent before it is done here, so that calls which the operation makes in turn leave after
    // this one. A master who calls Target::Master sends nothing.
    if (isForOthers && !Relay::IsOffline()) Send(uint8_t(OthersAmong(target)), 0, operation, arguments);
    if (isForMe) Receive(Relay::LocalPlayer(), operation, arguments);
}
// An empty player, such as the owner who has left, makes this do nothing.
void NetworkView::CallOne(const Player& player, const std::string& operation, const std::vector<Value>& arguments) {
    if (!player) return;
    if (player->IsLocal()) Receive(player, operation, arguments);
    else Send(uint8_t(CallFor::One), player->ActorNumber(), operation, arguments);
}
void NetworkView::Send(
    uint8_t target, int actor, const std::string& operation, const std::vector<Value>& arguments) const {
    if (!Relay::Room() || !id) return;
    if (!std::ranges::all_of(arguments, &IsFinite))
        return Log::Error("A call of " + operation + " for others is dropped: it holds what is no number");
    // The call is packed by itself and then put in as one text, so it can be cut out whole by its
    // length. For Hit without arguments it has 4 + 3 bytes of name and 4 of count, 11 in all. An
    // argument that points at an object throws BadPacket here.
    const std::string call = Packed(operation, arguments);
    Relay::Online()->Send(Packed(ToRooms::Call, CallFor(target), int32_t(actor), int32_t(id), std::string_view(call)));
}

bool NetworkView::MayCall(const Player& sender, const std::string& operation) {
    if (std::ranges::count(calls, operation)) return true;
    // Without the first test, an empty sender would equal the empty Owner of an object whose owner
    // has left.
    if (!sender || sender != Owner()) return false;
    // The insert comes last, so a name is used up only by the owner and only if onceCalls has it.
    // A name that is also in calls never gets here and isn't limited.
    return std::ranges::count(ownersCalls, operation) ||
        (std::ranges::count(onceCalls, operation) && _done.insert(operation).second);
}
void NetworkView::Receive(const Player& sender, const std::string& operation, const std::vector<Value>& arguments) {
    // A component without the operation doesn't object; one that has it must take as many
    // arguments.
    const auto fits = [&](const Ref<Component>& one) {
        const Class::Operation* const found = one->ItsClass().FindOperation(operation);
        return !found || found->parameters.size() == arguments.size();
    };
    if (!MayCall(sender, operation))
        return Log::Error("A call of " + operation + " is dropped: the NetworkView of " + Object()->Name() +
            " does not name it for whoever called");
    // One component that doesn't fit stops the call for all of them, so it isn't done by half.
    if (!std::ranges::all_of(arguments, &IsFinite) || !std::ranges::all_of(Object()->GetAll<Component>(), fits))
        return Log::Error(
            "A call of " + operation + " for everybody is dropped: its arguments don't fit " + Object()->Name() + ".");
    // An operation may lead to another call that gets here before this one is over; putting the
    // former sender back keeps Sender right for the rest of the outer one.
    const Player before = std::exchange(_sender, sender);
    Object()->Call(operation, arguments);
    _sender = before;
}
