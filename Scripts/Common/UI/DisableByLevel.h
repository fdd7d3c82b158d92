#pragma once
#include "Engine/Interface/Button.h"
#include "Engine/Interface/Label.h"
#include "Engine/Interface/Sprite.h"

// Locks what the player has not the level for yet, and says which one that is. It opens as soon as he reaches it.
class DisableByLevel : public Component {
public:
    enum class TextType { Short, Full };  // "12 lvl", "Opens at level 12"

    void SetMode(int mode) {  // whose level counts
        modeNum = mode;
        Init();
    }
    void Init(int newLevel = 0);

private:
    Ref<Label> levelLabel;
    TextType textType = TextType::Short;
    int modeNum = 0;
    int minimumLevel = 0;  // in place of that of the mode
    std::vector<Ref<SceneObject>> enableIfNoLevelGOs;
    std::vector<Ref<Sprite>> alphaReduseIfNoLevelGOs;
    std::vector<Ref<Button>> switchButtonsEnabled;
    Ref<Component> disableColliderIfNoLevelGOs;

    void OnActivated() override;
    void OnDeactivated() override;

    DESCRIBE(DisableByLevel, (Component), (Init),
        (levelLabel, textType, modeNum, minimumLevel, enableIfNoLevelGOs, alphaReduseIfNoLevelGOs, switchButtonsEnabled,
            disableColliderIfNoLevelGOs))
};
DESCRIBE_ENUM(DisableByLevel::TextType, (Short, Full))
