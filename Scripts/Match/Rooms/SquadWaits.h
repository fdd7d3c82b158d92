#pragma once

// What squads wait for, and for how many seconds. All stand side by side, as one often has to outlast another.
namespace SquadWaits {
    // --- Somebody is invited
    constexpr float WAIT_GROUP_INVITE = 10;            // for his answer; then his place is free again
    constexpr float question = WAIT_GROUP_INVITE - 1;  // on his screen: so the last answer is still in time
    constexpr float nextQuestion = 60;                 // of another stranger or the same one, or once more of a friend
    constexpr float freeHands = 1;                     // or a press meant for painting or typing would be his answer
    constexpr float nextReply = 0.5f;                  // or whoever asks without end makes this game flood the chat

    // --- Somebody comes to his host
    constexpr float found = 2;               // by the chat, which is asked for people once a second
    constexpr float hostsReply = found + 1;  // the chat has to find the host first
    constexpr float memory = 3;  // of a game that was killed: it hears of the squad, and says if it knows it

    // --- All know of the same squad
    constexpr float nextList = 15;                 // of who is in it: the leader tells it again and again
    constexpr float missingList = nextList + 5;    // then the others ask him for it
    constexpr float nextPulse = 2;                 // by which the leader's game says that he is there
    constexpr float missingPulse = 5 * nextPulse;  // then the others may go without him
    constexpr float echo = 3;                      // of what this game says: only a line that lives brings it back

    // --- Somebody isn't heard
    constexpr float signOfLife = 6;  // then he is gone; after a break of the chat all come back one by one
    constexpr float restart = 60;    // of a game that was killed; then whoever waits for one whom he leads is asked in
    constexpr float comeback = 600;  // for which his place is kept, and his own game remembers the squad
    constexpr float hostsEnd = 6;    // with his game all ends that runs on his machine; else he has only left the squad
    constexpr float farewells = 30;  // of those who have given up a leader whose machine has slept
    static_assert(farewells > nextList, "he tells them of the squad, and they answer that they have left it");

    // --- Their leader is in a match
    constexpr float seat = 30;         // beside him, which the rooms keep so long
    constexpr float result = 4;        // of the match before: it is read first
    constexpr float leadersRoom = 15;  // until it is found
    constexpr float door = 5;          // in front of it: it may hear a moment later than he that he is in her squad
}
