#pragma once
#include <deque>
#include <set>

#include "ChatController.h"
#include "Engine/Data/Json.h"

// A chat without a network, for a test. While it is there every game comes here; `ChatGame::Player ann(chat, "7", "Ann")` is somebody else.
class ChatGame {
    class Client;
    struct Hall {
        std::set<Client*> clients;
        std::map<std::string, std::vector<ChatClient::Line>> lines;  // by channel
    };
    const std::shared_ptr<Hall> _hall = std::make_shared<Hall>();  // some leave it after the test

    class Client : public ChatClient {
    public:
        Client(std::shared_ptr<Hall> hall, Listener& listener) : _hall(std::move(hall)), _listener(listener) { _hall->clients.insert(this); }
        ~Client() override {
            Disconnect();
            _hall->clients.erase(this);
        }

        void Connect(const std::string&, const std::string&, const std::string& user) override {
            _user = user;
            if (_state != State::Ready) _state = State::Connecting;
            Later([this] {
                _state = State::Ready;
                _listener.OnChatConnected();
            });
        }
        void Disconnect() override {
            _coming.clear();
            if (IsConnected()) SetPresence(Presence::Offline);
            _state = State::Disconnected;
        }
        // Nobody finds the line again.
        void Lose() {
            Disconnect();
            Later([this] { _listener.OnChatDisconnected("the test has cut it"); });
        }
        State GetState() const override { return _state; }

        void Subscribe(const std::vector<std::string>& channels, int history) override {
            _channels.insert(channels.begin(), channels.end());
            Later([this, channels] { _listener.OnSubscribed(channels); });
            for (const std::string& channel : channels) {
                const std::vector<Line>& lines = _hall->lines[channel];
                const std::vector<Line> last(lines.end() - std::min(long(lines.size()), long(history)), lines.end());
                if (!last.empty()) Later([this, channel, last] { _listener.OnPublicLines(channel, last); });
            }
        }
        void Publish(const std::string& channel, const std::string& text) override {
            if (!IsConnected()) return;
            const Line line{_user, text};
            _hall->lines[channel].push_back(line);
            for (Client* const one : _hall->clients)
                if (one->_channels.contains(channel)) one->Later([=] { one->_listener.OnPublicLines(channel, {line}); });
        }
        void SendPrivate(const std::string& user, const std::string& text) override {
            if (!IsConnected()) return;
            for (Client* const one : _hall->clients)
                if (one->IsConnected() && (one == this || one->_user == user))
                    one->Later([=, line = Line{_user, text}, channel = one == this ? user : _user] { one->_listener.OnPrivateLine(line, channel); });
        }
        void SetPresence(Presence presence) override {
            _presence = presence;
            for (Client* const one : _hall->clients)
                if (one->_watched.contains(_user)) one->Later([=, user = _user] { one->_listener.OnPresence(user, presence); });
        }
        void Watch(const std::vector<std::string>& users) override {
            for (const std::string& user : users) {
                _watched.insert(user);
                for (const Client* const one : _hall->clients)
                    if (one->_user == user && one->IsConnected()) Later([=, this, presence = one->_presence] { _listener.OnPresence(user, presence); });
            }
        }

        void Pump() override {
            for (std::deque<std::function<void()>> come = std::exchange(_coming, {}); !come.empty(); come.pop_front()) come.front()();
        }

    private:
        void Later(std::function<void()> notice) { _coming.push_back(std::move(notice)); }

        const std::shared_ptr<Hall> _hall;
        Listener& _listener;
        std::string _user;
        State _state = State::Uninitialized;
        Presence _presence = Presence::Offline;
        std::set<std::string> _channels, _watched;
        std::deque<std::function<void()>> _coming;
    };

public:
    ChatGame() {
        ChatClient::Make = [hall = _hall](ChatClient::Listener& listener) { return std::make_unique<Client>(hall, listener); };
    }
    ~ChatGame() { ChatClient::Make = {}; }

    // Somebody else in the chat.
    class Player : ChatClient::Listener {
    public:
        using Type = GlobalChat::MessageData::Type;
        struct Heard {
            std::string sender;
            GlobalChat::MessageData data;
        };

        Player(ChatGame& chat, const std::string& user, const std::string& name) : client(chat._hall, *this), _user(user), _name(name) {
            client.Connect("", "", user);
            client.Pump();
            client.SetPresence(ChatClient::Presence::Online);
        }
        void Say(const std::string& channel, const std::string& text, Type type = Type::MESSAGE) { client.Publish(channel, Written(text, type)); }
        void Tell(const std::string& user, Type type, const std::string& text = "") { client.SendPrivate(user, Written(text, type)); }
        // What others have told him since the last time.
        std::vector<Heard> TakeHeard() {
            client.Pump();
            return std::exchange(_heard, {});
        }

        Client client;

    private:
        std::string Written(const std::string& text, Type type) const { return Json::Write(GlobalChat::MessageData{_name, text, 0, type, 1, 0, 2}); }
        void OnPrivateLine(const ChatClient::Line& line, const std::string&) override {
            GlobalChat::MessageData data;
            if (line.sender != _user && Json::Read(line.text, data)) _heard.push_back({line.sender, data});
        }

        const std::string _user, _name;
        std::vector<Heard> _heard;
    };
};
