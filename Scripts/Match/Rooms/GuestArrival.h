#pragma once
#include "ChatController.h"
#include "Engine/Engine.h"

// For a player who came by an invitation: as soon as he stands in the garage, his game tells the host's that he is
// there, and its version. GuestWelcome does the rest. So it goes whenever one of them comes into the garage, until one
// doesn't want to. While the host plays he reads when they can play together.
class GuestArrival : public Component {
public:
    // In a moment the guest's host may ask him into the squad. What else would come by itself waits for that.
    static bool IsExpected() { return Time::Real() < _expectedUntil; }

private:
    static inline double _expectedUntil = 0;
    BEGINS_ANEW(_expectedUntil)
    Routine _arriving;
    bool _isLeftOut = false;  // the host knows that he is there, and hasn't asked him in since
    bool _isHostLed = false;  // by another guest, as the host's game has last answered

    void OnCreated() override;
    void OnStatus(const std::string& user, ChatClient::Presence presence);
    void OnRefused(const std::string& sender, const GlobalChat::MessageData& data);
    void OnTold(const std::string& sender, const GlobalChat::MessageData& told);
    void OnInvited(const std::string& sender, const GlobalChat::MessageData& data);
    void OnRemoved(const std::string& sender, const GlobalChat::MessageData& data);
    void Begin();
    void TellThatHePlays();
    Routine Arrive(std::string host);

    DESCRIBE(GuestArrival, (Component), ())
};
