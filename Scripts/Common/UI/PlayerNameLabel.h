/*
 * Copies UserData::Name into the label each frame, so a changed name appears without any event.
 */
#pragma once
#include "Engine/Engine.h"
#include "Engine/Interface/Label.h"
#include "UserData.h"

// Says who plays.
class PlayerNameLabel : public Label {
private:
    void OnActivated() override {
        Label::OnActivated();
        SetMarked(false);
        // Filled at once, not a frame later.
        OnFrame();
    }
    void OnFrame() override { SetText(UserData::Name); }

    DESCRIBE(PlayerNameLabel, (Label), ())
};
