#pragma once
#include <chrono>
#include <deque>
#include <map>
#include <set>

#include "ChatMessages.h"
#include "Engine/Rooms/Relay.h"

// The chat of our own host. When the line breaks it is found again, and what was written meanwhile arrives once: nobody
// notices, unless it takes longer than somebody waits. It knows neither sockets nor tickets, so that tests do without.
class HostChat : public ChatClient {
public:
    // A way to the service. Both callbacks may come from any thread.
    struct Way {
        virtual ~Way() = default;
        virtual void Send(std::string packet) = 0;
    };
    using Dial = std::function<std::unique_ptr<Way>(
        std::function<void(std::string packet)> onPacket, std::function<void(std::string why)> onEnd)>;
    static Dial ByNetwork(
        const std::string& address, int port, decltype(RelaySettings::askForAdmission) askForAdmission);

    HostChat(Listener& listener, Dial dial, double patience = 12)
        : _listener(listener), _dial(std::move(dial)), _patience(patience) {}
    ~HostChat() override { Disconnect(); }

    void Connect(const std::string& application, const std::string& version, const std::string& user) override;
    void Disconnect() override;
    State GetState() const override { return _state; }
    void Subscribe(const std::vector<std::string>& channels, int history) override;
    void Publish(const std::string& channel, const std::string& text) override {
        Write(ToChat::Publish, channel, text);
    }
    void SendPrivate(const std::string& user, const std::string& text) override { Write(ToChat::Tell, user, text); }
    void ComplainAbout(const std::string& user) override { Write(ToChat::Complain, user, ""); }
    void SetPresence(Presence presence) override;
    void Watch(const std::vector<std::string>& users) override;
    void Pump() override;

private:
    struct Inbox;

    static double Now() {
        return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
    }
    void Write(ToChat kind, const std::string& to, const std::string& text);
    template <class... T>
    void Send(const T&... values) {
        if (_state == State::Ready) _way->Send(Packed(values...));
    }
    void LetLinesComeAgain();
    void SendSubscriptions(const std::vector<std::string>& channels);
    void Call();
    void HangUp();
    void Take(std::string_view packet);
    bool IsNew(int64_t number);
    void Begin();
    void TakePresences(PacketReader& content);
    void GiveUp(const std::string& why);

    Listener& _listener;
    const Dial _dial;
    const double _patience;  // seconds

    std::string _user;
    State _state = State::Uninitialized;
    bool _isWanted = false, _isKnown = false;  // whether the listener believes that he is connected
    bool _isAsked = false;                     // to connect anew, on a line that is there
    std::shared_ptr<Inbox> _inbox;             // of the present way
    std::unique_ptr<Way> _way;
    double _without = 0, _nextCall = 0;  // since when, and when it tries again
    std::string _why;

    // What the service needs to know again on a new line.
    uint64_t _run = 0;
    std::map<std::string, int64_t> _channels;  // and the last line that came of each
    int _history = 0;
    Presence _presence = Presence::Offline;
    std::set<std::string> _watched;
    std::map<std::string, Presence> _presences;
    int64_t _heard = 0, _confirmed = 0, _written = 0;
    std::deque<std::pair<int64_t, std::string>> _unconfirmed;
};
