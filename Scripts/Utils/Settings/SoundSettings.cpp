#include "Engine/Data/StoredSettings.h"
#include "Engine/Scenes/Scene.h"
#include "Engine/Sound/Sounds.h"

// What the player has set holds in every scene, also in one that is opened without the start screen.
static void Apply(std::string, Loading) {
    StoredSettings& stored = StoredSettings::Protected();
    Sounds::SetVolume(stored.Get("SoundsF", 1.f));
    Sounds::SetMusic(stored.Get("SettingsMusic", true));
}
static const bool applies = (Scenes::onLoaded.Add(&Apply), true);
