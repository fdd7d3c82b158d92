#include "PartnerGames.h"

#include "BattleRoyaleController.h"
#include "Engine/Maths/Random.h"
#include "Engine/Program/Companion.h"
#include "Engine/Program/Setting.h"
#include "Engine/Rooms/Relay.h"
#include "ModeController.h"
#include "ModeRules.h"
#include "RoomValues.h"
#include "UserData.h"

static const Setting<int> partners("Partners", 0);        // games without a window that play along in a battle royale
static const Setting<bool> opens("PartnerOpens", false);  // for whoever tunes matches
static const Setting<int> among("PartnerAmong", 0);
bool PartnerGames::AreAmongThemselves() { return opens; }
int PartnerGames::Among() { return among; }

void PartnerGames::OnCreated() {
    instance = this;
    Object()->SurviveSceneLoads();
    Relay::AddReceiver(Object());
}

// They know how to play this match. Whoever chose a password waits for somebody.
static bool IsForPartners() {
    const Class* const match = ModeController::Rules().match;
    return match && match->Is(ClassOf<BattleRoyaleController>());
}
void PartnerGames::OnJoinedRoom() {
    if (partners > 0 && Relay::IsMaster() && IsForPartners() && !Relay::Room()->hasPassword)
        _inviting = Start(Invite(Relay::Room()->name));
}

void PartnerGames::OnLeftRoom() {
    _inviting.Stop();
    _coming = 0;
}

static int PartnersInBattle() {
    const auto isOne = [](const Relay::Player& one) {
        return RoomValues::GetPlayerBool(one, "Partner") && RoomValues::GetPlayerBool(one, "InBattle");
    };
    return int(std::ranges::count_if(Relay::Players(), isOne));
}

// One after the other, as people do. The match waits for them, however
// long this machine needs for so many games, unless one ends or hangs.
Routine PartnerGames::Invite(std::string room) {
    constexpr float pause = 0.4f, longest = 15;  // seconds
    const double begun = Time::Real();
    std::vector<std::string> games;
    _coming = partners;
    while (int(games.size()) < partners && Time::Real() < begun + longest) {
        if (const std::string game = StartGame(room); !game.empty()) games.push_back(game);
        co_await RealSeconds(pause);
    }
    while (PartnersInBattle() < _coming && Time::Real() < begun + LongestWay) {
        _coming = int(std::ranges::count_if(games, &Companion::Runs));
        co_await RealSeconds(pause);
    }
    _coming = 0;
}

// A partner takes over the options of this game, but invites nobody
// to this machine: else guests would take him for their host. How good
// he is his own table says: no help for thumbs, and no level of the player.
std::vector<std::string> PartnerGames::OptionsIn(const std::string& room) {
    const std::string level = std::to_string(AreAmongThemselves() ? Among() : int(UserData::Level));
    const std::string seed = std::to_string(Random::Between(1, 1 << 30));
    const std::string mode = std::to_string(ModeController::ModeGame());
    // clang-format off
    return {"--partners", "0",
        "--set", "PartnerPlays=" + mode,
        "--set", "LetsFriendsIn=0",
        "--set", "AutoFire=0",
        "--set", "AutoAim=0",
        "--set", "Level=0",
        "--set", "PartnerIn=" + room,
        "--set", "PartnerOpens=0",
        "--set", "PartnerAmong=" + level,
        "--set", "Seed=" + seed};
    // clang-format on
}
// Answers its folder. Those of the last match may still play, with whoever is left there: then others come.
std::string PartnerGames::StartGame(const std::string& room) {
    for (int number = 1; number <= 2 * partners; number++) {
        const std::string folder = "partners/" + std::to_string(number);
        if (Companion::Start(folder, OptionsIn(room))) return folder;
    }
    return "";
}
