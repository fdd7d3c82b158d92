/*
 * Shows an unarmed player up to five guns on the map. Twice a second OnAfterUpdates has Nearest
 * search anew and gives each result a mark, reusing the copies. In between only the first mark is
 * moved, since the visible part of the map shifts under it.
 */
#include "MinimapGuns.h"

#include "Arsenal.h"
#include "BattleRoyaleController.h"
#include "Life.h"
#include "MinimapController.h"
#include "SceneObjectInstantiater.h"
#include "WeaponData.h"

std::vector<Vector3> MinimapGuns::Nearest() {
    constexpr size_t most = 5;
    std::vector<Vector3> guns;
    // An empty list also hides the marks: the next round of OnAfterUpdates switches off all that
    // are beyond its end.
    if (!BattleRoyaleController::IsPlayerFighting() || Arsenal::IsArmed() || !SceneObjectInstantiater::Instance)
        return guns;
    for (const auto& [id, thing] : SceneObjectInstantiater::Instance->Things())
        if (thing.type == TYPEOBJECT::GUNS && WeaponData::SlotOf(thing.item) != Arsenal::Tools)
            guns.push_back(thing.pose.position);
    const Vector3 here = Life::Mine().body->Position();
    std::ranges::sort(guns, {}, [&](const Vector3& gun) { return Vector3::Distance(gun, here); });
    // Resizing to five alone would fill a shorter list with places that don't exist; three guns
    // stay three.
    guns.resize(std::min(guns.size(), most));
    return guns;
}

void MinimapGuns::OnAfterUpdates() {
    constexpr double often = 0.5;
    if (Time::Now() >= _looks) {
        _looks = Time::Now() + often;
        _guns = Nearest();
        while (_shown.size() < _guns.size()) _shown.push_back(Copy(_gun, Object()));
        for (size_t i = 0; i < _shown.size(); i++) {
            _shown[i]->SetActive(i < _guns.size());
            if (i < _guns.size()) _shown[i]->SetLocalPosition(MinimapController::instance->PointOf(_guns[i]));
        }
    }
    // Without guns there may be no mark at all, so the first one mustn't be touched.
    if (_guns.empty()) return;
    const MinimapController& map = *MinimapController::instance;
    _shown[0]->SetLocalPosition(map.InSight(map.PointOf(_guns[0]), float(_gun->Get<Widget>()->Width())));
}
