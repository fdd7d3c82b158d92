#pragma once
#include "Engine/Data/StoredSettings.h"
#include "ObjectTrees.h"

// Asks twice before a player gets back an older account: the
// question is the second page below its object. Only menus have it.
class ButtonRestoreAccount : public Component {
public:
    void Restore() { ShowPage(0); }
    void NoRestore() { ShowPage(0); }
    void RestoreConfirm() { ShowPage(1); }

private:
    void OnCreated() override {
        const std::string scene = Scenes::Active().Name();
        const bool isMenu = scene == "MainMenu" || scene == "Garage";
        const bool isDone = StoredSettings::Account().Get("LoadedDataFromServer", 0) == 1;
        if (!isMenu || isDone) Object()->SetActive(false);
    }
    void ShowPage(int number) { ObjectTrees::SelectChildByNumber(Object(), number, 2); }

    DESCRIBE(ButtonRestoreAccount, (Component), (Restore, NoRestore, RestoreConfirm))
};
