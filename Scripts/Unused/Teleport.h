#pragma once
#include "CameraController.h"
#include "Engine/Engine.h"
#include "Engine/Rooms/NetworkView.h"

// Carries whatever of this machine comes into its trigger to one of its places, by chance.
class Teleport : public Component, public TriggerNotices {
    std::vector<Ref<SceneObject>> teleportPoints;
    bool getChildrenAsPoints = false;  // too

    void OnCreated() override {
        if (getChildrenAsPoints)
            for (const Ref<SceneObject>& child : Object()->Children()) teleportPoints.push_back(child);
        // Their signs were for whoever made the map.
        for (const Ref<SceneObject>& point : teleportPoints)
            if (const Ref<Model> sign = point->Get<Model>()) sign->SetEnabled(false);
    }
    void OnTriggerEntered(const Ref<Collider>& other) override {
        const Ref<NetworkView> view = other->Object()->Get<NetworkView>();
        if (!view || !view->IsMine() || teleportPoints.empty()) return;
        const Pose place = teleportPoints[Random::Between(size_t(0), teleportPoints.size())]->WorldPose();
        other->Object()->SetPosition(place.position);
        other->Object()->SetRotation(place.rotation);
        const Ref<CameraController> look = other->Object()->Get<CameraController>();
        if (look) look->SetRotation(place.rotation.EulerAngles());
    }

    DESCRIBE(Teleport, (Component), (), (teleportPoints, getChildrenAsPoints))
};
