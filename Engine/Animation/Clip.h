#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "Engine/Describe/Value.h"
#include "Engine/Maths/Pose.h"

// How the parts of a figure or a thing move over some time: a file below Assets/Clips. It moves only the parts that it
// names, each against its place at rest.
struct Clip {
    enum class Ease { Line, Soft, In, Out, Hold };  // how a key is reached
    struct Key {
        float t = 0;  // seconds
        Ease ease = Ease::Line;
        Vector3 shift;
        Quaternion turn;
        Vector3 scale = Vector3::One;
    };
    struct Part {
        int number = 0;
        std::vector<Key> keys;

        Pose At(float time) const;
    };
    struct Event {  // an operation that is called at some moment, with a value if it has one
        float t = 0;
        std::string name;
        Value value;
    };

    std::string path, name;  // "character/run", "run"
    float length = 0;        // seconds
    bool loop = false;
    std::vector<Part> parts;
    std::vector<Event> events;

    // By its path below Assets/Clips. Kept for as long as the program runs; none when there is none.
    static const Clip* Find(std::string_view path);

    // Parts are told apart by numbers, which those get that clips name. "." is the animated object itself, number 0.
    static int NumberOf(std::string_view part);
    static int FindNumber(std::string_view part);  // -1 when no clip names it
    static int Numbers();                          // how many there are so far
};

// A clip can be a field of a component.
void ReadText(std::string_view text, const Clip*& value);
std::string PrintText(const Clip* const& value);
