#pragma once
#include "DateManager.h"
#include "Deeds.h"
#include "Engine/Data/Localization.h"
#include "Engine/Interface/Label.h"
#include "Engine/Sound/Sounds.h"
#include "KorBaff.h"
#include "MainScreenController.h"

// The booster in the garage, with the time that is left. It is only there while it runs. When it has begun it comes up
// once the player sees the garage, and says for a moment what it is good for.
class KorBaffWidget : public Component {
    Ref<SceneObject> _shown, _note;
    Ref<Label> timer;

    void OnCreated() override {
        BoosterOfKorness::KorBaff::onKorBaffUpdate.Add({this, &KorBaffWidget::Show});
        BoosterOfKorness::KorBaff::Instance().Init();
        Deeds::Hear<Deeds::MarathonPrizeTaken>({this, [this](const auto&) { Start(Explain()); }});
    }
    // Whoever leaves the garage while it speaks doesn't find it speaking when he is back.
    void OnDeactivated() override {
        if (_note) _note->SetActive(false);
    }
    void Show() {
        const bool isActive = BoosterOfKorness::KorBaff::Instance().Activ();
        _shown->SetActive(isActive);
        timer->Object()->SetActive(isActive);
        if (isActive) DateManager::Instance()->WriteTimerOnLabel(timer, TimeCounterType::KorBaff);
    }
    Routine Explain() {
        co_await MainScreenController::waitAllWindowsClosed();
        _shown->SetActive(false);  // to come up once more
        Show();
        const BoosterOfKorness::KorBaff& booster = BoosterOfKorness::KorBaff::Instance();
        const std::string news = Localization::Text("booster.begins", booster.BoosterGold(), booster.BoosterExp());
        _note->GetBelow<Label>()->SetText(news);
        _note->SetActive(_shown->IsActive());
        if (_shown->IsActive()) Sounds::Play(Sound::Find("interface/badge"));
        co_await Seconds(6);
        _note->SetActive(false);
    }

    DESCRIBE(KorBaffWidget, (Component), (), (_shown, _note, timer))
};
