#include <gmock/gmock.h>

#include <cstdio>

int main(int count, char** arguments) {
    testing::InitGoogleMock(&count, arguments);
    const int result = RUN_ALL_TESTS();
    const testing::UnitTest& tests = *testing::UnitTest::GetInstance();
    std::printf("%d passed, %d failed\n", tests.successful_test_count(), tests.failed_test_count());
    return tests.test_to_run_count() ? result : 1;
}
