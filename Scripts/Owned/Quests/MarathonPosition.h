#pragma once
#include "Dal/Marrow/Legacy/Progress.h"
#include "Engine/Events/HandlerList.h"
#include "Engine/Routines/Routine.h"

namespace SoftTasks {
    // How far the account is in the marathon. It lies at the server, and each
    // step is a change of the same frame as the prize: both are kept, or none.
    class MarathonPosition {
    public:
        using Info = Marrow::Legacy::SoftTask::MarathonInfo;
        static inline HandlerList<> onChanged;  // by a step, or as it was loaded

        static Routine LoadData();
        static bool IsKnown();
        static const Info& Get() { return _info; }
        static bool HasDayCome();  // since the last prize. Takes in that the clock was set back
        static void Set(const Info& info);

    private:
        static inline Info _info;
        BEGINS_ANEW(_info)
    };
}
