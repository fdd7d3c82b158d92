/*
 * Puts a chat hall in the same process behind HostChat, so that real clients talk to one another
 * without a network. Making a ChatGame hooks `ChatClient::Make`; from then on a client made there,
 * like a Player, dials a Way, which enters its guest in the shared hall and hands packets over by
 * plain calls. A Way counts as alive while it stands in the hall's `ways`. Clients and players
 * share that one hall, with its clock and its list of refused packets.
 */
#pragma once
#include "ChatController.h"
#include "Engine/Chat/HostChat.h"
#include "Engine/Data/Json.h"
#include "Engine/Data/Localization.h"
#include "GameSettings.h"
#include "Services/Chat/ChatHall.h"
#include "UserData.h"

// The chat of a test, without a network. While it is there every game
// comes here; `ChatGame::Player ann(chat, "7", "Ann")` is somebody else.
class ChatGame {
    // What the services know of somebody.
    struct Account {
        std::string user, name, address;
        bool isHosts = false;
    };
    // Each look at the clock takes a moment, so that nobody says anything too often.
    struct Hall : ChatHall {
        double now = 1000, moment = 3;
        bool isDown = false;
        std::vector<std::string> refused;
        std::set<HostChat::Way*> ways;

        // The base is built before `now` and `moment` have their values, so this clock tells the
        // time only once the hall is complete. It steps first: the first look gives 1003, the
        // second 1006.
        explicit Hall(const std::vector<std::string>& channels)
            : ChatHall(channels, [this] { return now += moment; }) {}
    };
    class Way : public HostChat::Way {
    public:
        Way(std::shared_ptr<Hall> hall, const Account& account, std::function<void(std::string)> onPacket,
            std::function<void(std::string)> onEnd)
            : _hall(std::move(hall)), _end(std::move(onEnd)) {
            // A way that finds the hall down ends before the dialling call has returned and never
            // gets into `ways`, so Send and Break do nothing on it.
            if (_hall->isDown) {
                _end("nobody answers");
                return;
            }
            _guest.userId = account.user;
            _guest.askName = [name = account.name] { return name; };
            _guest.address = account.address;
            _guest.isHosts = account.isHosts;
            _guest.send = [onPacket](const std::string& packet, ::Way) { onPacket(packet); };
            _guest.sendAway = [this] { _end("sent away"); };
            _hall->ways.insert(this);
            _hall->Enter(_guest);
        }
        ~Way() override { Break(); }
        void Send(std::string packet) override {
            if (!_hall->ways.contains(this)) return;
            try {
                _hall->Receive(_guest, packet);
            } catch (const BadPacket& bad) {
                _hall->refused.push_back(bad.what());
            }
            _hall->LookAround();
        }
        void Break() {
            // Taking itself out first makes a second Break, such as the destructor's, do nothing:
            // one Enter has one Leave, and the cut is told once.
            if (!_hall->ways.erase(this)) return;
            _hall->Leave(_guest);
            _end("the line is cut");
        }

    private:
        const std::shared_ptr<Hall> _hall;
        const std::function<void(std::string)> _end;
        Guest _guest;
    };

    // The account is asked for at each dial, so a new line carries the name of that moment. The
    // dial holds the hall and not the ChatGame, so it may outlive the test.
    HostChat::Dial DialAs(std::function<Account()> account) const {
        return [hall = _hall, account = std::move(account)](const auto& onPacket, const auto& onEnd) {
            return std::make_unique<Way>(hall, account(), onPacket, onEnd);
        };
    }
    static std::vector<std::string> Channels() {
        std::vector<std::string> channels = Localization::Languages();
        channels.push_back("Global");
        return channels;
    }
    const std::shared_ptr<Hall> _hall = std::make_shared<Hall>(Channels());  // some games leave it after the test

public:
    explicit ChatGame(double patience = 12) {
        const auto mine = [] { return Account{GlobalChat::ChatController::MyChatId(), UserData::Name, "here"}; };
        ChatClient::Make = [=, dial = DialAs(mine)](ChatClient::Listener& listener) {
            return std::make_unique<HostChat>(listener, dial, patience);
        };
    }
    ~ChatGame() { ChatClient::Make = {}; }

    // All lines break. They are found again at once, unless nobody answers any more.
    void Break(bool forEver = false) {
        // Each Break takes its way out of the set, so the loop starts from `begin` again instead
        // of walking on. Only the constructor of Way fills the set, hence the cast holds.
        _hall->isDown = forEver;
        while (!_hall->ways.empty()) static_cast<Way*>(*_hall->ways.begin())->Break();
    }
    void StopClock() { _hall->moment = 0; }
    std::vector<std::string> TakeRefused() { return std::exchange(_hall->refused, {}); }

    // Somebody else in the chat, who comes from an address of his own if none is said.
    class Player final : ChatClient::Listener {
    public:
        using Type = GlobalChat::MessageData::Type;
        struct Heard {
            std::string sender;
            GlobalChat::MessageData data;
        };

        Player(ChatGame& chat, const std::string& user, const std::string& name, const std::string& address = "",
            bool isHosts = false)
            : id(user), name(name), client(*this, chat.DialAs([=] {
                  return Account{user, name, address.empty() ? "home of " + user : address, isHosts};
              })) {
            // Connecting waits for the body, because `complaints`, `seen` and `_heard` are built
            // after `client` and must exist before anything is heard.
            client.Connect("", "", user);
            client.Pump();
            client.SetPresence(ChatClient::Presence::Online);
        }
        void Say(const std::string& channel, const std::string& text, Type type = Type::MESSAGE) {
            client.Publish(channel, Written(text, type));
        }
        void Tell(const std::string& user, Type type, const std::string& text = "") {
            const bool namesVersion = type == Type::GUEST_ARRIVED && text.empty();  // as whoever is honest does
            client.SendPrivate(user, Written(namesVersion ? GameSettings::Version().Print() : text, type));
        }
        // What others have told him since the last time.
        std::vector<Heard> TakeHeard() {
            client.Pump();
            return std::exchange(_heard, {});
        }

        const std::string id, name;
        HostChat client;
        int complaints = 0;                                         // about him
        ChatClient::Presence seen = ChatClient::Presence::Offline;  // of whom he watches, the last that he has heard

    private:
        static std::string Written(const std::string& text, Type type) {
            return Json::Write(GlobalChat::MessageData{"anybody", text, 0, type, 1, 0, 2});
        }
        // Leaves out his own lines and those that Json can't read. The sender is taken from the
        // line, as the one in the data is "anybody" for all that Written makes.
        void OnPrivateLine(const ChatClient::Line& line, const std::string&) override {
            GlobalChat::MessageData data;
            if (line.sender != id && Json::Read(line.text, data)) _heard.push_back({line.sender, data});
        }
        void OnComplaint() override { complaints++; }
        void OnPresence(const std::string&, ChatClient::Presence presence) override { seen = presence; }

        std::vector<Heard> _heard;
    };
};
