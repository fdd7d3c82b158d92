#pragma once
#include "ChatController.h"
#include "Engine/Engine.h"
#include "InviteQuestion.h"

// For a player who has invited others to his machine, as soon as the game of one of them says that he is there
// (GuestArrival). His friends, and whoever he has let in, are asked into his squad by themselves. For anybody else he
// is asked first, once.
class GuestWelcome : public Component {
    using Data = GlobalChat::MessageData;
    using Notice = Data::Type;

    struct Guest {
        std::string id;
        Data data;    // with which his game said that he is there
        int changes;  // of how the player and he stand, until then
    };

    void OnCreated() override;
    void OnArrived(const std::string& id, const Data& data);
    void Ask(const Guest& guest);
    void OnAnswer(const Guest& guest, InviteQuestion::Answer answer);
    void Invite(const Guest& guest);
    void TellBoth(const std::string& id, const Data& data, Notice answer, const char* text);
    Routine WelcomeOnceNamed(std::string id, Data data);
    bool IsSquadsTurn();
    Routine WelcomeAfterSquad(std::string id, Data data);
    Routine WaitForPlace(Guest guest);
    static Routine TakeBack(std::string id, std::string name);

    double _squadsTurnEnds = 0;  // from the first guest on; 0: none has come

    DESCRIBE(GuestWelcome, (Component), ())
};
