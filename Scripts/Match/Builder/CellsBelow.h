#pragma once
#include "Engine/Engine.h"

// While the player holds a block over the land he sees the cells around
// it, so that he can tell how large they are and where it will stand.
class CellsBelow : public Component {
private:
    std::optional<Vector3> _middle;  // of what is shown

    void OnAfterUpdates() override;
    void Show(const Vector3& middle);

    DESCRIBE(CellsBelow, (Component), ())
};
