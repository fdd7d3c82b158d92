#pragma once
#include "Engine/Interface/ProgressBar.h"
#include "SelectMapItemHandler.h"

// Shows on the loading screen which battle is coming, and how near it is.
class LoadingMap : public Component {
private:
    Ref<SceneObject> _place;
    Ref<SelectMapItemHandler> _map;
    Ref<ProgressBar> _progress;
    Ref<Label> _about, _percent;

    void OnActivated() override;
    void ShowBattle();
    void OnFrame() override;

    DESCRIBE(LoadingMap, (Component), (), (_place, _map, _about, _progress, _percent))
};
