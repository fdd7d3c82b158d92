/*
 * Keeps one mark on its target and chooses its picture and alpha. Mates are visible while they
 * live; enemies only after firing, if the mode shows that.
 */
#include "MinimapPoint.h"

#include "BotWeapon.h"
#include "MinimapController.h"
#include "ModeController.h"
#include "PlayerManager_2.h"

void MinimapPoint::OnAfterUpdates() {
    if (!playerTO) return Object()->Destroy();
    Object()->SetLocalPosition(MinimapController::instance->PointOf(playerTO->Object()->Position()));
    const bool isMate = playerTO->IsMate();
    mySprite->SetPicture(isMate ? _mate : _enemy);
    mySprite->SetAlpha(playerTO->IsDead() ? 0 : isMate ? 1 : AlphaOfEnemy());
}

bool MinimapPoint::IsFire() const {
    const Ref<SceneObject> target = playerTO->Object();
    if (const Ref<BotWeapon> weapon = target->GetBelow<BotWeapon>()) return weapon->isShoot;
    const Ref<PlayerManager_2> player = target->Get<PlayerManager_2>();
    return player && player->isShoot;
}

// The time runs while he is quiet, and begins anew only when he has been out of sight.
float MinimapPoint::AlphaOfEnemy() {
    constexpr float staysSeen = 3;  // seconds
    // The alpha of the last update serves as memory, so it must be read before the caller sets the
    // new one.
    const bool isSeen = mySprite->Alpha() > 0;
    if (IsFire() && ModeController::showMinimapPointAfterFire) {
        // Firing again doesn't refill the time: after 2 quiet seconds a third of it is left, and
        // after the next shots he is seen for 1 quiet second more.
        if (!isSeen) timer = 1;
        return 1;
    }
    timer -= Time::Delta() / staysSeen;
    return isSeen && timer > 0 ? 1 : 0;
}
