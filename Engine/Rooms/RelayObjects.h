#pragma once
#include <deque>

#include "Engine/Time/RunState.h"
#include "NetworkView.h"
#include "Relay.h"
#include "RoomMessages.h"

// The objects that everybody in the room sees, by the numbers that they have in all games.
class RelayObjects {
public:
    static Ref<SceneObject> Create(const Template& source, const Relay::Creation& creation, bool isOfRoom);
    static void Destroy(const Ref<SceneObject>& object);
    static void Clear();  // he has left the room
    static void Add(NetworkView& view);
    static void Lose(const NetworkView& view);  // it is gone here, whoever did it

    static void Receive(ToGame message, PacketReader& content);
    static void SendStates();
    static void DoWaiting();
    static void WaitForMap(bool isComing);

private:
    struct Told {
        ToGame message;
        std::string content;
    };
    static Ref<SceneObject> Make(
        const Template& source, const Relay::Creation& creation, const std::function<void(NetworkView&)>& prepare);
    static NetworkView* Find(int id);
    static bool IsOwn(const NetworkView& view);
    static void Do(ToGame message, PacketReader& content);
    static void MakeTold(PacketReader& content);
    static void CallTold(PacketReader& content);
    static void ReadStates(PacketReader& content);
    static void Remove(const std::function<bool(const NetworkView&)>& leaves);

    static inline std::map<int, Ref<NetworkView>> _views;
    static inline int _made = 0;
    // The map of the room may still be loading: what is made and called there waits for it.
    static inline std::deque<Told> _waiting;
    static inline bool _mapIsThere = false, _mapIsComing = false;
    static inline double _nextStates = 0, _lastStates = 0;
    BEGINS_ANEW(_views, _made, _waiting, _mapIsThere, _mapIsComing, _nextStates, _lastStates)
};
