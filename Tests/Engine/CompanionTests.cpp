/*
 * Checks that a companion process lives on after the one that started it, but not for long. The
 * test program starts itself again with a mark in its surroundings, and that copy plays the
 * companion. Between them stands a forked starter, which can end while the test goes on watching
 * `beside/running`, by its text and by its lock.
 */
#include "Engine/Program/Companion.h"

#include <fcntl.h>
#include <gtest/gtest.h>
#include <sys/file.h>
#include <sys/wait.h>
#include <unistd.h>

#include <chrono>
#include <thread>

#include "Engine/Data/Files.h"

using namespace std::chrono_literals;

static bool Comes(bool (*what)()) {
    for (int i = 0; i < 1000 && !what(); i++) std::this_thread::sleep_for(10ms);
    return what();
}
static bool IsReady() { return Files::Read("beside/running") == "ready"; }
static bool HasEnded() {
    // The lock can be had only when no other process holds it any more; closing the file gives it
    // back.
    const int file = open((Files::Folder() / "beside/running").c_str(), O_RDWR | O_CLOEXEC);
    const bool isFree = flock(file, LOCK_EX | LOCK_NB) == 0;
    close(file);
    return isFree;
}

// What the companion does: it runs the same test, but finds this in its surroundings.
static constexpr const char* Mark = "IS_COMPANION";
static void Play() {
    constexpr int claim = 3;
    Companion::Outlive(1);
    std::filesystem::remove_all(Files::Folder().parent_path());  // it won't come to its end
    ASSERT_EQ(write(claim, "ready", 5), 5);
    std::this_thread::sleep_for(1min);
}

TEST(CompanionTests, OutlivesItsStarterOnlyForAsLongAsItMay) {
    if (std::getenv(Mark)) return Play();
    const int starter = fork();
    if (starter == 0) {
        setenv(Mark, "1", true);
        // Or the companion may be left without this test
        for (const char* const share : {"GTEST_TOTAL_SHARDS", "GTEST_SHARD_INDEX"}) unsetenv(share);
        const std::vector<std::string> options{"--gtest_filter=CompanionTests.*"};
        const bool isOne = Companion::Start("beside", options) && !Companion::Start("beside", options);
        _exit(isOne && Comes(IsReady) ? 0 : 1);
    }
    int result = -1;
    waitpid(starter, &result, 0);
    ASSERT_EQ(result, 0);
    // The companion would sleep for a minute, so an end within the ten seconds that Comes waits is
    // due to Outlive.
    std::this_thread::sleep_for(100ms);
    EXPECT_FALSE(HasEnded());
    EXPECT_TRUE(Comes(HasEnded));
}
