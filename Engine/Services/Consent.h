#pragma once
#include "Engine/Events/Callback.h"

// Asks the player whether he agrees to advertisements that know him, where the
// law wants that. Here nobody has to be asked, unless the setting ConsentRequired
// says so. Answers come in a later frame; an empty text means that all is well.
class Consent {
public:
    struct Request {
        bool underAge = false;
    };
    static void Update(const Request& request, Callback<const std::string&> callback);
    static void ShowFormIfRequired(Callback<const std::string&> dismissed);
    static void ShowOptions(Callback<const std::string&> dismissed);
    static bool AreOptionsRequired();
};
