#include <gmock/gmock.h>

#include <fstream>
#include <regex>

#include "Events.h"
#include "Folders.h"
#include "Singleton.h"
#include "Tests/World.h"

namespace {
    struct Shop : Singleton<Shop> {
        int visits = 0;
    };
    template <class Kind>
    struct Stock {
        static inline std::vector<std::string> wares{"bread"};
        BEGINS_ANEW(wares)
    };
    int rung = 0;
    BEGINS_ANEW(rung)
}

// Twice, since the second one would see what the first one has left behind.
struct RunStateTests : World, testing::WithParamInterface<int> {};
TEST_P(RunStateTests, ATestFindsNothingOfTheLastOne) {
    EXPECT_EQ(Shop::Instance().visits++, 0);
    EXPECT_EQ(Stock<int>::wares.size(), 1u);
    Stock<int>::wares.push_back("salt");
    EXPECT_EQ(rung, 0);
    static Callback<> answer;
    answer();
    Events::OnNewLevel(2);
    EXPECT_EQ(rung, 0) << "a handler of the last run was called";
    answer = Callback<>([] { rung++; });
    answer();
    Events::onNewLevel.Add([](int) { rung++; });
    Events::OnNewLevel(2);
    EXPECT_EQ(rung, 2);
}
INSTANTIATE_TEST_SUITE_P(Twice, RunStateTests, testing::Values(1, 2));

// The names of the variables that a line declares, when they are static, can change and outlast a test. Handlers and
// references don't, and a ServerCopy and a StoredSetting begin anew by themselves.
static std::vector<std::string> VariablesIn(std::string line, bool isOfFile) {
    static const std::pair<std::regex, const char*> needless[] = {{std::regex("//.*"), ""}, {std::regex("<.*>"), ""},
        {std::regex(R"(\{.*\})"), ""}, {std::regex(R"(\(.*\))"), "()"}, {std::regex(" = [^,;]*"), ""}};
    static const std::regex ofClass(
        R"(^ *static (?:inline )?(?!inline|const |constexpr |Event |HandlerList |Ref |ServerCopy |StoredSetting |std::mutex )[\w:]+[&*]? ([\w, ]+);)");
    static const std::regex ofFile(
        R"(^    (?!static|const |constexpr |using |struct |class |enum )[\w:]+[&*]? ([\w, ]+);)");
    for (const auto& [part, instead] : needless) line = std::regex_replace(line, part, instead);
    std::smatch found;
    std::vector<std::string> names;
    if (!std::regex_search(line, found, ofClass) && !(isOfFile && std::regex_search(line, found, ofFile))) return names;
    std::istringstream list(found[1]);
    for (std::string name; std::getline(list >> std::ws, name, ',');) names.push_back(name);
    return names;
}

TEST(Statics, OfTheGameBeginAnewWithEachTest) {
    const std::filesystem::path top = std::filesystem::path(ASSETS).parent_path();
    int found = 0;
    for (const char* const folder : {"Scripts", "Dal", "Lumo.Client.Mediator"})
        for (const auto& entry : std::filesystem::recursive_directory_iterator(top / folder)) {
            if (!entry.is_regular_file()) continue;
            std::ifstream file(entry.path());
            std::string listed;
            std::vector<std::string> variables;
            bool isUnnamed = false, followsRuns = false;  // by itself
            for (std::string line; std::getline(file, line);) {
                followsRuns |= line.find("RunState") != line.npos;
                if (line.find("BEGINS_ANEW(") != line.npos || (!listed.empty() && !listed.ends_with(')')))
                    listed += line;
                if (!line.empty() && line[0] != ' ') isUnnamed = line == "namespace {";
                std::ranges::copy(VariablesIn(line, isUnnamed), std::back_inserter(variables));
            }
            found += int(variables.size());
            for (const std::string& name : variables)
                EXPECT_TRUE(followsRuns || std::regex_search(listed, std::regex("\\b" + name + "\\b")))
                    << entry.path().lexically_relative(top) << ": what " << name
                    << " holds would last from one test to the next. Put BEGINS_ANEW(" << name << ") behind it.";
        }
    EXPECT_GT(found, 100);
}
