#include "ButtonItemControl.h"

#include "ButtonsPositionController.h"
#include "Events.h"

void ButtonItemControl::OnActivated() {
    Events::broadcastString.Add({this, &ButtonItemControl::CatchString});
    Object()->Get<Widget>()->RefreshAnchors();
    standartPosition = Object()->LocalPosition();
    UpdatePosition();
}
void ButtonItemControl::OnDeactivated() { Events::broadcastString.Remove({this, &ButtonItemControl::CatchString}); }

void ButtonItemControl::CatchString(const std::string& word) {
    if (word == "UpdateButtonsPosition" && type == Type::GameButton) UpdatePosition();
    if (word != "DefaultButtonsPosition" || type != Type::OptionButton) return;
    Object()->SetLocalPosition(standartPosition);
    SetScale(standartScale);
}

void ButtonItemControl::UpdatePosition() {
    for (const ButtonItem& item : ButtonItem::Stored())
        if (item.nameButton == Object()->Name()) {
            Object()->SetLocalPosition({item.positionButton.x, item.positionButton.y, item.positionButton.z});
            SetScale(item.scaleButton);
        }
}

void ButtonItemControl::OnDrag(Vector2 units) {
    constexpr float still = 8;  // a thumb is never quite still
    if (type != Type::OptionButton) return;
    _dragged = _dragged + units;
    if (_dragged.Length() > still) Touches::CancelClick();
    Object()->SetLocalPosition(Object()->LocalPosition() + Vector3{units.x, units.y, 0});
}

void ButtonItemControl::OnClick() {
    if (type != Type::OptionButton) return;
    const float now = Object()->LocalScale().x, sizes[] = {standartScale, 1.3f * standartScale, 1.5f * standartScale, 0.8f * standartScale};
    const float* const size = std::ranges::find(sizes, now);
    SetScale(size < std::end(sizes) - 1 ? size[1] : standartScale);
}
