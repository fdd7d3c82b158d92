#pragma once
#include "Engine/Engine.h"

// Lets a figure fade that is in the way of the view, with all that it wears and holds, and come back as it was: no
// light of it ever shines stronger than by itself.
class Fading : public Component {
public:
    float Shown() const { return _shown; }
    void Show(float share);

private:
    struct Part {
        Ref<Model> model;
        float alpha = 1;  // its own
    };
    std::vector<Part> _parts;  // as long as not all of it is shown
    float _shown = 1;

    DESCRIBE(Fading, (Component), ())
};
