#include "Program.h"

#include <SDL.h>

#include <chrono>
#include <cstdio>
#include <fstream>
#include <iostream>
#include <optional>
#include <thread>

#include "Device.h"
#include "Engine/Content/Resources.h"
#include "Engine/Data/Files.h"
#include "Engine/Driver/Driver.h"
#include "Engine/Effects/Effects.h"
#include "Engine/Input/Input.h"
#include "Engine/Input/InputFeed.h"
#include "Engine/Log/CrashLog.h"
#include "Engine/Log/Log.h"
#include "Engine/Maths/Random.h"
#include "Engine/Network/Http.h"
#include "Engine/Network/WebSocket.h"
#include "Engine/Physics/Physics.h"
#include "Engine/Rooms/RoomLine.h"
#include "Engine/Scenes/AppNotices.h"
#include "Engine/Scenes/Scene.h"
#include "Engine/Sound/SoundDevice.h"
#include "Engine/Time/Frame.h"
#include "Engine/Time/RunState.h"
#include "Engine/Time/Time.h"
#include "Options.h"
#include "Screen.h"
#include "Setting.h"
#include "Window.h"

using Clock = std::chrono::steady_clock;
using Duration = std::chrono::duration<double>;

namespace {
    const Setting<std::string> certificates("CertificateFile", "");
    const Setting<int> seed("Seed", 0);  // of all chance; 0 is another one at each start, but not with a driver

    std::vector<std::string> given;  // arguments
    std::optional<int> exitCode;
    int frameCap = 60;
    bool paused = false, focused = true, isDriven = false;
    double wantedSpeed = 1;
    BEGINS_ANEW(given, exitCode, frameCap, paused, focused, isDriven, wantedSpeed)

    constexpr int Unseen = 20;      // frames a second that are enough when nobody watches
    constexpr long FirstScene = 2;  // frames until it is there and has run for the first time

    // In real time. With a driver or at another speed frames are of
    // equal length, so that the game goes the same way each time.
    void RunFrames(double speed, Driver* driver) {
        const bool even = driver || speed != 1;
        Clock::time_point last = Clock::now(), due = last;
        while (!exitCode) {
            const int frames = Window::IsOpen() ? frameCap : Unseen;
            if (Clock::now() < due) Window::Show();
            std::this_thread::sleep_until(due);
            if (Window::IsOpen()) Window::TakeEvents();
            const Clock::time_point now = Clock::now();
            const auto pause = std::chrono::duration_cast<Clock::duration>(Duration(1 / (frames * speed)));
            due = std::max(due, now - std::chrono::milliseconds(5)) + pause;
            if (paused && !driver) continue;  // who drives it doesn't need to see it

            if (driver && Time::FrameNumber() >= FirstScene && !driver->Act())
                return Program::Quit(driver->HasFailed());
            Frame::Run(even ? 1. / frames : Duration(now - last).count());
            last = now;
        }
    }
}

// A file has all, for whoever wants to know what went wrong; the terminal shows what the player should know at once.
static void OpenLog(const std::string& file) {
    Files::MakeFolder("");
    Log::OpenFile(file);
    Log::SetShown(false);
    Log::Listen([](Log::Kind kind, const std::string& text) {
        if (kind != Log::Kind::Information)
            std::fprintf(stderr, "%s%s\n", kind == Log::Kind::Error ? "error: " : "warning: ", text.c_str());
    });
}

// What the driver reads; none without a driver.
static std::istream* OpenLines(const std::string& name, std::ifstream& file) {
    if (name.empty()) return nullptr;
    if (name == "-") return &std::cin;
    file.open(name);
    return file ? &file : throw BadValue("there is no file " + name + " to play");
}

// Effects know no walls.
static void ConnectEffects() {
    Effects::isSolid = [](const Vector3& place) { return !Physics::OverlapSphere(place, 0.02f).empty(); };
}

static void OpenScene(const std::string& name) {
    const std::string path = name.empty() ? Scenes::PathOf(0) : Scenes::PathOf(name);
    if (!path.empty()) Scenes::Load(path);
    else if (!name.empty()) throw BadValue("there is no scene " + name);
}

void Program::Quit(int code) { exitCode = code; }
bool Program::IsQuitting() { return exitCode.has_value(); }
const std::vector<std::string>& Program::Arguments() { return given; }
double Program::Speed() { return wantedSpeed; }

void Program::SetPaused(bool pause) {
    if (paused == pause) return;
    paused = pause;
    SoundDevice::SetPaused(paused);
    App::Pause(paused);
    SetFocused(!paused);
}
void Program::SetFocused(bool focus) {
    if (focused == focus) return;
    focused = focus;
    if (!focused && !isDriven) InputFeed::ReleaseAll();  // whoever lets go elsewhere isn't heard; a driver is
    App::Focus(focused);
}
bool Program::IsFocused() { return focused || isDriven; }

int Program::FrameCap() { return frameCap; }
void Program::SetFrameCap(int framesPerSecond) { frameCap = framesPerSecond <= 30 ? 30 : 60; }

int Program::Main(
    const std::vector<std::string>& arguments, const std::string& title, const std::vector<std::string>& content) {
    try {
        Options options = Options::Read(given = arguments);
        wantedSpeed = options.speed;
        Files::SetFolder(options.data);
        for (const std::string& folder : content) Resources::AddFolder(folder);
        const std::string log = options.log.empty() ? options.data + "/game.log" : options.log;
        OpenLog(log);
        CrashLog::Begin(log, title + " " + Device::Version(), Resources::Find("match-number", ".txt"));
        Http::TrustCertificates(certificates);

        std::ifstream file;
        std::istream* const lines = OpenLines(options.drive, file);
        // Ctrl+C also ends a game that waits for its next line.
        if (lines) SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");
        if (lines && !options.width) {
            options.width = 1280;
            options.height = 720;
        }
        std::optional<Driver> driver;
        if (lines) driver.emplace(*lines, std::cout);
        isDriven = lines;
        if (lines || seed) Random::Seed(uint64_t(seed));

        Input::SetPhoneLike(options.phone);
        Screen::SetWatched(!options.unseen);
        ConnectEffects();
        OpenScene(options.scene);
        if (!options.unseen) {
            Screen::Open(title, options.width, options.height);
            SoundDevice::Open();
        }
        if (options.speed > 1) Window::LimitPictures(10);
        RunFrames(options.speed, driver ? &*driver : nullptr);
        if (!options.width) Screen::RememberSize();
        App::Quit();
        WebSocket::LetLeave();
        RoomLine::LetLeave();
        std::cout.flush();
        std::_Exit(*exitCode);  // at once: what libraries and services still hold need not be taken apart
    } catch (const std::exception& error) {
        std::fprintf(stderr, "The game can't start: %s.\n", error.what());
        return 1;
    }
}
