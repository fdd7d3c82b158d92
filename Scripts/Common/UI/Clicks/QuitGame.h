#pragma once
#include "Engine/Engine.h"
#include "Engine/Program/Program.h"

// Lets a button end the game. Services that have something to put in order hear of the end by themselves.
class QuitGame : public Component {
public:
    void QuitGameNow() { Program::Quit(); }

private:
    DESCRIBE(QuitGame, (Component), (QuitGameNow))
};
