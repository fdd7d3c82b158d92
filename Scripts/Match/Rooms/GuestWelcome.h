#pragma once
#include "ChatController.h"
#include "Engine/Engine.h"

// For a player who has invited others to his machine, as soon as the game of one of them says that he is there
// (GuestArrival). His friends, and whoever he has let in, are asked into his squad by themselves. For anybody else he
// is asked first, once.
class GuestWelcome : public Component {
    using Data = GlobalChat::MessageData;
    using Notice = Data::Type;

    void OnCreated() override;
    void OnArrived(const std::string& guest, const Data& data);
    void TellBoth(const std::string& guest, const Data& data, Notice answer, const char* text);
    Routine WelcomeOnceNamed(std::string guest, Data data);
    Routine WaitForPlace(std::string guest, Data data, int changes);
    static Routine TakeBack(std::string guest, std::string name);

    DESCRIBE(GuestWelcome, (Component), ())
};
