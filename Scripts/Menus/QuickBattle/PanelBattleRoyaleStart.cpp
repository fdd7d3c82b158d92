/*
 * Fills a row with pictures of the items in random order and slides it without end while the panel
 * is shown. FillItems lays the row out as two equal halves, and OnFrame relies on that. The button
 * goes by way of the advertisements before a match, which are handed DoStart to join one.
 */
#include "PanelBattleRoyaleStart.h"

#include <cmath>

#include "AfterMatchAdsController.h"
#include "AnalyticsManager.h"
#include "Engine/Data/GameData.h"
#include "Engine/Maths/Random.h"
#include "GameMode.h"
#include "RelayController.h"

void PanelBattleRoyaleStart::FillItems() {
    // Both templates lie in the same grid as their copies and have to outlive them.
    for (const Ref<SceneObject>& earlier : _itemGrid->Object()->Children())
        if (earlier != _itemTemplateFlier && earlier != _itemTemplateLine) earlier->DestroyNow();
    std::vector<std::string> items = GameData::Items("BR_TrailsMechanisms");
    // Shuffled once for both rounds: halves in different order would show a jump when the slide
    // starts over.
    Random::Shuffle(items);
    for (int round = 0; round < 2; round++)
        for (const std::string& item : items) {
            const bool isFlier = GameData::Text(item, "Slot") == "Fliers";
            const Ref<SceneObject> cell = Copy(isFlier ? _itemTemplateFlier : _itemTemplateLine, _itemGrid->Object());
            cell->GetBelow<TextureWidget>()->SetTexture(Texture::Load("bricons/" + item));
            cell->SetActive(true);
        }
}
void PanelBattleRoyaleStart::OnFrame() {
    // In a row 600 wide, at speed 30, the slide starts over after 300 units, or 10 seconds, where
    // the second half looks just like the first.
    const float once = float(_itemGrid->Width()) / 2;
    // A row without width is left alone, because fmod by zero gives no number.
    if (once > 0) _itemGrid->Slide({-std::fmod(float(Time::Real()) * _speed, once), 0});
}

void PanelBattleRoyaleStart::StartBattleRoyale() {
    AnalyticsManager::EventFirstMatches("BattleButtonClick");
    BeforeMatchAdsController::Show(&PanelBattleRoyaleStart::DoStart);
}
void PanelBattleRoyaleStart::DoStart() { RelayController::JoinMap(int(GameMode::BattleRoyale), false); }
