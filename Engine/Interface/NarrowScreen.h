#pragma once
#include "Engine/Objects/SceneObject.h"

// Makes a widget look as it should on a narrow screen, and back when the screen grows wide.
class NarrowScreen : public Component {
public:
    struct Change {
        Ref<SceneObject> object;
        std::string attribute, wide, narrow;
        DESCRIBE(Change, (), (object, attribute, wide, narrow))
    };
    std::vector<Change> changes;

private:
    void OnCreated() override { OnFrame(); }
    void OnActivated() override { OnFrame(); }  // the screen may have changed meanwhile
    void OnFrame() override;

    bool _isNarrow = false;

    DESCRIBE(NarrowScreen, (Component), (changes), (_isNarrow))
};
