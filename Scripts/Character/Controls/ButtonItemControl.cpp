/*
 * Places and sizes the controls of a battle from what is stored, and lets the player drag and tap
 * their copies. _place holds the last accepted place while the object itself follows the finger;
 * the release either takes the object's place over into _place or returns to it. Nothing here
 * writes to the store: words sent through Events make the battle's controls read it again and the
 * copies go back to their standard.
 */
#include "ButtonItemControl.h"

#include "ButtonsPositionController.h"
#include "Engine/Data/Localization.h"
#include "Engine/Program/Screen.h"
#include "Engine/Sound/Sounds.h"
#include "Events.h"
#include "Messages.h"

void ButtonItemControl::OnActivated() {
    Events::broadcastString.Add({this, &ButtonItemControl::CatchString});
    if (type == Type::OptionButton) HearTouches();
    Object()->Get<Widget>()->RefreshAnchors();
    // Has to be read before UpdatePosition, which may move the control to its stored place.
    standartPosition = _place = Object()->LocalPosition();
    UpdatePosition();
}
void ButtonItemControl::OnDeactivated() { Events::broadcastString.Remove({this, &ButtonItemControl::CatchString}); }

// In a battle something else may hear the thumb: the stick has its controller, and the upgrade a slot in it.
void ButtonItemControl::HearTouches() {
    for (const Ref<TouchArea>& area : Object()->GetAllBelow<TouchArea>()) area->SetEnabled(area->Object() == Object());
    Object()->GetOrAdd<TouchArea>();
}

void ButtonItemControl::CatchString(const std::string& word) {
    if (word == "UpdateButtonsPosition" && type == Type::GameButton) UpdatePosition();
    if (word != "DefaultButtonsPosition" || type != Type::OptionButton) return;
    // The scale comes first, since Put keeps the control on the screen by the size that it has at
    // that moment.
    SetScale(standartScale);
    Put(standartPosition);
}

void ButtonItemControl::UpdatePosition() {
    for (const ButtonItem& item : ButtonItem::Stored())
        if (item.nameButton == Object()->Name()) {
            SetScale(item.scaleButton);
            Put({item.positionButton.x, item.positionButton.y, item.positionButton.z});
        }
}

void ButtonItemControl::Put(const Vector3& place) {
    // The place is kept as given, and only what is shown is moved inward. A control that was
    // enlarged at the edge so returns to its spot when it is made smaller.
    _place = place;
    _dragged = {};
    Object()->SetLocalPosition(Place());
}
// The nearest place at which all of it is seen, and does something.
Vector3 ButtonItemControl::OnScreen(const Vector3& place) const {
    const InterfaceRoot& root = InterfaceRoot::Above(*Object());
    // On a screen of 1920 by 1080 a control that stays left has its upper corner at 960 by 1080.
    const Vector2 corner{float(Screen::Width()) / (staysLeft ? 2 : 1), float(Screen::Height())};
    // A size of 100 at a scale of 1.5 keeps the middle 75 units from the borders.
    const Vector2 half = Object()->Get<Widget>()->LocalSize() * (Object()->LocalScale().x / 2);
    const Vector3 lowest = Object()->Parent()->ToLocal(root.ToWorld({}));
    const Vector3 highest = Object()->Parent()->ToLocal(root.ToWorld(corner));
    return {Clamp(place.x, lowest.x + half.x, highest.x - half.x),
        Clamp(place.y, lowest.y + half.y, highest.y - half.y), place.z};
}

// Where they only touch each other a thumb still finds each of them.
bool ButtonItemControl::LiesOnAnother() const {
    static constexpr float nearest = 0.75f;  // of the distance at which they touch
    struct Round {
        Vector3 middle;
        float radius;
    };
    const auto shape = [](const SceneObject& control, const Vector3& place) {
        const std::array<Vector3, 4> corners = control.Get<Widget>()->WorldCorners();
        return Round{control.Parent()->ToWorld(place), (corners[2].x - corners[0].x) / 2};
    };
    const Round own = shape(*Object(), Object()->LocalPosition());
    const auto isOver = [&own](const Ref<Widget>& thing) {
        const std::array<Vector3, 4> corners = thing->WorldCorners();
        // The point of the rectangle that is nearest to the middle of the circle; with the middle
        // inside, it is the middle itself and the distance is 0.
        const float x = std::clamp(own.middle.x, corners[0].x, corners[2].x);
        const float y = std::clamp(own.middle.y, corners[0].y, corners[2].y);
        return Vector3::Distance(own.middle, {x, y, own.middle.z}) < nearest * own.radius;
    };
    const Ref<ButtonsPositionController> sheet = Scenes::FindFirst<ButtonsPositionController>();
    if (sheet && std::ranges::any_of(sheet->Fixed(), isOver)) return true;
    return std::ranges::any_of(Scenes::FindAll<ButtonItemControl>(), [&](const Ref<ButtonItemControl>& other) {
        if (other == this || other->type != type) return false;
        // Another control counts where it was accepted, not where a finger holds it just now.
        const Round its = shape(*other->Object(), other->Place());
        // Two radii of 40 touch at a distance of 80, and are refused below 60.
        return Vector3::Distance(own.middle, its.middle) < nearest * (own.radius + its.radius);
    });
}
static void Refuse() {
    constexpr float stays = 2;
    Sounds::Play(Sound::Find("interface/refused"));
    Messages::Show(Localization::Text("layout.taken"), stays);
}

void ButtonItemControl::OnPress(bool pressed) {
    const int finger = Touches::Current().finger;
    // While one finger holds the control, presses and releases of others are ignored.
    if (type != Type::OptionButton || (_finger >= 0 && finger != _finger)) return;
    _finger = pressed ? finger : -1;
    // Without any movement there is no new place to judge, and the release is left to OnClick.
    if (pressed || _dragged == Vector2()) return;
    // Asked before Put, because it judges the place where the object was dropped.
    const bool isTaken = LiesOnAnother();
    Put(isTaken ? _place : Object()->LocalPosition());
    if (isTaken) Refuse();
}
void ButtonItemControl::OnDrag(Vector2 units) {
    constexpr float still = 8;  // a thumb is never quite still
    if (type != Type::OptionButton || Touches::Current().finger != _finger) return;
    _dragged += units;
    if (_dragged.Length() > still) Touches::CancelClick();
    // The sum of all movements is added to _place, not the last one to the current place. A finger
    // that went beyond the border must therefore come back as far before the control follows.
    Object()->SetLocalPosition(OnScreen(_place + Vector3{_dragged.x, _dragged.y, 0}));
}

// The next size that has room. Where no other one has, it keeps its own.
void ButtonItemControl::OnClick() {
    // Works only once the release has passed through OnPress, which clears _finger.
    if (type != Type::OptionButton || _finger >= 0) return;
    const float now = Object()->LocalScale().x;
    std::array sizes{standartScale, 1.3f * standartScale, 1.5f * standartScale, 0.8f * standartScale};
    const auto own = std::ranges::find(sizes, now);
    // Puts the present size last: at 1.3 times the standard the order becomes 1.5, 0.8, 1, 1.3. If
    // no other has room, the loop ends with the old size, and the comparison below notices it. A
    // size that isn't in the list begins with the standard.
    if (own != sizes.end()) std::ranges::rotate(sizes, own + 1);
    for (const float size : sizes) {
        SetScale(size);
        Object()->SetLocalPosition(Place());
        if (!LiesOnAnother()) break;
    }
    if (Object()->LocalScale().x == now) Refuse();
}
