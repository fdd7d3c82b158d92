#pragma once
#include "DateManager.h"
#include "Engine/Interface/Label.h"
#include "KorBaff.h"

// The booster in the garage, with the time that is left. It is only there while it runs.
class KorBaffWidget : public Component {
    Ref<SceneObject> _shown;
    Ref<Label> timer;

    void OnCreated() override {
        BoosterOfKorness::KorBaff::onKorBaffUpdate.Add({this, &KorBaffWidget::Show});
        BoosterOfKorness::KorBaff::Instance().Init();
    }
    void Show() {
        const bool isActive = BoosterOfKorness::KorBaff::Instance().Activ();
        _shown->SetActive(isActive);
        timer->Object()->SetActive(isActive);
        if (isActive) DateManager::Instance()->WriteTimerOnLabel(timer, TimeCounterType::KorBaff);
    }

    DESCRIBE(KorBaffWidget, (Component), (), (_shown, timer))
};
