/*
 * Compares compile-time flags of the build with switches set on the component, and turns the
 * object on or off by the one switch that applies.
 */
#pragma once
#include "Defines.h"
#include "Engine/Engine.h"

// Keeps its object in some editions of the game only.
class SceneObjectMultyPlatformActivator : public Component {
    bool IOS = false, ANDROID = false, QUORVEL = false, QUORVEL_IOS = false, QUORVEL_ANDROID = false;
    bool FACEBOOK = true, PREMIUM = true, RAVOMART = true, VIMO = true;
    bool WEBGL = false, WEBGL_MOBILE = false;

    // The order matters, as the first match decides: a Quorvel build on iOS reads QUORVEL_IOS and
    // never gets to IOS.
    bool IsOfThisEdition() const {
        if (Defines::Vimo) return VIMO;
        if (Defines::Quorvel && Defines::EngineIOS) return QUORVEL_IOS;
        if (Defines::Quorvel) return Defines::EngineAndroid ? QUORVEL_ANDROID : QUORVEL;
        if (Defines::Premium) return PREMIUM;
        // ANDROID also answers for whatever is neither iOS nor WebGL.
        return Defines::EngineIOS ? IOS : Defines::EngineWebGL ? WEBGL : ANDROID;
    }
    void OnActivated() override { Object()->SetActive(IsOfThisEdition()); }

    DESCRIBE(SceneObjectMultyPlatformActivator, (Component), (),
        (IOS, ANDROID, QUORVEL, QUORVEL_IOS, QUORVEL_ANDROID, FACEBOOK, PREMIUM, RAVOMART, VIMO, WEBGL, WEBGL_MOBILE))
};
