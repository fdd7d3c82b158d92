#pragma once
#include "Engine/Drawing/Texture.h"
#include "Engine/Interface/Button.h"

// Paints what stands beside it in the color of the player's team. Where nobody else plays it stays as it is.
class ChangeTeamColor : public Component {
public:
    enum class Type { Sprite, Color, Texture, ItemWeapon };  // ItemWeapon: a color that isn't white

    void Change(int team);

private:
    Type type = Type::Sprite;
    std::string blueSprites, redSprites;
    ::Color blueColor, redColor;
    ::Texture blueTexture, redTexture;
    Ref<Button> button;  // takes the color too

    void OnCreated() override;
    static bool IsIdle();

    DESCRIBE(ChangeTeamColor, (Component), (Change),
        (type, blueSprites, redSprites, blueColor, redColor, blueTexture, redTexture, button))
};
DESCRIBE_ENUM(ChangeTeamColor::Type, (Sprite, Color, Texture, ItemWeapon))
