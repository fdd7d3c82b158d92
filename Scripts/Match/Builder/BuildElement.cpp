/*
 * Leads one element of the map through its life: counted in Init, carried by SetPos and Hover, set
 * down by SetupBlock, selected by RotateBlock and let go by QuitRotateBlock. _placed holds the
 * pose that counts, while the scene's object may still glide or turn toward it. _home is the pose
 * to fall back on, and is empty until the element has stood somewhere. Colliders are off while it
 * is in the hand, and the state has to be set before PutAt and Show, which both go by it.
 */
#include "BuildElement.h"

#include "BindingsOnElement.h"
#include "BlockLight.h"
#include "BlocksParamsData.h"
#include "BuildElementsController.h"
#include "BuildPoints.h"
#include "BuilderController.h"
#include "CrossCollider.h"
#include "Engine/Data/GameData.h"
#include "Engine/Data/Localization.h"
#include "Engine/Models/ModelData.h"
#include "FillabilityIndicator.h"
#include "Messages.h"
#include "RoofFit.h"

static Stands StandsOf(const std::string& name) {
    const std::string& stands = GameData::Text(name, "stands");
    if (stands == "border") return Stands::Border;
    if (stands == "cell") return Stands::Cell;
    // Any other text, also none, means that it stands anywhere.
    return stands == "top" ? Stands::Top : Stands::Anywhere;
}
static Bounds SizeOf(const ModelData* model) {
    constexpr float unknown = 0.5f;
    if (!model || model->batches.empty()) return Bounds::Around({0, unknown, 0}, Vector3::One);
    // Begins with a real batch, since an empty box at the origin would stretch the size to there.
    Bounds size{model->batches[0].lowest, model->batches[0].highest};
    for (const ModelData::Batch& batch : model->batches) {
        size.Include(batch.lowest);
        size.Include(batch.highest);
    }
    return size;
}

// --- How many there are

bool BuildElement::CompareMaxCount() const {
    if (BuildElementsController::loadIsTrue) return true;  // nothing vanishes from a map that was saved
    const BlocksParamsItem* const block = BlocksParamsData::GetItem(_placed.name);
    // A block without parameters is counted like a limited one. Who has 3 and has used 2 gets
    // another; with 3 used, or with no entry at all, he gets none.
    if (!block || !block->IsInfiniteCount()) {
        const auto most = BuilderController::MyElements.find(_placed.name);
        if (most == BuilderController::MyElements.end()) return false;
        if (BuilderController::UsedElements[_placed.name] >= most->second) return false;
    }
    if (!block || !FillabilityIndicator::isMaxTriangles()) return true;
    Messages::Show(Localization::Text("0835"), 4);
    return false;
}
void BuildElement::AddCount(const std::string& name, int delta) {
    BuilderController::UsedElements[name] += delta;
    // While a map loads, the counts grow silently.
    if (!BuildElementsController::loadIsTrue) BuilderController::onCountsChanged();
}

bool BuildElement::Init() {
    const ModelData* const model = ModelData::Find(Object()->Name());
    // Everything is looked up by the object's name, which therefore has to be set before Init.
    _placed = {Object()->Name(), StandsOf(Object()->Name()), SizeOf(model), Object()->WorldPose()};
    if (BuilderController::OfRoom) return true;
    if (BuildElementsController::loadIsTrue) _home = _placed.pose;
    _looksAtMiddle = !BuildElementsController::loadIsTrue && BuildPoints::IsStart(_placed.name);
    if (!CompareMaxCount()) {
        // It was never counted, so a later TakeOffBlock must find it gone and not lower the count.
        _destroyed = true;
        Object()->Destroy();
        return false;
    }
    // The hold is a trigger: the search for an element under the pointer finds it, while the
    // search for a place to build looks through it.
    if (!model || model->boxes.empty()) {  // nothing of it is solid, but it can be taken hold of
        const Ref<BoxCollider> hold = Object()->Add<BoxCollider>();
        hold->SetTrigger(true);
        hold->SetCenter(_placed.size.Middle());
        hold->SetSize(_placed.size.Size());
    }
    AddCount(_placed.name, 1);
    return true;
}

void BuildElement::TakeOffBlock() {
    // However often it is called, the count goes down once.
    if (std::exchange(_destroyed, true)) return;
    AddCount(_placed.name, -1);
    // What never stood on the map leaves it unchanged.
    if (_home) BuildElementsController::changed = true;
    SetColliders(false);
    Object()->Destroy();
}

// --- In the player's hand

void BuildElement::TakeInHand() {
    state = State::Translate;
    // Otherwise the pointer's ray would meet the carried element instead of what lies beneath it.
    SetColliders(false);
}

void BuildElement::SetPos(const ElementPlace::Where& where) {
    state = State::TranslateOnObjectGreen;
    const std::vector<PlacedElement> others = BuildElementsController::instance->Others(*this);
    PlacedElement there = _placed;
    there.pose = ElementPlace::Find(_placed, where, others);
    if (there.stands == Stands::Top) there.pose = RoofFit::Find(there, others);
    if (const auto beside = BindingsOnElement::FindingNearBindings(there, others)) there.pose.position = *beside;
    // Only the direction along the ground counts: from (30, 5, 40) it is (-30, 0, -40). Within a
    // meter of the middle it would swing about with each small step, so the rotation stays.
    const Vector3 toMiddle{-there.pose.position.x, 0, -there.pose.position.z};
    if (_looksAtMiddle && toMiddle.Length() > 1) there.pose.rotation = Quaternion::Look(toMiddle);
    PutAt(there.pose);
    CheckCanSetup();
}

// Moves only the object and leaves _placed alone, so the slow turning is forgotten as soon as
// there is land again.
void BuildElement::Hover(const Vector3& place) {
    constexpr float turns = 20;  // degrees a second
    state = _seen = State::Translate;
    isCanSetup = false;
    Object()->SetPosition(place);
    Object()->TurnAbout(Vector3::Up, turns * Time::Delta());
    Show();
}

// In the builder's hand it glides from place to place, so that one sees where it has gone.
void BuildElement::PutAt(const Pose& place) {
    constexpr float glides = 25;  // of the way, each second
    // Out of the hand, or in the first frame over land after Hover, it is there at once. Hover has
    // set _seen to Translate, which differs from the state that SetPos gives.
    const bool arrives = !IsInHand() || state != std::exchange(_seen, state);
    // At 60 frames a second this is 1 - exp(-25 / 60), about a third of what remains; the exponent
    // makes the glide equally quick at other frame rates.
    const float share = arrives ? 1 : 1 - std::exp(-glides * Time::RealDelta());
    _placed.pose = place;
    Object()->SetPosition(Vector3::Lerp(Object()->Position(), place.position, share));
    Object()->SetRotation(Quaternion::Slerp(Object()->Rotation(), place.rotation, share));
}

void BuildElement::Raise(float way) {
    // The place to fall back on rises too, or a later return would put it at the old height.
    if (_home) _home->position.y += way;
    PutAt({_placed.pose.position + Vector3::Up * way, _placed.pose.rotation, _placed.pose.scale});
}

void BuildElement::CheckCanSetup() {
    // In the hand the colliders are off already and have to stay off, so only a solid element gets
    // them back.
    const bool isSolid = !IsInHand();
    if (isSolid) SetColliders(false);  // it isn't in its own way
    isCanSetup = CrossCollider::IsFree(_placed, BuildElementsController::instance->Others(*this));
    if (isSolid) SetColliders(true);
    Show();
}

// --- Set down

void BuildElement::SetupBlock() {
    state = State::Setuped;
    PutAt(_placed.pose);
    // Compared before _home is overwritten; an empty _home differs from each pose, so the first
    // setting down counts as a change.
    if (_home != _placed.pose) BuildElementsController::changed = true;
    _home = _placed.pose;
    SetColliders(true);
    Show();
}

void BuildElement::RotateBlock() {
    state = State::Edit;
    PutAt(_placed.pose);
    // Also where it may not stand it must be solid, so that it can be pressed and dragged away.
    SetColliders(true);
    Show();
}

void BuildElement::QuitRotateBlock() {
    // A turn may be cut short here. _placed already holds its end, so SetupBlock puts the object
    // there.
    StopAll();
    if (IsInHand()) isCanSetup = false;  // he has changed his mind
    if (!isCanSetup && !_home) return TakeOffBlock();
    if (!isCanSetup) PutAt(*_home);
    isCanSetup = true;
    SetupBlock();
}

void BuildElement::Turn(int quarters) {
    if (state == State::Rotating) return;
    _placed.isTurned = true;
    _looksAtMiddle = false;
    // In the hand only _placed is turned; the next SetPos starts from it and brings the object
    // along.
    if (state == State::Edit) Start(Rotate(float(quarters) * 90));
    else _placed.pose.rotation = Quaternion::About(Vector3::Up, float(quarters) * 90) * _placed.pose.rotation;
}

// Where it will stand is known from the beginning, so that nothing stops halfway.
Routine BuildElement::Rotate(float angle) {
    constexpr float quick = 7;  // in 1/7 s
    state = State::Rotating;
    const Pose start = _placed.pose;
    const Vector3 middle = ElementPlace::MiddleOfTurn(_placed);
    const auto turned = [=](float share) {
        const Quaternion turn = Quaternion::About(Vector3::Up, angle * share);
        return Pose{middle + turn * (start.position - middle), turn * start.rotation, start.scale};
    };
    _placed.pose = turned(1);
    CheckCanSetup();
    // Rest gives the new pose from now on, although _home follows only in SetupBlock.
    if (isCanSetup) BuildElementsController::changed = true;
    // Only the object moves here. The loop stops short of a whole share, and RotateBlock then puts
    // it exactly at the end.
    for (float share = Time::Delta() * quick; share < 1; share += Time::Delta() * quick) {
        Object()->SetPosition(turned(share).position);
        Object()->SetRotation(turned(share).rotation);
        co_await NextFrame();
    }
    RotateBlock();
}

// --- How it is seen and touched

void BuildElement::Show() {
    const Ref<Model> model = Object()->Get<Model>();
    const Ref<Line> edges = Object()->Get<Line>();
    edges->SetEnabled(state != State::Setuped && state != State::Translate);
    // An earlier call may have lit it, so the light is cleared before the state decides anew.
    model->tint = Color::White;
    model->glow = 0;
    if (!edges->IsEnabled()) return;
    const Color& color = isCanSetup ? BlockLight::Free : BlockLight::Refused;
    if (IsInHand() || !isCanSetup) {
        model->glow = 1;
        BlockLight::Show(*model, *edges, color);
    } else BlockLight::ShowEdges(*model, *edges, color);
}

// The parameter hides the member of the same name; it says only whether the colliders are on.
void BuildElement::SetColliders(bool state) const {
    for (const Ref<Collider>& one : Object()->GetAllBelow<Collider>()) one->SetEnabled(state);
}
