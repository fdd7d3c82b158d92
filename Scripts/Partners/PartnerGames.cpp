#include "PartnerGames.h"

#include <set>

#include "Engine/Data/Files.h"
#include "Engine/Program/Setting.h"
#include "Engine/Rooms/Relay.h"
#include "ModeController.h"
#include "PropManager.h"

static const Setting<int> partners("Partners", 0, "how many games without a window play along in a battle royale");

void PartnerGames::OnCreated() {
    instance = this;
    Object()->SurviveSceneLoads();
    Relay::AddReceiver(Object());
}

// Whoever chose a password waits for somebody.
void PartnerGames::OnJoinedRoom() {
    if (partners > 0 && Relay::IsMaster() && ModeController::isBattleRoyale && PropManager::GetRoomString("Password").empty())
        _inviting = Start(Invite(Relay::Room()->name));
}

// One after the other, as people do. Who still leaves another room comes when he is out of it. The match waits for them, but not forever.
Routine PartnerGames::Invite(std::string room) {
    constexpr float pause = 0.4f, longest = 15, patience = 40;  // seconds
    const double until = Time::Real() + longest;
    _games.resize(size_t(partners));
    std::set<size_t> missing;
    for (size_t i = 0; i < _games.size(); i++) missing.insert(i);
    for (; !missing.empty() && Time::Real() < until; co_await RealSeconds(pause)) {
        const auto free = std::ranges::find_if(missing, [this](size_t i) { return !_games[i] || !_games[i]->IsRunning(); });
        if (free == missing.end()) continue;
        StartGame(*free, room);
        missing.erase(free);
    }
    co_await RealSeconds(patience);
}
void PartnerGames::StartGame(size_t number, const std::string& room) {
    const std::string folder = "partners/" + std::to_string(number + 1);
    Files::MakeFolder(folder);
    const std::string path = (Files::Folder() / folder).string();
    _games[number] = std::make_unique<Companion>(std::vector<std::string>{"--data", path, "--log", path + "/game.log", "--partners", "0", "--set", "PartnerIn=" + room});
}
