#pragma once
#include "Engine/Engine.h"

// Games of unlike versions don't meet in matches, so they are no squad either, and both players read why. Whoever came
// by an invitation hears the version of his host's services each time that they let him in. The host hears that of his
// guest's game when it is there. Two guests hear of each other's when one invites the other.
class UnlikeVersion : public Component {
public:
    static void HearOfHost(const std::string& version);
    // Whether the guest has another one, or none; the first time the player reads so.
    static bool HasGuest(const std::string& guest, const std::string& name, const std::string& version, int home);
    static bool Has(const std::string& player);

    static bool Is(const std::string& version);                             // as a game says it
    static void Tell(const std::string& name, const std::string& version);  // the player, and whose game is older
    // Of somebody who comes by himself. An account costs nothing, so of strangers he reads once for each address.
    static void TellOf(const std::string& player, const std::string& name, const std::string& version, int home);

private:
    void OnCreated() override { Start(TellOfHost()); }
    static Routine TellOfHost();

    DESCRIBE(UnlikeVersion, (Component), ())
};
