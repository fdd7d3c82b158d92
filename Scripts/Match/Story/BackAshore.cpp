/*
 * Notes from time to time where the player stands dry and grounded, and once he is 1.7 m under
 * puts him back there with some damage.
 */
#include "BackAshore.h"

#include "Engine/Drawing/Surroundings.h"
#include "Engine/Physics/Motor.h"
#include "Engine/Rooms/Relay.h"
#include "PlayerManager_2.h"

void BackAshore::OnFrame() {
    constexpr float overHisHead = 1.7f;  // meters
    const Ref<PlayerManager_2> player = PlayerManager_2::Mine();
    if (!player || player->dead()) return;
    const Ref<SceneObject> figure = player->Object();
    if (figure->Position().y > Surroundings::OfScene().waterLevel - overHisHead) return Watch(*figure);
    figure->SetPosition(_stood);
    figure->Get<Motor>()->SetVelocity({});
    player->GetDamage(damage, player->Owner()->ActorNumber(), "Water");
}

void BackAshore::Watch(const SceneObject& player) {
    constexpr double pause = 0.7;
    const bool isDry = player.Position().y > Surroundings::OfScene().waterLevel;
    if (!isDry || !player.Get<Motor>()->IsGrounded() || Time::Now() - _looked < pause) return;
    _looked = Time::Now();
    // _stood takes over the previous look, at least 0.7 seconds older than the new one, as the
    // newest may be the edge he slips from.
    _stood = std::exchange(_stands, player.Position());
    // After the first look there is no older place yet.
    if (_stood == Vector3()) _stood = _stands;
}
