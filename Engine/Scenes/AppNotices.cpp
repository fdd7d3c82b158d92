/*
 * Carries pause, focus and quit to the active components that also derive from AppNotices, found
 * by a dynamic cast.
 */
#include "AppNotices.h"

#include "Engine/Log/Log.h"
#include "Scene.h"

template <class Deed>
static void TellAll(const char* notice, Deed deed) {
    for (const Ref<Component>& component : Scenes::FindAll<Component>()) {
        // An earlier listener may have destroyed or switched off this component since the search,
        // so it is checked at its turn.
        if (!component || !component->IsActive()) continue;
        auto* const listener = dynamic_cast<AppNotices*>(component.Get());
        if (listener) Guard(notice, [&] { deed(*listener); });
    }
}

void App::Pause(bool paused) {
    TellAll("the notice of a pause", [=](AppNotices& listener) { listener.OnPause(paused); });
}
void App::Focus(bool focused) {
    TellAll("the notice of the focus", [=](AppNotices& listener) { listener.OnFocus(focused); });
}
void App::Quit() {
    TellAll("the notice of the end", [](AppNotices& listener) { listener.OnQuit(); });
    Scenes::Clear(DestructionCause::Quitting);
}
