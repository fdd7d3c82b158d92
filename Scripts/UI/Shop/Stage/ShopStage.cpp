/*
 * Shows a shop item on the player's character or by itself, on a copy of the stage that lives
 * while this component is active. Show and SetAlone choose the way, and the two drawing methods
 * place the thing and set _goal, the room that it needs. OnAfterUpdates lets _frame glide towards
 * _goal, and from it works out how far from the camera the turntable must stand to fill this
 * widget's place on the screen.
 */
#include "ShopStage.h"

#include <cmath>

#include "ArmorController.h"
#include "BlueprintController.h"
#include "Engine/Data/GameData.h"
#include "Engine/Interface/InterfaceRoot.h"
#include "Engine/Interface/Widget.h"
#include "GunSetManager.h"
#include "ItemKind.h"
#include "StageFlight.h"

using enum PrizeType;

static constexpr float seconds = 0.25f;  // to another frame

void ShopStage::OnActivated() {
    _scene = Camera::Main();
    // The scene's camera rests while the stage has its own; OnDeactivated switches it on again.
    if (_scene) _scene->SetEnabled(false);
    _stage = Copy(stage);
    _eye = _stage->GetBelow<Camera>();
    _character = _stage->GetBelow<ShopCharacter>();
    _turntable = _character->Object()->Parent();
    _thing = _turntable->Child("Thing");
    ShowPlayer();
    // The first view starts at its goal, without a glide.
    _frame = _goal;
}
void ShopStage::OnDeactivated() {
    if (_stage) _stage->Destroy();
    if (_scene) _scene->SetEnabled(true);
}

// Supplies and what hangs on weapons are too small in his hands.
bool ShopStage::IsForPlayer(const ShopItem& item) { return item.Type != GRENADE && item.Type != HEALTH && item.Type != BR_GUN_SET; }

// Puts everything back to the plain character: turn, model, podium, flight and frame. Show starts
// from here, so nothing of the item before remains.
void ShopStage::ShowPlayer() {
    _shown.reset();
    _turn = 0;
    _alone = false;
    _thing->SetActive(false);
    _character->Object()->SetActive(true);
    _character->ResetModel();
    _turntable->Child("Podium")->SetActive(true);
    _stage->Get<StageFlight>()->SetWay({-0.3f, 0, 0});
    _goal = {1.7f, 2.3f, 1};
}

void ShopStage::Show(const ShopItem& item) {
    // Kept before ShowPlayer clears it, so who looks at things alone goes on doing so with the
    // next item.
    const bool wasAlone = _alone;
    ShowPlayer();
    _shown = item;
    SetAlone(wasAlone || !IsForPlayer(item));
}
void ShopStage::SetAlone(bool alone) {
    // Without an item there is nothing to show alone, and the character stays.
    if (!_shown) return;
    _alone = alone;
    _thing->SetActive(_alone);
    _character->Object()->SetActive(!_alone);
    if (_alone) ShowAlone(*_shown);
    else ShowOnPlayer(*_shown);
}

void ShopStage::ShowOnPlayer(const ShopItem& item) {
    const std::string& key = item.ItemId;
    if (item.Type == GUN) return _character->Hold(key);
    if (item.Type == EMOTION) return _character->PlayEmotion(key);
    if (item.Type == SKIN) return _character->SetSkin(key);
    if (item.Type == SUIT) return _character->SetUpSuit(item.Kind().number(key));
    if (item.Type == ARMOR) {
        // A copy of the worn set with one slot replaced: he tries the piece on together with the
        // rest of his armor.
        ArmorSet tried = ArmorController::Instance()->curSet();
        tried.InSlot(ArmorItem::GetSlot(item.ShopCategory)) = GameData::Text(key, "SetName");
        return _character->WearArmor(tried);
    }
    // What is left by now flies: a trail is shown falling straight down, anything else gliding
    // forward in a wider frame.
    const bool falls = item.Type == FLY_TRAIL;
    if (falls) _character->SpawnTrail(key);
    else _character->SpawnFlier(key);
    _turntable->Child("Podium")->SetActive(false);
    _stage->Get<StageFlight>()->SetWay(falls ? Vector3{0, -14, 0} : Vector3{3, -1.5f, -9});
    _goal = falls ? Frame{2.6f, 3.4f, 1.3f} : Frame{4.6f, 4, 1.6f};
}

void ShopStage::ShowAlone(const ShopItem& item) {
    const BattleRoyale::Item* const gun = item.Type == BR_GUN_SET ? BlueprintController::Instance().GetItem(GUN, std::stoi(item.ShopCategory), _gunRank) : nullptr;
    // A gun set is shown on a weapon of the chosen rank, so the model is that weapon's. Without
    // one the item's own key is used.
    const std::string& key = gun ? gun->name : item.ItemId;
    for (const Ref<SceneObject>& before : _thing->Children()) before->DestroyNow();
    const Ref<SceneObject> thing = Copy("Models/" + GameData::Text(key, "model"), _thing);
    thing->Get<Model>()->SetPath(key);
    if (gun) GunSetManager::SpawnGunSet(key, thing, item.Kind().number(item.ItemId));

    // The bounds start inside out, so the first batch replaces them whatever its place.
    Vector3 lowest = Vector3::One * 1e9f, highest = Vector3::One * -1e9f;
    for (const ModelData::Batch& batch : thing->Get<Model>()->Data()->batches)
        for (int axis = 0; axis < 3; axis++) {
            lowest[axis] = std::min(lowest[axis], batch.lowest[axis]);
            highest[axis] = std::max(highest[axis], batch.highest[axis]);
        }
    const Vector3 size = highest - lowest;
    // Puts the middle of the bounds on the axis of the turntable: from -1 to 3 the middle is 1,
    // and the thing moves by -1.
    thing->SetLocalPosition(-(lowest + highest) / 2);
    // The diagonal is taken since the thing turns, and its corners need that much room. Sizes 3
    // and 4 give 5, with the margin 5.75.
    const float across = std::hypot(size.x, size.z) * 1.15f;
    _turntable->Child("Podium")->SetActive(false);
    // The height is at least 0.8 of the width, so a flat thing isn't brought too near. Its middle
    // is at its origin, hence the 0.
    _goal = {across, std::max(size.y * 1.3f, across * 0.8f), 0};
}
void ShopStage::ChangeBattleRoyaleGunRank(int by) {
    _gunRank = std::clamp(_gunRank + by, 0, 4);
    if (_shown) ShowAlone(*_shown);
}

void ShopStage::OnAfterUpdates() {
    // The share depends on the time passed, so the glide is equally fast at any frame rate. After
    // 0.25 seconds about 98 percent of the way is done.
    const float share = 1 - std::exp(-4 / seconds * Time::RealDelta());
    for (float Frame::*const value : {&Frame::width, &Frame::height, &Frame::middle}) _frame.*value += (_goal.*value - _frame.*value) * share;
    if (_alone) _turn += 24 * Time::RealDelta();

    const Ref<Widget> place = Object()->Get<Widget>();
    const InterfaceRoot& screen = InterfaceRoot::Above(*Object());
    const auto corners = place->WorldCorners();
    const Vector2 from = screen.ToPixels(corners[0]), to = screen.ToPixels(corners[2]);
    // The larger ratio wins, so that both width and height fit. A frame of 2 by 2 meters in 400 by
    // 500 pixels gives 0.005 and 0.004, so 0.005.
    const float metersAPixel = std::max(_frame.width / (to.x - from.x), _frame.height / (to.y - from.y));
    // Half the picture's height in meters, divided by the tangent of half the angle. At 0.005
    // meters a pixel, 1000 pixels and 90 degrees it is 2.5 meters.
    const float away = metersAPixel * float(_eye->PixelHeight()) / 2 / std::tan(_eye->FieldOfView() / 2 / Degrees);
    const Vector3 middle = _eye->FromScreen({(from.x + to.x) / 2, (from.y + to.y) / 2, away});
    // The turntable stands at the feet, so it goes below the middle by that height.
    _turntable->SetPosition(middle - Vector3::Up * _frame.middle);
    const Vector3 toEye = _eye->Object()->Position() - middle;
    // Turned towards the camera first, wherever the widget lies, then 14 degrees aside, then by
    // the player's turn.
    _turntable->SetEulerAngles({0, std::atan2(toEye.x, toEye.z) * Degrees + 14 + _turn, 0});
}
