#include "CrashLog.h"

#include <execinfo.h>
#include <fcntl.h>
#include <ucontext.h>
#include <unistd.h>
#include <unwind.h>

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

    struct Way {
        int file, places = 0;
    };
    // Each place is written at once: on a damaged stack the search for the next one may end the program.
    _Unwind_Reason_Code TellNext(_Unwind_Context* context, void* argument) {
        Way& way = *static_cast<Way*>(argument);
        void* const place = reinterpret_cast<void*>(_Unwind_GetIP(context));
        if (!place || ++way.places > 100) return _URC_END_OF_STACK;
        Write(way.file, "    ", 4);
        backtrace_symbols_fd(&place, 1, way.file);
        return _URC_NO_REASON;
    }

    // Whoever has called through a pointer that leads nowhere stands where no code is, and no way leads back from
    // there. So it begins at the call, behind which he would have returned.
    void ReturnFromNowhere(const siginfo_t& cause, ucontext_t& interrupted) {
        greg_t& place = interrupted.uc_mcontext.gregs[REG_RIP];
        greg_t& stack = interrupted.uc_mcontext.gregs[REG_RSP];
        if (cause.si_code <= 0 || reinterpret_cast<greg_t>(cause.si_addr) != place) return;
        place = *reinterpret_cast<const greg_t*>(stack) - 1;
        stack += greg_t(sizeof place);
    }

    // The heap may be damaged, and any lock be held: nothing here
    // asks for memory, or the crash becomes a program that hangs.
    void TellPlace(int signal, siginfo_t* cause, void* interrupted) {
        const int file = open(path, O_WRONLY | O_APPEND | O_CREAT | O_CLOEXEC, 0600);
        const DateTime now = DateTime::Universal();
        char line[400];
        const int length =
            std::snprintf(line, sizeof line, "%04d-%02d-%02d %02d:%02d:%02d error: %s has crashed (signal %d) at\n",
                now.Year(), now.Month(), now.Day(), now.Hour(), now.Minute(), now.Second(), program, signal);
        Write(file, line, length);

        if (signal == SIGSEGV) ReturnFromNowhere(*cause, *static_cast<ucontext_t*>(interrupted));
        Way way{file};
        _Unwind_Backtrace(&TellNext, &way);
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
        action.sa_sigaction = &TellPlace;
        action.sa_flags = int(SA_SIGINFO | SA_ONSTACK | SA_RESETHAND);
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
