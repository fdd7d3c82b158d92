#pragma once
#include "Marksman.h"
#include "Skydiver.h"

// Somebody who comes to the island, hides, and never moves again, with
// nothing but his tool. For whoever tunes how partners look for him.
class Hermit : public Component {
public:
    // "house": below a roof; "bushes": with something at three sides;
    // "open": with nothing near; "anywhere": he lets himself fall.
    std::string where;

private:
    Ref<PlayerManager_2> _me;
    std::unique_ptr<Skydiver> _dive;
    std::unique_ptr<Marksman> _hands;

    void OnCreated() override;
    void OnFrame() override;
    void Hide();
    bool Suits(const Vector3& place) const;

    DESCRIBE(Hermit, (Component), (where))
};
