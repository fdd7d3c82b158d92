#pragma once
#include "Engine/Engine.h"

// What is heard and seen of a figure's feet and hands. Its clips say when.
class BodySounds : public Component {
public:
    void Step() {
        Hear("body/step/path");
        Effects::Play("step", {Object()->Position(), {}});
    }
    void Land() { Hear("body/land-soft"); }
    void LandHard() { Hear("body/land-hard"); }
    void MagazineOut() { Hear("weapons/handling/magazine-out"); }
    void MagazineIn() { Hear("weapons/handling/magazine-in"); }
    void Bolt() { Hear("weapons/handling/bolt"); }

private:
    void Hear(const char* sound) const { Sounds::PlayAt(Sound::Find(sound), Object()->Position()); }

    DESCRIBE(BodySounds, (Component), (Step, Land, LandHard, MagazineOut, MagazineIn, Bolt))
};
