#pragma once
#include "Engine/Engine.h"
#include "Engine/Rooms/RelayNotices.h"

// Whoever opens a room for a battle royale would stand on the island alone. So some further games come into it, each this program without a
// window, with an account and a folder of its own, played by a PartnerMind. They come only into the room that they were started for, and
// stay there as long as a person does, also when this game has ended.
class PartnerGames : public Component, public RelayNotices {
public:
    static inline Ref<PartnerGames> instance;
    int Coming() const;  // so many are on their way, or were a moment ago

private:
    Routine _inviting;

    void OnCreated() override;
    void OnJoinedRoom() override;
    void OnLeftRoom() override { _inviting.Stop(); }
    Routine Invite(std::string room);
    static bool StartGame(const std::string& room);

    DESCRIBE(PartnerGames, (Component), ())
};
