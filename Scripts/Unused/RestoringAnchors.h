#pragma once
#include "Engine/Engine.h"
#include "Engine/Interface/Widget.h"

// Puts all widgets in place again when the game comes back from the background, where its window may have changed.
class RestoringAnchors : public Component, public AppNotices {
    void OnPause(bool paused) override {
        if (!paused) Start(Restore());
    }
    Routine Restore() {
        co_await Seconds(1);
        Log::Information("ResetAchors");
        Widget::RefreshAllAnchors();
    }

    DESCRIBE(RestoringAnchors, (Component), ())
};
