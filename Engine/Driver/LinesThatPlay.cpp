/*
 * Feeds the game what a person does with keys, mouse and fingers, through InputFeed. Each line is
 * a coroutine that feeds its input and lets a frame pass before the next line begins. Those that
 * take a time measure it by Time::Real and so need more or fewer frames as the game runs. What is
 * pressed by Hold stays down over the following lines until Release, and the places of the fingers
 * are kept between lines too.
 */
#include <map>

#include "DriverLine.h"
#include "Engine/Input/InputFeed.h"
#include "Engine/Maths/Numbers.h"
#include "Engine/Time/RunState.h"
#include "Engine/Time/Time.h"

// Each of these ends after the frame in which the game has seen what was done.
namespace {
    DriverTask Press(Words words) {
        const Key key = words.Next<Key>();
        const double end = Time::Real() + words.NextOr(0.);
        InputFeed::Press(key);
        // The key is down for at least one frame, even with no seconds given. The small tolerance
        // keeps a rounding error from costing another frame.
        do co_await NextFrame();
        while (Time::Real() < end - 1e-6);
        InputFeed::Release(key);
        co_await NextFrame();
        co_return "";
    }

    DriverTask Hold(Words words) {
        InputFeed::Press(words.Next<Key>());
        co_await NextFrame();
        co_return "";
    }

    DriverTask Release(Words words) {
        InputFeed::Release(words.Next<Key>());
        co_await NextFrame();
        co_return "";
    }

    DriverTask Type(Words words) {
        std::string text = words.Next();
        while (words.AreLeft()) text += " " + words.Next();
        InputFeed::Type(text);
        co_await NextFrame();
        co_return "";
    }

    DriverTask Look(Words words) {
        // Declared in this order, so that DX is taken from the words before DY.
        const float right = words.Next<float>(), up = words.Next<float>();
        InputFeed::MoveMouseBy({right, up});
        co_await NextFrame();
        co_return "";
    }

    DriverTask Drag(Words words) {
        // Braces evaluate from left to right, so X is taken before Y; the arguments of a function
        // call have no such order.
        const Vector2 from{words.Next<float>(), words.Next<float>()};
        const Vector2 to{words.Next<float>(), words.Next<float>()};
        const double start = Time::Real(), seconds = words.Next<double>();
        InputFeed::MoveMouseTo(from);
        InputFeed::Press(Key::Mouse0);
        for (float share = 0; share < 1;) {
            co_await NextFrame();
            // The share follows the clock, not the count of frames: 0.5 s into a drag of 2 s the
            // mouse is a quarter of the way. With 0 seconds it arrives after one frame.
            share = seconds > 0 ? Clamp01(float((Time::Real() - start) / seconds)) : 1;
            InputFeed::MoveMouseTo(from + (to - from) * share);
        }
        // The mouse rests at its goal for a frame before the button goes up.
        co_await NextFrame();
        InputFeed::Release(Key::Mouse0);
        co_await NextFrame();
        co_return "";
    }

    // Where the fingers are that a person has on the screen, by their numbers.
    std::map<int, Vector2> fingers;
    BEGINS_ANEW(fingers)

    DriverTask PutFinger(Words words) {
        const int finger = words.Next<int>();
        const Vector2 to{words.Next<float>(), words.Next<float>()};
        const double start = Time::Real(), seconds = words.NextOr(0.);
        // A finger that is already there keeps its entry, so `from` is where it was last. A new
        // one begins right at its goal and skips the loop, whatever seconds are given.
        const auto [there, isNew] = fingers.try_emplace(finger, to);
        const Vector2 from = there->second;
        if (isNew) InputFeed::MoveFinger(finger, TouchPhase::Began, to);
        for (float share = 0; !isNew && share < 1;) {
            co_await NextFrame();
            share = seconds > 0 ? Clamp01(float((Time::Real() - start) / seconds)) : 1;
            InputFeed::MoveFinger(finger, TouchPhase::Moved, from + (to - from) * share);
        }
        fingers[finger] = to;
        co_await NextFrame();
        co_return "";
    }

    DriverTask LiftFinger(Words words) {
        const auto finger = fingers.find(words.Next<int>());
        if (finger == fingers.end()) throw BadValue("that finger isn't on the screen");
        // Uses the entry before it is erased, as the iterator is invalid afterwards.
        InputFeed::MoveFinger(finger->first, TouchPhase::Ended, finger->second);
        fingers.erase(finger);
        co_await NextFrame();
        co_return "";
    }

    const DriverLine press("press", "KEY [SECONDS]", &Press);
    const DriverLine hold("hold", "KEY", &Hold);
    const DriverLine release("release", "KEY", &Release);
    const DriverLine type("type", "TEXT", &Type);
    const DriverLine look("look", "DX DY", &Look);
    const DriverLine drag("drag", "X1 Y1 X2 Y2 SECONDS", &Drag);
    const DriverLine finger("finger", "NUMBER X Y [SECONDS]", &PutFinger);
    const DriverLine lift("lift", "NUMBER", &LiftFinger);
}
