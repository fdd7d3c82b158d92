#pragma once
#include "Engine/Engine.h"

// Lets the player leave the game where there is no garage yet: the key that leads back asks whether he wants to, and so
// does a button. It stands beside a PopupWindowsController that has a <QuitQuestion/>.
class WayOut : public Component {
public:
    void AskToLeave();

private:
    void OnFrame() override;

    DESCRIBE(WayOut, (Component), (AskToLeave))
};
