#pragma once
#include "Engine/Interface/Button.h"
#include "Engine/Interface/Sprite.h"

// A tab whose owner decides which one is the current one, such as
// the bank. Its icon keeps its shape at the height of the strip.
class SwitchableTab : public Component {
public:
    Ref<Button> button;
    Ref<SceneObject> associatedGO;

    void Switch(bool state) { _shade->SetActive(!state); }  // true: it is the current one
    void SetIcon(const Ref<Sprite>& iconTemplate, int tabHeight) {
        if (!iconTemplate) return;
        const Vector2 size = iconTemplate->LocalSize();
        _icon->SetPicture(iconTemplate->Picture());
        _icon->SetHeight(Length::Fixed(float(tabHeight)));
        const float shape = size.y > 0 ? size.x / size.y : iconTemplate->SourceAspectRatio();
        _icon->SetWidth(Length::Fixed(std::trunc(float(tabHeight) * shape)));
    }

private:
    Ref<SceneObject> _shade;
    Ref<Sprite> _icon;

    DESCRIBE(SwitchableTab, (Component), (button, associatedGO, Switch, SetIcon), (_shade, _icon))
};
