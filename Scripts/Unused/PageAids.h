#pragma once
#include "LevelLoader.h"
#include "SocialManager.h"

// What scenes of the edition for web pages hold: see SocialManager.

class GameState : public Component {
public:
    void Invite() { SocialManager::InviteFriends(); }

    DESCRIBE(GameState, (Component), (Invite))
};
class Orders : public Component {
public:
    void TestOrder() { SocialManager::Order(); }

    DESCRIBE(Orders, (Component), (TestOrder))
};

// Goes on to the first scene a moment after its own one has begun.
class loadmainmenu : public Component {
public:
    void Run() {
        constexpr int scene = 27;  // in the list of that edition
        LevelLoader::LoadLevel(scene);
    }

private:
    void OnFirstRun() override { CallLater("Run", 0.25f); }

    DESCRIBE(loadmainmenu, (Component), (Run))
};

// Hides what only other editions show.
class HideObject : public Component {
    bool DontHideObject = false;

    void OnCreated() override { Object()->SetActive(DontHideObject); }

    DESCRIBE(HideObject, (Component), (), (DontHideObject))
};

// Mark what belongs to other editions. They do nothing by themselves.
class VIPForIOS : public Component {
    DESCRIBE(VIPForIOS, (Component), ())
};
class CursorForWeb : public Component {
    DESCRIBE(CursorForWeb, (Component), ())
};
