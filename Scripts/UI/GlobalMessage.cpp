/*
 * Shows one message at a time: a new one stops the running slide and starts over. It runs on real
 * time, apart from the game's clock.
 */
#include "GlobalMessage.h"

void GlobalMessage::ShowMessage(const std::string& text, float time) {
    StopAll();
    _label->SetText(text);
    _canvas->SetActive(true);
    Start(Slide(time));
}

Routine GlobalMessage::Slide(float time) {
    constexpr double duration = 0.3;
    const double begin = Time::Real();
    while (Time::Real() < begin + duration) {
        // Halfway, left is 0.5 and its square 0.25, so three quarters of the way are done: the
        // frame slows down towards _finish.
        const float left = 1 - float((Time::Real() - begin) / duration);
        _frame->SetLocalPosition(_finish + (_start - _finish) * (left * left));
        co_await NextFrame();
    }
    _frame->SetLocalPosition(_finish);
    co_await RealSeconds(time);
    _canvas->SetActive(false);
}
