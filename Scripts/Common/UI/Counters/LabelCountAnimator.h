#pragma once
#include "Engine/Engine.h"
#include "Engine/Interface/Label.h"

// Counts a number up, one by one, while it grows. Before its last step
// it turns golden, and then it falls back. A plus before it stays.
class LabelCountAnimator : public Component {
public:
    float time = 0.7f;  // seconds for the whole way
    float maxSize = 1.3f;

    void StartAnimation(int from, int to);
    // From the number that the label shows, on top of what it is
    // just counting to. One that is none doesn't begin to count.
    void StartAnimation(int add);

private:
    Ref<Label> _labelCounter;     // left out: the one beside it
    std::optional<Color> _color;  // that it has while it doesn't count
    int _from = 0, _to = 0;
    bool _counts = false;
    Routine _count;

    const Ref<Label>& Counter();
    std::string Sign() { return Counter()->Text().starts_with('+') ? "+" : ""; }
    Routine Count();
    void Grow(float size);
    void Rest();
    void OnDeactivated() override;  // it doesn't stay in the middle

    DESCRIBE(LabelCountAnimator, (Component), (time, maxSize), (_labelCounter, _from, _to))
};
