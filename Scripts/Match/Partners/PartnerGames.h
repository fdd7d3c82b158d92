#pragma once
#include "Engine/Engine.h"
#include "Engine/Rooms/RelayNotices.h"

// Whoever opens a room for a battle royale would stand on the island alone. So some further games come into it, each
// this program without a window, with an account and a folder of its own, played by a PartnerMind. They come only into
// the room that they were started for, and stay there as long as a person does, also when this game has ended.
class PartnerGames : public Component, public RelayNotices {
public:
    static inline Ref<PartnerGames> instance;
    // Seconds from a partner's start until he must be in the battle. A
    // busy machine may need many; only a game that hangs needs more.
    static constexpr float LongestWay = 300;
    // This game is a partner's, too, and opens their room.
    static bool AreAmongThemselves();
    // The level of who brought this partner, or for whom he stands; 0: nobody's.
    static int Among();
    static std::vector<std::string> OptionsIn(const std::string& room);  // of a partner's game
    // So many have been asked to come, until all of them are in the battle.
    int Coming() const { return _coming; }

private:
    Routine _inviting;
    int _coming = 0;

    void OnCreated() override;
    void OnJoinedRoom() override;
    void OnLeftRoom() override;
    Routine Invite(std::string room);
    static std::string StartGame(const std::string& room);

    DESCRIBE(PartnerGames, (Component), ())
};
