#pragma once
#include "MenuButton.h"
#include "MenuData.h"

// Looks at the menu that the button beside it opens: as long as
// that isn't there the button looks closed, and a note says so.
class ClosedMenu : public Component {
    Ref<SceneObject> _note;

    void OnCreated() override {
        const bool isThere(Template(MenuData::GetDefaultPath(Object()->Get<MenuButton>()->MenuType)));
        _note->SetActive(!isThere);
        if (!isThere) Object()->Get<Button>()->SetState(ButtonState::Disabled);
    }

    DESCRIBE(ClosedMenu, (Component), (), (_note))
};
