#pragma once
#include "Engine/Rooms/Relay.h"
#include "Services/Rooms/Lobby.h"

// A game that has joined the rooms without a network. It remembers what it was told.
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
              _own = std::make_unique<RoomClient>(std::make_shared<RelayPlayer>(-1, true), send, [this](const RoomClient::Notice& notice) { notice(*this); });
              return _own.get();
          }) {}
    RoomGame(Lobby& lobby, const std::string& user, const std::function<RoomClient*(const Send&)>& connect) : _lobby(lobby) {
        client = connect([this](const std::string& packet, Way) { Say(packet); });
        _guest.userId = user;
        _guest.send = [this](const std::string& packet, Way) { client->Receive(packet); };
        _guest.sendAway = [this] { client->End("sent away"); };
        _lobby.Enter(_guest);
    }
    ~RoomGame() override { _lobby.Leave(_guest); }
    // Whether the rooms could read it.
    bool Say(const std::string& packet) {
        try {
            _lobby.Receive(_guest, packet);
            return true;
        } catch (const BadPacket&) {
            return false;
        }
    }
    void Leave() { _lobby.Leave(_guest); }

    void OnJoinRoomFailed(int code, const std::string&) override { told.push_back("refused " + std::to_string(code)); }
    void OnRoomCreationFailed(const std::string&) override { told.push_back("not created"); }
    void OnJoinedRoom() override { told.push_back("in"); }
    void OnPlayerJoined(const Player& player) override { told.push_back(player->nickname + " came"); }
    void OnPlayerLeft(const Player& player) override { told.push_back(player->nickname + " left"); }
    void OnMasterChanged(const Player& master) override { told.push_back(master->nickname + " is master"); }
    void OnRoomPropertiesChanged(const RelayProperties& changes) override { told.push_back(changes.Values().begin()->first + " changed"); }
    void OnDisconnected() override { told.push_back("out"); }
    std::vector<std::string> TakeTold() { return std::exchange(told, {}); }

    RoomClient* client;
    std::vector<std::string> told;

private:
    std::unique_ptr<RoomClient> _own;
    Lobby& _lobby;
    Guest _guest;
};
