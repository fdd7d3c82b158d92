#pragma once
#include "Engine/Engine.h"

// Ends the game in good order: what was not sent yet is kept, and the server is told.
class QuitGame : public Component {
public:
    void QuitGameNow();
    static void QuitGameNowKick();  // when there is no session any more

private:
    DESCRIBE(QuitGame, (Component), (QuitGameNow))
};
