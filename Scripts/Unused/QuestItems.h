#pragma once
#include "PadItem.h"

// Items for the lists of quests that this edition doesn't show. A TaskPad makes them out of its template.

// One of those that are drawn anew for a day.
class DailyItem : public PadItem {
public:
    void GetPrize();

private:
    Ref<SceneObject> _buttonChange, _block, _buttonGet, _done;
    Ref<Label> _labelProgress;

    void UpdateItem() override;

    DESCRIBE(DailyItem, (PadItem), (GetPrize), (_buttonChange, _block, _buttonGet, _done, _labelProgress))
};

// A step in the row of seven that brings a prize for every third quest of a day.
class BlockItem : public PadItem {
    Ref<SceneObject> selector, _block;  // the one that he is at; those behind him

    void UpdateItem() override;
    std::string Header() const override;

    DESCRIBE(BlockItem, (PadItem), (), (selector, _block))
};

// One of the list for beginners. Its button leads to where it can be done.
class TasksItem : public PadItem {
public:
    void ModeClick();

private:
    Ref<SceneObject> _buttonMode, _buttonGet;
    Ref<Label> _mode, _labelProgress;

    void UpdateItem() override;

    DESCRIBE(TasksItem, (PadItem), (ModeClick), (_buttonMode, _buttonGet, _mode, _labelProgress))
};
