/*
 * Runs a service around a RoomHost from its start to its end: it reads the options, has the caller
 * build the houses, says on one line of stdout at which port they are, and serves until a signal
 * ends it. What fails on the way goes to stderr, with 1 as the exit code.
 */
#include "HostProgram.h"

#include <sys/stat.h>

#include <csignal>
#include <cstdio>

#include "Engine/Data/Files.h"
#include "Engine/Describe/Value.h"
#include "Engine/Log/CrashLog.h"
#include "Engine/Log/Log.h"
#include "Engine/Program/Lifeline.h"
#include "Folders.h"

static const char* const help = R"(
  --data DIR           where the services keep the key of the tickets: the same as theirs
  --port N             0: any that is free
  --listen ADDRESS     0.0.0.0: other machines reach it too; 127.0.0.1, unless said
  --while FILE         ends by itself when nobody holds a lock on that file any more
  --speed N            lets its clock run N times as fast, for games that do
  --line "DELAY [JITTER] [LOSS]"
                       a bad line to all games, such as "0.1 0.03 0.05": seconds, seconds by chance, share of what gets lost
)";

// Fails with BadValue at an unknown option. A speed below 0.01 is raised to that, so the clock can
// neither stand still nor run backwards.
static RoomHost::Options ReadOptions(int count, char** arguments, const char* name) {
    RoomHost::Options options;
    std::string data = "Data";
    for (int i = 1; i + 1 < count; i += 2) {
        const std::string name = arguments[i], value = arguments[i + 1];
        // In this loop name is the option; behind it the word means the service again, as the
        // crash log needs it.
        if (name == "--data") data = value;
        else if (name == "--port") options.port = Value(value).As<uint16_t>();
        else if (name == "--listen") options.address = value;
        else if (name == "--while") Lifeline::Follow(value);
        else if (name == "--speed") options.speed = std::max(Value(value).As<double>(), 0.01);
        else if (name == "--line") options.line = BadLine::Read(value);
        else throw BadValue("there is no option " + name + "; see --help");
    }
    // Comes before the folder and the logs are made, so that only this user can read them.
    umask(077);
    Files::SetFolder(data);
    std::filesystem::create_directories(data);
    Log::OpenFile(data + "/errors.log");
    Log::SetShown(false);  // whoever starts them reads one line: where they are, or why not
    CrashLog::Begin(data + "/errors.log", "The " + std::string(name) + " service", BUILT_CONTENT "/match-number.txt");
    return options;
}

// A handler may do very little, so it only sets this, and Run asks for it.
static volatile std::sig_atomic_t isEnded = 0;

int RunHost(int count, char** arguments, const char* name, const std::string& purpose,
    const std::function<std::unique_ptr<Houses>(const RoomHost::Options& options)>& build) {
    if (count == 2 && std::string(arguments[1]) == "--help") {
        std::fputs((purpose + help).c_str(), stdout);
        return 0;
    }
    std::signal(SIGPIPE, SIG_IGN);  // whoever started them may have stopped listening
    for (const int end : {SIGTERM, SIGINT}) std::signal(end, [](int) { isEnded = 1; });
    try {
        const RoomHost::Options options = ReadOptions(count, arguments, name);
        const std::unique_ptr<Houses> houses = build(options);
        // Declared after the houses it refers to, so it is destroyed before them.
        RoomHost host(options, *houses);
        std::printf("The %s service is ready: %d\n", name, host.Port());
        // Into a pipe stdout is buffered: without this whoever waits for the line would not get
        // it.
        std::fflush(stdout);
        Log::SetShown(true);
        host.Run([] { return isEnded != 0; });
    } catch (const std::exception& error) {
        std::fprintf(stderr, "The %s service can't start: %s.%s\n", name, error.what(), Files::HintIfFull().c_str());
        return 1;
    }
    return 0;
}
