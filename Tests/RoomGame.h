#pragma once
#include "Engine/Rooms/Arguments.h"
#include "Engine/Rooms/Relay.h"
#include "Engine/Rooms/RoomClient.h"
#include "Services/Rooms/Lobby.h"

// A game that has joined the rooms without a network. It remembers what it was told. What its client says has to be
// honest: somebody who isn't speaks by Say. The accounts call its player by his `name`.
class RoomGame : public RelayNotices {
public:
    using Send = std::function<void(std::string, Way)>;
    // Connects the player of this machine: `RoomGame me{lobby, "1", RoomGame::OfThisMachine}`.
    static RoomClient* OfThisMachine(const Send& send) {
        Relay::SetOffline(false);
        return &Relay::Begin(send);
    }
    RoomGame(Lobby& lobby, const std::string& user)
        : RoomGame(lobby, user, [&](const Send& send) {
              _own = std::make_unique<RoomClient>(std::make_shared<RelayPlayer>(-1, true), send,
                  [this](const RoomClient::Notice& notice) { notice(*this); });
              return _own.get();
          }) {}
    RoomGame(Lobby& lobby, const std::string& user, const std::function<RoomClient*(const Send&)>& connect)
        : _lobby(lobby) {
        client = connect([this](const std::string& packet, Way way) {
            if ((isLineBad || _isCutOff) && way == Way::Loose) return;
            CheckRows(packet);
            Pass(_unsaid, [=, this] {
                if (!Say(packet) && onMistake) onMistake("The rooms refuse what a game has said: " + _refusal);
            });
        });
        _guest.userId = user;
        _guest.askName = [this] { return name; };
        _guest.send = [this](const std::string& packet, Way way) {
            if ((isLineBad || _isCutOff) && way == Way::Loose) return;
            Pass(_unheard, [=, this] {
                heard++;
                client->Receive(packet);
            });
        };
        _guest.sendAway = [this] { client->End("sent away"); };
        _lobby.Enter(_guest);
    }
    ~RoomGame() override { _lobby.Leave(_guest); }
    // Whether the rooms could read it.
    bool Say(const std::string& packet) {
        try {
            _lobby.Receive(_guest, packet);
            return true;
        } catch (const BadPacket& bad) {
            _refusal = bad.what();
            return false;
        }
    }
    // As a game says that it has made something of a template, or calls an operation of others.
    bool Create(int view, const std::string& path, const Vector3& place, bool forRoom = false) {
        const std::string what = Packed(path, place, Quaternion(), std::vector<Value>());
        return Say(Packed(ToRooms::Create, view, forRoom, std::string_view(what)));
    }
    bool Call(int view, const std::string& operation, const std::vector<Value>& arguments = {}) {
        const std::string call = Packed(operation, arguments);
        return Say(Packed(ToRooms::Call, CallFor::Others, 0, view, std::string_view(call)));
    }
    // As it says in each moment how something of its own is.
    template <class State>
    void Show(int view, const State& state, double at = Relay::Clock()) {
        const std::string content = Packed(state);
        Say(Packed(ToRooms::State, at, std::vector<StateOfView>{{view, Packed(std::string_view(content))}}));
    }
    // From now on the names of the operations that others call here are added to `names`.
    void HearCalls(std::vector<std::string>& names) const {
        client->Reaches([&names](ToGame message, PacketReader& content) {
            if (message != ToGame::Called) return;
            content.Take<int32_t>();
            content.Take<int32_t>();
            names.push_back(PacketReader(content.Take<std::string_view>()).Take<std::string>());
        });
    }
    void Leave() { _lobby.Leave(_guest); }
    // A gap in a player's network: what he says and hears waits, but for what may get lost. Then all comes at once.
    void LoseNetwork() { _isCutOff = true; }
    void FindNetwork() {
        _isCutOff = false;
        for (std::vector<std::function<void()>>* const waiting : {&_unheard, &_unsaid})
            for (const auto& arrive : std::exchange(*waiting, {})) arrive();
    }
    // As each game does all the time, or the rooms take it for one that has stopped.
    void SayItIsThere() { Say(Packed(ToRooms::State, 0., std::vector<StateOfView>())); }

    void OnJoinRoomFailed(int code, const std::string&) override { told.push_back("refused " + std::to_string(code)); }
    void OnRoomCreationFailed(const std::string&) override { told.push_back("not created"); }
    void OnJoinedRoom() override { told.push_back("in"); }
    void OnPlayerJoined(const Player& player) override { told.push_back(player->nickname + " came"); }
    void OnPlayerLeft(const Player& player) override { told.push_back(player->nickname + " left"); }
    void OnMasterChanged(const Player& master) override { told.push_back(master->nickname + " is master"); }
    void OnRoomPropertiesChanged(const RelayProperties& changes) override {
        told.push_back(changes.Values().begin()->first + " changed");
    }
    void OnDisconnected() override { told.push_back("out"); }
    std::vector<std::string> TakeTold() { return std::exchange(told, {}); }

    RoomClient* client;
    std::string name;
    std::vector<std::string> told;
    int heard = 0;           // messages
    bool isLineBad = false;  // whatever may get lost does

    static inline void (*onMistake)(const std::string& what) = nullptr;  // of the game: a test fails

private:
    void Pass(std::vector<std::function<void()>>& waiting, std::function<void()> arrive) const {
        if (_isCutOff) waiting.push_back(std::move(arrive));
        else arrive();
    }
    // A property that no row names is only the master's, or the player's own: whoever adds one has to decide.
    void CheckRows(const std::string& packet) const {
        PacketReader content(packet);
        const auto message = content.Take<ToRooms>();
        RelayProperties written;
        if (message == ToRooms::CreateRoom) written = content.Take<RoomOptions>().properties;
        if (message == ToRooms::ChangeRoom || message == ToRooms::ChangeMe) content >> written;
        const RoomRules& rules = _lobby.Rules();
        if (&rules != &RoomRules::OfThisGame() || !onMistake) return;
        const auto& rows = message == ToRooms::ChangeMe ? rules.ofPlayer : rules.ofRoom;
        for (const auto& [name, value] : written.Values())
            if (!RoomRules::Find(rows, name, &RoomRules::Property::name))
                onMistake(
                    "Who may change \"" + name + "\", and to what? It needs a row in Services/Rooms/RoomRules.cpp.");
    }

    std::unique_ptr<RoomClient> _own;
    Lobby& _lobby;
    Guest _guest;
    std::string _refusal;
    bool _isCutOff = false;
    std::vector<std::function<void()>> _unsaid, _unheard;
};
