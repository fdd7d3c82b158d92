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
        Events::broadcastString.Add({this, [this](const std::string& word) {
                                         if (word == "Finish") Leave();
                                     }});
    }
    void Leave() { _mark->target = {}; }
    void OnFrame() override {
        constexpr float near = 6;  // there he needs none
        _mark->Object()->SetActive(
            _mark->target && Vector3::Distance(_mark->target->Position(), Camera::Main()->Object()->Position()) > near);
    }

    DESCRIBE(KillerMark, (Component), (), (_mark))
};
