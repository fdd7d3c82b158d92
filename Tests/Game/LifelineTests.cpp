/*
 * Checks that programs started with --while and a lock file run on while one game still holds a
 * shared lock on it, and end after the last lock is gone.
 */
#include <fcntl.h>
#include <sys/file.h>

#include "GameWorld.h"
#include "ServicesProgram.h"

// Two games play, and whoever started the programs for them was killed.
TEST_F(GameWorld, WhatServesGamesEndsWithTheLastOne) {
    std::filesystem::create_directories(folder);
    const std::string games = folder / "games";
    const auto play = [&] {
        // O_CLOEXEC keeps the programs started below from inheriting the descriptor, which would
        // hold the lock even after close.
        const int game = open(games.c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600);
        flock(game, LOCK_SH);
        return game;
    };
    const int first = play(), second = play();
    ServicesProgram services("services", {"--while", games});
    ServicesProgram rooms("rooms", {"--while", games});
    ServicesProgram chat("chat", {"--while", games});
    const auto areAllGone = [&] { return services.HasEnded() && rooms.HasEnded() && chat.HasEnded(); };
    close(first);
    std::this_thread::sleep_for(std::chrono::milliseconds(450));
    EXPECT_FALSE(services.HasEnded() || rooms.HasEnded() || chat.HasEnded());
    close(second);
    EXPECT_TRUE(RunUntil(areAllGone));
}
