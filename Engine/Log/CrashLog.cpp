#include "CrashLog.h"

#include <execinfo.h>
#include <fcntl.h>
#include <unistd.h>

#include <algorithm>
#include <array>
#include <csignal>
#include <cstdio>
#include <fstream>

#include "Engine/Text/DateTime.h"
#include "Log.h"

namespace {
    constexpr size_t MostLetters = 4096;
    char path[MostLetters], program[200];

    void Write(int file, const char* text, int length) {
        if (write(file, text, size_t(length)) < 0) return;  // the disk is full, and nobody is left to tell
    }

    // The heap may be damaged, and any lock be held: nothing here
    // asks for memory, or the crash becomes a program that hangs.
    void TellPlace(int signal) {
        const int file = open(path, O_WRONLY | O_APPEND | O_CREAT | O_CLOEXEC, 0600);
        const DateTime now = DateTime::Universal();
        char line[400];
        const int length =
            std::snprintf(line, sizeof line, "%04d-%02d-%02d %02d:%02d:%02d error: %s has crashed (signal %d) at\n",
                now.Year(), now.Month(), now.Day(), now.Hour(), now.Minute(), now.Second(), program, signal);
        Write(file, line, length);

        std::array<void*, 100> places;
        const int depth = backtrace(places.data(), int(places.size()));
        for (int i = 0; i < depth; i++) {
            Write(file, "    ", 4);
            backtrace_symbols_fd(&places[size_t(i)], 1, file);
        }
        close(file);
        raise(signal);  // which ends the program now, as it would have without this
    }

    void ListenForCrashes() {
        static std::array<char, 1 << 16> ownStack;  // the other one may be full
        const stack_t stack{ownStack.data(), 0, ownStack.size()};
        sigaltstack(&stack, nullptr);

        void* place;
        backtrace(&place, 1);  // loads what it needs

        struct sigaction action {};
        action.sa_handler = &TellPlace;
        action.sa_flags = int(SA_ONSTACK | SA_RESETHAND);
        for (const int crash : {SIGSEGV, SIGABRT, SIGBUS, SIGFPE, SIGILL}) sigaction(crash, &action, nullptr);
    }

    std::string ReadVersion(const std::filesystem::path& file) {
        std::string number, date;
        std::ifstream(file) >> number >> date;
        return date.empty() ? number : number + " " + date;
    }
}

void CrashLog::Begin(const std::string& log, const std::string& name, const std::filesystem::path& version) {
    const std::string title = name + " " + ReadVersion(version);
    Log::Information("--- " + title);

    std::filesystem::absolute(log).string().copy(path, sizeof path - 1);
    title.copy(program, sizeof program - 1);
    ListenForCrashes();
}
