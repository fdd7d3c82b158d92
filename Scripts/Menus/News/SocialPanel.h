#pragma once
#include "NewsSlot.h"

// The list of all news. Whoever has opened it has seen them.
class SocialPanel : public Component {
public:
    void FillGrid();

private:
    Ref<SceneObject> _newsGrid, _empty;
    Ref<NewsSlot> _newsSlotTemplate;

    Ref<NewsSlot> CreateNewsSlot(int index) const;

    DESCRIBE(SocialPanel, (Component), (FillGrid), (_newsGrid, _empty, _newsSlotTemplate))
};
