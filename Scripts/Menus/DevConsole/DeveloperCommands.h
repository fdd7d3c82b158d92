#pragma once
#include "Engine/Engine.h"

// What developers do while they play. In any other run nothing happens.
// `./play --set Development=1 --drive -` takes lines such as `call @DeveloperCommands AddAmo`.
class DeveloperCommands : public Component {
public:
    void AddAmo();          // rounds for all that he carries, as many as one begins with
    void PrintSpeedInfo();  // what makes him run as fast as he does
    void DisconnectAll();   // ends the battle royale

    void CloseRoom();  // nobody finds it any more
    void InvisRoom() { CloseRoom(); }
    void ListBRRooms();

    void ResetRoyaleTags();
    void SetupGender();    // one of the two skins that belong to it
    void SetStartPrefs();  // all options as they are meant, and that skin

private:
    DESCRIBE(DeveloperCommands, (Component),
        (AddAmo, PrintSpeedInfo, DisconnectAll, CloseRoom, InvisRoom, ListBRRooms, ResetRoyaleTags, SetupGender,
            SetStartPrefs))
};
