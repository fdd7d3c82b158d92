#pragma once

// Whoever shall be seen against any ground derives a component from this as well: from afar his figure, and all that he
// wears and holds, has the light of the sky along its edges.
class StandsOut {
protected:
    ~StandsOut() = default;
};
