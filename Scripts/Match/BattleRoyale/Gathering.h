#pragma once
#include <cstdint>

// Players gather on the island until the battle royale begins: the rules of that, without clock or room. A game asks
// them with what it sees there now, and does what they say. Moments are whole seconds of the room's clock.
class Gathering {
public:
    struct Sight {
        int64_t now = 0;
        int64_t start = 0;           // of the match, as it is planned; 0 before anybody has come
        bool hasPlan = false;        // the match: it has begun for whoever made it
        bool isMaster = false;       // this game
        int inRoom = 0;              // players
        int inBattle = 0;            // of them; the others are still loading
        int least = 0;               // of them for a match
        int most = 0;                // whom the room takes; 0: any number
        bool lacksPartners = false;  // some are still on their way
        int64_t wait = 0;            // seconds that all wait for others to come
    };

    // What follows when this game's player reaches the island
    struct Arrival {
        bool isTooLate = false;  // he goes on to the next match
        bool isFirst = false;    // with him the wait begins
        int64_t start = 0;       // from now on
    };
    static Arrival Arrive(const Sight& sight);

    // What a game keeps in mind from one look to the next
    struct Notes {
        bool isEarly = false;      // the last seconds were still to come
        int64_t putOff = 0;        // the start that was to be put off last; once is enough
        int64_t patienceEnds = 0;  // with those who are loading; 0 before anybody had to wait for them
    };
    struct Step {
        bool begins = false;  // the match
        int64_t start = 0;    // from now on
        Notes notes;
    };
    static Step Next(const Sight& sight, Notes notes);

private:
    // As the master decides it for all
    static int64_t NextStart(const Sight& sight, bool wasEarly, Notes& notes);
};
