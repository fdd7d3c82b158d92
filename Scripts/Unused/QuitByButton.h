#pragma once
#include "LevelLoader.h"

// Leads from where one waits back to the garage.
class QuitByButton : public Component {
public:
    void LoadApp() {
        if (Loading) Loading->SetActive(true);
        LevelLoader::LoadLevel("GaragePlayer");
    }

private:
    Ref<SceneObject> Loading;  // seen until the garage is there

    DESCRIBE(QuitByButton, (Component), (LoadApp), (Loading))
};
