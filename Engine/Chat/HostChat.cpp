/*
 * Keeps up one conversation with the chat service over lines that may break. Pump drives it: it
 * dials, takes what the callbacks have put into the inbox, and tells the listener. What the game
 * writes is numbered and kept until the service confirms it, and what comes in is compared with
 * the last number heard, so a new line can go on where the old one ended. Begin brings the service
 * up to date each time a line is there.
 */
#include "HostChat.h"

#include <mutex>
#include <random>
#include <utility>

#include "Engine/Log/Log.h"
#include "Engine/Rooms/RoomLine.h"

// Shared between Pump and the callbacks of one way, which may run on other threads. Each call gets
// an inbox of its own, so what an old way still delivers lands where Pump no longer looks.
struct HostChat::Inbox {
    std::mutex lock;
    std::vector<std::string> packets;
    std::optional<std::string> end;
};

// --- The line

void HostChat::Connect(const std::string&, const std::string&, const std::string& user) {
    LetLinesComeAgain();
    if (user != _user) Disconnect();
    // The line stays as it is. The wish is only noted, because the listener may be called by Pump
    // alone.
    if (_state == State::Ready) return void(_isAsked = true);
    // A new run begins only after a Disconnect or at the very first; connecting again while it is
    // still trying keeps the number, so that the service knows the run again. Two draws of 32 bits
    // fill the 64.
    if (!std::exchange(_isWanted, true)) _run = uint64_t(std::random_device()()) << 32 | std::random_device()();
    _user = user;
    _state = State::Connecting;
    _without = Now();
    _nextCall = 0;
}
void HostChat::LetLinesComeAgain() {
    // Zero stands for no line yet, so the next subscription asks for the kept lines again.
    for (auto& [channel, last] : _channels) last = 0;
}
void HostChat::Disconnect() {
    // Must come before HangUp and the change of state, since Send needs both the way and
    // State::Ready.
    Send(ToChat::Leave);
    HangUp();
    _state = _state == State::Uninitialized ? _state : State::Disconnected;
    _isWanted = _isKnown = _isAsked = false;
    _channels.clear();
    _watched.clear();
    _presences.clear();
    _unconfirmed.clear();
    _heard = 0;
}
void HostChat::HangUp() {
    _way.reset();
    _inbox.reset();
}
void HostChat::Call() {
    // Set before dialing, so a call that fails at once is still followed by a pause: 2 seconds
    // while somebody waits, 10 once it has given up.
    _nextCall = Now() + (_state == State::Connecting ? 2 : 10);  // seconds
    _inbox = std::make_shared<Inbox>();
    _way = _dial(
        [inbox = _inbox](std::string packet) {
            const std::lock_guard guard(inbox->lock);
            inbox->packets.push_back(std::move(packet));
        },
        [inbox = _inbox](std::string why) {
            const std::lock_guard guard(inbox->lock);
            inbox->end = std::move(why);
        });
    // Goes straight to the way, because Send drops everything until the service has answered with
    // Begun.
    _way->Send(Packed(ToChat::Begin, _run, _heard, _confirmed));
}

void HostChat::Pump() {
    if (!_isWanted) return;
    if (!_way && Now() >= _nextCall) Call();
    // This copy keeps the inbox alive while the listener is called. The listener may disconnect
    // from within, and comparing with _inbox then shows that the rest of the work belongs to a
    // line that is gone.
    if (const std::shared_ptr<Inbox> inbox = _inbox) {
        std::vector<std::string> packets;
        std::optional<std::string> end;
        {
            // Held only for the swap, so that the listener runs without the lock and the callbacks
            // needn't wait for it.
            const std::lock_guard guard(inbox->lock);
            packets.swap(inbox->packets);
            end = inbox->end;
        }
        const int64_t heard = _heard;
        for (const std::string& packet : packets)
            if (inbox == _inbox) Take(packet);  // else somebody has ended it meanwhile
        // One confirmation for the whole batch: after 5, 6 and 7 only 7 is sent.
        if (inbox == _inbox && _heard > heard) Send(ToChat::Heard, _heard);
        // The end is looked at after the packets, so what arrived before the break still counts.
        if (inbox == _inbox && end) {
            HangUp();
            _why = *end;
            // Only the break of a working line starts the clock and calls again at once. Failed
            // calls leave _without alone: with a patience of 12 and a break at 100, it gives up
            // after 112, however often it has tried.
            if (_state == State::Ready) {
                _state = State::Connecting;
                _without = Now();
                _nextCall = 0;
            }
        }
    }
    if (_state == State::Connecting && Now() > _without + _patience) return GiveUp(_why);
    // The state is tested first, so a wish to connect anew isn't used up while there is no line.
    if (_state != State::Ready || !std::exchange(_isAsked, false)) return;
    // Lines may have come since Connect and raised the numbers again, so they are cleared once
    // more before the listener subscribes.
    LetLinesComeAgain();
    _listener.OnChatConnected();
}
// It still goes on trying.
void HostChat::GiveUp(const std::string& why) {
    _state = State::Disconnected;
    // The next Begin then reports a connection again, and with the presences forgotten each one
    // that comes is news.
    _isKnown = false;
    _presences.clear();
    _unconfirmed.clear();
    _listener.OnChatDisconnected(why);
}

// --- What comes

void HostChat::Take(std::string_view packet) try {
    PacketReader content(packet);
    switch (content.Take<FromChat>()) {
        case FromChat::Begun:
            return Begin();
        case FromChat::Subscribed:
            return _listener.OnSubscribed(content.Take<std::vector<std::string>>());
        case FromChat::Taken:
            content >> _confirmed;
            while (!_unconfirmed.empty() && _unconfirmed.front().first <= _confirmed) _unconfirmed.pop_front();
            return;
        case FromChat::Lines: {
            const auto channel = content.Take<std::string>();
            // Remembered before the listener is called, so that a subscription made from there
            // already asks for what follows these lines.
            content >> _channels[channel];
            return _listener.OnPublicLines(channel, content.Take<std::vector<Line>>());
        }
        case FromChat::Told: {
            if (!IsNew(content.Take<int64_t>())) return;
            auto line = content.Take<Line>();
            const auto from = content.Take<std::string>();
            line.home = content.IsAtEnd() ? 0 : content.Take<int32_t>();  // an older service doesn't say it
            return _listener.OnPrivateLine(line, from);
        }
        case FromChat::Complained:
            if (IsNew(content.Take<int64_t>())) _listener.OnComplaint();
            return;
        case FromChat::Presences:
            return TakePresences(content);
    }
} catch (const BadPacket& bad) {
    Log::Error(std::string("A message from the chat is dropped: ") + bad.what());
}
// True for a number above the last one heard, which it raises at the same time. With 7 heard,
// another 7 is a repetition and is refused; 9 is new, and from then on 8 would be refused too.
bool HostChat::IsNew(int64_t number) { return number > std::exchange(_heard, std::max(_heard, number)); }
void HostChat::Begin() {
    _state = State::Ready;
    // Sent again as they were, with their old numbers and in their old order, so that the service
    // can tell which ones it already has.
    for (const auto& [number, packet] : _unconfirmed) _way->Send(packet);
    // A listener that didn't know of a connection is told and subscribes by itself. One that never
    // noticed the break is not called; its channels, presence and watched people are restored
    // below.
    if (!std::exchange(_isKnown, true)) {
        _isAsked = false;
        return _listener.OnChatConnected();
    }
    std::vector<std::string> channels;
    for (const auto& [channel, last] : _channels) channels.push_back(channel);
    SendSubscriptions(channels);
    Send(ToChat::Presence, _presence);
    Send(ToChat::Watch, std::vector<std::string>(_watched.begin(), _watched.end()));
}
void HostChat::TakePresences(PacketReader& content) {
    const auto users = content.Take<std::vector<std::string>>();
    const auto presences = content.Take<std::vector<Presence>>();
    for (size_t i = 0; i < std::min(users.size(), presences.size()); i++) {
        // For somebody new the entry already holds the presence, so the comparison below finds no
        // change; isNew is what reports him.
        const auto [known, isNew] = _presences.try_emplace(users[i], presences[i]);
        if (std::exchange(known->second, presences[i]) != presences[i] || isNew)
            _listener.OnPresence(users[i], presences[i]);
    }
}

// --- What the game says

void HostChat::Write(ToChat kind, const std::string& to, const std::string& text) {
    constexpr size_t most = 100;  // more than he could write while the line is searched for
    // Connecting counts as connected here, so lines gather while the line is searched for. With
    // 100 of them unconfirmed, the next is dropped without a number.
    if (!IsConnected() || _unconfirmed.size() >= most) return;
    _unconfirmed.emplace_back(++_written, Packed(kind, _written, to, text));
    // Without a line it just waits in _unconfirmed, and Begin sends it.
    if (_state == State::Ready) _way->Send(_unconfirmed.back().second);
}
void HostChat::Subscribe(const std::vector<std::string>& channels, int history) {
    if (!IsConnected()) return;
    _history = history;
    // A channel that is known already keeps its last number, so only what came after it is asked
    // for.
    for (const std::string& channel : channels) _channels.try_emplace(channel, 0);
    SendSubscriptions(channels);
}
void HostChat::SendSubscriptions(const std::vector<std::string>& channels) {
    // Runs parallel to the channels: the number at each place belongs to the channel at the same
    // place.
    std::vector<int64_t> last;
    for (const std::string& channel : channels) last.push_back(_channels[channel]);
    Send(ToChat::Subscribe, channels, last, int32_t(_history));
}
void HostChat::SetPresence(Presence presence) {
    if (!IsConnected()) return;
    _presence = presence;
    Send(ToChat::Presence, presence);
}
void HostChat::Watch(const std::vector<std::string>& users) {
    if (!IsConnected()) return;
    _watched.insert(users.begin(), users.end());
    Send(ToChat::Watch, users);
}

// --- The network

// Asks for a ticket first. Until it has one, what is said waits.
class NetworkWay : public HostChat::Way {
public:
    NetworkWay(const RoomLine::Address& address, const decltype(RelaySettings::askForAdmission)& askForAdmission,
        const std::function<void(std::string)>& onPacket, const std::function<void(std::string)>& onEnd) {
        // The answer may come when this way has been given up. The callback holds the state only
        // weakly, so it then finds nothing and opens no line.
        askForAdmission([state = std::weak_ptr(_state), address, onPacket, onEnd](const auto& admission) {
            const std::shared_ptr<State> its = state.lock();
            if (!its) return;
            // A refusal counts as the end of the line, so Pump hangs up and tries again later.
            if (admission.ticket.empty()) return onEnd(admission.why);
            RoomLine::Address with = address;
            with.ticket = admission.ticket;
            with.key = admission.key;
            its->line = std::make_unique<RoomLine>(with, onPacket, onEnd);
            // In the order in which they were said, which keeps Begin in front.
            for (std::string& packet : std::exchange(its->early, {})) its->line->Send(std::move(packet), ::Way::Sure);
        });
    }
    void Send(std::string packet) override {
        if (_state->line) _state->line->Send(std::move(packet), ::Way::Sure);
        else _state->early.push_back(std::move(packet));
    }

private:
    struct State {
        std::unique_ptr<RoomLine> line;
        std::vector<std::string> early;
    };
    const std::shared_ptr<State> _state = std::make_shared<State>();
};
HostChat::Dial HostChat::ByNetwork(
    const std::string& address, int port, decltype(RelaySettings::askForAdmission) askForAdmission) {
    const RoomLine::Address way{address, port, "", "", ChatLimits::greeting, true};
    // Runs for each call, so every attempt asks for a ticket of its own.
    return [way, askForAdmission](const auto& onPacket, const auto& onEnd) {
        return std::make_unique<NetworkWay>(way, askForAdmission, onPacket, onEnd);
    };
}
