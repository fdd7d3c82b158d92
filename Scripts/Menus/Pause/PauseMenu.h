#pragma once
#include "AnalyticsManager.h"
#include "Battle.h"
#include "BattleController.h"
#include "Engine/Data/Localization.h"
#include "Engine/Interface/Interface.h"
#include "Engine/Rooms/Relay.h"
#include "Extenders.h"
#include "Life.h"
#include "MapRating.h"
#include "MenuBase.h"
#include "MenuType.h"
#include "ModeController.h"

// The battle stands still, or goes on behind it when others play too. From here one comes to the options and out,
// and reads how the match stands, or before it begins who is there.
class PauseMenu : public MenuBase {
public:
    // Asks first where that costs something, or how he liked the map.
    void Leave() {
        const Ref<BaseMatchController> match = BattleController::GetController();
        // It is won or lost by now, or nobody wins or loses there.
        const bool costsNothing = match && (match->IsDecided() || match->GetMatchResult() == MatchResult::Leave);
        if (!costsNothing || MapRating::IsWanted()) return MenuEvents::OpenMenuEvent(MenuType::ExitBattle);
        AnalyticsManager::EventFirstMatches("BattleExit");
        Battle::Leave();
    }

private:
    Ref<SceneObject> _score, _back;
    Ref<Label> _title, _room;  // what the room is called, where others can come

    void OnShow() override {
        LocalizedText::Write(*_title, ModeController::isOnline ? "@pause.online" : "@0433");
        _score->SetActive(bool(BattleController::GetController()));
        _room->Object()->SetActive(ModeController::isOnline && Relay::Room());
        if (Relay::Room()) _room->SetText(StringExtender::CleanName(Relay::Room()->name));
        AnalyticsManager::EventFirstMatches("BattleMenuOpen");
    }
    // As many names as have room are seen at once. He may die behind this window.
    void OnFrame() override {
        _back->GetBelow<Label>()->SetText(Localization::Text(Life::Mine().isOver ? "button.back" : "pause.go"));
        constexpr float highest = 560;
        const Ref<Widget> frame = _score->Get<Widget>();
        const float height = std::min(highest, float(frame->Height()) + _score->GetBelow<ScrollView>()->Range().y);
        if (_score->IsActive() && height > float(frame->Height())) frame->SetHeight(Length::Fixed(height));
    }

    DESCRIBE(PauseMenu, (MenuBase), (Leave), (_title, _score, _back, _room))
};
