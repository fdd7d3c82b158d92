/*
 * Checks every five seconds whether the ball is held or lies ready, and lets the master of the
 * room put a new one at this object's place when it has been missing too long. Each game keeps its
 * own count, so a new master goes on from there.
 */
#include "BallKeeper.h"

#include "Basketball.h"
#include "Engine/Data/GameData.h"
#include "Engine/Rooms/Relay.h"
#include "PlayerManager_2.h"
#include "SceneObjectInstantiater.h"
#include "Weapon.h"

Routine BallKeeper::Watch() {
    constexpr float pause = 5, patience = 60;  // seconds
    // Starts at the full patience, so the first check may already place a ball. Later, one last
    // seen at second 0 is replaced at second 65 at the earliest.
    for (float missed = patience;; missed = IsAtHand() ? 0 : missed + pause) {
        co_await Seconds(pause);
        const bool isSomewhere = IsAtHand() || LiesNear();
        // A thrown ball nearby only holds the new one back; it does not reset missed.
        if (missed < patience || isSomewhere || !Relay::IsMaster() || !SceneObjectInstantiater::Instance) continue;
        const int id = GameData::Whole(item, "ItemID");
        SceneObjectInstantiater::Instance->AddInSceneObjList(id, Object()->Position(), {}, TYPEOBJECT::GUNS);
    }
}

// Whoever has thrown it may still take it up. One that was thrown far away is lost.
bool BallKeeper::LiesNear() const {
    constexpr float far = 30;
    const auto isNear = [&](const Ref<Basketball>& ball) {
        return Vector3::Distance(ball->Object()->Position(), Object()->Position()) < far;
    };
    return std::ranges::any_of(Scenes::FindAll<Basketball>(), isNear);
}
bool BallKeeper::IsAtHand() const {
    const auto hasIt = [&](const Ref<PlayerManager_2>& player) {
        return player->currWeapon && player->currWeapon->Object()->Name() == item;
    };
    if (std::ranges::any_of(Scenes::FindAll<PlayerManager_2>(), hasIt)) return true;
    if (!SceneObjectInstantiater::Instance) return false;
    const auto isIt = [&](const auto& thing) { return thing.second.item == item; };
    return std::ranges::any_of(SceneObjectInstantiater::Instance->Things(), isIt);
}
