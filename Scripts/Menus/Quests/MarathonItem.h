#pragma once
#include "PadItem.h"

// A day of the marathon: gold while its prize waits, quiet when it is
// taken. Those to look forward to have the colors of what is rare.
class MarathonItem : public PadItem {
public:
    void SetChosen(bool chosen);
    void Look();  // at what it brings

private:
    Ref<SceneObject> _done;
    std::vector<Ref<SceneObject>> _today;  // what makes it stand out

    void UpdateItem() override;
    std::string Header() const override;
    bool IsToday() const;

    DESCRIBE(MarathonItem, (PadItem), (Look), (_done, _today))
};
