#pragma once
#include "Engine/Rooms/Relay.h"

// Reads and writes single properties of players and rooms. Whatever
// is missing, or can't be read that way, is 0, false or empty.
class RoomValues {
public:
    using Player = std::shared_ptr<RelayPlayer>;
    using Room = std::shared_ptr<RelayRoom>;

    static int GetPlayerInt(const Player& player, const std::string& propName);
    static bool GetPlayerBool(const Player& player, const std::string& propName);
    // None when a player has no such text.
    static std::optional<std::string> GetPlayerString(const Player& player, const std::string& propName);
    static bool IsPlayerInMyTeam(const Player& player);
    static void SetPlayerInt(const Player& player, const std::string& propName, int propValue) {
        player->SetProperties({{propName, propValue}});
    }
    static void SetPlayerBool(const Player& player, const std::string& propName, bool propValue) {
        player->SetProperties({{propName, propValue}});
    }
    static void SetPlayerString(const Player& player, const std::string& propName, const std::string& propValue) {
        player->SetProperties({{propName, propValue}});
    }

    // Of the given room, or of the one that the player is in.
    static int GetRoomInt(const std::string& propName, const Room& room = {}) { return Read<int32_t>(propName, room); }
    static int64_t GetRoomLong(const std::string& propName, const Room& room = {}) {
        return Read<int64_t>(propName, room);
    }
    static double GetRoomDouble(const std::string& propName, const Room& room = {}) {
        return Read<double>(propName, room);
    }
    static std::string GetRoomString(const std::string& propName, const Room& room = {}) {
        return Read<std::string>(propName, room);
    }
    static bool GetRoomBool(const std::string& propName, const Room& room = {}) { return Read<bool>(propName, room); }

    // With `onlyMaster` all may call it, and only the master's value counts.
    static void SetRoomInt(const std::string& propName, int propValue, bool onlyMaster) {
        Write({{propName, propValue}}, onlyMaster);
    }
    static void SetRoomLong(const std::string& propName, int64_t propValue, bool onlyMaster) {
        Write({{propName, propValue}}, onlyMaster);
    }
    static void SetRoomDouble(const std::string& propName, double propValue, bool onlyMaster) {
        Write({{propName, propValue}}, onlyMaster);
    }
    static void SetRoomString(const std::string& propName, const std::string& propValue, bool onlyMaster) {
        Write({{propName, propValue}}, onlyMaster);
    }
    static void SetRoomBool(const std::string& propName, bool propValue, bool onlyMaster) {
        Write({{propName, propValue}}, onlyMaster);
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
