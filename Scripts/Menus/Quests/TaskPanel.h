#pragma once
#include "Engine/Interface/Label.h"
#include "Engine/Interface/TextureWidget.h"
#include "MenuBase.h"

// The marathon: a card for each day, and below them what the chosen one brings. It opens at the prize that waits, and
// once that is taken at the next one; whatever he looks at meanwhile, he can take it. None is shown before the server
// has said how far he is. The other lists of quests aren't part of this edition. Parameter: the list by its name; who
// comes for one is told when he has done enough for today.
class TaskPanel : public MenuBase {
public:
    void Look(int day);
    void GetPrize();

private:
    Ref<SceneObject> _scrollView, _prize, _allTaskComplete, _buttonGet, _waiting;
    bool _isAllDone = false;  // he came for more
    Ref<TextureWidget> _texture;
    Ref<Label> namePanel, _when, _title, _kind, _description;

    void OnActivated() override;
    void OnDeactivated() override;
    void OnShow() override;
    void Refresh();
    Routine ScrollToToday();

    DESCRIBE(TaskPanel, (MenuBase), (Look, GetPrize),
        (_scrollView, _prize, _allTaskComplete, _buttonGet, _waiting, _texture, namePanel, _when, _title, _kind,
            _description))
};
