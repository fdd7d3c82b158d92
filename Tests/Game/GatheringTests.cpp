/*
 * Checks the rules by which the players in a room agree on the start of a match. Arrive tells a
 * newcomer whether he waits, is the first or is too late, and Next tells at each look whether to
 * begin or when the start is now. Both get a Sight, built from a short Look, and what must be
 * remembered between two looks travels in the Notes that Next returns. The tables give times as
 * seconds from now, which is 1000, so a negative number is a start that has passed.
 */
#include "Gathering.h"

#include <gtest/gtest.h>

// What a game sees at 1000. A match needs two, its room takes four, and all wait 25 seconds for more players.
struct Look {
    int64_t left;  // until the start
    int inBattle, loading;

    // The defaults are the usual case, and a row names what differs. Designated initialisers must
    // keep the order of these fields.
    struct Besides {
        bool isMaster = true, lacksPartners = false, hasPlan = false;
        int most = 4;
        int64_t slept = 0;  // seconds since his game looked last
        Gathering::Notes notes{};
    };
    // Leaves out slept and notes, which the test of Next uses itself.
    Gathering::Sight With(const Besides& besides) const {
        return {.now = 1000,
            .start = 1000 + left,
            .hasPlan = besides.hasPlan,
            .isMaster = besides.isMaster,
            .inRoom = inBattle + loading,
            .inBattle = inBattle,
            .least = 2,
            .most = besides.most,
            .lacksPartners = besides.lacksPartners,
            .wait = 25};
    }
};

TEST(Gathering, WhoeverComesWaitsWithTheOthersOrIsLedIntoTheNextMatch) {
    enum Way { Waits, IsFirst, IsTooLate };
    struct Case {
        const char* who;
        Look look;
        Way way;
        int64_t left = 0;  // afterwards
        Look::Besides besides{};
    };
    for (const Case& one : {
             // This row names its type, from which that of the whole list is deduced. With 2
             // seconds left one can still join, with 1 it is too late. Starts that have passed are
             // renewed: -60 becomes 25, and -9 with two in battle becomes 12.
             Case{"the first", {-1000, 1, 0}, IsFirst, 25},
             {"he and another one at once", {-1000, 2, 0}, IsFirst, 25, {.isMaster = false}},
             {"alone, as those who waited have gone", {-60, 1, 1}, IsFirst, 25},
             {"in time", {2, 2, 1}, Waits, 2, {.isMaster = false}},
             {"too late for the lists of the others", {1, 2, 1}, IsTooLate, 1, {.isMaster = false}},
             {"as the others have a plan already", {5, 2, 0}, IsTooLate, 5, {.hasPlan = true}},
             {"the master since the one before him stands still", {-9, 2, 1}, Waits, 12},
         }) {
        const Gathering::Arrival arrival = Gathering::Arrive(one.look.With(one.besides));
        EXPECT_EQ(arrival.isFirst, one.way == IsFirst) << one.who;
        EXPECT_EQ(arrival.isTooLate, one.way == IsTooLate) << one.who;
        EXPECT_EQ(arrival.start - 1000, one.left) << one.who;
    }
}

TEST(Gathering, AMatchBeginsWhenAllAreThereAndWaitsForWhoeverIsOnHisWay) {
    // Stands for a match that begins now. It can't be mistaken for a time, as the other rows
    // expect at least 1.
    constexpr int64_t begins = -1000;
    struct Case {
        const char* who;
        Look look;
        int64_t left;  // afterwards
        Look::Besides besides{};
    };
    for (const Case& one : {
             // With 15 seconds or more left, only a full room changes the start, from 40 to 15. At
             // 14 two players shorten it to 3, while one alone puts it off by 25, to 39. At 3
             // those who are loading get until 12, provided that patienceEnds isn't earlier: 1012
             // allows it, 1011 doesn't. At 1 nothing is moved.
             Case{"early: one", {15, 1, 0}, 15},
             {"early: two", {15, 2, 0}, 15},
             {"early: three, and one is loading", {40, 3, 1}, 40},
             {"early: a full room", {40, 4, 0}, 15},
             {"early: a room that is never full", {40, 4, 0}, 40, {.most = 0}},

             {"two", {14, 2, 0}, 3},
             {"two, and two are loading", {14, 2, 2}, 14},
             {"one", {14, 1, 0}, 14 + 25},
             {"one, and one is loading", {4, 1, 1}, 4 + 25},
             {"one whom the rooms let wait no longer", {14, 1, 0}, 3, {.notes{.putOff = 1014}}},
             {"two whose partners are on their way", {4, 2, 0}, 4 + 12, {.lacksPartners = true}},
             {"not the master", {14, 1, 0}, 14, {.isMaster = false}},

             {"at last: two", {3, 2, 0}, 3},
             {"at last: one", {3, 1, 0}, 3},
             {"at last: two, and two are loading", {3, 2, 2}, 12},
             {"at last: they have been loading for long", {3, 2, 2}, 12, {.notes{.patienceEnds = 1012}}},
             {"at last: they have been loading for too long", {3, 2, 2}, 3, {.notes{.patienceEnds = 1011}}},
             {"at last: they are loading, but others may begin already", {1, 2, 2}, 1},

             {"over: two, and two are loading", {0, 2, 2}, begins},
             {"over: not the master", {0, 2, 0}, begins, {.isMaster = false}},
             {"over: the clock of whoever made the plan is ahead", {2, 2, 0}, begins, {.hasPlan = true}},

             {"asleep: one", {-30, 1, 0}, 25, {.slept = 60}},
             {"asleep: one, who wakes in time", {2, 1, 0}, 2 + 25, {.slept = 60}},
             {"asleep: two whose partners are on their way", {-30, 2, 0}, 12, {.lacksPartners = true, .slept = 60}},
             {"asleep: two", {-30, 2, 0}, begins, {.slept = 60}},
             {"asleep: two, and two are loading", {-30, 2, 2}, begins, {.slept = 60}},
             {"asleep: two, and two are loading, but he wakes in time", {2, 2, 2}, 12, {.slept = 60}},
             {"asleep: not the master", {-30, 1, 0}, begins, {.isMaster = false, .slept = 60}},
         }) {
        const Gathering::Sight sight = one.look.With(one.besides);
        Gathering::Notes notes = one.besides.notes;
        // Lets him look once 60 seconds earlier, at 940, so that his notes show how long he was
        // away.
        if (one.besides.slept) {
            Gathering::Sight before = sight;
            before.now -= one.besides.slept;
            notes = Gathering::Next(before, {}).notes;
        }
        const Gathering::Step first = Gathering::Next(sight, notes);
        // The sight is the same as before, as if the new start had not been accepted. The notes
        // must then keep him from putting it off again: one player at 14 gets 1039 first, and
        // after that nothing later than 1014.
        const Gathering::Step again = Gathering::Next(sight, first.notes);  // also when the rooms have refused it
        const Gathering::Step& step = first.start == sight.start ? again : first;
        EXPECT_EQ(step.begins, one.left == begins) << one.who;
        // Where a match begins, -1000 is a mark and no start to compare with.
        if (!step.begins) EXPECT_EQ(step.start - 1000, one.left) << one.who;
        EXPECT_LE(again.start, sight.start) << one.who << ": the same start is put off twice";
    }
}
