/*
 * Moves the picture of the map behind the frame in the corner, so that the followed player stays
 * in view, and opens the frame to the whole picture on demand. Init reads scale, size and offset,
 * on which PointOf rests; the arrow, the names and the marks of others are all placed in its
 * units, from the picture's middle. OnAfterUpdates first handles redrawing and closing, then the
 * key, and last the positions. ShowFullMap and HideFullMap exchange the frame's standing through
 * _corner.
 */
#include "MinimapController.h"

#include "AppChatController.h"
#include "CommandKeys.h"
#include "EmotionController.h"
#include "Engine/Input/Input.h"
#include "Engine/Interface/LocalizedText.h"
#include "Engine/Models/ModelData.h"
#include "Engine/Sound/Sounds.h"
#include "Engine/Text/Text.h"
#include "MenuController.h"
#include "MinimapPoint.h"
#include "ModeController.h"
#include "PlayerEyes.h"
#include "RenderPreviewMap.h"
#include "RunningMatch.h"
#include "ScoreSwitch.h"

// What a player has built is drawn when it is needed.
static Texture PictureHere() {
    const Texture drawn = Texture::Load("Minimaps/" + Maps::Here());
    // A stored picture goes first. Without one, and without a RenderPreviewMap, the empty texture
    // is handed on.
    return drawn || !RenderPreviewMap::instance ? drawn : RenderPreviewMap::instance->RenderTextureMinimap();
}
void MinimapController::OnCreated() {
    instance = this;
    Init(PictureHere());
}

void MinimapController::Init(const Texture& texture) {
    const std::string here = Maps::Here();
    // A map without data has no scale or size to draw with, so the whole minimap is switched off.
    if (!Maps::MapExistInGameData(here)) return Object()->SetActive(false);
    const Maps::MapData& map = Maps::Get(here);
    mapScale = map.MinimapScale;
    minimapSize = map.MinimapSize;
    // The text holds x and z in meters: "12.5:-3" gives an offset of (12.5, 0, -3). Without a
    // colon it stays zero.
    if (const std::vector<std::string> shift = Text::Split(map.MinimapOffset, ':'); shift.size() > 1)
        offset = {Value(shift[0]).As<float>(), 0, Value(shift[1]).As<float>()};
    mapTexture->SetTexture(texture);
    mapTexture->SetWidth(Length::Fixed(float(minimapSize)));
    mapTexture->SetHeight(Length::Fixed(float(minimapSize)));
    // Comes last, as the names are placed by PointOf, which needs the scale and offset from above.
    NamePlaces();
}

// The names are too long for the corner.
void MinimapController::NamePlaces() const {
    // The first child is only the pattern and isn't filled itself. SwichSizeMap relies on this
    // when it counts the children.
    const Ref<SceneObject> first = _places->Child(0);
    for (const Ref<Model>& map : Scenes::FindAll<Model>()) {
        if (!map->Data() || !map->Data()->isMap) continue;
        for (const ModelData::Point& point : map->Data()->points) {
            if (point.name != "Place" || point.text.empty()) continue;
            const Ref<SceneObject> place = Copy(first, At(_places));
            place->SetLocalPosition(PointOf(point.pose.position));
            LocalizedText::Write(*place->Get<Label>(), "@" + point.text);
            place->SetActive(true);
        }
    }
}

// On a player's map walls are broken, and others are built. It isn't drawn with each of them, as that takes a moment.
// Whoever dies meanwhile has it drawn when he is back.
Routine MinimapController::DrawAnew() {
    constexpr float together = 1;  // seconds
    // Counted before the wait, on purpose: if 40 blocks become 43 meanwhile, _blocks is set to 40,
    // and OnAfterUpdates sees the difference and starts another drawing.
    const size_t blocks = RenderPreviewMap::instance->CountBlocks();
    co_await Seconds(together);
    _blocks = blocks;
    mapTexture->SetTexture(PictureHere());
}

static int CountOthers() {
    const int menus = MenuController::Instance ? MenuController::Instance->OpenedMenuCount() : 0;
    return menus + AppChatController::IsOpen() + EmotionController::IsOpen() + ScoreSwitch::IsShown();
}
// By a menu that fills the screen. Whoever looks on after his own end has his result open behind that.
static bool IsCovered() {
    const bool looksOn = RunningMatch::Now && RunningMatch::Now->HasResult() && RunningMatch::Now->LooksOn();
    return !MenuController::LetsWalk() && !looksOn;
}

static Vector3 Within(const Vector3& point, float most) {
    return {Clamp(point.x, -most, most), Clamp(point.y, -most, most), 0};
}
void MinimapController::OnAfterUpdates() {
    if (RenderPreviewMap::instance && RenderPreviewMap::instance->CountBlocks() != _blocks && !_drawing.IsRunning())
        _drawing = Start(DrawAnew());
    const int others = CountOthers();
    // Only a rise closes the map. From 1 to 2 something has opened; from 2 to 1 something was
    // closed, and the map may stay.
    if (others > std::exchange(_others, others)) HideFullMap();
    if (CommandKeys::WentDown("Map") && !IsCovered()) SwichSizeMap();
    if (bigSizeOfMap && Input::WentDown(Key::Escape) && !MenuController::IsAnyOpened()) {
        Input::Take(Key::Escape);  // the pause behind it isn't meant
        HideFullMap();
    }
    const Ref<SceneObject>& followed = PlayerEyes::followed;
    // Keys and closing are handled above, so they work even when nobody is followed. The picture
    // then stays where it was.
    if (!followed) return;
    // Between two pixels the picture would blur.
    const float pixel = InterfaceRoot::Above(*Object()).UnitsPerPixel();
    const Vector3 exact = PointOf(followed->Position());
    // At 0.5 units a pixel, 10.3 becomes 10.5, which is 21 whole pixels.
    const Vector3 place{std::round(exact.x / pixel) * pixel, std::round(exact.y / pixel) * pixel, 0};
    // Whoever is over the sea still sees the nearest land.
    const float corner = float(mapTexture->Object()->Parent()->Get<Widget>()->Width());
    // How far the picture may shift before its edge would enter the frame. With a picture of 600
    // and a corner of 200 that is 200: a player at 250 has the picture stop at 200 and his arrow
    // 50 from the middle. A picture smaller than the frame gives 0, as a negative limit would turn
    // the bounds of Clamp round.
    const float most = std::max(0.f, (float(minimapSize) - corner) / 2);
    const Vector3 middle = bigSizeOfMap ? Vector3() : Within(place, most);
    mapTexture->Object()->SetLocalPosition(-middle);
    // Beyond the picture the arrow stops at the frame's edge: in the same example, a player at 350
    // would be 150 from the middle and is held at 100.
    myPlayerPoint->SetLocalPosition(bigSizeOfMap ? place : Within(place - middle, corner / 2));
    myPlayerPoint->SetLocalRotation(TurnOf(*followed));
    if (ModeController::showMinimapPointAfterFire || ModeController::isTeamMode) ShowOthers();
}

Vector3 MinimapController::InSight(const Vector3& point, float width) const {
    // Reads back the shift that OnAfterUpdates gave the picture. With the middle at 200, a corner
    // of 200 and a width of 20, x is held between 110 and 290.
    const Vector3 middle = -mapTexture->Object()->LocalPosition();
    const float most = (float(mapTexture->Object()->Parent()->Get<Widget>()->Width()) - width) / 2;
    return {Clamp(point.x, middle.x - most, middle.x + most), Clamp(point.y, middle.y - most, middle.y + most), 0};
}

void MinimapController::ShowOthers() {
    // A point destroys itself when its target is gone. Such points must leave the list first,
    // since the search below looks into each one.
    std::erase_if(listPoints, [](const Ref<MinimapPoint>& point) { return !point; });
    for (const Ref<TargetableObject>& target : TargetableObject::All()) {
        const auto isHis = [&](const auto& point) { return point->playerTO == target; };
        if (target->Object() == PlayerEyes::followed || std::ranges::any_of(listPoints, isHis)) continue;
        const Ref<SceneObject> made = Copy(playerPoint, At(playerPoint->Parent()));
        listPoints.push_back(made->Get<MinimapPoint>());
        // Must be set before the copy is switched on: a MinimapPoint without a target destroys
        // itself at its next update.
        listPoints.back()->playerTO = target;
        made->SetActive(true);
    }
}

// --- The whole map
void MinimapController::SwichSizeMap() {
    // With the pattern alone there are no names to show, and the whole map is refused with a
    // sound.
    if (_places->ChildCount() < 2) return Sounds::Play(Sound::Find("interface/refused"));
    bigSizeOfMap ? HideFullMap() : ShowFullMap();
}
void MinimapController::ShowFullMap() {
    constexpr float frame = 4;
    if (bigSizeOfMap) return;
    if (MenuController::SideWindow()) MenuController::Instance->CloseAll();  // it would lie half behind the map
    const Ref<Widget> panel = Object()->Get<Widget>();
    // Stored before Stand changes it. The test for bigSizeOfMap above keeps a second call from
    // storing the open standing as the corner's.
    _corner = {panel->left, panel->top, panel->LocalSize().x, panel->Depth()};
    const float half = float(minimapSize) / 2 + frame;
    // A picture of 600 gives a square with a side of 608, centered, with 4 units of frame on each
    // side.
    Stand({{{}, 0.5f, -half}, {{}, 0.5f, half}, half * 2, 100});
    bigSizeOfMap = true;
    _places->SetActive(true);
    _veil->SetActive(true);
}
void MinimapController::HideFullMap() {
    // OnActivated calls this too, when the map may not have been opened yet and _corner is still
    // empty.
    if (!bigSizeOfMap) return;
    Stand(_corner);
    bigSizeOfMap = false;
    _places->SetActive(false);
    _veil->SetActive(false);
}
void MinimapController::HideByClick() {
    Input::Take(Key::Mouse0);  // it is no shot
    HideFullMap();
}
void MinimapController::Stand(const Standing& standing) const {
    const Ref<Widget> panel = Object()->Get<Widget>();
    panel->left = standing.left;
    panel->top = standing.top;
    panel->SetWidth(Length::Fixed(standing.side));
    panel->SetHeight(Length::Fixed(standing.side));
    for (const Ref<Panel>& layer : Object()->GetAllBelow<Panel>()) layer->SetDepth(standing.depth);
    // Last, when the edges and the size are both set.
    panel->RefreshAnchors();
}
