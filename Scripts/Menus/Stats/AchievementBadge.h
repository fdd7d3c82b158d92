#pragma once
#include "AchievementController.h"
#include "Engine/Engine.h"
#include "SocialServicesConnection.h"

// Shows its mark while a reward waits for the player to sign in to the game service.
class AchievementBadge : public Component {
    Ref<SceneObject> _badge;

    void OnCreated() override {
        SocialServicesConnection::onConnectSuccess.Add({this, [this] { _badge->SetActive(false); }});
    }
    void OnActivated() override { Start(Look()); }
    Routine Look() {
        _badge->SetActive(false);
        co_await Seconds(1);  // he may be signed in again at the start
        co_await Until([] { return !ServerCopy::IsAnyMissing(); });
        _badge->SetActive(!SocialServicesConnection::isInstanceConnected() && AchievementController::IsRewardWaiting());
    }

    DESCRIBE(AchievementBadge, (Component), (), (_badge))
};
