#pragma once
#include "NewsSlot.h"

// The list of all news. Whoever has opened it has seen them.
class SocialPanel : public Component {
public:
    void FillGrid();

private:
    Ref<SceneObject> _newsGrid, _empty, _waiting;
    Ref<NewsSlot> _newsSlotTemplate;

    void OnCreated() override { NewsController::onLoaded.Add({this, &SocialPanel::OnLoaded}); }
    void OnLoaded() {
        if (Object()->IsActive()) FillGrid();  // who reads only one of them hasn't seen the others
    }
    Ref<NewsSlot> CreateNewsSlot(int index) const;

    DESCRIBE(SocialPanel, (Component), (FillGrid), (_newsGrid, _empty, _waiting, _newsSlotTemplate))
};
