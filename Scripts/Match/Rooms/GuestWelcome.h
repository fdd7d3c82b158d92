#pragma once
#include <set>

#include "ChatController.h"
#include "Engine/Engine.h"

// For a player who has invited others to his machine, as soon as the game of one of them says that he is there (GuestArrival). His friends, and
// whoever he has let in since his start, are asked into his squad by themselves. For anybody else he is asked first, once.
class GuestWelcome : public Component {
public:
    static bool HasLetIn(const std::string& player) { return _letIn.contains(player); }
    static void LetIn(const std::string& player);  // he has said yes to him, here or by inviting him. The services hear of it, too

private:
    static inline std::set<std::string> _letIn;
    BEGINS_ANEW(_letIn)

    void OnCreated() override;
    void OnArrived(const std::string& guest, const GlobalChat::MessageData& data);
    Routine WelcomeOnceNamed(std::string guest, GlobalChat::MessageData data);
    static Routine TakeBack(std::string guest, std::string name);

    DESCRIBE(GuestWelcome, (Component), ())
};
