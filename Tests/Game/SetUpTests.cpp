/*
 * Runs the project's shell scripts for real, but in a folder made for the purpose, and judges them
 * by the text they print and the files they leave. The fixture copies the scripts there and builds
 * a second folder that serves as the whole PATH: links to a few common tools, plus fake programs
 * that a test writes with Add. A test sets up files and fakes, lets Run source Tools/set-up in a
 * fresh bash and call its functions, and compares the output. Since each Run is a new process,
 * only files carry state from one to the next. The last test runs no script and compares the
 * options page with the options and settings in the code.
 */
#include <gmock/gmock.h>

#include <array>
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <regex>
#include <set>

#include "Engine/Program/Options.h"
#include "Engine/Text/Text.h"
#include "Folders.h"
#include "Tests/Code.h"
#include "Tests/World.h"

namespace fs = std::filesystem;
using testing::AllOf;
using testing::HasSubstr;
using testing::Not;

static const fs::path top = fs::path(ASSETS).parent_path();

// The scripts that install and build, in a folder of their own, on a machine whose apt and sudo are the test's.
struct SetUpTests : testing::Test {
    // Both paths are absolute because Run changes the directory first, after which a relative PATH
    // entry would point elsewhere. The space in the name makes an unquoted path in the scripts
    // fall into two words.
    const fs::path folder = fs::absolute(World::folder) / "the game";
    const fs::path programs = fs::absolute(World::folder) / "programs";

    // Copying a file and creating a link both throw if the target exists already, so each test
    // needs a World::folder without the leftovers of the one before.
    SetUpTests() {
        fs::create_directories(programs);
        fs::create_directories(folder / "Tools");
        for (const char* const file : {"set-up", "packages"}) fs::copy(top / "Tools" / file, folder / "Tools" / file);
        // Whatever is not linked here and not written with Add doesn't exist for the scripts,
        // unless a test puts /usr/bin back into PATH.
        for (const char* const tool : {"awk", "cat", "comm", "cp", "cut", "dirname", "echo", "env", "find", "grep",
                 "head", "mkdir", "realpath", "rm", "sed", "sort", "tail", "tee", "touch", "uname", "wc", "xargs"})
            fs::create_symlink(fs::path("/usr/bin") / tool, programs / tool);
    }
    // Writing again replaces the former script. Don't pass the name of a linked tool: the stream
    // would follow the link and write to the program in /usr/bin. The unnamed stream is closed at
    // the end of its statement, so the script is complete before anything runs it.
    void Add(const std::string& program, const std::string& script) const {
        std::ofstream(programs / program) << "#!/bin/bash\n" << script << "\n";
        fs::permissions(programs / program, fs::perms::owner_all);
    }
    // Answers all that it says.
    std::string Run(const std::string& command) const {
        // The command stands between single quotes, so it must not contain one itself. In return
        // the outer shell leaves its $ and double quotes alone, and the inner bash expands them
        // after set-up is sourced. PATH is set for that bash alone, hence its full path.
        const std::string line = "cd '" + folder.string() + "'; PATH='" + programs.string() +
            "' /bin/bash -c 'source Tools/set-up; " + command + "' 2>&1";
        FILE* const stream = popen(line.c_str(), "r");
        std::string said;
        // With an element size of 1, fread counts bytes, so a last piece shorter than the buffer
        // is added at its true length. The end of the output gives 0 and ends the loop.
        std::array<char, 1000> piece;
        while (const size_t size = fread(piece.data(), 1, piece.size(), stream)) said.append(piece.data(), size);
        // Waits for the shell and drops its exit status. A test that wants the status has to turn
        // it into text, as with "&& echo yes || echo no".
        pclose(stream);
        return said;
    }
};

// Each case is a machine made of four fake programs. In the fourth, id answers 1000 and sudo runs
// its arguments, so the download must start. In the third, sudo only fails, so the command to type
// by hand must appear instead.
TEST_F(SetUpTests, EachTroubleWithPackagesHasItsOwnSentence) {
    const char* const byHand = "su - -c 'apt-get update; apt-get install --no-install-recommends";
    const struct {
        const char *id, *sudo, *apt, *cache;  // scripts; none: the machine has no such program
        const char *said, *unsaid;
    } cases[] = {
        {"echo 0", "", "", "", "there is no apt-get", "apt-get install"},
        {"echo 1000", "", "exit 0", "", byHand, "packages, "},
        {"echo 1000", "exit 1", "exit 0", "", byHand, "packages, "},
        {"echo 1000", "\"$@\"", "exit 0", "", "To download", "Only root"},
        {"echo 0", "", "[[ $* != *update* ]]", "", "To download", "could not"},  // a source of somebody else is broken
        {"echo 0", "", "exit 100", "exit 0", "Is there a network?", "To download"},
        {"echo 0", "", "echo ' libenet-dev : Depends: libenet7'; exit 100", "echo cmake",
            "beside what this system has:\n libenet-dev : Depends: libenet7", "network"},
        {"echo 0", "", "exit 100", "exit 100", "can't read its list of sources", "network"},
        {"echo 0", "", "[[ $* == *--print-uris* ]] || { echo E: the disk is full; exit 100; }", "", "the disk is full",
            "network"},
    };
    Add("dpkg-query", "echo cmake installed");
    for (const auto& [id, sudo, apt, cache, said, unsaid] : cases) {
        const std::pair<const char*, std::string> all[] = {
            {"id", id}, {"sudo", sudo}, {"apt-get", apt}, {"apt-cache", cache}};
        // Each round writes or removes all four, so no program of the former case lingers.
        // Removing a file that isn't there is no error. The cast gives both branches the type
        // void, which the conditional needs.
        for (const auto& [program, script] : all)
            script.empty() ? void(fs::remove(programs / program)) : Add(program, script);
        // "command not found" would mean that the script called a program without looking first
        // whether the machine has it.
        EXPECT_THAT(Run("install_packages"),
            AllOf(HasSubstr(said), Not(HasSubstr(unsaid)), Not(HasSubstr("command not found"))))
            << apt << ", " << cache;
    }
}

TEST_F(SetUpTests, TheEnvironmentOfAnotherPackageManagerIsLeft) {
    fs::create_directories(folder / "other" / "bin");
    fs::create_directories(folder / "other" / "lib" / "pkgconfig");
    // Puts a foreign bin in front of the test's own folder and /usr/bin behind it. Only the
    // foreign one may go, and the library path must end up empty: then the unquoted expansion adds
    // nothing, not even a space, to the echoed line.
    const std::string enter = "PATH=$PWD/other/bin:$PATH:/usr/bin LD_LIBRARY_PATH=other/lib; ";
    EXPECT_EQ(Run(enter + "leave_environment; echo $PATH ${LD_LIBRARY_PATH-}"), programs.string() + ":/usr/bin\n");
}

TEST_F(SetUpTests, AFolderThatWasMovedOrCopiedIsBuiltAnew) {
    fs::create_directory(folder / "build");
    std::ofstream(folder / "build" / "build.ninja");
    // The second folder exists but is not the one the build is in, and the third doesn't exist at
    // all. Both must count as made elsewhere.
    for (const auto& [madeIn, answer] :
        {std::pair(folder, "yes\n"), {programs, "no\n"}, {"/no/longer/there", "no\n"}}) {
        std::ofstream(folder / "build" / "CMakeCache.txt")
            << "CMAKE_HOME_DIRECTORY:INTERNAL=" << madeIn.string() << "\n";
        EXPECT_EQ(Run("is_prepared build && echo yes || echo no"), answer) << madeIn;
    }
}

// Else the compiler would go on from what it has read in headers that are no longer there.
TEST_F(SetUpTests, AfterAnUpdateOfTheSystemAllIsBuiltAnewOnceThereIsSomethingToBuild) {
    fs::create_directory(folder / "build");
    std::ofstream(folder / "build" / "build.ninja");
    std::ofstream(folder / "build" / "CMakeCache.txt") << "CMAKE_HOME_DIRECTORY:INTERNAL=" << folder.string() << "\n";
    const char *const compiles = "[1/2] Building CXX object Main.cpp.o",
                      *const paints = "[1/1] Building models, maps and pictures";
    // The file "system" holds the mark of the system that the last build was made on, and the call
    // passes "new" as the present one. Equal marks need nothing. Unlike marks matter only if a C++
    // file is due to be compiled, so a step that merely makes pictures leaves the answer at no.
    for (const auto& [before, step, answer] :
        {std::tuple("new", compiles, "no\n"), {"old", compiles, "yes\n"}, {"old", paints, "no\n"}}) {
        std::ofstream(folder / "build" / "system") << before << "\n";
        // Prints the pending step only when the arguments name plan.ninja. Any other call succeeds
        // silently.
        Add("ninja", std::string("[[ \"$*\" != *plan.ninja* ]] || echo \"") + step + "\"");
        EXPECT_EQ(Run("is_outdated build game new && echo yes || echo no"), answer) << before << ", " << step;
    }
}

TEST_F(SetUpTests, AClockThatWasAheadLeavesNothingFromTheFuture) {
    const fs::path objects = folder / "build" / "CMakeFiles";
    fs::create_directories(objects);
    // A source or a mark with a future date only gets a new date. An object file with one can't be
    // relied on, so there build.ninja must go as well, which forces a new build.
    for (const auto& [file, isBuiltAnew] : {std::pair(folder / "Main.cpp", false),
             {folder / "build" / "being-built", false}, {objects / "Main.cpp.o", true}}) {
        // Both files are written anew in each round, so that they start with a present date and
        // build.ninja is there to be removed. Only then is the one file set three hours ahead.
        for (const fs::path& one : {file, folder / "build" / "build.ninja"}) std::ofstream(one).flush();
        fs::last_write_time(file, fs::file_time_type::clock::now() + std::chrono::hours(3));
        EXPECT_EQ(Run("mend_dates build").find("clock was ahead") != std::string::npos, isBuiltAnew) << file;
        // Asking for the date of a missing file throws, so this also demands that the file itself
        // is kept.
        EXPECT_LT(fs::last_write_time(file), fs::file_time_type::clock::now() + std::chrono::minutes(1));
        EXPECT_EQ(fs::exists(folder / "build" / "build.ninja"), !isBuiltAnew) << file;
    }
}

// Files that were not on the disk yet are empty then, and look finished.
TEST_F(SetUpTests, ABuildThatTheComputerDidNotOutlastIsBuiltAnew) {
    const fs::path build = folder / "build";
    Add("sync", "");
    // The first case stops between begin and end, as when the power fails. In the third, the
    // subshell leaves status 2 for build_failed to find; a build that ended in this way was still
    // ended in order, and must not count as broken.
    for (const auto& [before, isBuiltAnew] :
        {std::pair("begin_writing build", true), {"begin_writing build; end_writing build", false},
            {"begin_writing build; (exit 2) || build_failed build \"It failed.\"", false}}) {
        fs::create_directory(build);
        for (const char* const file : {"build.ninja", "being-built"}) std::ofstream(build / file).flush();
        Run(before);
        EXPECT_EQ(Run("mend_broken build"), "") << "the computer is still on";
        // Stands for a restart: the mark gets a name that the present session of the computer
        // wouldn't give it. Should the iterator meet the renamed file too, renaming it to itself
        // changes nothing.
        for (const auto& entry : fs::directory_iterator(build))
            if (entry.path().filename().string().starts_with("unsaved-")) fs::rename(entry, build / "unsaved-before");
        EXPECT_EQ(Run("mend_broken build").find("went off") != std::string::npos, isBuiltAnew) << before;
        EXPECT_EQ(fs::exists(build / "build.ninja"), !isBuiltAnew) << before;
        EXPECT_EQ(Run("mend_broken build"), "") << "once is enough";
    }
}

// Else parts of both would make up a game, and count as current.
TEST_F(SetUpTests, AVersionThatIsPulledWhileTheFormerOneIsBuiltIsBuiltAtOnce) {
    for (const char* const part : {"build", "Data", "Engine"}) fs::create_directory(folder / part);
    // Only a change in the sources counts, not one in Data or in build. It counts after a success
    // (0) and after a failure (1), but status 2 stands for an interrupted build, which must not
    // start again by itself.
    const struct {
        std::string pulled;
        const char* status;  // of the build
        bool goesOn;
    } cases[] = {
        {"Engine/Engine.h", "0", true},
        {"Engine/Text.h", "1", true},
        {"Engine/Time.h", "2", false},
        {"Data/mine.h", "0", false},
        {"build/Classes.cpp", "0", false},
    };
    for (const auto& [pulled, status, goesOn] : cases) {
        // The first call creates the file, as a pull in the middle of a build would, and ends with
        // the given status. Later calls find it and succeed, so a second pass comes to an end. The
        // date one second ahead makes the file newer than the start of the build even where both
        // fall into the same moment. Each case needs a file of its own that isn't there yet.
        Add("ninja", "[ -e " + pulled + " ] || { touch -d \"1 second\" " + pulled + "; exit " + status + "; }");
        EXPECT_EQ(Run("compile build game || true").find("goes on with the new ones") != std::string::npos, goesOn)
            << pulled;
    }
}

TEST_F(SetUpTests, AFailedBuildSaysWhatHelps) {
    fs::create_directory(folder / "build");
    // The counter stands at 5 before the build. Only the first case both raises it to 6 and fails,
    // so only there may the advice to use fewer jobs appear. A build that succeeds needs no
    // advice, though a program was ended.
    for (const auto& [ended, status, helps] : {std::tuple("6", "1", true), {"5", "1", false}, {"6", "0", false}}) {
        Add("ninja", std::string("echo ") + ended + " >ended; exit " + status);
        // Defined after set-up is sourced, this function replaces the one of that name, and so the
        // test decides the count through a file.
        const std::string said = Run("echo 5 >ended; ended_for_memory() { cat ended; }; compile build game || true");
        EXPECT_EQ(said.find("JOBS=1") != std::string::npos, helps) << ended << " programs were ended, and " << status;
    }
    EXPECT_THAT(Run("(exit 2) || build_failed build \"It failed.\""), HasSubstr("goes on from here"))
        << "ninja was interrupted";
    for (const auto& [status, said] :
        {std::pair("66", "being-built: Input/output error"), {"65", "can't lock files"}}) {
        // Both cases print the same line to stderr, so the exit status alone decides whether that
        // line is passed on or replaced by a sentence of its own.
        Add("flock", std::string("echo \"flock: cannot open lock file: Input/output error\" >&2; exit ") + status);
        EXPECT_THAT(Run("check_locks being-built"), HasSubstr(said)) << status;
    }
    Add("du", "printf \"1000\\tbuild\\n\"");
    // With 20 free, the 80 asked for make up 100. With 2000 free, space is not the trouble and the
    // given sentence must come through.
    for (const auto& [free, said] : {std::pair("20", "the game needs 80 MB more"), {"2000", "It failed."}}) {
        Add("df", std::string("echo ") + free);
        EXPECT_THAT(Run("build_failed build \"It failed.\""), HasSubstr(said)) << free;
    }
}

TEST_F(SetUpTests, AWrongValueIsRefusedBeforeAnythingIsInstalled) {
    fs::copy(top / "play", folder / "play");
    fs::create_directory(folder / "Docs");
    fs::copy(top / "Docs" / "options.txt", folder / "Docs");
    // Fixed answers in place of the real tools, so that the number and the date of "yours" in the
    // messages below are known.
    for (const auto& [tool, says] : {std::pair("match-number", "4F02A9"), {"version-date", "2026-12-29T14:05"}}) {
        std::ofstream(folder / "Tools" / tool) << "#!/bin/bash\necho " << says << "\n";
        fs::permissions(folder / "Tools" / tool, fs::perms::owner_all);
    }
    Add("hostname", "echo 192.168.0.12");
    const std::string invitation = "192.168.0.12:4441/" + std::string(32, 'A');
    // No apt-get is among the programs, so "there is no apt-get" shows that all values were
    // accepted and the script went on to install. Any other sentence must come before that. A
    // differing number is what refuses an invitation, and the date only tells which side is newer:
    // 14:06 against 14:05 makes the friend's the newer one, while the same number with an older
    // date is accepted.
    const std::pair<std::string, const char*> cases[] = {
        {"--data", "--data needs a folder"},
        {"--data --phone", "--data needs a folder"},
        {"--partners", "from 0 to 7"},
        {"--partners -3", "from 0 to 7"},
        {"--size 640", "such as 1280x720"},
        {"--listen", "address of this machine: 192.168.0.12"},
        {"--join", "whole invitation"},
        {"--join 192.168.0.12:4441", "whole invitation"},
        {"--join " + invitation, "doesn't end with a version"},
        {"--join " + invitation + "/4F02A8", "Your friend has another version"},
        {"--join " + invitation + "/4F02A8/2026-12-29T14:06",
            "Your friend has a newer version of the game: 4F02A8, 2026-12-29 14:06, and yours is 4F02A9, 2026-12-29 14:05"},
        {"--join " + invitation + "/4F02A8/2026-12-28T14:06", "comes from an older version"},
        {"--join " + invitation + "/4F02A8/soon", "whole invitation"},
        {"--fullscreen", "no option --fullscreen"},
        {"--set Fullscreen=1", "no setting Fullscreen"},
        {"--set FullScreen", "a name and a value"},
        {"--scene", "--scene needs a value"},
        {"Harbor", "no option Harbor"},
        {"--data mine --phone --partners 0 --size 640x480 --coins 5 --set FullScreen=0 --join " + invitation +
                "/4F02A9",
            "there is no apt-get"},
        {"--join " + invitation + "/4F02A9/2026-12-28T14:06", "there is no apt-get"},
    };
    // The options are not quoted, so the shell splits them at spaces just as it does for a player.
    for (const auto& [options, said] : cases) EXPECT_THAT(Run("./play " + options), HasSubstr(said)) << options;
    EXPECT_THAT(Run("/bin/sh play Harbor"), HasSubstr("no option Harbor")) << "another shell than that of the script";
}

// With the real services, and a game that only waits.
TEST_F(SetUpTests, WhoOpensASecondGameHereIsToldWhoseServicesHeShares) {
    fs::copy(top / "play", folder / "play");
    fs::create_directory(folder / "Docs");
    fs::copy(top / "Docs" / "options.txt", folder / "Docs");
    // Later definitions win in bash, so these replace the real functions when play sources set-up:
    // nothing is built, and the game runs without a display.
    std::ofstream(folder / "Tools" / "set-up", std::ios::app) << "build() { :; }\nwith_display() { \"$@\"; }\n";
    // The file "begun" tells that the game is running. With STAYS set, the game lives until
    // somebody deletes that file; without it, it ends at once.
    Add("game", "touch begun; [ -z \"$STAYS\" ] || while [ -e begun ]; do sleep 0.05; done");
    for (const char* const build : {"build", "build-debug"}) {
        fs::create_directory(folder / build);
        fs::copy(programs / "game", folder / build / "game");
        // The services lie beside the running test program, whose path Linux gives through
        // /proc/self/exe.
        for (const char* const program : {"services", "rooms", "chat"})
            fs::copy(fs::read_symlink("/proc/self/exe").parent_path() / program, folder / build / program);
    }
    const std::string keeps = "keeps your player, too, in " + (folder / "first").string(),
                      isOpen = "open in " + (folder / "first").string();
    // The same data folder opened in the same way shares everything, so nothing at all may be
    // printed. Another data folder gets told where the player is kept. The same folder with
    // --under on just one side gets told where the game is open.
    const struct {
        const char *first, *second;
        std::string said;
    } cases[] = {
        {"", "--data first", ""},
        {"", "--data second", keeps},
        {"", "--data first --under env", isOpen},
        {"--under env", "--data first", isOpen},
    };
    for (const auto& [first, second, said] : cases) {
        // The first game stays in the background and writes to a log. The loop waits for "begun",
        // but also gives up if that process has died, or it would wait for ever. Then the second
        // game runs to its end, deleting "begun" lets the first one go, and its log is shown after
        // the wait, when it is complete.
        const std::string all = Run(std::string("export PATH=/usr/bin:/bin; STAYS=1 ./play --data first ") + first +
            " &>first.log & while [ ! -e begun ] && kill -0 $!; do sleep 0.05; done; STAYS= ./play " + second +
            " || true; rm begun; wait; cat first.log");
        if (said.empty()) EXPECT_EQ(all, "") << first << ", " << second;
        else EXPECT_THAT(all, HasSubstr(said)) << first << ", " << second;
    }
}

// Games of unlike numbers don't meet.
TEST_F(SetUpTests, TheNumberOfMatchesIsThatOfWhatTheyShare) {
    const std::pair<const char*, std::string> files[] = {
        {"Assets/Tables/PlayerGuns.csv", "key,Damage,paint,note\nWeapon_1,30|40,timber #a8553a,\"slow, but sure\"\n"},
        {"Assets/Maps/harbor.xml", "<map> <!-- the\nquay --> <box at=\"0 1 2\" tint=\"#a8553a\"/> </map>\n"},
        {"Assets/Whizzbangs/Arrow.xml",
            "<object><NetworkView calls=\"StickTo\"/><Arrow gravity=\"4\" lands=\"weapons/hit/wood\"/></object>\n"},
        {"Assets/Texts/interface.csv", "key,English\nplay,Play\n"},
        {"Scripts/Match/Bell.h", "void Ring(int times);  // for all\n"},
        {"Scripts/Character/Health.h", ""},
        {"Engine/Rooms/RoomMessages.h", "enum class ToRooms { AskTime };\n"},
        {"Services/Rooms/RoomRules.cpp", "{\"Wave\", Master},\n"},
        {"Services/Belongings.cpp", "List(\"Armors\");\n"},
        {"Dal/DAL/Api/ArmorsAPI.h", "At(\"http://armors\").GetAll();\n"},
    };
    // Writes all files afresh on each call and changes at most one of them, so no case sees the
    // change of another. Without arguments no name matches, and all texts stay as they are.
    const auto number = [&](const std::string& file = "", const std::string& from = "", const std::string& to = "") {
        for (const auto& [name, text] : files) {
            fs::create_directories((folder / name).parent_path());
            std::ofstream(folder / name) << (name == file ? Text::Replace(text, from, to) : text);
        }
        return Run("PATH=/usr/bin:/bin Tools/match-number");
    };
    fs::copy(top / "Tools" / "match-number", folder / "Tools");
    const std::string usual = number();
    EXPECT_THAT(usual, testing::MatchesRegex("[0-9A-F]{6}\n"));
    // What both players must agree on changes the number: damage, places on the map, calls,
    // signatures, messages. Looks, notes, comments and translations don't. For example, 40 to 41
    // turns the damage into 30|41 and must count, while a new colour in the same row must not. The
    // comma in the quoted note and the comment over several lines must not confuse the reading.
    const struct {
        const char *file, *from, *to;
        bool counts;
    } cases[] = {
        {"Assets/Tables/PlayerGuns.csv", "40", "41", true},
        {"Assets/Tables/PlayerGuns.csv", "timber #a8553a", "", false},
        {"Assets/Tables/PlayerGuns.csv", "slow, but", "slow but", false},
        {"Assets/Maps/harbor.xml", "0 1 2", "0 1 3", true},
        {"Assets/Maps/harbor.xml", "#a8553a", "#a8553b", false},
        {"Assets/Maps/harbor.xml", "quay", "old\nquay", false},
        {"Assets/Whizzbangs/Arrow.xml", "StickTo", "Burst", true},
        {"Assets/Whizzbangs/Arrow.xml", "hit/wood", "hit/stone", false},
        {"Assets/Texts/interface.csv", "Play", "Start", false},
        {"Scripts/Match/Bell.h", "int times", "float times", true},
        {"Scripts/Match/Bell.h", "for all", "for others", false},
        {"Engine/Rooms/RoomMessages.h", "AskTime", "AskTime, Sing", true},
        {"Services/Rooms/RoomRules.cpp", "Master", "Everybody", true},
        {"Services/Belongings.cpp", "Armors", "Balloons", true},
        {"Dal/DAL/Api/ArmorsAPI.h", "GetAll", "GetWorn", true},
    };
    for (const auto& [file, from, to, counts] : cases)
        EXPECT_EQ(number(file, from, to) != usual, counts) << file << ": " << to;
}

// Whoever can't know it says nothing, and nothing fails.
TEST_F(SetUpTests, AVersionHasATrueDateOrNone) {
    // An empty HOME keeps the settings of whoever runs the tests out of it, so the name and
    // address for the commit are given here. The function silences what git prints; "command"
    // keeps it from calling itself. It isn't exported, so Tools/version-date calls the real git.
    const std::string git =
        "export PATH=/usr/bin:/bin HOME=/nowhere; git() { command git -c user.name=Ann -c user.email=ann@harbor.example \"$@\" >/dev/null; }; ";
    const std::string date = "2026-12-28T14:05\n";
    // 15:05 at one hour ahead of UTC is 14:05 in UTC, which is the form the answer must have.
    const std::string build =
        "export GIT_COMMITTER_DATE=\"2026-12-28 15:05 +0100\"; mkdir Assets; echo 1 >Assets/map; ";
    fs::copy(top / "Tools" / "version-date", folder / "Tools");
    // Has to be in place before the commit, because git archive takes the attributes from the tree
    // that it packs.
    fs::copy(top / ".gitattributes", folder);
    EXPECT_EQ(Run(git + "Tools/version-date"), "") << "a copy without git";
    EXPECT_EQ(Run(git + build + "git init -q; git add .; git commit -qm 1; Tools/version-date"), date);
    const struct {
        const char *way, *command;
        std::string says;
    } cases[] = {
        {"a clone without history", "git clone -q --depth 1 \"file://$PWD\" ../clone; ../clone/Tools/version-date",
            date},
        {"a download",
            "mkdir ../download; command git archive HEAD | tar -x -C ../download; ../download/Tools/version-date",
            date},
        {"git isn't installed",
            "mkdir ../few; ln -s /usr/bin/{dirname,date} ../few; PATH=$PWD/../few /bin/bash Tools/version-date", ""},
        {"a copy in a folder that git knows", "mkdir copy; cp -r Tools copy; copy/Tools/version-date", ""},
        {"a changed text that nobody shares", "echo 1 >notes.txt; Tools/version-date", date},
        {"a changed map", "echo 2 >Assets/map; Tools/version-date", ""},
    };
    for (const auto& [way, command, says] : cases) EXPECT_EQ(Run(git + command), says) << way;
}

// `./play --help` shows the page before there is any program that could tell.
TEST(HelpTests, TellsOfAllOptionsAndSettings) {
    // Makes names comparable: "--data" becomes "data" and "FullScreen" becomes "fullscreen". A
    // name without any character but dashes makes substr throw.
    const auto key = [](const std::string& name) { return Text::ToLower(name.substr(name.find_first_not_of('-'))); };
    std::set<std::string> told, known{"listen", "join", "under", "help", "fullscreen"};  // of ./play itself, and of the window
    std::ifstream page(top / "Docs" / "options.txt");
    // An entry starts after exactly two spaces and its name ends at the next one. In "  --data
    // folder" that space is at 8, so 6 characters from 2 on give "--data". If no space follows,
    // the count is huge and substr stops at the end of the line. A deeper indent would give an
    // empty name, which key can't take.
    for (std::string line; std::getline(page, line);)
        if (line.starts_with("  ")) told.insert(key(line.substr(2, line.find(' ', 2) - 2)));
    for (const std::string& name : Options::Names()) known.insert(key(name));
    // Captures the quoted name with which a stored setting is declared, so a new setting is found
    // here without being listed by hand.
    static const std::regex setting(R"rx(StoredSetting<.*> \w+\{"(\w+)")rx");
    for (const CodeFile& file : ReadCode({"Scripts/Common/Utils/Settings"}))
        for (const std::string& statement : file.statements)
            if (std::smatch found; std::regex_search(statement, found, setting)) known.insert(key(found[1]));
    for (const char* const ofTests : {"patience", "haste"}) known.erase(ofTests);
    // Equality works both ways: an option or setting that the page leaves out fails, and so does
    // an entry of the page that the code no longer knows. The two names erased above must
    // therefore stay off the page.
    EXPECT_EQ(told, known);
}
