#include <gmock/gmock.h>

#include <cstdio>
#include <mutex>

#include "Engine/Data/Files.h"
#include "Engine/Log/Log.h"
#include "Engine/Maths/Random.h"
#include "Engine/Time/Frame.h"
#include "World.h"

// Many tests bring about errors on purpose, so the log of a test is only shown when it fails. One that says all that is
// wrong by itself, and logs far more than that, does without: RecordProperty("log", "none").
class LogOfFailures : public testing::EmptyTestEventListener {
    void OnTestProgramStart(const testing::UnitTest&) override {
        Log::SetShown(false);
        Log::Listen([this](Log::Kind, const std::string& text) {
            std::lock_guard guard(_lock);
            _lines += "  log: " + text + "\n";
        });
    }
    void OnTestStart(const testing::TestInfo&) override {
        std::lock_guard guard(_lock);
        _lines.clear();
    }
    void OnTestEnd(const testing::TestInfo& test) override {
        std::lock_guard guard(_lock);
        if (test.result()->Failed() && !DoesWithout(*test.result())) std::fputs(_lines.c_str(), stdout);
    }

    static bool DoesWithout(const testing::TestResult& result) {
        for (int i = 0; i < result.test_property_count(); i++)
            if (result.GetTestProperty(i).key() == std::string("log")) return true;
        return false;
    }

    std::mutex _lock;
    std::string _lines;
};

// Each test is a run of the game of its own, with an empty folder.
// Its chance follows from the seed that shuffled the tests.
class RunForEach : public testing::EmptyTestEventListener {
    void OnTestIterationStart(const testing::UnitTest& tests, int) override {
        if (GTEST_FLAG_GET(shuffle))
            std::printf(
                "The tests are shuffled: GTEST_SHUFFLE=1 GTEST_RANDOM_SEED=%d ./test runs them in this order.\n",
                tests.random_seed());
    }
    void OnTestStart(const testing::TestInfo&) override {
        Frame::Reset();
        Random::Seed(uint64_t(testing::UnitTest::GetInstance()->random_seed()));
        Files::SetFolder(World::folder / "Data");
    }
    void OnTestEnd(const testing::TestInfo&) override {
        std::error_code ignored;
        std::filesystem::remove_all(World::folder, ignored);
    }
};

int main(int count, char** arguments) {
    testing::InitGoogleMock(&count, arguments);
    testing::UnitTest& tests = *testing::UnitTest::GetInstance();
    tests.listeners().Append(new LogOfFailures);
    tests.listeners().Append(new RunForEach);
    const int result = RUN_ALL_TESTS();
    std::printf("%d passed, %d failed\n", tests.successful_test_count(), tests.failed_test_count());
    return tests.test_to_run_count() ? result : 1;
}
