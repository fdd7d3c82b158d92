#include "Gathering.h"

#include <algorithm>

// Seconds before the start
static constexpr int64_t lastSeconds = 14;  // from now on nobody waits longer than until all are there
static constexpr int64_t countdown = 3;     // when all are there
static constexpr int64_t lastMoment = 2;    // whoever comes now is in no other game's list of players

// Seconds by which the wait is put off for whoever is on his way
static constexpr int64_t little = 12;    // at a time
static constexpr int64_t patience = 60;  // in all, while he is loading

Gathering::Arrival Gathering::Arrive(const Sight& sight) {
    if (sight.hasPlan) return {.isTooLate = true, .start = sight.start};
    if (sight.start - sight.now >= lastMoment) return {.start = sight.start};

    // Those who waited before may have gone.
    if (!sight.start || sight.inBattle <= 1) return {.isFirst = true, .start = sight.now + sight.wait};

    // Without the master nobody begins. He may have become it while he was loading, as the game of the one before him
    // stood still: then he lets all wait for whoever still loads.
    if (sight.isMaster) return {.start = sight.now + little};
    return {.isTooLate = true, .start = sight.start};
}

Gathering::Step Gathering::Next(const Sight& sight, Notes notes) {
    const int64_t left = sight.start - sight.now;
    const bool wasEarly = notes.isEarly;
    notes.isEarly = left > lastSeconds;

    // The clock of whoever made the plan may be a little ahead.
    if (sight.hasPlan) return {.begins = true};

    // Only the master moves the start.
    if (!sight.isMaster) return {.begins = left < 1, .start = sight.start, .notes = notes};

    // A slow machine may stand still through all of the last seconds. Its player would begin alone, so it makes up for
    // them when it wakes.
    if (left < 1 && !wasEarly) return {.begins = true};
    const int64_t start = NextStart(sight, wasEarly, notes);
    return {.start = start, .notes = notes};
}

int64_t Gathering::NextStart(const Sight& sight, bool wasEarly, Notes& notes) {
    const int64_t now = sight.now, start = sight.start, left = start - now;

    // Nobody else fits into the room: its last seconds begin.
    const bool isFull = sight.most > 0 && sight.inBattle >= sight.most;
    if (left > lastSeconds) return isFull ? now + lastSeconds + 1 : start;

    // The rooms put an end to it some time: then the start is again what it was, and isn't put off any more.
    const bool mayBePutOff = start != notes.putOff;
    const auto putOffTo = [&](int64_t later) {
        notes.putOff = start;
        return later;
    };

    // In the last seconds, or when the master wakes behind them: if too few have come, all wait once more, and for
    // partners who are on their way, a little at a time.
    const bool waitsForMore = mayBePutOff && (left > countdown || wasEarly);
    if (waitsForMore && sight.inBattle < sight.least) return putOffTo(std::max(start, now) + sight.wait);
    if (waitsForMore && sight.lacksPartners) return putOffTo(std::max(start, now) + little);

    // Otherwise nobody waits longer than until all are there.
    const bool areAllThere = sight.inBattle == sight.inRoom;
    if (left > countdown) return areAllThere ? now + countdown : start;

    // All wait for whoever is still loading, but not for ever. At 1 the others may begin already.
    if (areAllThere || left <= 1 || !mayBePutOff) return start;
    if (!notes.patienceEnds) notes.patienceEnds = now + patience;
    const bool isPatient = now + little <= notes.patienceEnds;
    return putOffTo(isPatient ? now + little : start);
}
