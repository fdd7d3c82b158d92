#include "Companion.h"

#include <fcntl.h>
#include <sys/file.h>
#include <sys/prctl.h>
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>

#include "Engine/Data/Files.h"
#include "Engine/Log/Log.h"
#include "Program.h"

static constexpr int StarterEnded = SIGUSR2;  // ends whoever doesn't listen to it

// Between fork and exec only the simplest calls may be made, as other threads may have held any lock.
[[noreturn]] static void Become(char* const* arguments, int parent, int claim) {
    constexpr int politeness = 5, keptClaim = 3;
    prctl(PR_SET_PDEATHSIG, StarterEnded);
    if (getppid() != parent) _exit(1);  // it has just ended
    setsid();                           // Ctrl+C is meant for the game in the terminal
    setpriority(PRIO_PROCESS, 0, politeness);
    dup2(claim, keptClaim);
    fcntl(keptClaim, F_SETFD, 0);  // stays open
    const int nowhere = open("/dev/null", O_RDWR);
    for (int stream = 0; stream < 3; stream++) dup2(nowhere, stream);
    close_range(keptClaim + 1, ~0u, 0);
    execv("/proc/self/exe", arguments);
    _exit(1);
}

// The lock goes over to the companion, and is free when that has ended, however it did.
static int Claim(const std::string& path) {
    const int file = open((path + "/running").c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600);
    if (file < 0 || flock(file, LOCK_EX | LOCK_NB) == 0) return file;
    close(file);
    return -1;
}

bool Companion::Start(const std::string& folder, const std::vector<std::string>& options) {
    static std::vector<int> started;
    std::erase_if(started, [](int process) { return waitpid(process, nullptr, WNOHANG) != 0; });

    Files::MakeFolder(folder);
    const std::string path = (Files::Folder() / folder).string();
    const int claim = Claim(path);
    if (claim < 0) return false;

    std::vector<std::string> all{"companion"};
    all.insert(all.end(), Program::Arguments().begin(), Program::Arguments().end());
    all.insert(all.end(), {"--unseen", "--drive", "", "--scene", "", "--data", path, "--log", path + "/game.log"});
    all.insert(all.end(), options.begin(), options.end());
    std::vector<char*> arguments;
    for (std::string& one : all) arguments.push_back(one.data());
    arguments.push_back(nullptr);

    const int parent = getpid(), process = fork();
    if (process == 0) Become(arguments.data(), parent, claim);
    close(claim);
    if (process < 0) {
        Log::Warning("The system lets no further program start");
        return false;
    }
    started.push_back(process);
    return true;
}

bool Companion::Runs(const std::string& folder) {
    const int claim = Claim((Files::Folder() / folder).string());
    if (claim >= 0) close(claim);
    return claim < 0;
}

void Companion::Outlive(unsigned seconds) {
    static unsigned most;
    most = seconds;
    std::signal(StarterEnded, [](int) { alarm(most); });  // which ends it even when it hangs
}
