#include <gmock/gmock.h>

#include <cstdio>
#include <mutex>

#include "Engine/Log/Log.h"

// Many tests bring about errors on purpose, so the log of a test is only shown when it fails.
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
        if (test.result()->Failed()) std::fputs(_lines.c_str(), stdout);
    }

    std::mutex _lock;
    std::string _lines;
};

int main(int count, char** arguments) {
    testing::InitGoogleMock(&count, arguments);
    testing::UnitTest& tests = *testing::UnitTest::GetInstance();
    tests.listeners().Append(new LogOfFailures);
    const int result = RUN_ALL_TESTS();
    std::printf("%d passed, %d failed\n", tests.successful_test_count(), tests.failed_test_count());
    return tests.test_to_run_count() ? result : 1;
}
