#pragma once
#include <coroutine>
#include <exception>
#include <string>
#include <utility>
#include <vector>

#include "Engine/Describe/Value.h"
#include "Engine/Routines/Routine.h"

// What a line does, written from top to bottom as it happens, with `co_await NextFrame()` in between.
// It ends with `co_return` and the answer that is printed behind the line, or with an error, which ends the program.
class DriverTask {
public:
    struct promise_type {
        std::string answer;
        std::exception_ptr error;

        DriverTask get_return_object() { return DriverTask(std::coroutine_handle<promise_type>::from_promise(*this)); }
        std::suspend_always initial_suspend() noexcept { return {}; }
        std::suspend_always final_suspend() noexcept { return {}; }
        void return_value(std::string text) { answer = std::move(text); }
        void unhandled_exception() { error = std::current_exception(); }
        std::suspend_always await_transform(NextFrame) { return {}; }
    };

    DriverTask(DriverTask&& other) noexcept : _run(std::exchange(other._run, nullptr)) {}
    ~DriverTask() {
        if (_run) _run.destroy();
    }

    // Works on until the next frame is needed. Answers whether it has ended; fails when the line has.
    bool Resume() {
        _run.resume();
        if (_run.promise().error) std::rethrow_exception(_run.promise().error);
        return _run.done();
    }
    const std::string& Answer() const { return _run.promise().answer; }

private:
    explicit DriverTask(std::coroutine_handle<promise_type> run) : _run(run) {}
    std::coroutine_handle<promise_type> _run;
};

// The words of a line behind its first one, taken from left to right. Quotes hold words together: "Street lamp".
class Words {
public:
    explicit Words(std::string_view line);

    bool AreLeft() const { return _next < _words.size(); }
    std::string Next() { return AreLeft() ? _words[_next++] : throw BadValue("the line is too short"); }
    template <class T>
    T Next() {
        return Value(Next()).As<T>();
    }
    template <class T>
    T NextOr(T otherwise) {
        return AreLeft() ? Next<T>() : otherwise;
    }
    std::vector<Value> Rest();

private:
    std::vector<std::string> _words;
    size_t _next = 0;
};

// A kind of line, for the whole run: `static const DriverLine look("look", "DX DY", &Look);`
struct DriverLine {
    using Begin = DriverTask (*)(Words words);
    DriverLine(const char* name, const char* usage, Begin begin);

    static DriverTask Start(const std::string& line);
    static std::string Help();
};
