/*
 * Paints its object in the color of a team. On creation it subscribes to team changes and paints
 * once with the present team; from then on the event calls Change. Offline and in the Training
 * scene it does neither, so the look from the scene stays.
 */
#include "ChangeTeamColor.h"

#include "Engine/Engine.h"
#include "Engine/Interface/Sprite.h"
#include "Engine/Interface/TextureWidget.h"
#include "Events.h"
#include "ModeController.h"
#include "PlayerTeam.h"

bool ChangeTeamColor::IsIdle() { return !ModeController::isOnline || Scenes::Active().Name() == "Training"; }

void ChangeTeamColor::OnCreated() {
    if (IsIdle()) return;
    Events::changeTeamColor.Add({this, &ChangeTeamColor::Change});
    // A team that was set before this object came would otherwise not be seen until the next
    // change.
    Change(PlayerTeam::Mine);
}

// Whoever fights alone is blue.
void ChangeTeamColor::Change(int team) {
    // In a death match team 2 is blue too; otherwise every number but 1 is red.
    const bool isBlue = team == 1 || ModeController::isDeathMatch;
    const ::Color& color = isBlue ? blueColor : redColor;
    const Ref<Widget> widget = Object()->Get<Widget>();
    switch (type) {
        case Type::Sprite:
            return Object()->Get<::Sprite>()->SetPicture(isBlue ? blueSprites : redSprites);
        case Type::Texture:
            return Object()->Get<TextureWidget>()->SetTexture(isBlue ? blueTexture : redTexture);
        case Type::Color:
            widget->SetColor(color);
            if (button) button->SetColorIn(ButtonState::Normal, color);
            return;
        case Type::ItemWeapon:
            // The present color decides: what is white now stays white.
            if (widget->Color() != ::Color::White) widget->SetColor(color);
    }
}
