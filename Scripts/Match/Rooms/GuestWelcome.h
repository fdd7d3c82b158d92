#pragma once
#include "ChatController.h"
#include "Crowd.h"
#include "Engine/Engine.h"
#include "InviteQuestion.h"

// For a player who has invited others to his machine, as soon as the game of one of them says that he is there
// (GuestArrival). His friends, and whoever he has let in, are asked into his squad by themselves. For anybody else he
// is asked first, once. All that is in the garage: whoever comes while the player is elsewhere comes again when he is
// home, and WaitingGuests tells him of it.
class GuestWelcome : public Component {
    using Data = GlobalChat::MessageData;
    using Notice = Data::Type;

    enum class Closed { No, Full, Led };  // why nobody can come in: no place is left, or somebody else leads the player
    struct Guest {
        std::string id;
        Data data;    // with which his game said that he is there
        int changes;  // of how the player and he stand, until then
        Closed told = Closed::No;
    };

    void OnCreated() override;
    void OnArrived(const std::string& id, const Data& data);
    void Ask(const Guest& guest);
    void OnAnswer(const Guest& guest, InviteQuestion::Answer answer);
    void Invite(const Guest& guest);
    static Closed WhyClosed();
    static void SayWhyClosed(const std::string& id);
    static void AnswerFromAfar(const std::string& id, const Data& data);
    static void TellOfGuest(const Data& data, Crowd::News news, const char* text);
    Routine WelcomeOnceNamed(std::string id, Data data);
    bool IsSquadsTurn();
    Routine WelcomeAfterSquad(std::string id, Data data);
    Routine WaitForPlace(Guest guest);
    static Routine TakeBack(std::string id, std::string name);

    double _squadsTurnEnds = 0;  // from the first guest on; 0: none has come

    DESCRIBE(GuestWelcome, (Component), ())
};
