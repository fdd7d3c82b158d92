#pragma once
#include "Engine/Engine.h"
#include "Engine/Interface/TouchNotices.h"
#include "Engine/Program/Program.h"

// Ends the game. What is still to be written or sent is put in order first.
class OnClickQuitGame : public Component, public TouchNotices {
    void OnClick() override { Program::Quit(); }

    DESCRIBE(OnClickQuitGame, (Component), ())
};
