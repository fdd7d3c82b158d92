#include "Routine.h"

#include <vector>

#include "Engine/Log/Log.h"
#include "Engine/Objects/SceneObject.h"
#include "Engine/Time/Time.h"

// One started routine. It stays for as long as a handle or a waiting list holds it; the body goes when the routine
// ends. The body follows in the same piece of memory, so what each frame needs stands last.
struct alignas(16) Routine::Run {
    std::vector<Routine> awaitedBy;
    Routine part;                              // the one that this runs right now as a part of itself
    Run *previous = nullptr, *next = nullptr;  // of the same host
    std::function<bool()> condition;
    double due = 0;

    int holders = 0;
    enum class Wait : char { Frame, Time, RealTime, Condition } wait = Wait::Frame;
    bool inside = false, stopped = false;  // `stopped` while inside: end at the next wait
    Component* host = nullptr;
    std::coroutine_handle<promise_type> body;
};

namespace {
    using List = std::vector<Routine>;
    // What still waits when the program is ended from outside is
    // left as it is: the things that it speaks of may be gone.
    [[clang::no_destroy]] List begun;  // have begun to wait for a frame: the next one resumes them
    [[clang::no_destroy]] List due;    // those that this frame resumes
    [[clang::no_destroy]] List endList;
    [[clang::no_destroy]] List physicsList;
    // The one that runs now: when it waits for the next frame, this very handle goes on.
    [[clang::no_destroy]] Routine resumed;
    size_t running = 0;
}

// ---------------------------------------------------------------- the handle

Routine::Routine(Run* run) : _run(run) { _run->holders++; }
Routine::Routine(const Routine& other) : _run(other._run) {
    if (_run) _run->holders++;
}
Routine::Routine(Routine&& other) noexcept : _run(std::exchange(other._run, nullptr)) {}
Routine& Routine::operator=(Routine other) noexcept {
    std::swap(_run, other._run);
    return *this;
}
void Routine::LetGo() {
    if (!--_run->holders) Free(*_run);
}
void Routine::Free(Run& run) {
    if (run.body) {
        Log::Warning("A routine was made but never started: it runs only by Start(...) or co_await.");
        run.body.destroy();
    }
    run.~Run();
    ::operator delete(&run);
}

bool Routine::IsRunning() const { return _run && _run->host && !_run->stopped; }
void Routine::Stop() {
    if (IsRunning()) Routines::End(*_run);
}

// ---------------------------------------------------------------- what a body does

Routine::promise_type::promise_type(const Referable* body, int) : _body(body) {}

void* Routine::promise_type::operator new(size_t size) {
    return static_cast<Run*>(::operator new(sizeof(Run) + size)) + 1;
}

Routine Routine::promise_type::get_return_object() {
    const auto body = std::coroutine_handle<promise_type>::from_promise(*this);
    run = new (static_cast<Run*>(body.address()) - 1) Run;
    run->body = body;
    return Routine(run);
}

void Routine::promise_type::unhandled_exception() {
    LogCurrentError(run->host ? "a routine of " + run->host->ItsClass().name : "a routine");
}

static std::suspend_always WaitIn(List& list, Routine routine) {
    list.push_back(std::move(routine));
    return {};
}

std::suspend_always Routine::promise_type::await_transform(NextFrame) {
    run->wait = Run::Wait::Frame;
    return WaitIn(begun, resumed._run == run ? std::move(resumed) : Routine(run));
}
std::suspend_always Routine::promise_type::await_transform(EndOfFrame) { return WaitIn(endList, Routine(run)); }
std::suspend_always Routine::promise_type::await_transform(NextPhysicsStep) {
    return WaitIn(physicsList, Routine(run));
}

std::suspend_always Routine::promise_type::await_transform(Seconds wait) {
    await_transform(NextFrame());
    run->wait = Run::Wait::Time;
    run->due = Time::Now() + wait.seconds;
    return {};
}
std::suspend_always Routine::promise_type::await_transform(RealSeconds wait) {
    await_transform(NextFrame());
    run->wait = Run::Wait::RealTime;
    run->due = Time::Real() + wait.seconds;
    return {};
}
std::suspend_always Routine::promise_type::await_transform(Until wait) {
    await_transform(NextFrame());
    run->wait = Run::Wait::Condition;
    run->condition = std::move(wait.condition);
    return {};
}

std::suspend_always Routine::promise_type::await_transform(Routine other) {
    if (other && !other._run->host && other._run->body) {
        run->part = other;
        Routines::Start(*run->host, other, !run->stopped);
    }
    if (!other.IsRunning()) return await_transform(NextFrame());
    other._run->awaitedBy.push_back(Routine(run));
    return {};
}

// ---------------------------------------------------------------- all of them

Routine Routines::Start(Component& host, Routine routine, bool allowed) {
    if (!routine || routine._run->host || !routine._run->body) return routine;
    Routine::Run& run = *routine._run;
    if (!allowed || host._ended || !host.Object() || !host.Object()->IsActive()) {
        std::exchange(run.body, {}).destroy();
        return routine;
    }

    run.host = &host;
    run.next = host._firstRoutine;
    if (run.next) run.next->previous = &run;
    host._firstRoutine = &run;
    running++;
    Resume(run);
    return routine;
}

void Routines::StopAll(Component& host) {
    // All are marked first, so that none goes on because another one has ended.
    std::vector<Routine> ending;
    for (Routine::Run* run = host._firstRoutine; run; run = run->next) {
        run->stopped = true;
        ending.push_back(Routine(run));
    }
    for (const Routine& routine : ending) End(*routine._run);
}

void Routines::Resume(Routine::Run& run) {
    run.inside = true;
    run.body.resume();
    run.inside = false;
    if (run.stopped || run.body.done()) [[unlikely]]
        End(run);
}

void Routines::End(Routine::Run& run) {
    if (run.inside) {
        run.stopped = true;
        return;
    }
    if (!run.host) return;

    const Routine held(&run);
    (run.previous ? run.previous->next : run.host->_firstRoutine) = run.next;
    if (run.next) run.next->previous = run.previous;
    run.host = nullptr;
    run.previous = run.next = nullptr;
    running--;
    std::exchange(run.body, {}).destroy();
    run.condition = nullptr;

    std::exchange(run.part, {}).Stop();
    for (const Routine& waiting : std::exchange(run.awaitedBy, {}))
        if (waiting.IsRunning() && waiting._run->host->Object()->IsActive()) Resume(*waiting._run);
}

// Those that begin to wait meanwhile take part from the next walk on.
static List TakeAll(List& list) {
    List taken;
    taken.reserve(list.size());
    taken.swap(list);
    return taken;
}

void Routines::ResumeAfterPhysicsStep() {
    for (const Routine& routine : TakeAll(physicsList))
        if (routine.IsRunning()) Resume(*routine._run);
}

void Routines::ResumeAtEndOfFrame() {
    for (const Routine& routine : TakeAll(endList))
        if (routine.IsRunning()) Resume(*routine._run);
}

void Routines::BeginFrame() { due.swap(begun); }

void Routines::ResumeDue() {
    for (size_t i = 0; i < due.size(); i++) {
        // Waiting for memory is most of the work here.
        if (i + 4 < due.size()) __builtin_prefetch(&due[i + 4]._run->body);
        if (!due[i].IsRunning()) continue;
        resumed = std::move(due[i]);
        Routine::Run& run = *resumed._run;
        if (run.wait == Routine::Run::Wait::Frame || IsOver(run)) Resume(run);
        else if (resumed.IsRunning()) begun.push_back(std::move(resumed));
    }
    resumed = {};
    due.clear();
}

bool Routines::IsOver(Routine::Run& run) {
    if (run.wait == Routine::Run::Wait::Time) return Time::IsReached(run.due);
    if (run.wait == Routine::Run::Wait::RealTime) return Time::Real() >= run.due - 1e-6;

    bool holds = false, failed = true;
    run.inside = true;  // the condition may stop the very routine that waits for it
    Guard([&] { return "what a routine of " + run.host->ItsClass().name + " waits for"; },
        [&] {
            holds = run.condition();
            failed = false;
        });
    run.inside = false;
    if (run.stopped || failed) End(run);
    return holds && run.host;
}

size_t Routines::Running() { return running; }
