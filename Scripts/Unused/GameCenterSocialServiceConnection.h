#pragma once
#include "Engine/Data/StoredSettings.h"
#include "MenuEvents.h"
#include "MenuType.h"
#include "SocialServicesConnection.h"

// For phones that link the player by themselves at the start, unless he has refused it once. The phone tells how that
// went; its service is the one of the GPGManager.
class GameCenterSocialServiceConnection : public GooglePlaySocialServiceConnection {
public:
    static constexpr const char* prefConnectDeny = "isDenySocialServicesConnect";

    void AutoConnect() { StoredSettings::Protected().Get(prefConnectDeny, false) ? onConnectSuccess() : Connect(); }
    static void SetDenyConnection(bool value) {
        StoredSettings::Protected().Set(prefConnectDeny, value);
        if (value) MenuEvents::CloseMenuEvent(MenuType::Stats);
    }
    void Disconnect() override {}  // that is done in the options of the phone

    void OnAuthenticationFinished(bool succeeded, int error) {
        constexpr int refused = 2;
        if (succeeded ? isConnected() : error == refused) SetDenyConnection(!succeeded);
    }
    void OnViewDismissed() { onConnectFailed(); }
};
