#pragma once
#include "Engine/Interface/Label.h"
#include "NewsController.h"

// Says how many pieces of news the player has not seen, and goes when he has seen them all.
class NewsBadge : public Component {
    Ref<SceneObject> _badge;
    Ref<Label> _count;
    int _shown = 0;

    void OnFrame() override {
        const int unread = NewsController::ShowAlertNews;
        if (std::exchange(_shown, unread) == unread) return;
        _count->SetText(std::to_string(unread));
        _badge->SetActive(unread > 0);
    }

    DESCRIBE(NewsBadge, (Component), (), (_badge, _count))
};
