/*
 * Shows the player's map, its state and his chosen blocks, and opens the builder or a room. Blocks
 * are drawn on activation and again when the craft event comes, while a routine rewrites the name
 * and state of the map every half second. An unsaved draft goes before the stored map in both
 * texts.
 */
#include "CraftMainPanel.h"

#include "BuildInGameController.h"
#include "Engine/Data/Localization.h"
#include "Events.h"
#include "FinishBuildController.h"
#include "GameMode.h"
#include "MainScreenController.h"
#include "MenuEvents.h"
#include "MenuType.h"
#include "Messages.h"
#include "OpenCloseBuilder.h"
#include "OwnRoom.h"
#include "PostponeController.h"
#include "UserMaps.h"

void CraftMainPanel::OnCreated() { Events::onUpdateCraftInfo.Add({this, &CraftMainPanel::ShowBlocks}); }
void CraftMainPanel::OnActivated() {
    ShowBlocks();
    const Texture preview = UserMaps::GetMapPreview(1);
    _preview->Object()->Parent()->SetActive(bool(preview));  // with its frame
    _preview->SetTexture(preview);
    Start(ShowMap());
}

void CraftMainPanel::ShowBlocks() {
    const auto chosen = BuildInGameController::GetElements();
    // Pictures and elements share their index, so there may be fewer pictures than elements but
    // not more: at() would throw.
    for (size_t slot = 0; slot < _blocks.size(); slot++)
        _blocks[slot]->SetTexture(Texture::Load(chosen.at(slot).Icon()));
}

static std::string NameOf(const UserMaps::Map* map) {
    // No map can mean that there is none or that it isn't known yet; IsKnown tells which.
    if (!map) return Localization::Text(UserMaps::IsKnown() ? "builder.none" : "balance.loading");
    const std::string name = map->mapName.value_or("");
    return name.empty() ? Localization::Text("1050") : name;
}
// The first thing that applies is shown: no saving on this device, no map, not sent yet, and only
// then whether it is finished. A finished map still shows OwnRoom's reason if there is one.
static std::string StateOf(const UserMaps::Map* map) {
    if (!PostponeController::CanSave()) return Localization::Text("notice.disk.unsaved");
    if (!map) return Localization::Text("builder.none.text");
    if (!UserMaps::AreSent()) return Localization::Text("notice.unsent");
    const std::string early = OwnRoom::WhyTooEarly();
    if (map->IsFinished()) return early.empty() ? Localization::Text("builder.finished") : early;
    // WhatIsMissing gets this to ask how many points of a name the map holds.
    const auto countOf = [map](const std::string& point) {
        return int(std::ranges::count(map->spec, point, &Marrow::Legacy::MapCraft::SpecialPosition::Name));
    };
    return Localization::Text("builder.missing") + "\n" + FinishBuildController::WhatIsMissing(countOf);
}
// It may still be loaded, and what he has saved reaches the services later.
Routine CraftMainPanel::ShowMap() {
    // Copied once before the loop, so the pointer to it stays good over the waits; a draft made
    // later shows after the next activation.
    const std::optional<UserMaps::Map> draft = UserMaps::HasDraft() ? UserMaps::Newest() : std::nullopt;
    while (true) {
        // The stored map is fetched anew each round, so no pointer to it is used after a wait.
        const UserMaps::Map* const map = draft ? &*draft : UserMaps::GetMapData(1);
        _name->SetText(NameOf(map));
        // While the map is still unknown the state stays empty, and the name says that it is
        // loading.
        _state->SetText(draft ? Localization::Text("builder.unsaved") : UserMaps::IsKnown() ? StateOf(map) : "");
        co_await RealSeconds(0.5f);
    }
}

void CraftMainPanel::OnBuilderClick() { OpenCloseBuilder::Open(); }
void CraftMainPanel::OnRoomClick() {
    // The same check that closes the map in the mode selection, here with its reason as a message
    // for 3 seconds.
    if (const std::string why = OwnRoom::WhyNotOnOwnMap(); !why.empty()) return Messages::Show(why, 3);
    MenuEvents::OpenMenuEvent(MenuType::CreateRoom, {GameMode::TeamBattle});
}
void CraftMainPanel::Close() {
    // Does nothing while a window is open.
    if (MainScreenController::AreAllWindowsClosed()) MainScreenController::SwitchToGarage();
}
