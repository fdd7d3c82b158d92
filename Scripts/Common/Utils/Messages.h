#pragma once
#include <string>

#include "Engine/Events/HandlerList.h"

// Short texts that the player reads wherever he is: they slide in from above, in scenes that have a panel for them.
class Messages {
public:
    static inline HandlerList<const std::string&, float> onShow;
    // An empty one takes away what stands there.
    static void Show(const std::string& text, float seconds) { onShow(text, seconds); }
    // What the player wants isn't there yet.
    static void SayLater();
};
