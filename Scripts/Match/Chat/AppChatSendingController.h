#pragma once
#include "Engine/Engine.h"
#include "Engine/Rooms/Relay.h"

// Brings what players write in a battle to everybody in its room. It stands in the scene, beside a NetworkView.
class AppChatSendingController : public Component {
public:
    static inline Ref<AppChatSendingController> Instance;                           // none where there is nobody to write to
    static inline HandlerList<const Relay::Player&, const std::string&> onMessage;  // who, and what: plain text of one line

    void Broadcast(const std::string& message) const;
    void IncomingMessage(const std::string& message) const;  // from whoever calls it

private:
    void OnCreated() override { Instance = this; }

    DESCRIBE(AppChatSendingController, (Component), (IncomingMessage), ())
};
