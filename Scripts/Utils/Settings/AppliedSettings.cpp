#include "Engine/Scenes/Scene.h"
#include "PlayerSettings.h"

// What the player has set holds in every scene, also in one that is opened without the start screen.
static void Apply(std::string, Loading) {
    PlayerSettings::SoundsF.Apply();
    PlayerSettings::SettingsMusic.Apply();
    PlayerSettings::EffectsQuality.Apply();
    PlayerSettings::ScreenResolution.Apply();
    PlayerSettings::EcoBattary.Apply();
    PlayerSettings::KeyBindings.Apply();
}
static const bool applies = (Scenes::onLoaded.Add(&Apply), true);
