#pragma once
#include "Engine/Engine.h"

class Label;

// A map can be fought on when all points stand that it needs. This says in
// words which ones are missing, and from which level on others may come.
class FinishBuildController : public Component {
public:
    static bool mapFinished();
    // In words, a line for each kind of point: what a map lacks that has so many of a kind.
    static std::string WhatIsMissing(const std::function<int(const std::string& point)>& standing);

private:
    Ref<Label> _missing, _early;
    Ref<SceneObject> _unfinished, _finished;

    void OnActivated() override;
    void UpdateData();

    DESCRIBE(FinishBuildController, (Component), (mapFinished), (_missing, _early, _unfinished, _finished))
};
