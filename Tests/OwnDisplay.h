#pragma once
#include <gtest/gtest.h>

#include <cstdlib>
#include <filesystem>

#include "Engine/Content/Resources.h"
#include "World.h"

// With a window all tests after the one that opens it would draw as well. So that one runs in a process of its own, on
// a display that nobody sees.
struct OwnDisplay {
#if defined(__SANITIZE_ADDRESS__) || __has_feature(address_sanitizer)
    static constexpr bool CanDraw = false;  // the driver isn't made for it
#else
    static constexpr bool CanDraw = true;
#endif

    static bool IsHere() { return std::getenv("OWN_DISPLAY"); }
    static void RunTest() {
        const std::string self = std::filesystem::read_symlink("/proc/self/exe"), log = World::folder / "display.log";
        std::filesystem::create_directories(World::folder);
        const testing::TestInfo& test = *testing::UnitTest::GetInstance()->current_test_info();
        const std::string line =
            "OWN_DISPLAY=1 GTEST_TOTAL_SHARDS=1 GTEST_SHARD_INDEX=0 xvfb-run -a -s '-screen 0 1280x720x24' '" + self +
            "' --gtest_filter='" + test.test_suite_name() + "." + test.name() + "' >'" + log + "' 2>&1";
        EXPECT_EQ(std::system(line.c_str()), 0) << Resources::ReadFile(log);
    }
};
