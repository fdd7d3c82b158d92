#pragma once
#include "Engine/Interface/Interface.h"

// On a narrow screen there is room for one announcement above the sight: each ends the one before it. Of those that
// come together the last in the list is read.
class OnlyNewest : public Component {
    std::vector<Ref<SceneObject>> _announcements;
    Ref<SceneObject> _newest;

    void OnAfterUpdates() override {
        if (!InterfaceRoot::Above(*Object()).IsNarrow()) return;
        const Ref<SceneObject> before = _newest;
        for (const Ref<SceneObject>& one : _announcements)
            if (one->IsActive() && one != before) _newest = one;
        for (const Ref<SceneObject>& one : _announcements)
            if (one != _newest) one->SetActive(false);
    }

    DESCRIBE(OnlyNewest, (Component), (), (_announcements))
};
