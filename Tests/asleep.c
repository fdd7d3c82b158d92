// Loaded before the programs of a machine that can sleep (Tests/asleep). How many seconds it has slept stands in the file SLEPT.
#define _GNU_SOURCE
#include <dlfcn.h>
#include <errno.h>
#include <fcntl.h>
#include <pthread.h>
#include <stdlib.h>
#include <sys/mman.h>
#include <sys/syscall.h>
#include <time.h>
#include <unistd.h>

static const char* slept = "0";
__attribute__((constructor)) static void Begin(void) {
    const int file = open(getenv("SLEPT"), O_RDONLY | O_CLOEXEC);
    void* const text = mmap(NULL, 1, PROT_READ, MAP_SHARED, file, 0);
    if (text != MAP_FAILED) slept = text;
    close(file);
}
static time_t Slept(clockid_t clock) {
    const int isSteady = clock == CLOCK_MONOTONIC || clock == CLOCK_MONOTONIC_RAW || clock == CLOCK_MONOTONIC_COARSE;
    return isSteady ? atol(slept) : 0;
}

int clock_gettime(clockid_t clock, struct timespec* time) {
    const long result = syscall(SYS_clock_gettime, clock, time);
    if (!result) time->tv_sec -= Slept(clock);
    return (int)result;
}

// Whoever waits until a moment means one of that clock.
int clock_nanosleep(clockid_t clock, int flags, const struct timespec* time, struct timespec* rest) {
    struct timespec moment = *time;
    if (flags & TIMER_ABSTIME) moment.tv_sec += Slept(clock);
    return syscall(SYS_clock_nanosleep, clock, flags, &moment, rest) ? errno : 0;
}
int pthread_cond_clockwait(pthread_cond_t* condition, pthread_mutex_t* lock, clockid_t clock, const struct timespec* until) {
    int (*const wait)(pthread_cond_t*, pthread_mutex_t*, clockid_t, const struct timespec*) = dlsym(RTLD_NEXT, "pthread_cond_clockwait");
    struct timespec moment = *until;
    moment.tv_sec += Slept(clock);
    return wait(condition, lock, clock, &moment);
}
