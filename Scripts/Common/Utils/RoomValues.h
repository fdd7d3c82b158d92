#pragma once
#include "Engine/Rooms/Relay.h"

// Reads and writes single properties of players and rooms. Whatever
// is missing, or can't be read that way, is 0, false or empty.
class RoomValues {
public:
    using Player = std::shared_ptr<RelayPlayer>;
    using Room = std::shared_ptr<RelayRoom>;

    static int GetPlayerInt(const Player& player, const std::string& name);
    static bool GetPlayerBool(const Player& player, const std::string& name);
    // None when a player has no such text.
    static std::optional<std::string> GetPlayerString(const Player& player, const std::string& name);
    static bool IsPlayerInMyTeam(const Player& player);
    static void SetPlayerInt(const Player& player, const std::string& name, int value) {
        player->SetProperties({{name, value}});
    }
    static void SetPlayerBool(const Player& player, const std::string& name, bool value) {
        player->SetProperties({{name, value}});
    }
    static void SetPlayerString(const Player& player, const std::string& name, const std::string& value) {
        player->SetProperties({{name, value}});
    }

    // Of the given room, or of the one that the player is in.
    static int GetRoomInt(const std::string& name, const Room& room = {}) { return Read<int32_t>(name, room); }
    static int64_t GetRoomLong(const std::string& name, const Room& room = {}) { return Read<int64_t>(name, room); }
    static double GetRoomDouble(const std::string& name, const Room& room = {}) { return Read<double>(name, room); }
    static std::string GetRoomString(const std::string& name, const Room& room = {}) {
        return Read<std::string>(name, room);
    }
    static bool GetRoomBool(const std::string& name, const Room& room = {}) { return Read<bool>(name, room); }

    // With `onlyMaster` all may call it, and only the master's value counts.
    static void SetRoomInt(const std::string& name, int value, bool onlyMaster) { Write({{name, value}}, onlyMaster); }
    static void SetRoomLong(const std::string& name, int64_t value, bool onlyMaster) {
        Write({{name, value}}, onlyMaster);
    }
    static void SetRoomDouble(const std::string& name, double value, bool onlyMaster) {
        Write({{name, value}}, onlyMaster);
    }
    static void SetRoomString(const std::string& name, const std::string& value, bool onlyMaster) {
        Write({{name, value}}, onlyMaster);
    }
    static void SetRoomBool(const std::string& name, bool value, bool onlyMaster) {
        Write({{name, value}}, onlyMaster);
    }
    // Together; spare keys are left out.
    static void SetRoomStrings(const std::vector<std::string>& Keys, const std::vector<std::string>& Values);

    // The object's components hear of what happens in the room.
    static void AddToRelayMessageList(const Ref<SceneObject>& object) { Relay::AddReceiver(object); }

private:
    static void Write(const RelayProperties& changes, bool onlyMaster) {
        if (!onlyMaster || Relay::IsMaster()) Relay::SetRoomProperties(changes);
    }
    template <class T>
    static T Read(const std::string& name, const Room& room) {
        const Room& asked = room ? room : Relay::Room();
        return Relay::IsConnected() && asked ? asked->properties.Get<T>(name).value_or(T()) : T();
    }
};
