#pragma once
#include "Events.h"
#include "FollowKiller.h"
#include "UIFollowTarget.h"

// Stands over the one who killed the player until he comes back,
// so that he is found at once, far away and behind a wall too.
class KillerMark : public Component {
    Ref<UIFollowTarget> _mark;

    void OnCreated() override {
        FollowKiller::onBegin.Add({this, [this](const Ref<SceneObject>& killer) { _mark->target = killer; }});
        Events::onReplay.Add({this, &KillerMark::Leave});
        Events::broadcastString.Add({this, &KillerMark::Hear});
    }
    void Hear(const std::string& word) {
        if (word == "Finish") Leave();
    }
    void Leave() { _mark->target = {}; }
    void OnFrame() override {
        constexpr float near = 6;  // there he needs none
        const Ref<SceneObject>& killer = _mark->target;
        const Ref<Camera> eye = Camera::Main();
        _mark->Object()->SetActive(killer && Vector3::Distance(killer->Position(), eye->Object()->Position()) > near);
    }

    DESCRIBE(KillerMark, (Component), (), (_mark))
};
