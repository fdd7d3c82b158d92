#pragma once
#include <deque>
#include <map>

#include "ChatText.h"
#include "Engine/Engine.h"
#include "Engine/Rooms/Relay.h"

// Brings what players write in a battle to everybody in its room. It stands in the scene, beside a NetworkView.
// Nobody writes faster than others read: what the player adds too soon
// waits for its turn, and of others who flood the rest isn't shown.
class AppChatSendingController : public Component {
public:
    static inline Ref<AppChatSendingController> Instance;  // none where there is nobody to write to
    // Who writes, and what: plain text of one line.
    static inline HandlerList<const Relay::Player&, const std::string&> onMessage;

    void Broadcast(const std::string& message);
    void IncomingMessage(const std::string& message);  // from whoever calls it

private:
    std::deque<std::string> _waiting;
    Routine _sending;
    std::map<std::string, WritingPace> _paces;  // of the users

    void OnCreated() override { Instance = this; }
    Routine Send();

    DESCRIBE(AppChatSendingController, (Component), (IncomingMessage), ())
};
