#pragma once
#include <functional>
#include <map>
#include <memory>

#include "Engine/Content/Templates.h"
#include "Engine/Time/RunState.h"
#include "RelayNotices.h"
#include "RelayPlayer.h"
#include "RelayRoom.h"

struct RelaySettings {
    std::string applicationId, chatApplicationId;
    bool isSelfHosted = false;
    std::string address;
    int port = 0;
};

// The service that games meet in, as the game sees it. So far there is only the offline mode: the game is alone, owns everything,
// and is its own master, so that the same code plays alone and together.
class Relay {
public:
    static void SetSettings(const RelaySettings& settings) { _settings = settings; }
    static const RelaySettings& Settings() { return _settings; }

    // --- The connection. Reads never fail.
    static void Connect();  // ends the offline mode
    static void Disconnect() { _offline = false; }
    static bool IsOffline() { return _offline; }
    static void SetOffline(bool offline) { _offline = offline; }
    static bool IsConnected() { return _offline; }
    static bool IsMaster() { return _offline; }  // of the room: the one who decides for all
    static const std::shared_ptr<RelayPlayer>& LocalPlayer() { return _local; }
    static const std::shared_ptr<RelayRoom>& Room() { return _room; }  // that the player is in; none in the offline mode
    static void SetRoomProperties(const RelayProperties& changes) {
        if (_room) _room->properties.Merge(changes);
    }

    // --- Objects that everybody in the room sees. They stand here at once.
    struct Creation {
        Vector3 position;
        Quaternion rotation;
        std::vector<Value> data;  // can be read in NetworkView, from the first step on
    };
    static Ref<SceneObject> Create(const std::string& path, const Creation& creation);         // goes with its owner
    static Ref<SceneObject> CreateForRoom(const std::string& path, const Creation& creation);  // master only; outlives its creator
    static void Destroy(const Ref<SceneObject>& object);

    // --- Who is told of notices: the components of these objects, or of all active ones as long as there are none.
    static void AddReceiver(const Ref<SceneObject>& object);
    static void ClearReceivers() { _receivers.clear(); }
    static size_t CountReceivers();
    static void Tell(const std::function<void(RelayNotices&)>& notice);  // in the next frame

    // --- How types of the game's own travel
    struct CustomType {
        std::function<std::string(const void* value)> write;
        std::function<bool(const std::string& bytes, void* value)> read;
    };
    static void RegisterType(uint8_t code, CustomType type) { _types[code] = std::move(type); }

private:
    static inline RelaySettings _settings;
    static inline bool _offline = false;
    static inline const std::shared_ptr<RelayPlayer> _local = std::make_shared<RelayPlayer>(-1, true);
    static inline std::shared_ptr<RelayRoom> _room;
    static inline std::vector<Ref<SceneObject>> _receivers;
    static inline std::map<uint8_t, CustomType> _types;
    BEGINS_ANEW(*_local, _settings, _offline, _room, _receivers)
};
