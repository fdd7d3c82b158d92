#pragma once
#include "Engine/Interface/Interface.h"
#include "Events.h"
#include "VirtualPlayer.h"

// How many this machine's player has killed in this battle.
class KillCounter : public Component {
    Ref<Label> _label;
    int _kills = 0;

    void OnCreated() override {
        Events::OnPlayerKill.Add({this,
            [this](const std::shared_ptr<VirtualPlayer>& killer, const std::shared_ptr<VirtualPlayer>&,
                const std::string&) {
                if (killer && killer->IsMyPlayer()) _label->SetText(std::to_string(++_kills));
            }});
    }

    DESCRIBE(KillCounter, (Component), (), (_label))
};
