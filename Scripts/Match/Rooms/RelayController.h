#pragma once
#include <optional>
#include <set>

#include "Engine/Rooms/Relay.h"
#include "SingletonComponent.h"

// Brings the player into a battle: alone at once, and with other people through a room that it finds or opens. Whatever
// goes wrong ends in the garage with a sentence.
class RelayController : public SingletonComponent<RelayController>, public RelayNotices {
public:
    RelayController() { Persistent = true; }

    // One that has the mode and is open to the player; empty when there is none.
    static std::string GetRandomMap(int mode);

    // --- Alone
    static void PrepareOfflineGame(int modeNum);  // as the player asks for it
    static void StartOfflineGame(int modeNum);    // chance chooses the map
    static void StartOfflineGameOn(const std::string& map, int modeNum);

    // --- With other people
    // Looks for a room with equals, waits a little for one to appear, and opens one. Without a map any one will do;
    // `custom`: one that a player has built.
    static void JoinMap(int mode, bool custom, const std::string& map = "");
    // If it fails, another one of that mode may do, but for a wrong password.
    static void JoinRoom(const std::string& roomName, int mode, bool rejoinOnFail, const std::string& password = "");
    // That one or none: if it doesn't take him, or nobody can play in it, he stays where he is.
    static void JoinOnly(
        const std::string& roomName, int mode, Callback<std::string> onRefused, const std::string& password = "");
    // The same, into the room of his leader. He knocks for a while: it may hear late that he is in her squad.
    static void JoinLeader(const std::string& roomName, int mode, Callback<std::string> onRefused);
    // Without a name one is made up. Then a battle royale in which others already wait will do too, so that all who
    // begin together meet. "Builder" is the map that the player has built himself.
    static void CreateRoom(
        int mode, const std::string& map, int maxPlayers, const std::string& roomName, const std::string& password);
    static void JoinNextMatch();  // the one in his room has begun without him
    // Once the player is in the lobby. Meanwhile he reads what is done, and can give up.
    static void InvokeOnConnect(std::function<void()> deed, const std::string& text = "");
    void StopConnecting();  // he doesn't want to go there any more
    static bool IsOnTheWay() { return Instantiated() && Instance()->_journey; }
    static void StayInLobby();                                // he is where he wanted to be, and only looks around
    static void DisconnectFromRelay(const std::string& why);  // for the log
    static bool HasLeft() { return Instance()->_hasLeft; }    // the last room, because he wanted to
    static bool HasJustSlept();                               // his machine, while the rooms went on elsewhere

private:
    // To a room: from the first step into the lobby until he is there, gives up, or only looks around.
    struct Journey {
        std::string room;                 // the last one that he wanted to join
        bool rejoinOnFail = false;        // see JoinRoom
        Callback<std::string> onRefused;  // whoever wants no other room; with a sentence
        std::optional<double> knocked;    // at his leader's room, when he first did
        bool hasMissedMatch = false;      // he stands on its map, where nothing is left for him
    };
    std::optional<Journey> _journey;
    Routine _searching;
    int _mode = 0;                     // that he looks for; 0: any
    std::string _map;                  // the same
    bool _custom = false;              // he looks for one that a player has built
    std::set<std::string> _refusedBy;  // rooms that didn't take him since he began to look
    RoomOptions _opened;               // the last one that he opened, as he wanted it
    int _namesTried = 0;               // that were made up for it
    bool _hasLeft = false;
    double _awoke = -1000;

    void Begin() override;
    void End() override;
    void LeaveForGood();
    void OnWake(double asleep);

    Routine RunWhenConnected(std::function<void()> deed, std::string text);
    void Pursue(Routine step);
    void Look();
    void Join(Journey journey, int mode, const std::string& password);
    Routine Search(int waitsAllowed);
    Routine LookLater();
    void OnLeadersRoomRefuses(int code);
    Routine KnockAgain();
    void Open();
    Routine ShareMap();
    Routine LoadMap();
    int ModeOfRoom() const;
    bool CanPlayOn(const std::string& map) const;
    void Arrive(const std::string& map);
    void GiveUp(const std::string& message);
    bool Refuse(const std::string& why);

    void OnFailedToConnect(const std::string& why) override;
    void OnDisconnected() override;
    void OnRoomCreationFailed(const std::string& why) override;
    void OnJoinRoomFailed(int code, const std::string& why) override;
    void OnJoinedRoom() override;

    DESCRIBE(RelayController, (SingletonComponent<RelayController>),
        (GetRandomMap, PrepareOfflineGame, StartOfflineGame, StartOfflineGameOn, JoinMap, JoinRoom, CreateRoom))
};
