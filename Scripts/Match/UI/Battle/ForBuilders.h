/*
 * Switches a set of parts on or off together, at activation and again on each frame, so they
 * follow the match without any event.
 */
#pragma once
#include "BuildInGameController.h"
#include "Life.h"
#include "RunningMatch.h"

// Shows what one builds with, where and while he may.
class ForBuilders : public Component {
    std::vector<Ref<SceneObject>> _parts;

    void OnActivated() override { Show(); }
    void OnFrame() override { Show(); }
    void Show() const {
        // If no match is running, only the first two conditions decide.
        const bool mayBuild = BuildInGameController::instance && !Life::Mine().isOver &&
            (!RunningMatch::Now || RunningMatch::Now->MayBuild());
        for (const Ref<SceneObject>& part : _parts) part->SetActive(mayBuild);
    }

    DESCRIBE(ForBuilders, (Component), (), (_parts))
};
