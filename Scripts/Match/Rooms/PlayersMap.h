#pragma once
#include "Engine/Engine.h"
#include "Engine/Rooms/RelayProperties.h"

// A map that a player has built, as rooms on it need it: whether there is
// one, and how it comes to all who play there. The map builder answers.
class PlayersMap {
public:
    static constexpr const char* Name = "Builder";  // of all of them in the tables, and their scene
    static inline const PlayersMap* Now = nullptr;  // who answers

    // Of this machine's player.
    virtual std::string WhyNoneToPlay() const = 0;  // a sentence; empty when he has one on which others can play
    virtual std::string Title() const = 0;
    // With whoever comes. What the room then has to say leads them to it; or a sentence tells why he can't.
    virtual Routine Share(const std::string& title,
        std::function<void(const RelayProperties& says, const std::string& whyNot)> answer) const = 0;
    // Of the room in which he is, before its scene. Without an answer nobody can play on it.
    virtual Routine Prepare(std::function<void()> isReady) const = 0;

protected:
    PlayersMap() { Now = this; }
    ~PlayersMap() = default;
};
