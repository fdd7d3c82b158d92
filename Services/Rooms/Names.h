#pragma once
#include <optional>

#include "Services/Database.h"

// What the accounts call somebody at this moment, by their own file. It lies in the folder of the rooms and the chat,
// unless these run on another machine: there a name is as old as the ticket with which its player has come.
class Names {
public:
    std::optional<std::string> Of(int64_t user);
    bool HasEnded(int64_t user);  // his account is there no more

private:
    Database* Accounts();  // none: they are elsewhere

    std::optional<Database> _accounts;
};
