#include "ShopStage.h"

#include <cmath>
#include <limits>

#include "ArmorItem.h"
#include "BlueprintController.h"
#include "Engine/Data/GameData.h"
#include "Engine/Interface/InterfaceRoot.h"
#include "Engine/Interface/Widget.h"
#include "Engine/Maths/Bounds.h"
#include "Engine/Models/ModelData.h"
#include "FadeIn.h"
#include "GunSetManager.h"
#include "ItemKind.h"
#include "ObjectTrees.h"
#include "PrizeType.h"
#include "StageFlight.h"
#include "UserSuits.h"

using enum PrizeType;

const ShopStage::Frame ShopStage::whole{1.5f, 2.25f, 0.95f};
static constexpr int highestRank = 4;
static constexpr const char *pier = "Pier", *armory = "Armory", *sky = "Sky";

static Bounds BoundsOf(const ModelData& data) {
    Bounds bounds{data.batches.at(0).lowest, data.batches.at(0).highest};
    for (const ModelData::Batch& batch : data.batches) {
        bounds.Include(batch.lowest);
        bounds.Include(batch.highest);
    }
    return bounds;
}

void ShopStage::OnActivated() {
    _scene = Camera::Main();
    if (_scene) _scene->SetEnabled(false);
    _stage = Copy(stage);
    _stage->Add<FadeIn>();
    _eye = _stage->GetBelow<Camera>();
    _character = _stage->GetBelow<ShopCharacter>();
    _turntable = _stage->Child("Turntable");
    _thing = _turntable->Child("Thing");
    _hand = Object()->Get<UiOnPressRotator>();
    _frame = {};
    ShowPlayer();
}
void ShopStage::OnDeactivated() {
    if (_stage) _stage->Destroy();
    if (!_scene) return;
    _scene->SetEnabled(true);
    if (_scene->Object()->IsActive()) _scene->Object()->Add<FadeIn>();
}

// What the figure neither wears, nor flies with, nor does. In his hands it would be small and half hidden.
static bool StandsAlone(PrizeType kind) {
    return !PlayerLook::Wears(kind) && kind != FLY_PARASHUTE && kind != FLY_TRAIL && kind != EMOTION;
}

// Scenery, and from where one sees it. Whoever goes to another one doesn't fly there.
void ShopStage::Go(const char* place, const Frame& frame, float turn, float above) {
    const Ref<SceneObject> there = _stage->Child(place);
    _goal = frame;
    _hand->drift = 0;
    _hand->Begin(turn, above);
    if (std::exchange(_place, there) == there) return;
    for (const char* const one : {pier, armory, sky}) _stage->Child(one)->SetActive(one == place);
    _frame = {};
}

void ShopStage::ShowPlayer() {
    _shown.reset();
    SetAlone(false);
    onShown();
}
void ShopStage::Show(const ShopItem& item) {
    const bool isOfSameKind = _shown && _shown->Type == item.Type;
    _shown = item;
    SetAlone(isOfSameKind ? _alone : StandsAlone(item.Type));
    onShown();
}
void ShopStage::ShowSet(const std::string& armorSet) {
    constexpr float side = -24, above = 6;        // degrees
    constexpr Frame withHelm{1.5f, 2.3f, 1.05f};  // on which claws, funnels and feelers may stand
    PlayerLook look = _character->Own();
    look.armor = {armorSet, armorSet, armorSet, armorSet};
    _character->TryOn(look);
    _shownSet = armorSet;
    Go(pier, withHelm, side, above);
}
void ShopStage::SetAlone(bool alone) {
    _alone = alone && _shown;
    _shownSet.clear();
    ShowSuitSwitch();
    _thing->SetActive(_alone);
    _character->Object()->SetActive(!_alone);
    _stage->Get<StageFlight>()->SetWay({});
    if (_alone) return ShowAlone(*_shown);
    _character->ResetModel();
    if (_shown) ShowOnPlayer(*_shown);
    else Go(pier, whole);
}

void ShopStage::ShowOnPlayer(const ShopItem& item) {
    const std::string& key = item.ItemId;
    switch (item.Type) {
        case ARMOR:
            return ShowArmor(item);
        case FLY_PARASHUTE:
            return ShowFlier(key);
        case FLY_TRAIL:
            _character->SpawnTrail(key);
            _stage->Get<StageFlight>()->SetWay({0.5f, -2.4f, 0});
            return Go(sky, {2.2f, 3.2f, 1.9f});
        case GUN:
            _character->Hold(key);
            return Go(armory, {2.4f, 1.35f, 1.2f}, -40);  // from where one sees its side
        case EMOTION:
            _character->PlayEmotion(key);
            return Go(pier, whole);
        default:
            _character->TryOn(_character->Own().With(item.Type, key));
            return Go(pier, whole);
    }
}

// Beside what is tried on over a suit, or under it.
void ShopStage::ShowSuitSwitch() {
    const bool isBody = _shown && (_shown->Type == SUIT || _shown->Type == SKIN || _shown->Type == CUSTOM_SKIN);
    _suitSwitch->Object()->SetActive(!_alone && !isBody && !UserSuits::Instance().IsDefaultSuit());
    _suitSwitch->SetChosen(_character->IsSuitOff());
}
void ShopStage::SwitchSuit() {
    _character->SwitchSuitToDefault();
    const std::string set = _shownSet;
    SetAlone(_alone);
    if (!set.empty()) ShowSet(set);
}

// From where one sees the piece best, with all of him: it must
// go with the rest. Only a helmet would be too small for that.
void ShopStage::ShowArmor(const ShopItem& item) {
    static constexpr Frame onHim{1.3f, 2.1f, 0.98f};
    static constexpr struct {
        Frame frame;
        float turn;
    } looks[] = {{{1.4f, 1.45f, 1.6f}, 12}, {onHim, 8}, {onHim, 24}, {onHim, 14}};  // as ArmorSlot
    const ArmorSlot slot = ArmorItem::GetSlot(GameData::Text(item.ItemId, "Type"));
    _character->TryOn(_character->Own().With(ARMOR, item.ItemId));
    Go(pier, looks[size_t(slot)].frame, looks[size_t(slot)].turn);
}

void ShopStage::ShowFlier(const std::string& key) {
    // What the player pays for is on its top, so it dives toward the eye. Wings would be a line from before.
    const bool hasWings = GameData::Text(key, "clip") != "parachute";
    const Vector3 lean{hasWings ? 42.f : 12.f, 0, 0};
    constexpr float turn = 30, room = 1.15f;  // it sways
    _character->SpawnFlier(key);
    _stage->Get<StageFlight>()->SetWay({4, -0.6f, 0}, lean);
    const Bounds flier = BoundsOf(*ModelData::Find(key));
    const Quaternion turned = Quaternion::Euler(0, turn, 0) * Quaternion::Euler(lean);
    // The figure lies below wings, and hangs from all else.
    const Vector3 pilot = Vector3::Up * (hasWings ? flier.lowest.y - 0.3f : 0);
    Bounds seen{pilot, pilot};
    for (int corner = 0; corner < 8; corner++) {
        const float x = corner & 1 ? flier.lowest.x : flier.highest.x;
        const float y = corner & 2 ? flier.lowest.y : flier.highest.y;
        const float z = corner & 4 ? flier.lowest.z : flier.highest.z;
        seen.Include(turned * Vector3{x, y, z});
    }
    Go(sky, {seen.Size().x * room, seen.Size().y * room, seen.Middle().y}, turn);
}

// On which a charm is shown; none for all else.
static const BattleRoyale::Item* GunFor(const ShopItem& item, int rank) {
    if (item.Type != BR_GUN_SET) return nullptr;
    return BlueprintController::Instance().GetItem(GUN, GameData::Whole(item.ItemId, "Slot"), rank);
}
void ShopStage::ShowAlone(const ShopItem& item) {
    const BattleRoyale::Item* const gun = GunFor(item, _gunRank);
    const std::string& key = gun ? gun->name : item.ItemId;
    for (const Ref<SceneObject>& before : _thing->Children()) before->DestroyNow();
    const Ref<SceneObject> thing = Copy("Models/" + GameData::Text(key, "model"), _thing);
    thing->Get<Model>()->SetPath(key);
    if (gun) {
        GunSetManager::SpawnGunSet(key, thing, item.Kind().number(item.ItemId));
        ShowGunRank(key);
    }

    Bounds bounds = BoundsOf(*thing->Get<Model>()->Data());
    constexpr float hangs = 0.16f;  // the charm, below its point
    if (const Ref<SceneObject> charm = ObjectTrees::FindTransform(thing, "Charm"); gun && charm)
        bounds.Include(thing->WorldPose().PointFromOutside(charm->Position()) - Vector3::Up * hangs);
    const Vector3 size = bounds.Size();
    const float across = std::hypot(size.x, size.z) * 1.1f;
    const bool isWeapon = gun || item.Type == GUN;
    const float above = isWeapon ? 8 : 26;
    const float high = std::max(size.y * 0.95f + across * std::sin(above / Degrees), across * 0.6f);
    const Frame frame{across, high, _thing->LocalPosition().y};
    thing->SetLocalPosition(-bounds.Middle());
    Go(armory, frame, gun ? 85 : isWeapon ? 60 : 15, above);
    _hand->drift = gun ? 0 : 20;  // a charm hangs on one side
}
void ShopStage::ChangeBattleRoyaleGunRank(int by) {
    _gunRank = std::clamp(_gunRank + by, 0, highestRank);
    if (_shown) ShowAlone(*_shown);
}
void ShopStage::ShowGunRank(const std::string& gun) {
    _gunName->SetText(ShopItem(GUN, gun).Title());
    _gunRankMark->SetPicture("rank " + std::to_string(_gunRank + 1));
    _lowerRank->SetState(_gunRank > 0 ? ButtonState::Normal : ButtonState::Disabled);
    _higherRank->SetState(_gunRank < highestRank ? ButtonState::Normal : ButtonState::Disabled);
}
void ShopStage::Rejoice() {
    if (_alone) _hand->Push(250);
    else _character->Rejoice(_shown && _shown->Type == GUN);
}

float ShopStage::Area::MetersAPixel(const Frame& seen) const {
    const Vector2 size = upper - lower;
    if (size.x <= 0 || size.y <= 0) return std::numeric_limits<float>::infinity();
    return std::max(seen.width / size.x, seen.height / size.y);
}
// The widget reaches down to the text. Beside that there is room on wide screens.
ShopStage::Area ShopStage::BestArea() const {
    const InterfaceRoot& screen = InterfaceRoot::Above(*Object());
    const auto areaOf = [&](const SceneObject& object) {
        const auto corners = object.Get<Widget>()->WorldCorners();
        return Area{screen.ToPixels(corners[0]), screen.ToPixels(corners[2])};
    };
    const Area above = areaOf(*Object());
    const Ref<SceneObject> text = Object()->Get<Widget>()->bottom.target;
    if (!text) return above;
    const Area beside{{above.lower.x, areaOf(*text).lower.y}, {areaOf(*text).lower.x, above.upper.y}};
    return beside.MetersAPixel(_goal) < above.MetersAPixel(_goal) ? beside : above;
}

// How far the eye has to look down, so that it isn't below the floor: what
// is shown lies high on the screen where there is much to read below it.
float ShopStage::LeastPitch(float away) const {
    constexpr float aboveFloor = 0.35f;  // meters above the turntable, which stands on it
    if (_place == _stage->Child(sky)) return -90;
    const float middle = (_area.lower.y + _area.upper.y) / float(_eye->PixelHeight()) - 1;
    const float rises = std::atan(middle * std::tan(_eye->FieldOfView() / 2 / Degrees));
    const float falls = std::asin(std::clamp((_frame.middle - aboveFloor) / away * std::cos(rises), -1.f, 1.f));
    return (rises - falls) * Degrees;
}

// The eye goes to where the middle of what is shown lies in the middle of its area, as large as it fits in there.
void ShopStage::OnAfterUpdates() {
    const Area area = BestArea();
    if (std::isinf(area.MetersAPixel(_goal))) return;  // there is no room to show it in
    const bool isNew = _frame.width == 0;
    const float share = isNew ? 1 : 1 - std::exp(-12 * Time::RealDelta());
    for (float Frame::*const value : {&Frame::width, &Frame::height, &Frame::middle})
        _frame.*value += (_goal.*value - _frame.*value) * share;
    _area.lower = _area.lower + (area.lower - _area.lower) * share;
    _area.upper = _area.upper + (area.upper - _area.upper) * share;

    const float half = std::tan(_eye->FieldOfView() / 2 / Degrees);
    const float away = _area.MetersAPixel(_frame) * float(_eye->PixelHeight()) / 2 / half;
    const Ref<SceneObject> eye = _eye->Object();
    eye->SetRotation(_place->Child("View")->Rotation() * Quaternion::Euler(_alone ? 0 : _hand->Pitch(), 0, 0));
    const float pitch = -std::asin(eye->Forward().y) * Degrees;
    eye->SetRotation(eye->Rotation() * Quaternion::Euler(std::max(0.f, LeastPitch(away) - pitch), 0, 0));
    const Vector3 middle = _turntable->Position() + Vector3::Up * _frame.middle;
    const Vector2 center = (_area.lower + _area.upper) / 2;
    eye->SetPosition(eye->Position() + middle - _eye->FromScreen({center.x, center.y, away}));

    const Vector3 toEye = eye->Position() - middle;
    const float facing = std::atan2(toEye.x, toEye.z) * Degrees;
    _turntable->SetEulerAngles({0, facing + _hand->Yaw(), 0});
    if (_alone) _thing->SetRotation(Quaternion::About(eye->Right(), -_hand->Pitch()) * _turntable->Rotation());
}
