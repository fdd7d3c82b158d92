/*
 * Shows one object at a time and waits after each step. The index starts at -1, so three objects
 * come up as 0, 1, 2, 0, and an empty entry still takes its turn.
 */
#include "SceneObjectSwitcher.h"

void SceneObjectSwitcher::ActivateNextObject() {
    if (++_activeIndex >= int(_objects.size())) _activeIndex = 0;
    for (size_t i = 0; i < _objects.size(); i++)
        if (_objects[i]) _objects[i]->SetActive(int(i) == _activeIndex);
}

Routine SceneObjectSwitcher::Cycle() {
    while (true) {
        ActivateNextObject();
        if (_ignoreTimeStamp) co_await RealSeconds(_switchTime);
        else co_await Seconds(_switchTime);
    }
}
