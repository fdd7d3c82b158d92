#pragma once
#include "ChatController.h"
#include "Engine/Engine.h"

// For a player who has invited others to his machine, as soon as the game of one of them says that he is there (GuestArrival). His friends, and
// whoever he has let in, are asked into his squad by themselves. For anybody else he is asked first, once.
class GuestWelcome : public Component {
public:
    static bool HasLetIn(const std::string& player);
    static void LetIn(const std::string& player);    // he has said yes to him, here or by inviting him. The services hear of it, too
    static void SendOff(const std::string& player);  // next time he is asked again

private:
    void OnCreated() override;
    void OnArrived(const std::string& guest, const GlobalChat::MessageData& data);
    Routine WelcomeOnceNamed(std::string guest, GlobalChat::MessageData data);
    static Routine TakeBack(std::string guest, std::string name);

    DESCRIBE(GuestWelcome, (Component), ())
};
