/*
 * Offers the modes as tiles and sends the player on to the one he picks. OnCreated builds the
 * tiles, and OnShow afterwards only decides about the invitation on the building tile. Taps on
 * tiles and the click handlers of single modes meet in Play, which leads to the missions, the
 * workbench, the choice of a map, a room with others or an offline game.
 */
#include "QuickBattlePanel.h"

#include "AnalyticsManager.h"
#include "DisableByLevel.h"
#include "Engine/Data/Localization.h"
#include "Engine/Interface/Interface.h"
#include "Engine/Text/Text.h"
#include "GameMode.h"
#include "MainScreenController.h"
#include "MenuController.h"
#include "MenuType.h"
#include "Messages.h"
#include "ModeRestrictController.h"
#include "ModeRules.h"
#include "ModeSelectPanel.h"
#include "RelayController.h"
#include "SelectMissionPanel.h"
#include "UserMaps.h"
#include "WayToWorkbench.h"

void QuickBattlePanel::OnCreated() {
    // AddTile reads mode.tile unchecked, so a mode without one must not get there.
    for (const ModeRules& mode : ModeRules::All())
        if (mode.tile && mode.match) AddTile(mode);
}
// The template has to hold a label, a button, "picture" and "best", as these are used without a
// check.
void QuickBattlePanel::AddTile(const ModeRules& mode) {
    const Ref<SceneObject> tile = Copy(_tile, _tiles);
    tile->SetName(mode.title);
    tile->GetBelow<Label>()->SetText(Localization::Text(mode.title));
    const Ref<TextureWidget> picture = tile->Child("picture")->Get<TextureWidget>();
    // An empty name keeps the picture of the template; which part of it is seen is set in either
    // case.
    if (*mode.tile->picture) picture->SetTexture(Texture::Load(mode.tile->picture));
    picture->SetSource(mode.tile->from, mode.tile->part);
    // Among friends the level only opens rooms of one's own.
    if (!mode.isFriendly) tile->Get<DisableByLevel>()->SetMode(int(mode.mode));
    // Stays empty for whoever can't build, which is why OnShow and OnBuildingClick check it first.
    if (mode.mode == GameMode::BuilderMode && MainScreenController::CanBuild())
        craftTutorialStarter = tile->Child("invitation");
    const Ref<SceneObject> best = tile->Child("best");
    // A mode without a record has a null pointer here, and a record of 0 is hidden too.
    best->SetActive(mode.best && *mode.best > 0);
    if (mode.best) best->GetBelow<Label>()->SetText(Text::Grouped(*mode.best));
    // The mode is copied into the function, which runs long after this call has ended.
    tile->Get<Button>()->onClick.Add({this, [this, chosen = mode.mode] { Play(chosen); }});
    tile->SetActive(true);
}

void QuickBattlePanel::OnShow() {
    if (!craftTutorialStarter) return;
    // While the player's maps aren't known yet he doesn't count as new, so nobody is invited by
    // mistake.
    const bool isNew = UserMaps::IsKnown() && !UserMaps::Newest();
    craftTutorialStarter->SetActive(isNew && ModeRestrictController::IsModeAvailable(int(GameMode::BuilderMode)));
}

void QuickBattlePanel::Play(GameMode mode) {
    // These two have ways of their own and are sorted out before the rules are asked, so a missing
    // match doesn't stop them.
    if (mode == GameMode::HamsterInvasion) return ShowSelectMissions();
    if (mode == GameMode::BuilderMode) return OnBuildingClick();
    const ModeRules& rules = ModeRules::Of(mode);
    if (!rules.match) return Messages::SayLater();
    // Has to come before the question of online or offline: here a map is chosen first, and
    // joining is left to that panel.
    if (rules.isFriendly) return ChooseMap(mode);
    AnalyticsManager::EventFirstMatches("BattleButtonClick");
    if (rules.isOnline) RelayController::JoinMap(int(mode), false);
    else RelayController::StartOfflineGame(int(mode));
}
void QuickBattlePanel::OnArenaClick() { Play(GameMode::Arena); }
void QuickBattlePanel::OnBotDeathmatchClick() { Play(GameMode::BotDeathMatch); }
void QuickBattlePanel::OnCapturePointClick() { Play(GameMode::CapturePoint); }
void QuickBattlePanel::OnBattleRoyaleClick() { Play(GameMode::BattleRoyale); }
void QuickBattlePanel::ShowSelectMissions() { SelectMissionPanel::ShowPanel(); }

void QuickBattlePanel::ChooseMap(GameMode mode) {
    // Set before the menu opens, because ModeSelectPanel picks its button by this value when it is
    // shown.
    ModeSelectPanel::SelectedMode = int(mode);
    MenuEvents::OpenMenuEvent(MenuType::ModeSelect);
}

void QuickBattlePanel::OnBuildingClick() {
    WayToWorkbench::Go();
    // Gone for now; OnShow brings it back as long as the player still has no map and the mode is
    // available.
    if (craftTutorialStarter) craftTutorialStarter->SetActive(false);
}
