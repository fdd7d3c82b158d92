#pragma once
#include <memory>
#include <string>
#include <vector>

#include "Engine/Describe/Describe.h"
#include "Engine/Maths/Vector.h"

class SoundFile;

// What can be heard: a line of Assets/Sounds/sounds.xml, or else just a file below that folder.
struct Sound {
    std::string name;                // "weapons/rifle/shot"
    std::vector<std::string> files;  // in the folder of the name; one of them is picked each time
    float volume = 1;
    Vector2 pitch{1, 1};      // the lowest and the highest
    float near = 0, far = 0;  // meters to full volume and to silence; without these it is heard everywhere alike
    int priority = 3;         // 0 to 5; the lowest is dropped first when too many play
    bool loop = false;
    Vector2 fade;        // seconds in which it comes, and in which it goes when it is stopped
    bool music = false;  // silent for players who want none

    // What is left of it far away: "weapons/rifle/shot-far". The
    // two blend between its `near` and the `far` of this one.
    const Sound* afar = nullptr;

    bool HasPlace() const { return far > 0; }
    // The share of its volume that arrives over so many meters, and what its version for afar has of that.
    struct Arriving {
        float close = 0, afar = 0;
    };
    Arriving Over(float distance) const;

    float Length() const;  // seconds, of the first file
    int Rate() const;      // samples a second
    const SoundFile& File(size_t index) const;

    // Kept for as long as the program runs; none when there is
    // none. From here on it is made ready to be played at once.
    static const Sound* Find(std::string_view name);

private:
    void Prepare() const;
    mutable std::vector<std::shared_ptr<const SoundFile>> _opened;

    DESCRIBE(Sound, (), (name, files, volume, pitch, near, far, priority, loop, fade, music))
};

// A sound can be a field of a component.
void ReadText(std::string_view text, const Sound*& value);
std::string PrintText(const Sound* const& value);
