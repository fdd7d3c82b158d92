/*
 * Checks how the use of a shared thing is divided. HeldTime is fed a made-up clock, so minutes of
 * strangers and friends pass at once. QueueLock is tried with real threads, first for the order in
 * which it lets them in, then for whether one who has held it longer still gets his turn.
 */
#include "Services/HeldTime.h"

#include <gtest/gtest.h>

#include <fstream>
#include <thread>

#include "Services/QueueLock.h"

// Strangers hold the accounts whenever they may, for five minutes.
TEST(HeldTime, IsSharedByAddress) {
    const struct {
        int strangers;
        double mostOfAll;  // of the time
    } cases[] = {{1, 0.12}, {4, 0.35}, {30, 0.85}};
    for (const auto& [strangers, mostOfAll] : cases) {
        SCOPED_TRACE(strangers);
        // The first minute isn't counted, so that what the strangers may take at the start doesn't
        // blur their share of the 240 seconds after it.
        constexpr double begin = 1'000'000, settled = begin + 60, end = settled + 240, hold = 0.1;
        HeldTime times;
        double held = 0, nextSignIn = begin;
        for (double now = begin; now < end;) {
            const double before = now;
            for (int i = 0; i < strangers; i++) {
                const std::string stranger = std::to_string(i);
                if (times.IsTooLong(stranger, now)) continue;
                times.Add(stranger, hold, now += hold);
                if (now > settled) held += hold;
            }
            // If no stranger was let in, the clock has to be moved here, or the loop would never
            // end.
            if (now == before) now += 0.01;
            if (now < nextSignIn) continue;
            times.Add("friends", 0.35, now);  // all that three of them do in their busiest minute
            EXPECT_FALSE(times.IsTooLong("friends", now));
            EXPECT_EQ(times.BeyondLittle("friends", now), 0);
            nextSignIn += 60;
        }
        EXPECT_LT(held / (end - settled), mostOfAll);
        EXPECT_GT(held / (end - settled), 0.05) << "they are served too";
        EXPECT_FALSE(times.IsTooLong("0", end + 120)) << "it is forgotten";
    }
}

TEST(QueueLock, GoesToWhoeverHasHeldItLeastAndThenInTurn) {
    QueueLock lock;
    std::string order;
    std::vector<std::thread> all;
    lock.lock();
    for (const auto& [name, held] : {std::pair{'d', 7.}, {'a', 0.}, {'c', 2.}, {'b', 0.}}) {
        // The thread refers to this id, which is gone after the round; waiting below until the
        // thread sleeps makes sure that it has been written by then.
        std::atomic<int> id = 0;
        all.emplace_back([&, name = name, held = held] {
            id = gettid();
            lock.lock(held);
            order += name;
            lock.unlock();
        });
        const auto isWaiting = [&] {
            std::ifstream state("/proc/self/task/" + std::to_string(id) + "/stat");
            std::string number, program, its;
            // The third field of the stat file is the state of the thread; S means that it sleeps,
            // here in lock.
            return id && state >> number >> program >> its && its == "S";
        };
        while (!isWaiting()) std::this_thread::yield();
    }
    lock.unlock();
    for (std::thread& one : all) one.join();
    // d asked first but has held it longest; a and b are equal and go in the order in which they
    // asked.
    EXPECT_EQ(order, "abcd");
}

// Three who have hardly held it always have one among them who waits.
TEST(QueueLock, LetsNobodyWaitForEver) {
    using namespace std::chrono_literals;
    QueueLock lock;
    std::atomic<int> turns = 0;
    std::atomic<bool> isOver = false;
    std::vector<std::jthread> others;
    const auto end = std::chrono::steady_clock::now() + 30s;
    for (int i = 0; i < 3; i++)
        others.emplace_back([&] {
            // The time limit lets these threads end even if the main one never gets the lock, so
            // the test fails rather than hangs.
            while (!isOver && std::chrono::steady_clock::now() < end) {
                const std::lock_guard guard(lock);
                turns++;
                std::this_thread::sleep_for(1ms);
            }
        });
    while (turns < 10) std::this_thread::yield();
    lock.lock(0.05);
    isOver = true;
    EXPECT_LT(std::chrono::steady_clock::now(), end);
    lock.unlock();
}
