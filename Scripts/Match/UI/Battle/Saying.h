#pragma once
#include "Engine/Engine.h"
#include "Engine/Interface/Interface.h"

// What somebody on the battlefield says, for a moment, over his head. Who wants to be understood waits until nobody else speaks.
class Saying : public Component {
public:
    static void Over(const Ref<SceneObject>& somebody, const std::string& text);  // the key of one; none says nothing
    static bool IsAnybodySpeaking() { return bool(_last); }

private:
    static inline Ref<Saying> _last;
    Ref<Label> _label;

    DESCRIBE(Saying, (Component), (), (_label))
};
