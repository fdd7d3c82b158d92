#pragma once
#include "Engine/Engine.h"

class PlayerManager_2;

// Whoever is in deep water swims. His hands row, with the weapon low, unless they have something to do.
class Swimming : public Component {
public:
    void UseHands(float seconds = 1);

private:
    Ref<PlayerManager_2> _player;
    double _rowsAgain = 0;

    void OnFrame() override;
    void Row(bool rows) const;

    DESCRIBE(Swimming, (Component), (), (_player))
};
