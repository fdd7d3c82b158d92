#include "LastingWork.h"

#include "Engine/Objects/Destruction.h"
#include "Engine/Objects/SceneObject.h"
#include "Engine/Time/RunState.h"

namespace {
    class Host : public Component {
        DESCRIBE(Host, (Component), ())
    };
    Ref<Host> host;
}

// Whatever was begun after the end of the game gets into no later one.
static const RunState end([] {
    if (host) host->Object()->DestroyNow();
});

Routine LastingWork::Start(Routine routine) {
    if (!host) {
        host = SceneObject::Make("LastingWork")->Add<Host>();
        host->Object()->SurviveSceneLoads();
    }
    return Routines::Start(*host, std::move(routine), Destruction::Cause() != DestructionCause::Quitting);
}
