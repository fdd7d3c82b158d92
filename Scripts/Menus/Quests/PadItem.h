#pragma once
#include "Engine/Interface/Label.h"
#include "Engine/Interface/TextureWidget.h"
#include "SoftTask.h"

// Shows a quest and its prize. Each kind adds what is its own.
class PadItem : public Component {
public:
    void Init(int num, const std::shared_ptr<SoftTasks::SoftTask>& quest) {
        numQuest = num;
        _quest = quest;
        UpdateItem();
    }
    int Number() const { return numQuest; }  // its place in the list, from 1

protected:
    std::shared_ptr<SoftTasks::SoftTask> _quest;
    int numQuest = 0;
    Ref<Label> _header, _count;

    virtual void UpdateItem();

private:
    Ref<TextureWidget> _texture;

    virtual std::string Header() const { return _quest->GetLocalizedTitle(); }

    DESCRIBE(PadItem, (Component), (Number), (_header, _count, _texture))
};
