#pragma once
#include "Engine/Engine.h"

// What is heard of a bot: its clips say when it steps and falls, its brain when it calls. It sits on the figure.
class BotVoice : public Component {
public:
    void Step() { Hear("step"); }
    void Fall() { Hear("step", 1.6f); }
    void MagazineIn() { Sounds::PlayAt(Sound::Find("weapons/handling/magazine-in"), Object()->Position()); }
    void Hear(const std::string& what, float loudness = 1) const {
        Sounds::PlayAt(Sound::Find("bots/" + kind + "/" + what), Object()->Position(), loudness);
    }

private:
    std::string kind = "stoker";

    DESCRIBE(BotVoice, (Component), (Step, Fall, MagazineIn), (kind))
};
