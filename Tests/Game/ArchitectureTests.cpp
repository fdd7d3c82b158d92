/*
 * Reads the project's sources, assets and docs as text and fails when they break the rules of its
 * structure: who may include whom, how large circles of includes are, what lies unused, and which
 * notices or words have only one side. Game() reads Scripts once, and every test but the one on
 * type names walks the statements of that shared list with regular expressions, so indentation and
 * line form matter. Names are mostly gathered in a first pass and judged in a second, since a file
 * may refer to one read later. Least numbers of finds catch a pattern that has stopped matching.
 */
#include <gmock/gmock.h>

#include <cstring>
#include <filesystem>
#include <map>
#include <regex>
#include <set>
#include <sstream>

#include "Engine/Content/Resources.h"
#include "Engine/Text/Text.h"
#include "Folders.h"
#include "Tests/Code.h"

// The project's own files hold to what Docs/game.md says of them.

namespace fs = std::filesystem;
// The tests join Assets, Docs and the source folders to this path, so ASSETS has to lie directly
// in the folder that holds them all.
static const fs::path top = fs::path(ASSETS).parent_path();

namespace {
    using Words = std::set<std::string, std::less<>>;

    // Adds no data of its own, so Read can build one from a moved CodeFile with plain braces.
    struct Source : CodeFile {
        std::string Name() const { return path.filename().string(); }
        // The second part of the path: Scripts/Match/UI/Some.h lies under the roof Match. A path
        // needs at least two parts, or this reads past its end.
        std::string Roof() const { return std::next(path.begin())->string(); }
        bool IsHeader() const { return path.extension() == ".h"; }
    };

    // The cast keeps bytes above 127, as in UTF-8 text, from reaching isalnum as negative numbers,
    // for which its behaviour is undefined.
    bool IsPartOfWord(char letter) { return std::isalnum(uint8_t(letter)) || letter == '_'; }
    // Cuts the text at whatever is no letter, digit or underscore: "a->b_1" gives "a" and "b_1".
    // Words found before stay in the set.
    void AddWords(std::string_view text, Words& words) {
        for (size_t at = 0; at < text.size();) {
            const size_t from = at;
            while (at < text.size() && IsPartOfWord(text[at])) at++;
            // No word starts here, so step over one separator; without this the loop would never
            // end.
            if (at == from) at++;
            else words.emplace(text.substr(from, at - from));
        }
    }
}

// The order of the folders and files is that of ReadCode. Each file is moved, not copied, into its
// Source.
static std::vector<Source> Read(std::initializer_list<const char*> folders) {
    std::vector<Source> sources;
    for (CodeFile& file : ReadCode(folders)) sources.push_back({std::move(file)});
    return sources;
}
// Read at the first call and kept until the program ends, so tests may hold pointers and
// references to its elements.
static const std::vector<Source>& Game() {
    static const std::vector<Source> sources = Read({"Scripts"});
    return sources;
}

// A header and its .cpp file are one.
static fs::path UnitOf(const Source& source) { return source.path.parent_path() / source.path.stem(); }

// The name of a header of the game, or nothing.
static std::string IncludedBy(const std::string& statement) {
    // A name with a slash doesn't match: "Modes.h" is returned, while "Engine/Text/Text.h" gives
    // an empty string, as does a statement that is no #include.
    static const std::regex include("^#include \"([^/\"]+)\"");
    std::smatch name;
    return std::regex_search(statement, name, include) ? name[1].str() : "";
}

// --- Roofs

TEST(Architecture, ARoofUsesOnlyThoseBeforeIt) {
    // The order is the rule: a file may include headers of its own roof and of those further left.
    // Unused stands last and so may include from all of them, while the others may not include
    // from it.
    static constexpr const char* roofs[] = {"Common", "Owned", "Character", "Match", "Menus", "Start", "Unused"};
    // The index serves as rank. An unknown roof gets 7, the size of the list, and the check below
    // fails for it.
    const auto placeOf = [](const Source& source) { return std::ranges::find(roofs, source.Roof()) - roofs; };
    std::map<std::string, const Source*> headers;
    for (const Source& source : Game()) {
        EXPECT_LT(placeOf(source), std::ssize(roofs)) << source.path << " lies under no roof: see Docs/game.md";
        // The key is the bare file name, because that is how an #include names it. Of two headers
        // with one name the later one replaces the earlier.
        if (source.IsHeader()) headers[source.Name()] = &source;
    }
    // Compares the third part of the path, the folder directly under the roof. For a file that
    // lies right under its roof this part is the file's own name, which is no folder's.
    const auto isIn = [](const Source& source, const char* folder) {
        return std::next(source.path.begin(), 2)->string() == folder;
    };
    int found = 0;
    for (const Source& source : Game())
        for (const std::string& statement : source.statements) {
            const std::string name = IncludedBy(statement);
            // Leaves out statements that are no #include and headers from elsewhere. It must come
            // before the [] below, which would add a null pointer for an unknown name.
            if (!headers.contains(name)) continue;
            const Source& used = *headers[name];
            found++;
            // Menus (4) may include from Match (3), since 3 <= 4; the other way round 4 <= 3
            // fails. Equal ranks pass.
            EXPECT_LE(placeOf(used), placeOf(source))
                << source.path << " includes " << used.path << ", but " << source.Roof() << " may know nothing of "
                << used.Roof() << ". Does one of them belong under another roof? Else let " << used.Roof()
                << " listen to a notice, or answer for an interface that lies deeper, as RunningMatch does.";
            // This second rule holds within one roof only. A header in UI may be included there by
            // files of UI and Partners; between different roofs the order alone decides.
            const bool maySee = isIn(source, "UI") || isIn(source, "Partners");  // who press buttons as people do
            EXPECT_TRUE(maySee || !isIn(used, "UI") || source.Roof() != used.Roof())
                << source.path << " includes " << used.path
                << ", but what happens knows no screens. Let the screen listen to a notice, or look at a value itself.";
        }
    // If the pattern or the folders no longer fit, nothing is found and the checks above pass
    // without having looked at anything.
    EXPECT_GT(found, 1000);
}

// The linker takes what they have in common, such as the end of an object, from one of them for both.
TEST(Architecture, TwoTypesOfAProgramHaveTwoNames) {
    // The whole line has to match from its first column. Indented types, such as those in a
    // namespace or in another class, and forward declarations like "class Some;" are therefore not
    // compared.
    static const std::regex type("^(struct|class) (\\w+)( final)? [:{].*");
    std::map<std::string, fs::path> known;
    for (const char* const folder : {"Engine", "Dal", "Lumo.Client.Mediator", "Scripts", "Services", "Tests"})
        for (const auto& file : fs::recursive_directory_iterator(top / folder)) {
            if (file.path().extension() != ".h" && file.path().extension() != ".cpp") continue;
            std::istringstream text(Resources::ReadFile(file.path()));
            std::smatch found;
            for (std::string line; std::getline(text, line);) {
                if (!std::regex_match(line, found, type)) continue;
                // emplace leaves a known entry alone and returns it, so `other` is the file where
                // the name was met first. A name met in a.h and then in b.cpp compares a.h with
                // b.cpp and fails; twice in the same file passes.
                const auto& [name, other] = *known.emplace(found[2], file.path()).first;
                EXPECT_EQ(other, file.path()) << "Both have a type of the name " << name;
            }
        }
    EXPECT_GT(known.size(), 1000u);
}

// --- What has been gained

// Each figure may only fall. Whoever lowers one writes the lower one here, so that it stays.
static void ExpectNoMore(int found, int known, const std::string& what, const std::string& instead) {
    // The two checks together demand the exact figure. With 6 found and 7 known this one passes
    // and the next one fails, asking for 6 to be written down.
    EXPECT_LE(found, known) << what << ": " << instead;
    EXPECT_GE(found, known) << what << " have become fewer: write " << found << " in place of " << known;
}

// Outside of the class, or the folder, that it is about.
static int Uses(const std::regex& form, std::string_view except = "") {
    // Adds up the matches of the pattern in the game's statements, leaving out the roof Unused.
    int uses = 0;
    for (const Source& source : Game()) {
        // `except` is compared with the file name without its ending and with the folder directly
        // around the file. A file one folder deeper, as in BattleRoyale/UI, is counted.
        if (source.Roof() == "Unused" || source.path.stem() == except || source.path.parent_path().filename() == except)
            continue;
        // Counts each match, not each statement: a condition that asks twice in one line adds two.
        for (const std::string& statement : source.statements)
            uses += int(std::distance(std::sregex_iterator(statement.begin(), statement.end(), form), {}));
    }
    return uses;
}

TEST(Architecture, NoFurtherCodeAsksForWhatHasAnOwner) {
    ExpectNoMore(Uses(std::regex("\\bGlobalVariables::")), 0, "Uses of GlobalVariables",
        "ask whoever owns it, as the header of GlobalVariables says");
    // Two forms count: a call of ModeController::is..., unless the name goes on with Online,
    // TeamMode or Death, and a comparison by == or != with a GameMode other than None, with or
    // without a cast to an int type.
    static const std::regex asks(
        "\\bModeController::is(?!Online|TeamMode|Death)\\w+|[=!]= (int\\w*\\()?GameMode::(?!None)");
    ExpectNoMore(Uses(asks, "ModeController"), 7, "Questions which mode is played",
        "what some modes do differently is a member of ModeRules, and stands in their rows of Modes.cpp");
    ExpectNoMore(Uses(std::regex("\\bBattleRoyaleController::"), "BattleRoyale"), 45,
        "Questions to the match of the island",
        "how far the player's match is says RunningMatch in each mode. Only the island's screens, its result and its partners need more");
}

namespace {
    // Which units of a roof know each other. Those that lead to each other can only be understood, and tested,
    // together.
    struct Circles {
        // For each unit the units of the same roof whose headers it includes. A .cpp file that
        // includes its own header makes a unit know itself.
        std::map<fs::path, std::set<fs::path>> knows;

        explicit Circles(const std::string& roof) {
            std::map<std::string, fs::path> headers;
            // All headers come first, because a file may include one that stands later in the
            // list.
            for (const Source& source : Game())
                if (source.Roof() == roof && source.IsHeader()) headers[source.Name()] = UnitOf(source);
            for (const Source& source : Game()) {
                if (source.Roof() != roof) continue;
                // The [] makes an entry even for a unit that includes nothing. From relies on
                // this, since its at() throws for a unit without one.
                std::set<fs::path>& known = knows[UnitOf(source)];
                for (const std::string& statement : source.statements)
                    if (const auto header = headers.find(IncludedBy(statement)); header != headers.end())
                        known.insert(header->second);
            }
        }
        // Everything that can be reached from the unit over any number of includes, with `next` as
        // the stack of those still to look at. The unit itself is among them only if some way
        // leads back to it.
        std::set<fs::path> From(const fs::path& unit) const {
            std::set<fs::path> reached;
            for (std::vector<fs::path> next{unit}; !next.empty();) {
                const fs::path one = next.back();
                next.pop_back();
                // A unit goes onto the stack only when it is reached for the first time, and so
                // the search ends even in a circle.
                for (const fs::path& known : knows.at(one))
                    if (reached.insert(known).second) next.push_back(known);
            }
            return reached;
        }
        // Two units share a circle when each reaches the other. With A to B, B to C, C to A and C
        // to D, A reaches all four, but D doesn't reach A, so the circle is A, B and C.
        std::set<fs::path> Largest() const {
            std::map<fs::path, std::set<fs::path>> reached;
            for (const auto& [unit, known] : knows) reached[unit] = From(unit);
            std::set<fs::path> largest;
            for (const auto& [unit, all] : reached) {
                std::set<fs::path> circle;
                for (const fs::path& one : all)
                    if (reached[one].contains(unit)) circle.insert(one);
                // Of circles of the same size the first in the order of paths stays, so the advice
                // names only one of them.
                if (circle.size() > largest.size()) largest = circle;
            }
            return largest;
        }
    };
}

TEST(Architecture, CirclesOnlyBecomeSmaller) {
    // Sizes of the largest circle under each roof, to be kept exact as ExpectNoMore demands. Roofs
    // that are not listed here are not measured.
    static const std::map<std::string, int> known{{"Common", 7}, {"Owned", 3}, {"Character", 19}, {"Match", 17}};
    for (const auto& [roof, size] : known) {
        const std::set<fs::path> circle = Circles(roof).Largest();
        std::string advice =
            "an #include has closed a circle. Let one of the two listen to a notice of the other. In it are now:";
        for (const fs::path& unit : circle) advice += " " + unit.filename().string();
        ExpectNoMore(int(circle.size()), size, "Classes of " + roof + " that all know each other", advice);
    }
}

// --- What nothing uses

namespace {
    struct Unit {
        // Starts as true and is cleared once by the search in the test below; it is never set
        // back.
        bool isUnused = true;
        // What the headers of the unit define, and what all of its files mention, names of
        // included headers among it.
        Words classes, words;
    };
}

// The classes, records and enumerations that stand in no other.
static void AddClasses(const Source& header, Words& classes) {
    // The first group is set when the type is indented by four spaces, which AddClasses uses to
    // tell its surroundings. The statement has to end in an opening brace, so declarations without
    // a body don't count.
    static const std::regex definition(R"(^(    )?(?:template <.*> )?(?:class|struct|enum class) (\w+).* \{$)");
    bool isInNamespace = false;
    for (const std::string& statement : header.statements) {
        // Only an unindented statement can open or close a namespace, so the answer holds for the
        // indented ones that follow it.
        if (statement[0] != ' ') isInNamespace = statement.starts_with("namespace");
        std::smatch name;
        // An indented type counts below "namespace {" but not below "class Table {", where it is a
        // part of Table.
        if (std::regex_search(statement, name, definition) && (isInNamespace || !name[1].matched))
            classes.insert(name[2]);
    }
}

static void AddWordsAndHeaders(const Source& source, Words& words) {
    for (const std::string& statement : source.statements) {
        AddWords(statement, words);
        // AddWords would cut "Modes.h" into "Modes" and "h", so the name of the header goes in
        // whole as well. Other statements add an empty string, which no lookup asks for.
        words.insert(IncludedBy(statement));
    }
}

// What data names is an element. What the pages of Docs show as code is offered to whoever needs it.
static Words NamedByDataAndDocs() {
    Words named;
    const auto add = [&](const fs::path& file, const std::regex& part) {
        // The text needs a name of its own, because the iterators below point into it.
        const std::string text = Resources::ReadFile(file);
        for (std::sregex_iterator one(text.begin(), text.end(), part), end; one != end; ++one)
            AddWords((*one)[1].str(), named);
    };
    // An element like <Some.Part gives both "Some" and "Part", since AddWords cuts at the dot.
    // Closing tags don't match because of their slash.
    static const std::regex element("<([A-Za-z_.]+)"), code("`([^`\n]+)`"), block("\n```\\w*\n([^`]+)```");
    for (const auto& entry : fs::recursive_directory_iterator(top / "Assets"))
        if (entry.path().extension() == ".xml") add(entry.path(), element);
    for (const auto& entry : fs::directory_iterator(top / "Docs"))
        if (entry.path().extension() == ".md") {
            add(entry.path(), code);
            add(entry.path(), block);
        }
    return named;
}

TEST(Architecture, WhatNothingUsesWaitsInAFolderOfItsOwn) {
    std::map<fs::path, Unit> units;
    // `used` starts as a copy and grows during the search, while `named` stays apart: its names
    // count even when nobody includes the header.
    Words named = NamedByDataAndDocs(), used = named;
    for (const Source& source : Game()) {
        const fs::path path = UnitOf(source);
        Unit& unit = units[path];
        // Only classes from headers can be asked for by others. A unit that has none counts as
        // used from the first round on.
        if (source.IsHeader()) AddClasses(source, unit.classes);
        AddWordsAndHeaders(source, unit.words);
        // It hears from the start of the program on, whether anybody asks it or not.
        for (const std::string& statement : source.statements)
            if (statement.starts_with("static const Deeds::Listener")) named.insert(path.stem().string());
    }
    // These programs are where use begins, beside data and docs. Tests are not among them, so a
    // class that only tests mention counts as unused.
    for (const Source& program : Read({"Tools", "Benchmarks"})) AddWordsAndHeaders(program, used);

    // The name of a class may be a common word, too: whoever uses it knows its header, unless data names it.
    const auto isUsed = [&](const fs::path& path, const Unit& unit) {
        // For a unit Some both "Some.h" and the name of one of its classes must be among the used
        // words; the word alone is not enough.
        const bool isKnown = used.contains(path.filename().string() + ".h");
        return std::ranges::any_of(unit.classes,
            [&](const std::string& name) { return named.contains(name) || (isKnown && used.contains(name)); });
    };
    // What is used uses more. A .cpp file without classes of its own adds something to the program by itself.
    for (bool isMore = true; isMore;) {
        // Rounds go on until one changes nothing, and each unit is cleared at most once, so they
        // end. Only used units give their words away: two units that merely mention each other
        // both stay unused.
        isMore = false;
        for (auto& [path, unit] : units) {
            if (!unit.isUnused || (!unit.classes.empty() && !isUsed(path, unit))) continue;
            unit.isUnused = false;
            isMore = true;
            used.insert(unit.words.begin(), unit.words.end());
        }
    }
    for (const auto& [path, unit] : units) {
        const bool waits = path.string().starts_with("Scripts/Unused/");
        EXPECT_TRUE(waits || !unit.isUnused)
            << path << " is used by no code, panel, scene or template. Delete it, or let it wait in Scripts/Unused";
        // The opposite of the check above: together they demand that a unit lies in Scripts/Unused
        // exactly when nothing uses it.
        EXPECT_TRUE(!waits || unit.isUnused) << path << " is used now: move it to the folder of its feature";
    }
}

// --- Notices and words

namespace {
    struct Notice {
        std::string owner;  // the class
        std::string name;
        std::string teller;        // the operation that tells it where the list itself can't be called
        std::set<fs::path> files;  // of the class and of those that derive from it, without their endings
        bool isTold = false, isHeard = false;
    };
    // What only one side knows, with what the other one would be.
    using Waiting = std::map<std::string, const char*>;
}

static std::vector<Notice> Notices() {
    // Matches types in the first column only, so a nested type doesn't become the owner of the
    // lists after it.
    static const std::regex type(R"(^(?:template <.*> )?(?:class|struct) (\w+).* \{$)");
    static const std::regex list(R"(^ +static inline (?:Event|HandlerList)<.*> ([\w, ]+);$)");
    static const std::regex operation(R"(^ +static void (\w+)\(.*\) \{$)"), call(R"(^ +(\w+)\(.*\);$)");
    std::vector<Notice> notices;
    for (const Source& header : Game()) {
        if (!header.IsHeader() || header.Roof() == "Unused") continue;
        std::string owner, teller;
        for (const std::string& statement : header.statements) {
            std::smatch found;
            if (std::regex_search(statement, found, type)) owner = found[1];
            // One declaration may hold several lists, as in "first, second;", and each becomes a
            // notice. At first a notice is its own teller, since calling the list tells it.
            if (std::regex_search(statement, found, list))
                for (const std::string& name : Text::Split(found[1].str(), ','))
                    notices.push_back({owner, Text::Trim(name), Text::Trim(name), {UnitOf(header)}});
            // Only in Events is a list told through an operation: where "static void Buy(...) {"
            // contains "onBought(...);", the teller of onBought becomes Buy. The list has to be
            // declared above the operation, because only notices gathered so far are searched.
            if (owner != "Events") continue;
            if (std::regex_search(statement, found, operation)) teller = found[1];
            else if (std::regex_search(statement, found, call))
                for (Notice& notice : notices)
                    if (notice.owner == owner && notice.name == found[1]) notice.teller = teller;
        }
    }
    // A second walk, because a class may derive from an owner whose header is read later. Only
    // direct heirs are found, and only the first public base in a statement.
    static const std::regex base(R"(\bpublic (\w+))");
    for (const Source& header : Game())
        for (const std::string& statement : header.statements)
            if (std::smatch found; std::regex_search(statement, found, base))
                for (Notice& notice : notices)
                    if (notice.owner == found[1]) notice.files.insert(UnitOf(header));
    return notices;
}

// Outside of its class a list is called by both names.
static void Look(const Source& source, Notice& notice) {
    // For Events the bare name must not count, or the line that defines an operation would pass
    // for a call of it.
    const bool isOwn = notice.files.contains(UnitOf(source)) && notice.owner != "Events";
    std::vector<std::string> owners{notice.owner};  // and what this file calls it: `using Connection = ...`
    for (const std::string& statement : source.statements) {
        // In "using Line = PingController;" the second find stops at 10, and the 4 letters from 6
        // on give "Line". The 6 is the length of "using ".
        const size_t name = statement.find("using "), end = statement.find(" = " + notice.owner + ";");
        if (name != statement.npos && end != statement.npos)
            owners.push_back(statement.substr(name + 6, end - name - 6));
    }
    const auto calls = [&](std::string_view statement, const std::string& name, const char* behind) {
        // Tries each place where the name occurs, as an earlier one may be part of a longer word
        // or belong to another class.
        for (size_t at = statement.find(name); at != statement.npos; at = statement.find(name, at + 1)) {
            const std::string_view before = statement.substr(0, at), after = statement.substr(at + name.size());
            const bool isWhole = before.empty() || !IsPartOfWord(before.back());
            // After a dot, an arrow or a colon the name belongs to whatever stands before it, so
            // it isn't a bare call from within the class.
            const bool isAlone = before.empty() || !std::strchr(".>:", before.back());
            const bool isNamed =
                std::ranges::any_of(owners, [&](const std::string& owner) { return before.ends_with(owner + "::"); }) ||
                (isOwn && isAlone);
            if (isWhole && isNamed && after.starts_with(behind)) return true;
        }
        return false;
    };
    for (const std::string& statement : source.statements) {
        // |= keeps what earlier files have shown, since Look is called once for each file with the
        // same notice.
        notice.isTold |= calls(statement, notice.teller, "(");
        notice.isHeard |= calls(statement, notice.name, ".Add(");
        // A list may also be handed on by its address, without a call of Add in this place; that
        // counts as hearing.
        for (const std::string& owner : owners)
            notice.isHeard |= statement.find("&" + owner + "::" + notice.name) != statement.npos;
    }
}

// Judges one name for both tests below. A name on the waiting list fails only when both sides are
// there; any other name needs both. `met` lets the caller find entries whose name no longer
// exists.
static void Compare(
    const std::string& name, bool isTold, bool isHeard, const Waiting& waiting, std::set<std::string>& met) {
    met.insert(name);
    if (waiting.contains(name)) {
        EXPECT_FALSE(isTold && isHeard) << name << " waits for nothing any more: take it off the list";
        return;
    }
    EXPECT_TRUE(isTold) << name << " is told by nobody: whoever relies on it waits forever";
    EXPECT_TRUE(isHeard) << name << " is heard by nobody: whoever relies on it waits forever";
}

TEST(Architecture, WhoeverListensIsToldAndWhoeverTellsIsHeard) {
    // clang-format off
    static const Waiting waiting{
        {"Events::GameDataDownloaded", "tables that come while one plays"},
        {"Events::OnChangeResolution", "recordings, which need the size of the picture"},
        {"Events::OnCustomRoomPropertiesChanged", "rooms that change while one is in them"},
        {"Events::onPurchaseEnd", "a window of the bank's own while one pays; PurchaseController covers the whole screen"},
        {"Events::onPurchaseStart", "the same"},
        {"Events::onShopCurrentItemUpdate", "whoever changes an item while the shop shows it"},
        {"Events::onVipStatusUpdated", "membership"},
        {"PingController::DisconnectEvent", "whoever can't go on without the internet; the window says it, and each line sees its own end"},
        {"UserSkins::OnSkinChanged", "whoever has to know it in the same frame; squads and figures look once in a while"},
    };
    // clang-format on
    std::vector<Notice> notices = Notices();
    // Without this a changed form of declaration would leave the list empty and the test would
    // pass.
    EXPECT_GT(notices.size(), 80u);
    std::set<std::string> met;
    // By reference, because Look writes its findings into the notice.
    for (Notice& notice : notices) {
        for (const Source& source : Game())
            if (source.Roof() != "Unused") Look(source, notice);
        Compare(notice.owner + "::" + notice.name, notice.isTold, notice.isHeard, waiting, met);
    }
    for (const auto& [name, reason] : waiting)
        EXPECT_TRUE(met.contains(name)) << name << " is gone: take it off the list";
}

// Of Events::BroadcastString. Whoever hears them compares them with a `word`.
TEST(Architecture, WordsAreSaidAndUnderstood) {
    static const Waiting waiting{
        {"ClearArmor", "trying on in the shop, where one sees himself without"},
        {"ClearShopArmor", "the same"},
        {"WearArmor", "a story that gives him armor on the way; ours lets him wear his own"},
        {"YouDefeat", "a match that he loses while it goes on, and stays on his feet; ours say \"Finish\""},
    };
    // The [] makes a new word with both sides false, so a word known from one side only still
    // reaches Compare.
    std::map<std::string, std::pair<bool, bool>> words;  // said, understood
    // Only words written out in the code are seen, and on the hearing side only comparisons by ==
    // or != with a variable that is called `word`.
    static const std::regex said(R"rx(BroadcastString\("(\w+)"\))rx"), understood(R"rx(\bword [=!]= "(\w+)")rx");
    static const std::regex ofButton(R"rx(eventToBroadcast="(\w+)")rx");
    // The text may be a temporary, as for the assets below: it lives until the call ends, and the
    // iterators don't outlive it.
    const auto find = [](const std::string& text, const std::regex& form, const auto& add) {
        for (std::sregex_iterator one(text.begin(), text.end(), form), end; one != end; ++one) add((*one)[1].str());
    };
    const auto say = [&](const std::string& word) { words[word].first = true; };
    for (const Source& source : Game()) {
        bool listens = false, understands = false;
        for (const std::string& statement : source.statements) {
            listens |= statement.find("broadcastString.Add(") != statement.npos;
            find(statement, said, say);
            find(statement, understood, [&](const std::string& word) { words[word].second = understands = true; });
        }
        // A listener that named its variable otherwise would escape the pattern, and its words
        // would seem to be understood by nobody.
        EXPECT_TRUE(!listens || understands) << source.path << " hears words and compares them with no `word`";
    }
    // Buttons say their words in the data, so a word that no code says may still be said here.
    for (const auto& entry : fs::recursive_directory_iterator(top / "Assets"))
        if (entry.path().extension() == ".xml") find(Resources::ReadFile(entry.path()), ofButton, say);
    EXPECT_GT(words.size(), 5u);
    std::set<std::string> met;
    for (const auto& [word, sides] : words) Compare(word, sides.first, sides.second, waiting, met);
    for (const auto& [word, reason] : waiting)
        EXPECT_TRUE(met.contains(word)) << word << " is gone: take it off the list";
}
