#pragma once
#include <functional>
#include <memory>

#include "Engine/Content/Templates.h"
#include "Engine/Time/RunState.h"
#include "RelayNotices.h"
#include "RelayPlayer.h"
#include "RelayRoom.h"

class RoomClient;
class RoomLine;
enum class Way : uint8_t;

struct RelaySettings {
    std::string applicationId, chatApplicationId;
    bool isSelfHosted = false;
    std::string address;
    int port = 0;
    std::string version;  // games of different ones never meet

    // Asks the accounts for a way in. Empty texts: there is none, and why.
    struct Admission {
        std::string ticket, key, why;
    };
    std::function<void(std::function<void(const Admission&)> answer)> askForAdmission;
};

// The service that games meet in, as the game sees it. In the offline mode the game
// is alone, owns everything and is its own master, so that the same code plays
// alone and together. What happens is told to components that are RelayNotices.
class Relay {
public:
    using Player = std::shared_ptr<RelayPlayer>;
    static void SetSettings(const RelaySettings& settings) { _settings = settings; }
    static const RelaySettings& Settings() { return _settings; }

    // --- The connection. Reads never fail.
    static void Connect();     // into the lobby. Ends the offline mode
    static void Disconnect();  // any thread
    // Also while no frame runs, as in the background; for whoever doesn't say KeepConnected before.
    static void DisconnectAfter(float seconds);
    static void KeepConnected();
    static bool IsOffline() { return _offline; }
    static void SetOffline(bool offline);
    static bool IsConnected();
    static double Clock();       // shared by all: seconds, 0 until known
    static void RefreshClock();  // after a pause

    // --- The lobby
    static bool IsInLobby();
    static const std::vector<RelayRoom>& Rooms();
    static void FindPeople(const std::vector<std::string>& users);  // in which rooms they are
    // For users who are expected, places are kept.
    static void CreateRoom(const RoomOptions& options, const std::vector<std::string>& expectedUsers = {});
    static void JoinRoom(
        const std::string& name, const std::vector<std::string>& expectedUsers = {}, const std::string& password = "");

    // --- The room that the player is in; none in the offline mode
    static std::shared_ptr<RelayRoom> Room();
    static void LeaveRoom();
    // They hold here at once, and go back if the rooms refuse them; everybody hears of them.
    static void SetRoomProperties(const RelayProperties& changes);
    static void ShowRoom(bool isVisible);  // to the lobby

    // --- The people in it
    static const Player& LocalPlayer() { return _local; }
    static std::vector<Player> Players();
    static std::vector<Player> OtherPlayers();
    static Player FindPlayer(int actorNumber);  // none when he isn't there
    static bool IsMaster();                     // the one who decides for all
    static Player Master();
    static void MakeMaster(const Player& player);  // by the master himself

    // --- Objects that everybody in the room sees. They stand here at once.
    struct Creation {
        Vector3 position;
        Quaternion rotation;
        std::vector<Value> data;  // can be read in NetworkView, from the first step on
    };
    static Ref<SceneObject> Create(const std::string& path, const Creation& creation);  // goes with its owner
    // Only the master can; it outlives its creator.
    static Ref<SceneObject> CreateForRoom(const std::string& path, const Creation& creation);
    static void Destroy(const Ref<SceneObject>& object);  // by whom it belongs to
    // What others make and do waits until the scene is there. One that builds its map only then says when that is done.
    static void WaitForMap(bool isComing);

    // --- Who is told of notices: the components of these objects, or of all active ones as long as there are none.
    static void AddReceiver(const Ref<SceneObject>& object);
    static void RemoveReceiver(const Ref<SceneObject>& object) { std::erase(_receivers, object); }
    static void ClearReceivers() { _receivers.clear(); }
    static size_t CountReceivers();
    static void Tell(const std::function<void(RelayNotices&)>& notice);  // in the next frame

    // --- How types of the game's own travel
    struct CustomType {
        uint8_t code;
        const Type* type;
        std::function<std::string(const Value& value)> write;
        std::function<std::optional<Value>(const std::string& bytes)> read;
    };
    static void RegisterType(CustomType type);
    static const CustomType* FindType(const Type& type);
    static const CustomType* FindType(uint8_t code);

    // Speaks with the rooms over any way to send, as tests do without a network.
    static RoomClient& Begin(std::function<void(std::string packet, Way way)> send);

private:
    friend class RelayObjects;
    friend class RelayPlayer;
    friend class NetworkView;
    static void SendMyProperties(const RelayProperties& changes);
    static RoomClient* Online() { return _offline ? nullptr : _client.get(); }
    static void End(const std::string& why);

    static inline RelaySettings _settings;
    static inline bool _offline = false;
    static inline const Player _local = std::make_shared<RelayPlayer>(-1, true);
    static inline std::shared_ptr<RoomClient> _client;
    static inline std::shared_ptr<RoomLine> _line;
    static inline int _connection = 0;  // its number, also over several runs: what earlier ones still say isn't heard
    static inline std::vector<Ref<SceneObject>> _receivers;
    static inline std::vector<CustomType> _types;
    BEGINS_ANEW(*_local, _settings, _offline, _client, _line, _receivers)
};
