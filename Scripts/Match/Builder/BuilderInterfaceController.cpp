/*
 * Fills the palette and keeps the builder's screen up to date. CreateSlots remembers the chosen
 * tab and builds its shelves from template objects; RecreateSlots does the same again for that tab
 * and keeps the scroll position. A change of counts only refreshes the slots that stand there,
 * while new craft info rebuilds them. What depends on the camera, the map's name or the elements
 * in the scene is asked anew in each frame. Choices of land and sky go to TerrainController,
 * picked by the prefix of their names.
 */
#include "BuilderInterfaceController.h"

#include "BuildElementsController.h"
#include "BuilderController.h"
#include "Dal/DAL/Settings.h"
#include "Engine/Data/GameData.h"
#include "Engine/Data/Localization.h"
#include "Events.h"
#include "MenuEvents.h"
#include "MenuType.h"
#include "ObjectTrees.h"
#include "SlotBuilder.h"
#include "SlotsCreator.h"
#include "TerrainController.h"
#include "TooltipController.h"
#include "TouchCamera.h"

void BuilderInterfaceController::OnCreated() {
    instance = this;
    BuilderController::onCountsChanged.Add({this, &BuilderInterfaceController::UpdateCountElements});
    // BuilderController listens to the same event and then calls onCountsChanged. Whichever of the
    // two hears it first, the slots are told to update after the recount.
    Events::onUpdateCraftInfo.Add({this, &BuilderInterfaceController::RecreateSlots});
    for (const Tab& tab : _tabs)
        tab.button->onClick.Add({this, [this, menu = tab.menu, section = tab.section] { CreateSlots(menu, section); }});
}
void BuilderInterfaceController::OnFirstRun() { RecreateSlots(); }

// The section matters only for blocks; land and special points have one set of shelves each.
static std::vector<SlotsCreator::Shelf> ShelvesOf(BuilderInterfaceController::BuilderMenu menu, int section) {
    using enum BuilderInterfaceController::BuilderMenu;
    if (menu == Terrain) return SlotsCreator::Terrain();
    return menu == Special ? SlotsCreator::Special() : SlotsCreator::Elements(section);
}

void BuilderInterfaceController::CreateSlots(BuilderMenu menu, int section) {
    _menu = menu;
    _section = section;
    for (const Tab& tab : _tabs) {
        // Both have to match, since several tabs may share the Elements menu and differ only in
        // their section.
        const bool isChosen = tab.menu == menu && tab.section == section;
        tab.button->SetChosen(isChosen);
        if (isChosen) _title->SetText(Localization::Text(tab.title));
    }
    ObjectTrees::DestroyAllChildren(_shelves);
    // The description belonged to a slot that is gone now.
    ShowTextField("");
    const Ref<SceneObject>& slot = menu == BuilderMenu::Terrain ? _terrainSlot : _elementSlot;
    for (const SlotsCreator::Shelf& shelf : ShelvesOf(menu, section)) {
        // A shelf with nothing on it would leave a bare heading.
        if (shelf.names.empty()) continue;
        const Ref<SceneObject> made = Copy(_shelf, _shelves);
        made->Child("title")->SetActive(!shelf.title.empty());
        made->Child("title")->Get<Label>()->SetText(Localization::Text(shelf.title));
        made->Child("text")->SetActive(!shelf.text.empty());
        made->Child("text")->Get<Label>()->SetText(Localization::Text(shelf.text));
        for (const std::string& name : shelf.names)
            Copy(slot, made->Child("slots"))->Get<SlotBuilder>()->SetElement(name);
    }
    // Another tab begins at the top. RecreateSlots puts the old position back after this.
    _shelves->GetAbove<ScrollView>()->Reset();
    _magnet->SetActive(menu == BuilderMenu::Elements);
    _more->SetActive(menu == BuilderMenu::Elements);
    // Only the land's tab turns this mode on, and every other tab turns it off. OnFrame reads it
    // back to hide _rotateCamera.
    if (TouchCamera::instance) TouchCamera::instance->TerrainMode(menu == BuilderMenu::Terrain);
}

// Such as after a purchase: he goes on where he was.
void BuilderInterfaceController::RecreateSlots() {
    const Ref<ScrollView> list = _shelves->GetAbove<ScrollView>();
    // Read before CreateSlots, which resets the list.
    const Vector2 position = list->Position();
    CreateSlots(_menu, _section);
    list->SetPosition(position);
}

void BuilderInterfaceController::UpdateCountElements() {
    for (const Ref<SlotBuilder>& slot : _shelves->GetAllBelow<SlotBuilder>()) slot->UpdateCount();
}

void BuilderInterfaceController::ShowTextField(const std::string& element) {
    _about->SetActive(!element.empty());
    // Stops before the lookups, as there is no element to ask about.
    if (element.empty()) return;
    const std::string& description = GameData::Text(element, "DescriptionKey");
    // The name itself is tried as a key first, then the name with "Title" behind it: for "Sky_2"
    // without a text of its own, "Sky_2Title" is shown.
    _aboutName->SetText(Localization::Text(Localization::Has(element) ? element : element + "Title"));
    _aboutText->Object()->SetActive(!description.empty());
    _aboutText->SetText(Localization::Text(description));
}

// Beside an empty map it stands already, and only moves.
void BuilderInterfaceController::TellToDrag() const {
    if (_hint->IsActive()) _hint->Get<WidgetMotion>()->Play("found");
    else TooltipController::CreateTooltip(Localization::Text("builder.drag"));
}

void BuilderInterfaceController::OnFrame() {
    const std::string& name = BuilderController::Instance->CurrentMapName();
    // A map without a name shows a text from the localization in its place.
    _name->SetText(name.empty() ? Localization::Text("1050") : name);
    _notLoaded->SetActive(DAL::Settings::HasWebHost() && !UserMaps::IsKnown());
    _rotateCamera->SetActive(!TouchCamera::instance->InTerrainMode());
    // Shown only on a tab of blocks that has shelves, and only while nothing stands below
    // parentElements. Special points stand below another parent, so they don't hide it.
    _hint->SetActive(_menu == BuilderMenu::Elements && _shelves->ChildCount() &&
        !BuildElementsController::instance->parentElements->ChildCount());
}

void BuilderInterfaceController::Walk() { BuilderController::Instance->StartTest(); }
void BuilderInterfaceController::TurnView(float degrees) { TouchCamera::instance->TurnBy(degrees); }

// Opens the craft menu with the section whose tab was chosen last.
void BuilderInterfaceController::BuyBlocks() { MenuEvents::OpenMenuEvent(MenuType::Craft, {_section}); }

// --- The land and the sky

static bool IsA(const std::string& name, const char* kind) { return name.starts_with(kind); }
// The prefix decides what changes: "Sky_2" goes to ChangeSky alone. A name with none of the four
// prefixes changes nothing, and one that the map has already isn't applied again.
void BuilderInterfaceController::EquipElement(const std::string& name) {
    const Ref<TerrainController>& map = TerrainController::instance;
    if (IsEquipped(name)) return;
    if (IsA(name, "Terrain_")) map->ChangeTerrain(name);
    if (IsA(name, "Texture_")) map->ChangeMaterial(name);
    if (IsA(name, "Sky_")) map->ChangeSky(name);
    if (IsA(name, "Environment_")) map->ChangeEnvironment(name);
}
// One name can be compared with all four, because the prefix keeps a sky from being taken for a
// terrain.
bool BuilderInterfaceController::IsEquipped(const std::string& name) {
    const TerrainController& map = *TerrainController::instance;
    return name == map.currentTerrain || name == map.currentMaterial || name == map.currentSky ||
        name == map.currentEnvironment;
}
