/*
 * Runs the places of the palette: shows what lies in one and how many there are, and lets a block
 * or point be dragged onto the map. A press stores the finger and the list's position; OnFrame
 * then watches that finger until it leaves the palette, when CreateElement hands it over to
 * BuildElementsController. Places for land and sky equip their element on a click instead.
 */
#include "SlotBuilder.h"

#include <algorithm>

#include "BlocksParamsData.h"
#include "BuildElementsController.h"
#include "BuildPoints.h"
#include "BuilderController.h"
#include "BuilderInterfaceController.h"
#include "Engine/Data/Localization.h"
#include "Engine/Input/Input.h"
#include "Engine/Interface/Touches.h"
#include "Engine/Program/Screen.h"
#include "TooltipController.h"

// The name has to be set before UpdateCount, as the overrides look up their numbers by it.
void SlotBuilder::SetElement(const std::string& name) {
    nameElement = name;
    Object()->SetName(name);
    _picture->SetTexture(Texture::Load(BlocksParamsItem::PictureOf(name)));
    UpdateCount();
}

void SlotBuilder::Explain(bool isTouched) const {
    BuilderInterfaceController::instance->ShowTextField(isTouched || Touches::Hovered() == Object() ? nameElement : "");
}

// --- Blocks and points

static bool IsEndless(const std::string& name) {
    const BlocksParamsItem* const block = BlocksParamsData::GetItem(name);
    return block && block->IsInfiniteCount();
}
static int Left(const std::string& name) {
    return std::max(0, BuilderController::MyElements[name] - BuilderController::UsedElements[name]);
}

bool SlotBuilderElements::IsUsedUp() const { return !IsEndless(nameElement) && Left(nameElement) == 0; }
void SlotBuilderElements::UpdateCount() {
    const bool isPoint = BuildPoints::Has(nameElement);
    const int all = BuilderController::MyElements[nameElement], left = Left(nameElement);
    // With 5 in all and 3 used, a block shows 2/5, what is left, and a point 3/5, what stands.
    const std::string count = std::to_string(isPoint ? all - left : left) + "/" + std::to_string(all);
    countElements->SetText(IsEndless(nameElement) ? "∞" : count);
    indicator->SetActive(isPoint && left > 0);
    _shade->SetActive(IsUsedUp());
}

void SlotBuilderElements::OnPress(bool pressed) {
    _finger = pressed ? Touches::Current().finger : -1;
    Explain(pressed);
    if (pressed) _scrollStartPos = Object()->GetAbove<ScrollView>()->Position();
}
void SlotBuilderElements::OnClick() {
    // Letting go of something that was dragged out is no click on its place in the palette.
    if (_isOut) return;
    if (IsUsedUp()) TooltipController::CreateTooltip(Localization::Text("builder.used"));
    else BuilderInterfaceController::instance->TellToDrag();
}
void SlotBuilderElements::OnFrame() {
    if (_isOut) {
        HoldList();
        // The flag falls only after the list was held once more with the finger already gone, as
        // letting go may have thrown the list.
        _isOut = _finger >= 0;
        return;
    }
    const auto pointer = std::ranges::find(Input::Pointers(), _finger, &Touch::finger);
    if (pointer == Input::Pointers().end() || IsUsedUp()) return;
    // PaletteBegins is a share of the screen's width, so it is scaled to pixels first.
    if (pointer->position.x < BuilderInterfaceController::PaletteBegins * float(Screen::Width())) CreateElement();
}
void SlotBuilderElements::CreateElement() {
    // From here on OnFrame only holds the list, so one press takes out one element.
    _isOut = true;
    BuilderInterfaceController::instance->ShowTextField("");
    HoldList();
    const Ref<BuildElementsController>& elements = BuildElementsController::instance;
    elements->Create(nameElement, {{}, Quaternion::Euler(elements->startRotation), Vector3::One}, _finger);
}
// The finger that has taken something out no longer moves the list.
void SlotBuilderElements::HoldList() {
    const Ref<ScrollView> list = Object()->GetAbove<ScrollView>();
    list->SetPosition(_scrollStartPos);
    list->ScrollTo(_scrollStartPos);  // it may have been thrown
}

// --- Land and sky

void SlotBuilderTerrain::UpdateCount() {
    Object()->Get<Button>()->SetChosen(BuilderInterfaceController::IsEquipped(nameElement));
}
void SlotBuilderTerrain::OnClick() { BuilderInterfaceController::EquipElement(nameElement); }
