#pragma once
#include "Engine/Engine.h"

// Brings a friend who came by an invitation into the squad of his host, so that both get into the same matches. When both are in the garage and
// the guest is free, his game tells the host's that he is there; that one invites him, and he is asked as by anybody else. So it goes whenever one
// of them comes into the garage, until one doesn't want to.
class GuestWelcome : public Component {
    Routine _arriving;

    void OnCreated() override;
    void Begin();
    static Routine Arrive(std::string host);

    DESCRIBE(GuestWelcome, (Component), ())
};
