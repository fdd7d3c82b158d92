#include "Engine/Events/AlwaysHears.h"
#include "Engine/Scenes/Scene.h"
#include "PlayerSettings.h"

// What the player has set holds in every scene, also in one that is opened without the start screen.
static const AlwaysHears applies(&Scenes::onLoaded, [](const std::string&, Loading) { AnyStoredSetting::ApplyAll(); });
