#pragma once
#include "Engine/Engine.h"

class PlayerManager_2;

// Answers the word "Replay": this machine's player comes back to life, or begins anew if he lives. All that follows
// from the word for him and for what he has with him is done here, in an order that has its reasons; nobody else does
// it. Screens of his death hear Events::onReplay.
class ReturnToLife : public Component {
    Ref<PlayerManager_2> _player;

    void OnCreated() override;
    void Return() const;

    DESCRIBE(ReturnToLife, (Component), (), (_player))
};
