#pragma once
#include "Engine/Engine.h"
#include "VirtualPlayer.h"

// Whoever hurts players without being one has a number from 1 on, which
// goes along with each hit: so they know who it was, and where he stands.
class Attacker {
public:
    static int Name(const Ref<SceneObject>& somebody) {
        constexpr int beyond = 10000;
        std::string name;
        int number = 0;
        do name = "Player" + std::to_string(number = Random::Between(1, beyond));
        while (Scenes::Find(name));
        somebody->SetName(name);
        return number;
    }
    // As the match knows him, if he can be beaten.
    static std::shared_ptr<VirtualPlayer> Record(int number, const std::string& name) {
        auto made = std::make_shared<VirtualPlayer>();
        made->Id = name + "#" + std::to_string(number);
        made->Nickname = name;
        made->PlayerType = PlayerType::Bot;
        return made;
    }
};
