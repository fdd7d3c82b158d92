#pragma once
#include "Engine/Engine.h"

// A barrier that lets its own team through: the others see it and run into it.
class ActivateTeamCollider : public Component {
public:
    enum class Team { Blue, Red };

private:
    Team colliderTeam = Team::Blue;

    void OnCreated() override;
    void OnDeactivated() override;
    void ChangeTeam(int newTeam);
    void Switch(bool isThere);

    DESCRIBE(ActivateTeamCollider, (Component), (), (colliderTeam))
};
DESCRIBE_ENUM(ActivateTeamCollider::Team, (Blue, Red))
