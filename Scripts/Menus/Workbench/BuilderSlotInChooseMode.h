#pragma once
#include "Engine/Engine.h"
#include "Engine/Interface/Label.h"
#include "Engine/Interface/TextureWidget.h"

// The player's own map in the mode selection, beside its RadioButtonMap: closed until the map is finished and fits the
// mode. Where people play on such maps it invites him to build one.
class BuilderSlotInChooseMode : public Component {
public:
    void Init();  // also when another mode is chosen

private:
    Ref<TextureWidget> texturePreview;
    Ref<Label> title, why;
    Ref<SceneObject> notFinishedLabel, invitation;

    void OnCreated() override { Init(); }

    DESCRIBE(BuilderSlotInChooseMode, (Component), (Init), (texturePreview, title, why, notFinishedLabel, invitation))
};
