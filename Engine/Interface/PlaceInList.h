#pragma once
#include "ScrollView.h"

// Where something touchable is seen in its list, and since when. While others come and go it moves, and for a moment a
// press there is still meant for what lay there before. One that stops a list on its way is meant for nothing in it.
class PlaceInList : public Component {
public:
    bool IsSettled() const;

private:
    Ref<PlaceInList> _list;
    Vector2 _inList, _seen;  // the second one also changes when he scrolls
    double _came = -1, _slid = -1;

    void OnCreated() override;
    void OnActivated() override;
    void OnAfterUpdates() override;
    void Come();

    DESCRIBE(PlaceInList, (Component), ())
};
