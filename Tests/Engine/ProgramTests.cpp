/*
 * Checks how the program reads its options, which addresses it opens as web pages and what its
 * crash log tells. Reading options also changes the settings declared here, which are shared by
 * the whole process. The crash is staged in a child process, so that the tests outlive it.
 */
#include <gmock/gmock.h>

#include <csignal>

#include "Engine/Log/CrashLog.h"
#include "Engine/Program/Device.h"
#include "Engine/Program/Options.h"
#include "Engine/Program/Setting.h"

static const Setting<int> patience("Patience", 3), haste("Haste", 1);

TEST(ProgramTests, OptionsAreRead) {
    // A setting can be given through --set with its name or through an option of its own, as haste
    // is.
    const Options options =
        Options::Read({"--size", "640x480", "--phone", "--speed", "2.5", "--set", "Patience=7", "--haste", "5"});
    EXPECT_EQ(options.width, 640);
    EXPECT_EQ(options.height, 480);
    EXPECT_TRUE(options.phone);
    EXPECT_EQ(options.speed, 2.5);
    EXPECT_EQ(patience, 7);
    EXPECT_EQ(haste, 5);
}

TEST(ProgramTests, WrongOptionsAreRefusedWithAReason) {
    const std::pair<std::vector<std::string>, const char*> cases[] = {
        {{"--sise", "640x480"}, "there is no option --sise"},
        {{"--size"}, "--size needs a value"},
        {{"--size", "640"}, "not a size"},
        {{"--speed", "0"}, "more than 0"},
        {{"--set", "Patience"}, "not NAME=VALUE"},
        {{"--set", "Patience=long"}, "not a whole number"},
        {{"--set", "Patients=5"}, "there is no setting \"Patients\""},
    };
    for (const auto& [arguments, reason] : cases)
        EXPECT_THAT([&] { Options::Read(arguments); }, testing::ThrowsMessage<BadValue>(testing::HasSubstr(reason)));
}

TEST(ProgramTests, OnlyPagesOfTheWebAreOpenedWhereThatIsPossible) {
    for (const char* address : {"file:///etc/passwd", "javascript:alert(1)", "/bin/sh", "", " https://a.example"})
        EXPECT_FALSE(Device::OpenWebPage(address));
    // Copied into a string, because setenv may invalidate what getenv returned.
    const std::string path = std::getenv("PATH");
    // With no program to be found on the path, even a proper address has to give false.
    setenv("PATH", "/nowhere", true);
    EXPECT_FALSE(Device::OpenWebPage("https://a.example"));
    setenv("PATH", path.c_str(), true);
}

TEST(ProgramTests, ACallThatLeadsNowhereIsToldByWhoMadeIt) {
    GTEST_FLAG_SET(death_test_style, "threadsafe");  // other threads may hold locks that a mere copy would wait for
    for (const uintptr_t nowhere : {0ul, 0x4141414140ul}) {
        const auto crash = [&] {
            // The log goes to the standard error stream because that is what EXPECT_EXIT compares
            // with the pattern.
            CrashLog::Begin("/dev/stderr", "The game", "none");
            // Volatile keeps the compiler from reasoning about the constant target and dropping
            // the call.
            reinterpret_cast<void (*volatile)()>(nowhere)();
        };
        EXPECT_EXIT(
            crash(), testing::KilledBySignal(SIGSEGV), "has crashed .signal 11. at\n.*\n.*libc.*\n    .*tests.*0x");
    }
}
