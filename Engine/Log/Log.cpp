/*
 * Writes entries to standard error, to a file and to listeners, from whichever thread calls. One
 * lock guards the shared state and keeps entries whole. Write cleans the text for the outputs,
 * then hands the original text to the listeners after the lock is released.
 */
#include "Log.h"

#include <cstdio>
#include <exception>
#include <filesystem>
#include <list>
#include <mutex>

#include "Engine/Text/DateTime.h"
#include "Engine/Text/Text.h"
#include "Engine/Text/Unseen.h"

namespace {
    constexpr long LongestFile = 16 << 20;

    struct State {
        std::mutex lock;
        std::string path;
        std::FILE* file = nullptr;
        bool shown = true;
        std::list<std::pair<int, Log::Listener>> listeners;
        int lastNumber = 0;
    };
    State& TheState() {
        // Not destroyed, so that destructors of other static variables can still log.
        static State& state = *new State;
        return state;
    }

    // Others may have written a part of it: it neither looks like a
    // further entry nor commands the terminal on which it is read.
    std::string AsOneEntry(std::string_view text) {
        // Further lines are indented: "a\nb" gives "a" and then "    b". Other control characters
        // except the tab, and unseen letters, become spaces.
        std::string entry;
        while (!text.empty()) {
            const char32_t letter = Text::Take(text);
            const bool isControl = (letter < ' ' && letter != '\t') || letter == 0x7f || IsUnseen(letter);
            if (letter == '\n') entry += "\n    ";
            else Text::Add(entry, isControl ? U' ' : letter);
        }
        return entry;
    }

    // Replaces an earlier ".old" file. If renaming fails, opening with "w" still empties the file,
    // so it doesn't go on growing. If opening fails, file is null and Write leaves it out.
    void BeginAnew(State& state) {
        std::fclose(state.file);
        std::error_code ignored;
        std::filesystem::rename(state.path, state.path + ".old", ignored);
        state.file = std::fopen(state.path.c_str(), "w");
    }
}

void Log::SetShown(bool shown) {
    State& state = TheState();
    std::lock_guard guard(state.lock);
    state.shown = shown;
}

void Log::OpenFile(const std::string& path) {
    State& state = TheState();
    std::lock_guard guard(state.lock);
    if (state.file) std::fclose(state.file);
    state.path = path;
    state.file = std::fopen(path.c_str(), "a");
    if (!state.file) std::fprintf(stderr, "The log can't be written to %s; it goes on here.\n", path.c_str());
}

int Log::Listen(Listener listener) {
    State& state = TheState();
    std::lock_guard guard(state.lock);
    // Numbers count up from 1, so that of a stopped listener isn't given to the next one.
    state.listeners.emplace_back(++state.lastNumber, std::move(listener));
    return state.lastNumber;
}

void Log::StopListening(int number) {
    State& state = TheState();
    std::lock_guard guard(state.lock);
    state.listeners.remove_if([&](const auto& entry) { return entry.first == number; });
}

void Log::Write(Kind kind, std::string_view text) {
    static constexpr const char* marks[] = {"", "warning: ", "error: "};
    State& state = TheState();
    std::list<std::pair<int, Listener>> listeners;
    {
        std::lock_guard guard(state.lock);
        const std::string entry = AsOneEntry(text);
        const auto write = [&](std::FILE* to) { std::fprintf(to, "%s%s\n", marks[int(kind)], entry.c_str()); };
        if (state.shown) write(stderr);
        if (state.file) {
            std::fprintf(state.file, "%s ", PrintText(DateTime::Universal()).c_str());
            write(state.file);
            // Hands the entry to the system at once, so that it isn't lost in the buffer if the
            // program crashes.
            std::fflush(state.file);
            if (std::ftell(state.file) > LongestFile) BeginAnew(state);
        }
        // Copied under the lock but called without it: a listener may log or stop listening
        // itself, which would otherwise wait for a lock its own thread holds.
        listeners = state.listeners;
    }
    for (const auto& [number, listener] : listeners) listener(kind, std::string(text));
}

void LogCurrentError(std::string_view place) {
    std::string reason = "an error without a text";
    try {
        // Throws the error now being handled once more to learn its type. So this may only be
        // called within a catch; elsewhere it ends the program.
        throw;
    } catch (const std::exception& error) {
        reason = error.what();
    } catch (...) {
    }
    Log::Error(std::string(place) + ": " + reason);
}
