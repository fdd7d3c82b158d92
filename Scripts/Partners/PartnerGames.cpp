#include "PartnerGames.h"

#include "Engine/Data/Files.h"
#include "Engine/Program/Setting.h"
#include "Engine/Rooms/Relay.h"
#include "ModeController.h"
#include "PropManager.h"

static const Setting<int> partners("Partners", 0, "how many games without a window play along in a battle royale");

void PartnerGames::OnCreated() {
    Object()->SurviveSceneLoads();
    Relay::AddReceiver(Object());
}

// Whoever chose a password waits for somebody.
void PartnerGames::OnJoinedRoom() {
    if (Relay::IsMaster() && ModeController::isBattleRoyale && PropManager::GetRoomString("Password").empty()) _inviting = Start(Invite());
}

// One after the other, as people do. Who still plays elsewhere isn't asked.
Routine PartnerGames::Invite() {
    constexpr float pause = 0.7f;
    _games.resize(size_t(std::max(0, int(partners))));
    for (size_t i = 0; i < _games.size(); i++) {
        if (_games[i] && _games[i]->IsRunning()) continue;
        const std::string folder = "partners/" + std::to_string(i + 1);
        Files::MakeFolder(folder);
        const std::string path = (Files::Folder() / folder).string();
        _games[i] = std::make_unique<Companion>(
            std::vector<std::string>{"--data", path, "--log", path + "/game.log", "--partners", "0", "--set", "PartnerIn=" + Relay::Room()->name});
        co_await RealSeconds(pause);
    }
}
