/*
 * Chooses the text for a lost connection and runs four endless or one-time watches beside it. Why
 * goes from the surest cause to the vaguest: own rooms, no host, an ended game, the guest's
 * network, a firewall, silence. WatchNetwork supplies the time that IsNetworkThere needs, and
 * LearnHostsName the name that Why puts into its last texts.
 */
#include "LostWay.h"

#include <algorithm>
#include <array>
#include <cstdlib>

#include "AccountController.h"
#include "ConfigurationValues.h"
#include "Dal/DAL/Api/FriendsAPI.h"
#include "Engine/Data/Localization.h"
#include "Engine/Network/HostNames.h"
#include "Engine/Rooms/Relay.h"
#include "Engine/Rooms/RoomLine.h"
#include "Extenders.h"
#include "Garage.h"
#include "HostLookup.h"
#include "Messages.h"
#include "PingController.h"
#include "ServerConfigHelper.h"
#include "UserData.h"

// The accounts answer, but nobody ever has at that other port.
static bool IsKeptOut(int port) { return !PingController::IsCutOff() && RoomLine::IsShut(port); }
static int ChatPort() { return ConfigurationValues::GetConfigIntByPlatform("ChatPort"); }
static std::string HowToLetIn() { return Localization::Text("rooms.firewall", Relay::Settings().port, ChatPort()); }

// The accounts, the rooms and the chat.
static bool AreAllRunning() {
    using Way = HostNames::Way;
    const std::string accounts = ServerConfigHelper::CONFIG_ROOT();
    if (!HostNames::IsAnybodyHere(Way::Tcp, std::atoi(accounts.substr(accounts.rfind(':') + 1).c_str()))) return false;
    return std::ranges::all_of(std::array{"RelaySelfHostPort", "ChatPort"}, [](const char* name) {
        const int port = ConfigurationValues::GetConfigIntByPlatform(name);
        // A port of 0 isn't asked about and counts as running.
        return !port || HostNames::IsAnybodyHere(Way::Udp, port);
    });
}
std::string LostWay::Why(const std::string& elsewhere) {
    if (AccountController::IsAtHome()) return Localization::Text(AreAllRunning() ? "rooms.busy" : "rooms.stopped");
    if (!AccountController::HostId) return Localization::Text(elsewhere);
    // Read once, so that all choices below speak of the same moment. An ended game is a known
    // cause, so it skips the looks at network and firewall.
    const bool hasEnded = RoomLine::HasHostEnded();
    if (!hasEnded && !IsNetworkThere()) return Localization::Text("rooms.noNetwork");
    if (!hasEnded && IsKeptOut(Relay::Settings().port)) return HowToLetIn();
    if (AccountController::HostName.empty())
        return Localization::Text(hasEnded ? "rooms.friendEnded" : "rooms.friendSilent");
    const std::string host = StringExtender::CleanName(AccountController::HostName);
    return Localization::Text(hasEnded ? "rooms.hostEnded" : "rooms.hostSilent", host);
}

// A line that has ended in a gap is given up later, when the network may be back. Then the host isn't to blame.
bool LostWay::IsNetworkThere() {
    constexpr double late = 20;  // seconds
    // If the network was last found gone at second 100, this stays false up to second 120, even
    // when there is a way again. The first value of -1000 lets a game that never lost it pass at
    // once.
    return Time::Real() > _wasGone + late && HostNames::HaveWayTo(HostLookup::Host());
}
Routine LostWay::WatchNetwork() {
    constexpr float pause = 2;  // seconds
    while (true) {
        co_await RealSeconds(pause);
        if (!AccountController::HostId || AccountController::IsAtHome()) continue;
        // The answer touches nothing but a static field, so it needs no living component.
        HostNames::Ask(HostLookup::Host(), [](bool isThere) {
            if (!isThere) _wasGone = Time::Real();
        });
    }
}

Routine LostWay::TellOfHost() {
    while (true) {
        co_await Until([] { return AccountController::HostId && RoomLine::HasHostEnded(); });
        if (Garage::IsHere()) Messages::Show(Why(""), 10);
        // Without this wait the loop would show the same message again and again. An end that
        // comes outside the garage is passed over, not told later.
        co_await Until([] { return !RoomLine::HasHostEnded(); });
    }
}
Routine LostWay::TellOfFirewall() {
    co_await Until([] { return AccountController::HostId != 0; });
    // All three must hold at the same moment. The routine ends after its message, so the advice
    // comes once for each start.
    co_await Until([chat = ChatPort()] { return Garage::IsHere() && !UserData::Name.empty() && IsKeptOut(chat); });
    Messages::Show(HowToLetIn(), 15);
}
// Who was quicker than his host came before that one had typed a name.
Routine LostWay::LearnHostsName() {
    constexpr float pause = 10;  // seconds
    const auto isNameless = [] {
        return AccountController::HostId && AccountController::HostName.empty() && !RoomLine::HasHostEnded();
    };
    const auto learn = [](const DAL::AloneValueResponse<Marrow::Common::Friends::FriendFat>& answer) {
        const auto& host = answer.Value;
        // The host may be another one by the time the answer comes, so the name is taken only if
        // the id still fits.
        if (host && host->Id == AccountController::HostId) AccountController::HostName = host->Name;
    };
    while (true) {
        co_await Until(isNameless);
        DAL::Common::FriendsAPI::GetFriendFatAlone(AccountController::HostId)->Subscribe(learn);
        // Keeps the requests ten seconds apart while the name stays empty.
        co_await RealSeconds(pause);
    }
}
