#pragma once
#include "Engine/Engine.h"

// What comes by itself in the garage, one after the other: news of his account and others, a new level, gems that were
// earned outside of the game. And where nothing is open, the back key asks whether the player wants to leave.
//
// Beside what he has earned one window invites him in each visit, and no more: the gift of the day; without one, before
// his first match of a run, the news, and after it whoever asks first. A new day is a new visit. A new player is
// welcomed by the news; his gift waits until he knows what it is good for.
class GarageWindows : public Component {
public:
    // For the marathon, offers, the question for a rating: `co_await Until(&GarageWindows::MayInvite)`, and open it.
    // True once in a visit.
    static bool MayInvite();

private:
    static inline bool _isTurnFree = false;
    BEGINS_ANEW(_isTurnFree)

    bool _hasInvited = false;  // also when he comes back from painting: that is no new visit
    Routine _invitation;

    void OnActivated() override;
    void OnFrame() override;
    static Routine TellOfAccount();
    Routine OpenWaiting();
    void BeginDay();
    Routine Invite(bool isFirstVisit);

    DESCRIBE(GarageWindows, (Component), ())
};
