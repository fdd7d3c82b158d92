/*
 * Turns touches, mouse and keys into the building of a map, with one element at a time in
 * _current. OnFrame handles the keys and then either carries what is in the hand or reads a press,
 * which may select an element or take hold of the selected one. Carrying ends in Drop, which sets
 * the element down, refuses the place or takes it off, and CancelSelect lets go of a selected one.
 * _finger says whose touch counts and _grip how far the element is held from it, so both must be
 * set before Follow runs.
 */
#include "BuildElementsController.h"

#include <algorithm>

#include "BuildPoints.h"
#include "BuilderController.h"
#include "BuilderInterfaceController.h"
#include "ControlElement.h"
#include "Engine/Data/GameData.h"
#include "Engine/Data/Localization.h"
#include "Engine/Input/Input.h"
#include "Engine/Interface/TextInput.h"
#include "Engine/Interface/Touches.h"
#include "Engine/Program/Screen.h"
#include "KeyInputKeeper.h"
#include "MenuController.h"
#include "Messages.h"
#include "TouchCamera.h"

// Of the screen's height.
static constexpr float tap = 20.f / 720;   // a press that goes further is none
static constexpr float drag = 10.f / 720;  // or takes hold of what is selected

void BuildElementsController::OnCreated() {
    instance = this;
    BuilderController::onTestMapStart.Add({this, &BuildElementsController::CancelSelect});
}

Ref<BuildElement> BuildElementsController::Create(const std::string& name, const Pose& place, int finger) {
    At at(place.position, place.rotation, BuildPoints::Has(name) ? parentPoints : parentElements);
    at.prepare = [&](SceneObject& made) {
        // Init reads this name to find the model and the rules, so it is given while the copy is
        // being prepared.
        made.SetName(name);
        made.Get<::Model>()->SetPath(name);
        made.Get<::Model>()->castsShadow = !BuildPoints::Has(name);  // signs aren't there for who plays
        if (const std::string& moves = GameData::Text(name, "moves"); !moves.empty()) Copy(moves, Ref(&made));
    };
    const Ref<BuildElement> element = Copy("MapCraft/BuildElement", at)->Get<BuildElement>();
    // Init has already removed the element when it answers no.
    if (!element->Init()) return {};
    if (loadIsTrue || BuilderController::OfRoom) return element;
    constexpr float above = 0.1f;  // of the screen's height: a finger would cover it
    // _current holds a single element, so the former one has to be let go before the new one takes
    // its place.
    CancelSelect();
    _finger = finger;
    // On a phone with a screen 720 high the element is held 72 pixels from the finger.
    TakeInHand(element, {0, Input::IsPhoneLike() ? above * float(Screen::Height()) : 0});
    return element;
}

std::vector<PlacedElement> BuildElementsController::Others(const BuildElement& element) const {
    std::vector<PlacedElement> others;
    // One that is leaving may still hang below its parent, but takes up no room.
    for (const Ref<SceneObject>& parent : {parentElements, parentPoints})
        for (const Ref<BuildElement>& other : parent->GetAllBelow<BuildElement>())
            if (other.Get() != &element && !other->Object()->IsLeaving()) others.push_back(other->Placed());
    return others;
}

// --- What lies under the pointer

static std::vector<Hit> Under(Vector2 pixels) {
    constexpr float far = 500;
    const Ref<Camera> camera = Camera::Main();
    if (!camera) return {};
    const Ray ray = camera->ScreenRay(pixels);
    return Physics::RayAll(ray.origin, ray.direction, far);
}
static Ref<BuildElement> ElementAt(Vector2 pixels) {
    for (const Hit& hit : Under(pixels)) {
        const Ref<BuildElement> element = hit.object->GetAbove<BuildElement>();
        // A trigger that belongs to no element is looked through. The first solid thing ends the
        // search, so an element behind a hill isn't found.
        if (element || !hit.collider->IsTrigger()) return element;
    }
    return {};
}
static std::optional<ElementPlace::Where> WhereAt(Vector2 pixels) {
    for (const Hit& hit : Under(pixels)) {
        if (hit.collider->IsTrigger()) continue;
        const bool isOnElement = bool(hit.object->GetAbove<BuildElement>());
        return ElementPlace::Where{Camera::Main()->Object()->Position(), hit.point, hit.normal, isOnElement};
    }
    return {};
}

static Vector3 ToTheEye() {
    // Only the camera's turn about the upright axis is used, so a look from above doesn't tilt the
    // element.
    return Quaternion::Euler(0, Camera::Main()->Object()->Rotation().EulerAngles().y, 0) * -Vector3::Forward;
}

// --- What the player does

void BuildElementsController::OnFrame() {
    // Set throughout a walk, this stays on afterwards until a frame without any touch has come.
    if (BuilderController::isWalking || BuilderController::OfRoom) return void(_comesBack = true);
    if (_comesBack && !Input::Pointers().empty()) return;  // the press that ended a walk takes hold of nothing
    _comesBack = false;
    UseKeys();
    const Touch* const touch = Pointer();
    // Carrying goes on without a touch too, since a mouse moves with no button down.
    if (_current && _current->IsInHand()) Carry(touch);
    else if (touch) Press(*touch);
}

// He may have chosen it for going about, which he also does here.
static bool IsToTurn(Key key) {
    constexpr const char* goes[] = {"Up", "Down", "Left", "Right"};
    return Input::WentDown(key) && !std::ranges::count(goes, key, &KeyInputKeeper::GetKeyCode);
}
void BuildElementsController::UseKeys() {
    // Backspace and the letters belong to a text field while one is being typed in.
    if (!_current || TextInput::IsTyping() || MenuController::IsAnyOpened()) return;
    if (IsToTurn(Key::Q)) Turn(-1);
    if (IsToTurn(Key::E) || IsToTurn(Key::R)) Turn(1);
    if (Input::WentDown(Key::Delete) || Input::WentDown(Key::Backspace)) return TakeOff();
    if (!Input::WentDown(Key::Escape)) return;
    Input::Take(Key::Escape);  // it closes nothing else
    CancelSelect();
}

// The finger that came first, until it is gone.
const Touch* BuildElementsController::Pointer() {
    const std::vector<Touch>& touches = Input::Pointers();
    const auto found = std::ranges::find(touches, _finger, &Touch::finger);
    if (found != touches.end()) return &*found;
    // Only a touch that begins in this frame can take over. A second finger that already lay there
    // when the first one left is passed over.
    const auto begun = std::ranges::find(touches, TouchPhase::Began, &Touch::phase);
    if (begun == touches.end()) return nullptr;
    _finger = begun->finger;
    return &*begun;
}

// Decides between a tap, a drag and a gesture. _begin, _pressed and _isGesture are set when the
// touch begins and hold until the next one, so once it is a gesture, coming back to the start
// doesn't make it a tap.
void BuildElementsController::Press(const Touch& touch) {
    const float way = (touch.position - _begin).Length() / float(Screen::Height());
    if (touch.phase == TouchPhase::Began) {
        _begin = touch.position;
        const Ref<SceneObject> panel = Touches::OnPanelsAt(touch.position);
        _isGesture = panel || TouchCamera::instance->InTerrainMode();
        _pressed = _isGesture ? nullptr : ElementAt(touch.position);
        // Otherwise the camera would move along when the selected element is dragged.
        if (_pressed && _pressed == _current) TouchCamera::instance->BlockPan(touch.finger);
        // The control that turns the element is a panel as well, and pressing it must keep the
        // selection.
        if (panel && !panel->GetAbove<ControlElement>()) CancelSelect();
        return;
    }
    if (Input::Pointers().size() > 1) _isGesture = true;
    if (_isGesture) return;
    // On a screen 1080 high a drag begins beyond 15 pixels and a tap may go up to 30. Taking hold
    // is asked first, as it needs the shorter way; during a turn the state isn't Edit and nothing
    // is taken.
    if (_pressed && _pressed == _current && _current->state == BuildElement::State::Edit && way > drag) {
        const Vector3 foot = Camera::Main()->ToScreen(_current->Object()->Position());
        // The grip keeps the distance between finger and foot, so the element doesn't jump under
        // the pointer.
        return TakeInHand(_current, Vector2{foot.x, foot.y} - _begin);
    }
    _isGesture = way > tap;
    if (_isGesture || touch.phase != TouchPhase::Ended || _pressed == _current) return;
    if (Under(touch.position).empty()) return;  // the sky lets nothing go
    // Select overwrites _current, so the old element has to be settled first. A tap on bare land
    // ends here, with nothing selected.
    CancelSelect();
    if (_pressed) Select(_pressed);
}

void BuildElementsController::TakeInHand(const Ref<BuildElement>& element, Vector2 grip) {
    _current = element;
    _grip = grip;
    SetRotateElement(false);
    TouchCamera::instance->BlockPan(_finger);
    element->TakeInHand();
    // It finds its place in this very frame, after its colliders have gone off.
    Follow();
}

static const Sound* SoundOf(const std::string& element) {
    const std::string& set = GameData::Text(element, "Set");
    if (set == "STONE") return Sound::Find("things/block/place-stone");
    return Sound::Find(set == "CITY" ? "things/block/place-metal" : "things/block/place-wood");
}

// Over the palette it is on its way back there.
static bool IsOverPalette(Vector2 pixels) {
    // Both are needed: other panels may lie left of the palette, and right of its edge there may
    // be no panel.
    return pixels.x > BuilderInterfaceController::PaletteBegins * float(Screen::Width()) && Touches::OnPanelsAt(pixels);
}

void BuildElementsController::Follow() {
    constexpr float arm = 20;  // meters
    const Touch* const touch = Pointer();
    const Vector2 pointer = touch ? touch->position : Input::MousePosition();
    // The palette is tested at the pointer itself, the land at the point that the grip gives.
    // Without a place the element hovers, and a drop then takes it off.
    std::optional<ElementPlace::Where> where = IsOverPalette(pointer) ? std::nullopt : WhereAt(pointer + _grip);
    // A direction chosen by hand earlier goes before the one that faces the camera.
    if (where) where->front = _front.value_or(ToTheEye());
    if (where) _current->SetPos(*where);
    else if (const Ref<Camera> camera = Camera::Main()) _current->Hover(camera->ScreenRay(pointer + _grip).At(arm));
}
void BuildElementsController::Carry(const Touch* touch) {
    Follow();
    if (!touch) return;
    TouchCamera::instance->PanAtEdge(touch->position);
    if (touch->phase == TouchPhase::Ended || touch->phase == TouchPhase::Canceled) Drop();
}

void BuildElementsController::Drop() {
    constexpr float stays = 3;  // seconds
    // Follow has run just before, so this state belongs to the place where the touch ended.
    if (_current->state == BuildElement::State::Translate) return TakeOff();
    if (_current->isCanSetup) {
        _current->SetupBlock();
        Sounds::Play(SoundOf(_current->Placed().name));
    } else {
        Sounds::Play(Sound::Find("interface/refused"));
        Messages::Show(Localization::Text("0728"), stays);
    }
    // Also a refused element stays selected, where it can be turned or dragged on. When it is let
    // go there, it returns to its last place, or vanishes if it had none.
    Select(_current);
}

// --- What is selected

void BuildElementsController::Select(const Ref<BuildElement>& element) {
    _current = element;
    element->RotateBlock();
    SetRotateElement(true);
}

void BuildElementsController::SetRotateElement(bool open) {
    // Opening it twice must not leave a second control behind.
    if (open && !_rotateControl) _rotateControl = Copy("Interface/Builder/control");
    else if (!open && _rotateControl) _rotateControl->Destroy();
    if (!open) _rotateControl = {};
}

void BuildElementsController::Turn(int quarters) {
    if (_current) _current->Turn(quarters);
}

void BuildElementsController::TakeOff() {
    SetRotateElement(false);
    // _current is emptied first, so nothing here still points to an element that is being removed.
    if (const Ref<BuildElement> element = std::exchange(_current, nullptr)) element->TakeOffBlock();
}

void BuildElementsController::CancelSelect() {
    SetRotateElement(false);
    const Ref<BuildElement> element = std::exchange(_current, nullptr);
    if (!element) return;
    element->QuitRotateBlock();
    // Only a turn made by hand is remembered for elements to come: as a front for those on
    // borders, as angles for the others.
    if (!element->Placed().isTurned) return;
    const Quaternion& turned = element->Placed().pose.rotation;
    if (element->Placed().stands == Stands::Border) _front = turned * Vector3::Forward;
    else startRotation = turned.EulerAngles();
}
