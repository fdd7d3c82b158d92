/*
 * Switches the models and colliders below this object off for players of its own team and on for
 * others. Outside an online team match they stay off.
 */
#include "ActivateTeamCollider.h"

#include "Events.h"
#include "ModeController.h"
#include "RoomValues.h"

void ActivateTeamCollider::OnCreated() {
    if (!ModeController::isOnline || !ModeController::isTeamMode) return Switch(false);
    Events::changeTeamColor.Add({this, &ActivateTeamCollider::ChangeTeam});
    // The argument is ignored; this call sets the state before any event comes.
    ChangeTeam(0);
}
void ActivateTeamCollider::OnDeactivated() {
    Events::changeTeamColor.Remove({this, &ActivateTeamCollider::ChangeTeam});
}

// Teams are numbered from 1. The player's own properties say what his is now.
void ActivateTeamCollider::ChangeTeam(int) {
    // For colliderTeam 0 the own team is 1: a player of team 1 finds them off, one of team 2 on.
    Switch(RoomValues::GetPlayerInt(Relay::LocalPlayer(), "Team") != int(colliderTeam) + 1);
}

void ActivateTeamCollider::Switch(bool isThere) {
    for (const Ref<Model>& model : Object()->GetAllBelow<Model>()) model->SetEnabled(isThere);
    for (const Ref<Collider>& collider : Object()->GetAllBelow<Collider>()) collider->SetEnabled(isThere);
}
