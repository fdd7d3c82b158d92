#include "Program.h"

#include <SDL.h>

#include <chrono>
#include <cstdio>
#include <optional>
#include <thread>

#include "Engine/Content/Resources.h"
#include "Engine/Log/Log.h"
#include "Engine/Scenes/Scene.h"
#include "Engine/Time/Frame.h"
#include "Options.h"
#include "Window.h"

using Clock = std::chrono::steady_clock;

namespace {
    std::optional<int> exitCode;
    int frameCap = 60;

    void TakeEvents() {
        for (SDL_Event event; SDL_PollEvent(&event);)
            if (event.type == SDL_QUIT) Program::Quit();
    }

    void RunFrames(const Options& options) {
        Clock::time_point last = Clock::now();
        while (!exitCode) {
            const auto shortest = std::chrono::duration_cast<Clock::duration>(std::chrono::duration<double>(1 / (frameCap * options.speed)));
            std::this_thread::sleep_until(last + shortest);
            const Clock::time_point now = Clock::now();
            TakeEvents();
            Frame::Run(std::chrono::duration<double>(now - last).count() * options.speed);
            last = now;
        }
    }
}

void Program::Quit(int code) { exitCode = code; }

int Program::FrameCap() { return frameCap; }
void Program::SetFrameCap(int framesPerSecond) { frameCap = framesPerSecond <= 30 ? 30 : 60; }

int Program::Main(const std::vector<std::string>& arguments, const std::string& assets) {
    try {
        const Options options = Options::Read(arguments);
        if (options.help) return std::puts(Options::Help().c_str()), 0;
        if (!options.log.empty()) Log::OpenFile(options.log);

        Resources::AddFolder(assets);
        Window::Open(options.width, options.height);
        RunFrames(options);
        Scenes::Clear(DestructionCause::Quitting);
        Window::Close();
        return *exitCode;
    } catch (const std::exception& error) {
        std::fprintf(stderr, "The game can't start: %s.\n", error.what());
        return 1;
    }
}
