/*
 * Passes on what the guests of one room say, after checking it against RoomRules, and keeps the
 * state that a later guest must hear: the properties, the people and, in _things, what they have
 * made and the calls that are kept. The lobby calls Enter, Receive and Leave; between the first
 * and the last the room holds a pointer to the guest under his actor number. It has no timer:
 * LookAfter runs when somebody speaks. One guest is the master, at first whoever came first, and
 * another follows when he leaves or falls silent.
 */
#include "Room.h"

#include "Engine/Rooms/Gap.h"
#include "Engine/Text/Text.h"
#include "LookAlikes.h"

using Who = RoomRules::Who;

static void CheckSize(const RelayProperties& properties) {
    if (Packed(properties).size() > RoomLimits::message) throw BadPacket("the properties are too long together");
    if (properties.Values().size() > RoomLimits::properties) throw BadPacket("there are too many properties");
    for (const auto& [name, content] : properties.Values())
        if (const auto* text = std::get_if<std::string>(&content); text && text->size() > RoomLimits::text)
            throw BadPacket("a property is too long");
}
// What they say must leave room for more.
static void Change(RelayProperties& properties, const RelayProperties& changes) {
    // Merged and checked in a copy, so that a failure leaves the old properties whole.
    RelayProperties changed = properties;
    changed.Merge(changes);
    CheckSize(changed);
    properties = std::move(changed);
}

Room::Room(const RoomOptions& options, std::string origin, const RoomRules& rules, const std::function<double()>& clock)
    : _rules(rules),
      _clock(clock),
      _room{options.name, 0, options.maxPlayers, options.isVisible, !options.password.empty(), {}},
      _origin(std::move(origin)),
      _password(options.password),
      _isOpen(options.isOpen),
      _listedKeys(options.listedKeys),
      _things(rules),
      _looked(clock()),
      _apart(_looked),
      _gathered(_looked) {
    for (const auto& [name, value] : options.properties.Values()) {
        // A property with a fits rule depends on how things stand in the room, so none can come
        // with a new one. Those without any rule are let through.
        const auto* const rule = RoomRules::Find(rules.ofRoom, name, &RoomRules::Property::name);
        if (rule && (rule->fits || !rule->isValue(value))) throw BadPacket("no new room has such a " + name);
    }
    Change(_room.properties, options.properties);
}

// --- Seen from the lobby

bool Room::IsClosed() const {
    constexpr int32_t mostActors = 0x7fff;  // the number of what he makes holds his own
    // Numbers are not given twice, so a room that has given the last one takes nobody more, even
    // if it is nearly empty.
    return !_isOpen || _lastActor == mostActors || _rules.hasBegun(_room.properties, _clock());
}
int Room::PlacesKept() const {
    // A place that has run out may still lie in _expected, so it is the time that counts and not
    // the size.
    const auto isKept = [now = _clock()](const auto& entry) { return entry.second.until > now; };
    return int(std::ranges::count_if(_expected, isKept));
}

// Places that are kept are taken: whoever reads the list can't have them.
RelayRoom Room::Entry() const {
    // Works on a copy: with 3 people there and 2 places kept the list says 5, while the room
    // itself still counts 3. Of the properties only those under the listed keys go out.
    RelayRoom entry = _room;
    entry.playerCount += PlacesKept();
    entry.properties = {};
    for (const std::string& key : _listedKeys)
        if (const auto found = _room.properties.Values().find(key); found != _room.properties.Values().end())
            entry.properties.Set(key, found->second);
    return entry;
}

// Returns 0 if he may enter, else the reason. The order decides which one he hears: closed, then
// the password, then full.
int Room::Refusal(const Guest& guest, const std::string& password) const {
    const auto expected = _expected.find(guest.userId);
    const bool hasPlace = expected != _expected.end() && expected->second.until > _clock();
    // Whoever has been here before, or is in the squad of somebody who is here, needs no password.
    const bool needsPassword = !_known.contains(guest.userId) && !IsInSquadOfSomebody(guest.userId);
    if (IsClosed()) return RoomIsClosed;
    if (needsPassword && password != _password) return PasswordIsWrong;
    // With room for 8, 6 there and 2 places kept, a stranger finds it full, but each of the two
    // expected comes in. A maxPlayers of 0 or less means no limit.
    return hasPlace || _room.maxPlayers <= 0 || int(_there.size()) + PlacesKept() < _room.maxPlayers ? 0 : RoomIsFull;
}

bool Room::IsWhatHeWants(const RoomOptions& options) const {
    const auto valueIn = [](const RelayProperties& properties, const std::string& name) {
        const auto found = properties.Values().find(name);
        return found == properties.Values().end() ? std::nullopt : std::optional(found->second);
    };
    const auto isSame = [&](const std::string& name) {
        // A property that neither of them has counts as the same.
        return valueIn(_room.properties, name) == valueIn(options.properties, name);
    };
    if (!_room.isVisible || _password != options.password || _room.maxPlayers != options.maxPlayers) return false;
    // Without names in orOneWithSame no room will do, and he gets a new one.
    return !options.orOneWithSame.empty() && std::ranges::all_of(options.orOneWithSame, isSame);
}

bool Room::HasRoomForAll(const std::vector<std::string>& expected) const {
    const auto isMissing = [this](const std::string& user) { return !Find(user); };
    const int missing = int(std::ranges::count_if(expected, isMissing));
    // The comparison is strict because he needs a place himself: with room for 4 and 2 there, one
    // missing friend fits (3 < 4), two don't (4 < 4).
    return !missing || _room.maxPlayers <= 0 || int(_there.size()) + PlacesKept() + missing < _room.maxPlayers;
}

// --- Who is there

Guest* Room::Find(const std::string& userId) const {
    const auto found = std::ranges::find_if(_there, [&](const auto& entry) { return entry.second->userId == userId; });
    return found == _there.end() ? nullptr : found->second;
}
Guest* Room::FindActor(int32_t actor) const {
    const auto found = _there.find(actor);
    return found == _there.end() ? nullptr : found->second;
}

// As its leader's game says at this moment.
bool Room::IsInSquadOfSomebody(const std::string& userId) const {
    // The squad is a text of user ids with commas between them, which each guest's game sets among
    // his own properties.
    return std::ranges::any_of(_there, [&](const auto& entry) {
        const Guest& leader = *entry.second;
        const std::string squad = leader.person.properties.Get<std::string>(_rules.squad).value_or("");
        return std::ranges::count(Text::Split(squad, ','), userId) > 0;
    });
}

void Room::SendToAll(const std::string& packet, const Guest* but, Way way) const {
    for (auto next = _there.begin(); next != _there.end();) {
        // The iterator moves on before the send, since erasing from a map spoils only iterators to
        // the erased entry.
        const Guest& guest = *(next++)->second;  // who may leave when he hears it
        if (&guest != but) guest.send(packet, way);
    }
}

// The guest must have passed Refusal. He is put among the others only after they have heard of
// him, so he doesn't get PersonCame about himself; then Entered tells him everything at once.
void Room::Enter(Guest& guest, const std::vector<std::string>& expected) {
    constexpr double patience = 30;  // seconds
    const double now = _clock();
    guest.room = this;
    guest.person = {++_lastActor, guest.userId, "", {}};
    // He may still carry the name from his last room; without this CallByName could take it as
    // unchanged and give him no nickname here.
    guest.called.clear();
    CallByName(guest);
    guest.heard = now;
    _known.insert(guest.userId);
    _expected.erase(guest.userId);
    for (const std::string& user : expected) {
        // The 1 is the guest himself, who isn't in _there yet. With room for 4, one there and
        // three friends expected, two get a place (2 < 4, 3 < 4) and the third gets none (4 < 4).
        const bool hasPlace = _room.maxPlayers <= 0 || int(_there.size()) + 1 + PlacesKept() < _room.maxPlayers;
        if (!hasPlace || user == guest.userId || Find(user)) continue;
        // A place that somebody else keeps for the same user stays as it is until it runs out.
        if (Place& place = _expected[user]; place.until <= now) place = {guest.person.actor, now + patience};
    }

    SendToAll(Packed(ToGame::PersonCame, guest.person));
    _there[guest.person.actor] = &guest;
    _room.playerCount = int32_t(_there.size());
    if (!_master) _master = guest.person.actor;

    std::vector<Person> people;
    // He is among them himself by now.
    for (const auto& [actor, other] : _there) people.push_back(other->person);
    guest.send(Packed(ToGame::Entered, guest.person.actor, _master, _room, people), Way::Sure);
    // Comes after Entered, so that he knows the people before he hears of their things.
    _things.TellAll(guest);
}

void Room::Leave(Guest& guest) {
    const int32_t actor = guest.person.actor;
    guest.room = nullptr;
    _there.erase(actor);
    _room.playerCount = int32_t(_there.size());
    // The places he kept for his friends go with him.
    std::erase_if(_expected, [&](const auto& entry) { return entry.second.by == actor; });
    _things.Leave(actor);
    SendToAll(Packed(ToGame::PersonLeft, actor));
    // The map is sorted by number, so the one who has been here longest follows.
    if (_master == actor && !_there.empty()) MakeMaster(_there.begin()->first);
}
// The assignment within the call sets _master before anybody hears of it.
void Room::MakeMaster(int32_t actor) { SendToAll(Packed(ToGame::Master, _master = actor)); }

// As the accounts call him, with a number behind it if somebody
// else's name looks the same. Whether it is another name than before.
bool Room::CallByName(Guest& guest) const {
    const std::string name = CheckedName(guest.askName());
    // An unchanged name keeps its number too, even when the one it was told apart from has left.
    if (guest.called == name) return false;
    const std::string seen = AsSeen(name);
    // Whether somebody who looks the same already has this number. If "Bob" is there and "B0b"
    // comes, both are seen as "bob" and "" is taken, so he becomes "B0b[1]".
    const auto isTaken = [&](const std::string& number) {
        return std::ranges::any_of(_there, [&](const auto& entry) {
            const Guest& other = *entry.second;
            return &other != &guest && AsSeen(other.called) == seen && other.person.nickname == other.called + number;
        });
    };
    std::string number;
    for (int i = 1; isTaken(number); i++) number = "[" + std::to_string(i) + "]";
    guest.called = name;
    guest.person.nickname = name + number;
    return true;
}

// Counts who is in the battle, except but; with alive it leaves out the dead. A flag that isn't
// set counts as false.
int Room::InBattle(const Guest* but, bool alive) const {
    const auto is = [](const Guest& guest, const std::string& flag) {
        return guest.person.properties.Get<bool>(flag) == true;
    };
    return int(std::ranges::count_if(_there, [&](const auto& entry) {
        const Guest& guest = *entry.second;
        return &guest != but && is(guest, _rules.inBattle) && !(alive && is(guest, _rules.dead));
    }));
}

// Whenever somebody speaks, once a second. A master who has fallen silent decides nothing, so the first who speaks
// takes over; but not while his network may come back, as he goes on deciding. And whoever plays has a figure: without
// one he would count as alive for ever.
void Room::LookAfter(double now) {
    constexpr double pause = 1, silent = Gap::longest / 1000. + 2, late = 120;
    if (now < _looked + pause) return;
    _looked = now;
    // The last check at which nobody had company; the time since then is the sinceMet of the
    // rules.
    if (_there.size() < 2) _apart = now;
    // Moves along until play has begun, so that the limit below counts from about then.
    if (!_rules.hasBegun(_room.properties, now)) _gathered = now;

    // A game may come before the accounts know what its player is called.
    for (const auto& [actor, guest] : std::map(_there))
        if (CallByName(*guest)) SendToAll(Packed(ToGame::PersonNamed, actor, guest->person.nickname));

    const auto speaks = [&](const auto& entry) { return entry.second->heard > now - silent; };
    // Receive notes the sender as heard before it calls this, so there is somebody who speaks. Of
    // several the one with the lowest number takes over.
    if (const Guest* const master = FindActor(_master); master && master->heard <= now - silent)
        if (const auto next = std::ranges::find_if(_there, speaks); next != _there.end()) MakeMaster(next->first);
    if (now < _gathered + late) return;
    // Goes through a copy, as sending somebody away may take him out of _there.
    for (const auto& [actor, guest] : std::map(_there))
        if (!_things.HasFigure(*guest)) guest->sendAway();
}

// --- What they say

void Room::Receive(Guest& sender, ToRooms message, PacketReader& content) {
    // Read before LookAfter: if that makes the sender master, the cases below that use isMaster
    // treat him as one only from his next message.
    const bool isMaster = IsMaster(sender);
    sender.heard = _clock();
    LookAfter(sender.heard);
    switch (message) {
        case ToRooms::ChangeRoom:
            return ChangeRoom(sender, content.Take<RelayProperties>());
        case ToRooms::ShowRoom:
            if (isMaster) SendToAll(Packed(ToGame::RoomShown, _room.isVisible = content.Take<bool>()));
            return;
        case ToRooms::ChangeMe:
            return ChangePerson(sender, content.Take<RelayProperties>());
        case ToRooms::MakeMaster:
            // The number is taken before anything is checked. A wish from somebody else, for
            // somebody who has left or for the present master is passed over without an error.
            if (const auto chosen = content.Take<int32_t>(); isMaster && FindActor(chosen) && chosen != _master)
                MakeMaster(chosen);
            return;
        case ToRooms::Create:
            return SendToAll(_things.Create(sender, isMaster, content), &sender);
        case ToRooms::Destroy:
            // An empty packet means that there is nothing to tell the others.
            if (const std::string packet = _things.Destroy(sender, isMaster, content.Take<int32_t>()); !packet.empty())
                SendToAll(packet, &sender);
            return;
        case ToRooms::Call:
            return Call(sender, content);
        case ToRooms::State:
            return PassStates(sender, content);
        default:
            throw BadPacket("it has no place in a room");
    }
}

// Whether the sender may set this property to this value now. The list is recognised by its
// address, so rows must be the very one in _rules and not a copy.
bool Room::MayChange(const Guest& sender, const std::vector<RoomRules::Property>& rows, const std::string& name,
    const RoomRules::Content& value) const {
    const bool isHisOwn = &rows == &_rules.ofPlayer, isMaster = IsMaster(sender);
    const RoomRules::Property* const rule = RoomRules::Find(rows, name, &RoomRules::Property::name);
    // What has no rule is free among his own properties, but of the room's only the master may
    // change it.
    if (!rule) return isHisOwn || isMaster;
    const double now = _clock();
    const bool isHis =
        rule->who == Who::Everybody || (rule->who == Who::Owner && isHisOwn) || (rule->who == Who::Master && isMaster);
    if (!isHis || !rule->isValue(value)) return false;
    if (!rule->fits) return true;
    // The right person and a proper value are settled here; fits then judges by the state of the
    // room. isAgain says whether he has already changed something of this name since he entered.
    return rule->fits({
        .value = value,
        .room = _room.properties,
        .his = sender.person.properties,
        .now = now,
        .isMaster = isMaster,
        .isAgain = _changed.contains({sender.person.actor, name}),
        .people = int(_there.size()),
        .inBattle = InBattle(),
        .sinceMet = now - _apart,
    });
}

// What belongs together comes together, or not at all: then he hears how it is.
void Room::ChangeRoom(const Guest& sender, const RelayProperties& changes) {
    const int32_t actor = sender.person.actor;
    const auto mayBe = [&](const auto& entry) { return MayChange(sender, _rules.ofRoom, entry.first, entry.second); };
    // One change that isn't allowed stops them all. Change may still fail over the size, and then
    // nothing is noted or sent.
    if (std::ranges::all_of(changes.Values(), mayBe)) {
        Change(_room.properties, changes);
        for (const auto& [name, value] : changes.Values()) _changed.emplace(actor, name);
        return SendToAll(Packed(ToGame::RoomChanged, actor, changes));
    }
    // He hears all the names he wanted to change, also those that alone would have been allowed. A
    // name without a value in asItIs is one that the room doesn't have.
    std::vector<std::string> names;
    RelayProperties asItIs;
    for (const auto& [name, value] : changes.Values()) {
        names.push_back(name);
        if (const auto found = _room.properties.Values().find(name); found != _room.properties.Values().end())
            asItIs.Set(name, found->second);
    }
    sender.send(Packed(ToGame::RoomStays, names, asItIs), Way::Sure);
}
void Room::ChangePerson(Guest& sender, const RelayProperties& changes) {
    const int32_t actor = sender.person.actor;
    // All are checked before any is set. Unlike a change of the room, a wrong one here is a
    // BadPacket and gets no answer.
    for (const auto& [name, value] : changes.Values())
        if (!MayChange(sender, _rules.ofPlayer, name, value))
            throw BadPacket("his " + CheckedName(name) + " can't be that now");
    Change(sender.person.properties, changes);
    for (const auto& [name, value] : changes.Values()) _changed.emplace(actor, name);
    SendToAll(Packed(ToGame::PersonChanged, actor, changes));
}

void Room::Call(const Guest& sender, PacketReader& content) {
    const auto target = content.Take<CallFor>();
    const auto to = content.Take<int32_t>(), view = content.Take<int32_t>();
    const auto what = content.Take<std::string_view>();
    // Only the name at the front is read, by a reader of its own; the whole of what goes on
    // unchanged to those who are called.
    const auto name = PacketReader(what).Take<std::string>();
    if (const auto* const rule = RoomRules::Find(_rules.calls, name, &RoomRules::Call::name)) {
        // A survivor is whoever has nobody else alive in the battle: InBattle leaves out the
        // sender and must give 0.
        if ((rule->who == Who::Master && !IsMaster(sender)) || (rule->who == Who::Survivor && InBattle(&sender, true)))
            throw BadPacket(name + " is not for him to call");
        // The Paces belong to the account, so leaving and coming back doesn't help. Calls without
        // a rule aren't counted.
        if (!sender.paces->Allow(rule->eachSecond, _clock())) throw SaidTooOften("he calls " + name + " too often");
    }
    const std::string packet = Packed(ToGame::Called, sender.person.actor, view, what);
    switch (target) {
        case CallFor::OthersAndLater:
            // Kept as the finished packet, for those who come later.
            _things.Keep(sender, view, packet);
            return SendToAll(packet, &sender);
        case CallFor::Lasting:
            _things.Keep(sender, view, packet, name);
            return SendToAll(packet, &sender);
        case CallFor::Others:
            return SendToAll(packet, &sender);
        case CallFor::Master:
        case CallFor::One:
            // The master may be the sender himself, who then gets his own call back. If the one
            // meant has left, the call is dropped.
            if (const Guest* const one = FindActor(target == CallFor::Master ? _master : to))
                one->send(packet, Way::Sure);
            return;
    }
    // Each case above returns, so only a number that is no CallFor gets here.
    throw BadPacket("a call is for nobody");
}

void Room::PassStates(const Guest& sender, PacketReader& content) const {
    const auto time = content.Take<double>();
    auto states = content.Take<std::vector<StateOfView>>();
    const auto isOthers = [&](const StateOfView& state) { return !_things.Owns(sender, IsMaster(sender), state.view); };
    // States of views that aren't his are taken out without an error, and the rest still goes on.
    std::erase_if(states, isOthers);
    // Loose, so a lost packet isn't sent again.
    if (!states.empty()) SendToAll(Packed(ToGame::States, sender.person.actor, time, states), &sender, Way::Loose);
}
