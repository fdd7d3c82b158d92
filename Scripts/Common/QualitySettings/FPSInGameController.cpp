#include "FPSInGameController.h"

#include "Engine/Data/Localization.h"
#include "Messages.h"
#include "PlayerSettings.h"

// Pictures that were saved with the battery don't count among those that could be.
void FPSInGameController::OnCreated() {
    PlayerSettings::EcoBattary.onChange.Add({this, &FPSInGameController::BeginAnew});
    PlayerSettings::ScreenResolution.onChange.Add({this, [this] { _isCoarse = false; }});
}
void FPSInGameController::BeginAnew() {
    _begun = _last = Time::Real();
    _frames = 0;
}

// The player didn't choose it: nothing else is seen so.
void FPSInGameController::OnDeactivated() {
    if (_isCoarse) PlayerSettings::ScreenResolution = 0;
}

// A hitch or a pause counts neither as time nor as a frame.
void FPSInGameController::OnFrame() {
    constexpr double hitch = 0.3;                                // seconds
    const double enough = PlayerSettings::EcoBattary ? 25 : 45;  // pictures a second, of 30 or 60
    const double now = Time::Real(), gap = now - std::exchange(_last, now);
    if (gap >= hitch) return void(_begun += gap);
    _frames++;
    if (now - _begun <= updateInterval) return;
    const double rate = std::exchange(_frames, 0) / (now - std::exchange(_begun, now));
    if (rate < enough) DrawLess();
}

// The options show it, and he can take it back there. It isn't on disk: the game may end in this battle.
static void LowerResolution() {
    StoredSettings::Give(PlayerSettings::ScreenResolution.Name(), "1");
    PlayerSettings::ScreenResolution.Apply();
    PlayerSettings::ScreenResolution.onChange();
}
void FPSInGameController::DrawLess() {
    if (_wasCoarse) return;
    if (PlayerSettings::EffectsQuality > 0) {
        PlayerSettings::EffectsQuality = PlayerSettings::EffectsQuality - 1;
    } else {
        if (PlayerSettings::ScreenResolution != 0) return;
        LowerResolution();
        _isCoarse = _wasCoarse = true;
    }
    if (!std::exchange(_isTold, true)) Messages::Show(Localization::Text("0807"), 4);
}
