#pragma once
#include "ChatController.h"
#include "Engine/Engine.h"
#include "GroupController.h"

// The ways into a squad: whom the player invites, who invites him, and what follows from each answer.
class GroupInvitations : public Component {
public:
    static bool CanSendInvite(const std::string& playerId) { return !WhyNot(playerId); }
    static bool IsInvited(const std::string& playerId);  // and has not answered yet
    static void SendInviteToGroup(const std::string& playerId, const std::string& name);
    // A guest has just come, and is invited without the player's doing. Only he himself gives up a leader who may be
    // back in a moment
    static bool CanWelcome(const std::string& playerId) { return !IsBound() && CanSendInvite(playerId); }
    static bool IsBound();  // to the squad of somebody else
    static void WelcomeGuest(const std::string& playerId, const std::string& name);
    static bool HasPartedFrom(const std::string& playerId);  // or refuses him today

private:
    using Data = GlobalChat::MessageData;

    static const char* WhyNot(const std::string& playerId);  // the key of the reason; none: he can be invited
    static void Invite(const std::string& playerId, const std::string& name);
    static Routine Lapse(std::string playerId, std::string name, int changes);
    static void EndInvite(const std::string& playerId, const std::string& why);

    void OnCreated() override;
    void OnInvite(const std::string& sender, const Data& data);
    void Join(const std::string& leader, const GroupController::Squad& squad);
    static void OnAccepted(const std::string& sender, const Data& data);
    void OnNoPlace(const std::string& sender, const Data& data);
    void OnDeclined(const std::string& sender, const Data& data);

    DESCRIBE(GroupInvitations, (Component), (SendInviteToGroup))
};
