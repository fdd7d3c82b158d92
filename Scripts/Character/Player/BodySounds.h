#pragma once
#include "Engine/Engine.h"

// What is heard and seen of a figure's feet and hands. Its clips say when.
class BodySounds : public Component {
public:
    float volume = 1;  // of the feet; one's own are softer than those of others

    void Step();
    void Stroke() { Hear("body/step/water", volume / 2); }
    void Foam();  // around him in the water
    void Jump() { Hear("body/jump", volume); }
    void Land() { HearLanding("body/land-soft", volume); }
    void LandHard() { HearLanding("body/land-hard", volume); }
    void MagazineOut() { HearWeapon("magazine-out"); }
    void MagazineIn() { HearWeapon("magazine-in"); }
    void Bolt() { HearWeapon("bolt"); }
    void Shell() { Hear("weapons/handling/shell"); }
    void Pump() { Hear("weapons/handling/pump"); }
    void RocketIn() {
        Hear("weapons/handling/magazine-in");
        Hear("weapons/handling/pump");
    }
    void Pin() { Hear("weapons/handling/empty"); }
    void Clap() { Hear("body/clap"); }
    void Fall() { HearLanding("body/land-hard", 1); }

private:
    void HearLanding(const std::string& sound, float loudness) const;
    void HearWeapon(const std::string& beat) const;  // as the one in his hands sounds
    void Hear(const std::string& sound, float loudness = 1) const {
        Sounds::PlayAt(Sound::Find(sound), Object()->Position(), loudness);
    }

    DESCRIBE(BodySounds, (Component),
        (volume, Step, Stroke, Foam, Jump, Land, LandHard, MagazineOut, MagazineIn, Bolt, Shell, Pump, RocketIn, Pin,
            Clap, Fall))
};
