#pragma once
#include "Engine/Engine.h"

// What the builder's buttons ask before they do something: a map is
// saved under a name, and nothing of it goes without a question.
class BuilderPopups : public Component {
public:
    void OnSave();
    void OnSaveAndQuitConfirm();
    void OnQuit();
    void OnChangeName();
    void OnClear();

private:
    void OnFrame() override;

    DESCRIBE(BuilderPopups, (Component), (OnSave, OnSaveAndQuitConfirm, OnQuit, OnChangeName, OnClear))
};
