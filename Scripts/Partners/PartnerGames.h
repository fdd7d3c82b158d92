#pragma once
#include "Engine/Engine.h"
#include "Engine/Program/Companion.h"
#include "Engine/Rooms/RelayNotices.h"

// Whoever opens a room for a battle royale would stand on the island alone. So some further games come into it, each this program without a
// window, with an account and a folder of its own, played by a PartnerMind. They come only into the room that they were started for, and
// end with this game.
class PartnerGames : public Component, public RelayNotices {
public:
    static inline Ref<PartnerGames> instance;
    int Coming() const { return _inviting.IsRunning() ? int(_games.size()) : 0; }  // so many are on their way, or were a moment ago

private:
    std::vector<std::unique_ptr<Companion>> _games;
    Routine _inviting;

    void OnCreated() override;
    void OnJoinedRoom() override;
    void OnLeftRoom() override { _inviting.Stop(); }
    Routine Invite(std::string room);
    void StartGame(size_t number, const std::string& room);

    DESCRIBE(PartnerGames, (Component), ())
};
