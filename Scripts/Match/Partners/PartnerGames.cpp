#include "PartnerGames.h"

#include "Engine/Maths/Random.h"
#include "Engine/Program/Companion.h"
#include "Engine/Program/Setting.h"
#include "Engine/Rooms/Relay.h"
#include "ModeController.h"
#include "PartnerLife.h"
#include "UserData.h"

static const Setting<int> partners("Partners", 0);  // games without a window that play along in a battle royale

void PartnerGames::OnCreated() {
    instance = this;
    Object()->SurviveSceneLoads();
    Relay::AddReceiver(Object());
}

// Whoever chose a password waits for somebody.
void PartnerGames::OnJoinedRoom() {
    if (partners > 0 && Relay::IsMaster() && ModeController::isBattleRoyale && !Relay::Room()->hasPassword) _inviting = Start(Invite(Relay::Room()->name));
}

// One after the other, as people do. The match waits for them, but not forever.
Routine PartnerGames::Invite(std::string room) {
    constexpr float pause = 0.4f, longest = 15, usual = 40, slow = 600;  // seconds
    const float patience = PartnerLife::Opens() ? slow : usual;          // then time runs faster, but not the loading of the others
    const double until = Time::Real() + longest;
    for (int missing = partners; missing > 0 && Time::Real() < until; co_await RealSeconds(pause))
        if (StartGame(room)) missing--;
    co_await RealSeconds(patience);
}

// Those of the last match may still play, with whoever is left there: then others come.
bool PartnerGames::StartGame(const std::string& room) {
    const std::string level = std::to_string(PartnerLife::Opens() ? 0 : int(UserData::Level));
    for (int number = 1; number <= 2 * partners; number++)
        if (Companion::Start("partners/" + std::to_string(number), {"--partners", "0", "--set", "PartnerIn=" + room, "--set", "PartnerOpens=0", "--set",
                                                                       "PartnerAmong=" + level, "--set", "Seed=" + std::to_string(Random::Between(1, 1 << 30))}))
            return true;
    return false;
}
int PartnerGames::Coming() const { return _inviting.IsRunning() ? int(partners) : 0; }
