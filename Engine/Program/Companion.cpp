#include "Companion.h"

#include <fcntl.h>
#include <sys/prctl.h>
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>

#include "Engine/Log/Log.h"
#include "Program.h"

// Between fork and exec only the simplest calls may be made, as other threads may have held any lock.
[[noreturn]] static void Become(char* const* arguments, int parent) {
    constexpr int politeness = 5;
    prctl(PR_SET_PDEATHSIG, SIGKILL);
    if (getppid() != parent) _exit(1);  // it has just ended
    setpriority(PRIO_PROCESS, 0, politeness);
    const int nowhere = open("/dev/null", O_RDWR);
    for (int stream = 0; stream < 3; stream++) dup2(nowhere, stream);
    close_range(3, ~0u, 0);
    execv("/proc/self/exe", arguments);
    _exit(1);
}

Companion::Companion(const std::vector<std::string>& options) {
    std::vector<std::string> all{"companion"};
    all.insert(all.end(), Program::Arguments().begin(), Program::Arguments().end());
    all.insert(all.end(), {"--unseen", "--drive", "", "--scene", "", "--log", ""});
    all.insert(all.end(), options.begin(), options.end());
    std::vector<char*> arguments;
    for (std::string& one : all) arguments.push_back(one.data());
    arguments.push_back(nullptr);

    const int parent = getpid();
    _process = fork();
    if (_process == 0) Become(arguments.data(), parent);
    if (_process > 0) return;
    Log::Warning("The system lets no further program start");
    _process = 0;
}

Companion::~Companion() {
    if (!IsRunning()) return;
    kill(_process, SIGKILL);
    waitpid(_process, nullptr, 0);
}

bool Companion::IsRunning() {
    if (_process && waitpid(_process, nullptr, WNOHANG) == _process) _process = 0;
    return _process;
}
