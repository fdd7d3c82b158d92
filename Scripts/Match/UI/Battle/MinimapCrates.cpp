/*
 * Four times a second, while there is a HamsterInvasionController, lays a mark on the map for each
 * of the Pickups that is there. Marks are copied only when there are more Pickups than marks, and
 * are otherwise used again.
 */
#include "MinimapCrates.h"

#include "HamsterInvasionController.h"
#include "MinimapController.h"
#include "Pickups.h"

void MinimapCrates::OnAfterUpdates() {
    constexpr double often = 0.25;
    if (!HamsterInvasionController::instance || Time::Now() < _looks) return;
    _looks = Time::Now() + often;
    const std::vector<Ref<Pickups>> all = Scenes::FindAll<Pickups>();
    while (_shown.size() < all.size()) _shown.push_back(Copy(_crate, Object()));
    for (size_t i = 0; i < _shown.size(); i++) {
        // Marks beyond the end of the list and those of absent Pickups are both hidden here.
        const Ref<Pickups> crate = i < all.size() && all[i]->IsThere() ? all[i] : nullptr;
        _shown[i]->SetActive(bool(crate));
        if (!crate) continue;
        _shown[i]->SetLocalPosition(MinimapController::instance->PointOf(crate->Object()->Position()));
        for (const Ref<SceneObject>& kind : _shown[i]->Children()) kind->SetActive(kind->Name() == crate->Kind());
    }
}
