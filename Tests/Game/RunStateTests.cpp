/*
 * Checks that nothing of one test lasts into the next. The first test runs twice: its first half
 * expects the starting state, and its second half changes a singleton, two listed variables, a
 * callback and the handlers of an event, for the second run to stumble over. The other test reads
 * the game's source statement by statement, lets VariablesIn pick the static variables, and wants
 * each named by a BEGINS_ANEW in its file unless that file mentions RunState.
 */
#include <gmock/gmock.h>

#include <regex>
#include <set>
#include <sstream>

#include "Events.h"
#include "Singleton.h"
#include "Tests/Code.h"
#include "Tests/World.h"

namespace {
    struct Shop : Singleton<Shop> {
        int visits = 0;
    };
    template <class Kind>
    struct Stock {
        // It starts with one item, so beginning anew has to bring that back and not merely empty
        // the list.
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
    // Static, so it outlives the first run; in the second one this call must not raise rung.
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

// The names of the variables that a statement declares, when they are static, can change and outlast a test. Handlers
// and references don't, and a ServerCopy and a StoredSetting begin anew by themselves.
static std::vector<std::string> VariablesIn(std::string statement, bool isOfFile) {
    if (statement.find("Handler<") != statement.npos) return {};
    // Applied in this order, they turn "std::map<int, int> a{1, 2}, b = 3;" into "std::map a, b;",
    // so that commas within brackets split no names.
    static const std::pair<std::regex, const char*> needless[] = {
        {std::regex("<.*>"), ""},
        {std::regex(R"(\{.*\})"), ""},
        {std::regex(R"(\(.*\))"), "()"},
        {std::regex(" = [^,;]*"), ""},
    };
    // Were inline not refused here as a type, the optional group could be skipped, and "static
    // inline const int a;" would pass with inline as its type.
    static const std::regex ofClass(
        R"(^ *static (?:inline )?(?!inline|const |constexpr |Event |HandlerList |Ref |ServerCopy |StoredSetting |std::mutex )[\w:]+[&*]? ([\w, ]+);)");
    static const std::regex ofFile(
        R"(^    (?!static|const |constexpr |using |struct |class |enum )[\w:]+[&*]? ([\w, ]+);)");
    for (const auto& [part, instead] : needless) statement = std::regex_replace(statement, part, instead);
    std::smatch found;
    std::vector<std::string> names;
    const bool isVariable =
        std::regex_search(statement, found, ofClass) || (isOfFile && std::regex_search(statement, found, ofFile));
    if (!isVariable) return names;
    std::istringstream list(found[1]);
    for (std::string name; std::getline(list >> std::ws, name, ',');) names.push_back(name);
    return names;
}

TEST(Statics, OfTheGameBeginAnewWithEachTest) {
    static const std::regex handlers(R"(^ *using (\w+) = HandlerList<)"), ofType(R"(^ *static inline (\w+) )");
    int found = 0;
    for (const CodeFile& file : ReadCode({"Scripts", "Dal", "Lumo.Client.Mediator"})) {
        std::string listed;
        std::vector<std::string> variables;
        std::set<std::string> lists;                  // short names for kinds of them
        bool isUnnamed = false, followsRuns = false;  // by itself
        for (const std::string& statement : file.statements) {
            // This and listed are judged after the whole file has been read, so BEGINS_ANEW may
            // stand behind its variable.
            followsRuns |= statement.find("RunState") != statement.npos;
            if (statement.find("BEGINS_ANEW(") != statement.npos) listed += statement;
            // Just statements without indentation change this: "namespace {" sets it and the next
            // one, such as "}", clears it.
            if (statement[0] != ' ') isUnnamed = statement == "namespace {";
            if (std::smatch name; std::regex_search(statement, name, handlers)) lists.insert(name[1]);
            if (std::smatch type; std::regex_search(statement, type, ofType) && lists.contains(type[1])) continue;
            std::ranges::copy(VariablesIn(statement, isUnnamed), std::back_inserter(variables));
        }
        found += int(variables.size());
        for (const std::string& name : variables)
            EXPECT_TRUE(followsRuns || std::regex_search(listed, std::regex("\\b" + name + "\\b")))
                << file.path << ": what " << name << " holds would last from one test to the next. Put BEGINS_ANEW("
                << name << ") behind it.";
    }
    // Should the patterns stop matching, the loop above would have nothing to complain about; this
    // makes the test fail then.
    EXPECT_GT(found, 100);
}
