#pragma once
#include "Engine/Events/HandlerList.h"

// Hears of something from the program's start to its end, for whoever has no object that could add itself:
//     static const AlwaysHears deaths(&PlayerHealth::onDeath, &CountDeath);
struct AlwaysHears {
    template <class Notice, class Deed>
    AlwaysHears(Notice* notice, const Deed& deed) {
        notice->Add(deed);
    }
};
