#include "Lifeline.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <chrono>
#include <csignal>
#include <cstdlib>
#include <stdexcept>
#include <thread>

void Lifeline::Follow(const std::string& file) {
    const int handle = open(file.c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600);
    if (handle < 0) throw std::runtime_error(file + " can't be opened");
    std::thread([handle] {
        // For whoever ends the program himself, or needs it again at once.
        constexpr std::chrono::milliseconds grace(300);
        // For the program, which may have something to say to others.
        constexpr std::chrono::milliseconds farewell(2000);
        while (true) {
            if (flock(handle, LOCK_EX)) continue;
            flock(handle, LOCK_UN);
            std::this_thread::sleep_for(grace);
            if (flock(handle, LOCK_EX | LOCK_NB)) continue;
            kill(getpid(), SIGTERM);
            std::this_thread::sleep_for(farewell);
            std::_Exit(0);
        }
    }).detach();
}
