#include <enet/enet.h>

#include <chrono>

// In place of the library's own, which follows the date of the machine: when that jumps forward, or after a sleep, all
// would seem to have been silent for as long.
extern "C" enet_uint32 enet_time_get() {
    using namespace std::chrono;
    return enet_uint32(duration_cast<milliseconds>(steady_clock::now().time_since_epoch()).count());
}
