/*
 * Runs the chat: channels that all read, words from one player to another, and who is there.
 * Receive turns each packet into a call, and accepts nothing else before Begin. Lines of a channel
 * are kept once, with a position for each reader that SendLines moves on; what is told to one
 * player waits in his own queue until his game confirms it. Numbers in both directions let a game
 * continue after its line broke without losing or doubling anything. LookAround has to be called
 * again and again: it spreads the lines and forgets those who stay away.
 */
#include "ChatHall.h"

#include <utility>

#include "Services/Rooms/LookAlikes.h"

static constexpr double patience = 10;  // seconds that somebody may be gone without the others noticing

// How often somebody may say something, each second; and how often all together who come from where he does.
static constexpr double writes = 0.5, tells = 5, subscribes = 1, watches = 1, changes = 1;
static constexpr double allWrite = 1, allTell = 20;

ChatHall::ChatHall(const std::vector<std::string>& channels, std::function<double()> clock,
    std::function<bool(const std::string& user)> hasEnded)
    : _clock(std::move(clock)), _hasEnded(std::move(hasEnded)) {
    // Merely naming a channel creates it. No others come later: Publish, Subscribe and Read only
    // look for them.
    for (const std::string& name : channels) _channels[name];
}

// --- The people

void ChatHall::Enter(Guest& guest) {
    Someone& one = _people[guest.userId];
    // An empty user means that the entry is new. Who comes back within the patience keeps his
    // number, and with it his place when names look the same.
    if (one.user.empty()) one.came = ++_lastCame;
    one.user = guest.userId;
    one.called = guest.askName();
    // The new guest is in place before the old one is sent away, so when Leave is called for the
    // old one it sees that he no longer counts.
    if (Guest* const twin = std::exchange(one.guest, &guest)) twin->sendAway();
    // Until his game has said in Begin what it already has, Send drops all that is meant for him.
    one.hasBegun = false;
    one.origin = guest.Origin();
    one.paces = _paces.Of(guest.userId, _clock());
    one.pacesOfOrigin = _paces.Of(one.origin, _clock());
}
// A packet for somebody who is away is dropped here. What must not get lost stands in his told,
// from where Begin sends it again.
void ChatHall::Send(const Someone& to, const std::string& packet) {
    if (to.guest && to.hasBegun) to.guest->send(packet, Way::Sure);
}
void ChatHall::Leave(Guest& guest) {
    const auto found = _people.find(guest.userId);
    if (found == _people.end() || found->second.guest != &guest) return;
    // Only the connection goes. His queue and his positions stay until LookAround finds that his
    // patience has run out.
    found->second.guest = nullptr;
    found->second.left = _clock();
}
void ChatHall::Forget(Someone& one) {
    // This comes first, while his entry is still whole and those who watch him can be told.
    SetPresence(one, Presence::Offline);
    for (const std::string& user : one.watches) {
        // No test is needed: Watch always fills both sides together, so whoever he watches has an
        // entry here. Empty ones are removed, or the map would only grow.
        const auto watched = _watchers.find(user);
        watched->second.erase(one.user);
        if (watched->second.empty()) _watchers.erase(watched);
    }
    // Keeps who he is, his connection and his paces. Everything else, such as his queue, his
    // positions and the numbers of his run, starts afresh.
    Someone now;
    now.user = one.user;
    now.called = one.called;
    now.came = one.came;
    now.guest = one.guest;
    now.left = one.left;
    now.origin = one.origin;
    now.paces = one.paces;
    now.pacesOfOrigin = one.pacesOfOrigin;
    one = std::move(now);
}

// As the accounts call him, with a number behind it if the name of somebody before him looks the same: nobody speaks in
// another's name. The host's own games come first, then whoever has been there longest.
std::string ChatHall::NameOf(Someone& one) {
    const auto isHosts = [](const Someone& somebody) { return somebody.guest && somebody.guest->isHosts; };
    // Needs a guest who is connected, which holds for all who come here through Receive.
    one.called = one.guest->askName();
    const std::string name = AsSeen(one.called);
    if (name.empty()) return one.called;
    const auto isBefore = [&](const auto& entry) {
        const Someone& other = entry.second;
        // Between two of the same kind, whoever came earlier is before; he himself has the same
        // number and so doesn't count. Between a host's game and another, the host's is before.
        // With two such before him, Ann becomes Ann[2].
        if (isHosts(other) == isHosts(one) ? other.came >= one.came : isHosts(one)) return false;
        // The host may just have chosen his.
        return AsSeen(isHosts(other) ? other.guest->askName() : other.called) == name;
    };
    const auto before = std::ranges::count_if(_people, isBefore);
    return before ? one.called + "[" + std::to_string(before) + "]" : one.called;
}

void ChatHall::Receive(Guest& guest, std::string_view packet) {
    const auto found = _people.find(guest.userId);
    if (found == _people.end() || found->second.guest != &guest) return;  // this was still under way
    Someone& one = found->second;
    PacketReader content(packet);
    const auto message = content.Take<ToChat>();
    if (message == ToChat::Begin) return Begin(one, content);
    if (!one.hasBegun) throw BadPacket("he has not begun");
    switch (message) {
        case ToChat::Leave:
            return Forget(one);
        case ToChat::Subscribe:
            return Subscribe(one, content);
        case ToChat::Publish:
            return Publish(one, content);
        case ToChat::Tell:
            return Tell(one, content);
        case ToChat::Complain:
            return Complain(one, content);
        case ToChat::Presence:
            if (!one.paces->Allow(changes, _clock())) throw SaidTooOften("he says too often how he is");
            return SetPresence(one, content.Take<Presence>());
        case ToChat::Watch:
            return Watch(one, content);
        case ToChat::Heard:
            return Confirm(one, content.Take<int64_t>());
        default:
            throw BadPacket("it means nothing");
    }
}

// The guest's game has heard all that he was told up to this one.
void ChatHall::Confirm(Someone& one, int64_t number) {
    // The numbers rise along the queue, so the loop can stop at the first higher one. The bytes
    // are taken off before the entry is popped, as its size is needed for it.
    for (; !one.told.empty() && one.told.front().number <= number; one.told.pop_front())
        one.toldBytes[one.told.front().origin] -= one.told.front().packet.size();
    if (one.told.empty()) one.toldBytes.clear();
}

// The same game goes on where it was when its line broke. Another one begins anew, and the others see that he was away.
void ChatHall::Begin(Someone& one, PacketReader& content) {
    // The run tells one start of a game from another. It is followed by the last number the game
    // was told, and the last it has written itself.
    const auto run = content.Take<uint64_t>();
    const auto has = content.Take<int64_t>(), written = content.Take<int64_t>();
    if (!run) throw BadPacket("a run has a number");
    if (one.run != run) {
        Forget(one);
        one.run = run;
        // The hall takes over the game's own counting: if it has 7, the next thing it is told gets
        // number 8.
        one.lastTold = has;
        one.taken = written;
    }
    // Has to be set before the lines below, since Send would drop their packets.
    one.hasBegun = true;
    Send(one, Packed(FromChat::Begun));
    // Tells the game which of its own messages have arrived, so that it can repeat the later ones.
    Send(one, Packed(FromChat::Taken, one.taken));
    for (const Told& told : one.told)
        if (told.number > has) Send(one, told.packet);
}

// --- What all read

static int64_t BeforeTheLast(int count, const auto& lines) {
    const size_t others = lines.size() - std::min(lines.size(), size_t(std::max(count, 0)));
    return others ? lines[others - 1].number : 0;
}
void ChatHall::Subscribe(Someone& one, PacketReader& content) {
    const auto names = content.Take<std::vector<std::string>>();
    const auto has = content.Take<std::vector<int64_t>>();
    const auto history = content.Take<int32_t>();
    if (names.size() != has.size() || names.size() > 100) throw BadPacket("he wants too many channels");
    if (!one.paces->Allow(subscribes, _clock())) throw SaidTooOften("he asks for the last lines too often");
    Send(one, Packed(FromChat::Subscribed, names));
    for (size_t i = 0; i < names.size(); i++) {
        const auto found = _channels.find(names[i]);
        if (found == _channels.end()) continue;
        Channel& channel = found->second;
        ForgetEnded(channel);
        // A game that already has lines goes on behind them, and a number beyond the channel's
        // last is cut down to it. One that has none gets as much history as it asks for.
        one.has[&channel] = has[i] > 0 ? std::min(has[i], channel.last) : BeforeTheLast(history, channel.lines);
        SendLines(one, names[i], channel);
    }
}
void ChatHall::ForgetEnded(Channel& channel) {
    if (!std::erase_if(channel.lines, [this](const Kept& kept) { return _hasEnded(kept.line.sender); })) return;
    // The packed lines may contain some that were just removed, while the numbers they are
    // recognized by haven't changed, so they must be dropped by hand.
    _bundled = nullptr;
    _changes++;
}
void ChatHall::SendLines(Someone& to, const std::string& name, const Channel& channel) {
    const int64_t from = std::exchange(to.has[&channel], channel.last);
    if (from == channel.last) return;
    // Many readers stand at the same place. The packet is made for the first of them and used
    // again as long as channel, beginning and end are the same.
    if (std::tie(_bundled, _from, _to) != std::tuple(&channel, from, channel.last)) {
        _bundled = &channel;
        _from = from;
        _to = channel.last;
        std::vector<ChatClient::Line> lines;
        for (const Kept& kept : channel.lines)
            if (kept.number > from) lines.push_back(kept.line);
        _bundle = Packed(FromChat::Lines, name, channel.last, lines);
    }
    Send(to, _bundle);
}

// It may come twice, when his line broke before he knew that it had arrived.
bool ChatHall::IsNew(Someone& one, int64_t number) {
    if (number <= one.taken) return false;
    // Noted before the message is looked at, so one that is refused afterwards isn't taken up
    // again when it is repeated. After 4, another 4 is ignored and a 5 is new.
    one.taken = number;
    Send(one, Packed(FromChat::Taken, number));
    return true;
}
void ChatHall::CheckPace(const Someone& one, const double& his, const double& ofAll, const char* tooOften) const {
    // If his own pace already refuses, that of his origin isn't asked any more.
    if (!one.paces->Allow(his, _clock()) || !one.pacesOfOrigin->Allow(ofAll, _clock())) throw SaidTooOften(tooOften);
}
// A full channel forgets its oldest line. If half of all come from where this one does, it is the oldest of these:
// nobody pushes out what others have written.
void ChatHall::Publish(Someone& one, PacketReader& content) {
    if (!IsNew(one, content.Take<int64_t>())) return;
    const auto name = content.Take<std::string>();
    const auto found = _channels.find(name);
    // Braces are evaluated from left to right, so the text is read after the name of the channel,
    // as the packet has them. The line keeps the name he has now, even if he changes it later.
    const ChatClient::Line line{one.user, NameOf(one), content.Take<std::string>()};
    if (found == _channels.end()) throw BadPacket("there is no such channel");
    if (line.text.size() > ChatLimits::line) throw BadPacket("a line is too long");
    CheckPace(one, writes, allWrite, "he writes too often");
    Channel& channel = found->second;
    channel.lines.push_back({++channel.last, line, one.origin});
    if (channel.lines.size() > ChatLimits::kept) {
        // The new line is already among them and counts. If half is exceeded, there is at least
        // one line from this origin, so the search below finds one.
        const bool isHalf = size_t(std::ranges::count(channel.lines, one.origin, &Kept::origin)) > ChatLimits::kept / 2;
        channel.lines.erase(
            isHalf ? std::ranges::find(channel.lines, one.origin, &Kept::origin) : channel.lines.begin());
    }
    _changes++;
    // The writer sees his line at once, along with any he has missed; the others get it from
    // LookAround.
    if (one.has.contains(&channel)) SendLines(one, name, channel);
}

void ChatHall::LookAround() {
    for (auto next = _people.begin(); next != _people.end();) {
        // The iterator moves on before its entry may be erased, which would make it useless.
        const auto entry = next++;
        if (entry->second.guest || _clock() < entry->second.left + patience) continue;
        Forget(entry->second);
        _people.erase(entry);
    }
    constexpr size_t atOnce = 250;  // people: what they confirm comes back all together
    // With 600 people there are 1 + 600 / 250 = 3 parts, and each call serves one of them in turn.
    // The place starts at 0 for each channel, so one call serves the same people in all of them.
    const size_t parts = 1 + _people.size() / atOnce, part = _part++ % parts;
    for (const auto& [name, channel] : _channels) {
        size_t place = 0;
        for (auto& [user, one] : _people) {
            // Who is away is passed over, as SendLines would move his position on although nothing
            // reaches him.
            if (place++ % parts != part || !one.guest) continue;
            if (const auto has = one.has.find(&channel); has != one.has.end() && has->second < channel.last)
                SendLines(one, name, channel);
        }
    }
}

// --- What one reads

void ChatHall::Tell(Someone& one, PacketReader& content) {
    if (!IsNew(one, content.Take<int64_t>())) return;
    const auto to = content.Take<std::string>();
    const ChatClient::Line line{one.user, NameOf(one), content.Take<std::string>()};
    if (line.text.size() > ChatLimits::told) throw BadPacket("what he tells is too long");
    CheckPace(one, tells, allTell, "he tells too much");
    // Each origin gets a number in the order of appearance, from 1 on, and keeps it. Thus a game
    // can see that two people come from the same place without learning which.
    const int32_t home = _homes.try_emplace(one.origin, int32_t(_homes.size()) + 1).first->second;
    if (Someone* const other = FindOther(one, to)) {
        // Throws before anything is queued, so neither of the two gets a copy.
        if (!_callers.MayTell(to, one.user, one.origin, _clock()))
            throw SaidTooOften("many who come from where he does have turned to the same player today");
        Tell(*other, one.origin, FromChat::Told, line, one.user, home);
    }
    // The sender gets his own words back with the name of the receiver, even if there is nobody to
    // receive them.
    Tell(one, one.origin, FromChat::Told, line, to, home);
}
void ChatHall::Complain(Someone& one, PacketReader& content) {
    if (!IsNew(one, content.Take<int64_t>())) return;
    CheckPace(one, tells, allTell, "he complains too much");
    Someone* const other = FindOther(one, content.Take<std::string>());
    // MayComplain uses up the complaint for this day, so it is asked only if there is somebody to
    // complain about.
    if (other && _callers.MayComplain(other->user, one.origin, _clock()))
        Tell(*other, one.origin, FromChat::Complained);
}
ChatHall::Someone* ChatHall::FindOther(const Someone& one, const std::string& user) {
    const auto found = _people.find(user);
    // Gives nothing for the caller himself, for unknown people and for those without a run.
    // Somebody whose line has just broken is still found, and what he is told waits for him.
    return user != one.user && found != _people.end() && found->second.run ? &found->second : nullptr;
}
void ChatHall::Tell(Someone& to, const std::string& origin, FromChat kind, const auto&... what) {
    // Bytes from one place that wait for somebody: a flood costs only those who come from there.
    constexpr size_t most = 1 << 20;
    size_t& bytes = to.toldBytes[origin];
    // Beyond the limit the message is dropped without taking a number, so the receiver sees no
    // gap. The test comes before adding, so the last one let in may go over it.
    if (bytes > most) return;
    const int64_t number = ++to.lastTold;
    const Told& told = to.told.emplace_back(Told{number, Packed(kind, number, what...), origin});
    bytes += told.packet.size();
    Send(to, told.packet);
}

// --- Who is there

ChatHall::Presence ChatHall::PresenceOf(const std::string& user) const {
    const auto found = _people.find(user);
    // Invisible is shown as offline, both to those who ask and in the notices of SetPresence.
    if (found == _people.end() || found->second.presence == Presence::Invisible) return Presence::Offline;
    return found->second.presence;
}
void ChatHall::SetPresence(Someone& one, Presence presence) {
    if (presence < Presence::Offline || presence > Presence::Playing) throw BadPacket("nobody can be like that");
    // Nothing is sent if nothing has changed.
    if (std::exchange(one.presence, presence) == presence) return;
    const auto watchers = _watchers.find(one.user);
    if (watchers == _watchers.end()) return;
    const std::string notice = Packed(FromChat::Presences, std::vector{one.user}, std::vector{PresenceOf(one.user)});
    for (const std::string& user : watchers->second)
        if (const auto watcher = _people.find(user); watcher != _people.end()) Send(watcher->second, notice);
}
void ChatHall::Watch(Someone& one, PacketReader& content) {
    const auto users = content.Take<std::vector<std::string>>();
    constexpr size_t longestId = 20;
    if (std::ranges::any_of(users, [](const std::string& user) { return user.size() > longestId; }))
        throw BadPacket("nobody is called that");
    // Counts those he already watches, and also names that come twice, so the sum can be higher
    // than the number of people.
    if (users.size() + one.watches.size() > 2 * ChatLimits::watched) throw BadPacket("he watches too many people");
    if (!one.paces->Allow(watches, _clock())) throw SaidTooOften("he asks for people too often");
    std::vector<Presence> presences;
    for (const std::string& user : users) {
        // Both sides are filled together; Forget relies on it when it takes them out again.
        one.watches.insert(user);
        _watchers[user].insert(one.user);
        presences.push_back(PresenceOf(user));
    }
    Send(one, Packed(FromChat::Presences, users, presences));
}

// --- What stays

std::string ChatHall::Write() const {
    PacketWriter bytes;
    bytes << ChatLimits::greeting;  // a file of another version isn't read
    for (const auto& [name, channel] : _channels) {
        // The number of lines stands before them, as Read has to know where the next channel
        // begins. The last number is stored too, so that the counting goes on even if the newest
        // lines are gone.
        bytes << name << channel.last << uint32_t(channel.lines.size());
        for (const Kept& kept : channel.lines) bytes << kept.number << kept.line;
    }
    return bytes.Bytes();
}
// Damaged bytes end the reading without an error for the caller; the channels that were complete
// before stay.
void ChatHall::Read(std::string_view bytes) try {
    PacketReader content(bytes);
    if (content.Take<std::string>() != ChatLimits::greeting) return;
    while (!content.IsAtEnd()) {
        const auto name = content.Take<std::string>();
        // Filled completely before it replaces anything, so a channel that breaks off halfway
        // leaves the existing one as it was.
        Channel channel;
        channel.last = content.Take<int64_t>();
        for (auto left = content.Take<uint32_t>(); left > 0; left--) {
            Kept& kept = channel.lines.emplace_back();
            content >> kept.number >> kept.line;
        }
        // The content moves into the existing channel, so pointers to it stay valid. A channel
        // that is no longer offered has to be read all the same, to get to the next one.
        if (const auto found = _channels.find(name); found != _channels.end()) found->second = std::move(channel);
    }
} catch (const BadPacket&) {
}
