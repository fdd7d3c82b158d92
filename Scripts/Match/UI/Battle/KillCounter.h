#pragma once
#include "Engine/Interface/Interface.h"
#include "Engine/Rooms/Relay.h"
#include "Events.h"
#include "VirtualPlayer.h"

// How many this machine's player has killed in this battle, also before he lost the way to the others and came back.
class KillCounter : public Component {
    Ref<Label> _label;
    int _kills = 0;

    void OnCreated() override {
        const auto count = [this](const auto& killer, const auto&, const std::string&) {
            if (killer && killer->IsMyPlayer()) _label->SetText(std::to_string(++_kills));
        };
        Events::OnPlayerKill.Add({this, count});
        _kills = VirtualPlayer::Of(Relay::LocalPlayer())->Kills;
        _label->SetText(std::to_string(_kills));
    }

    DESCRIBE(KillCounter, (Component), (), (_label))
};
