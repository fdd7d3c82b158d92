#pragma once
#include "Dal/DAL/GameVersion.h"
#include "Dal/Marrow/Enums.h"
#include "Engine/Time/RunState.h"
#include "StoreSettings.h"

// The settings of this build, from Assets/GameSettings.xml.
class GameSettings {
public:
    static const GameSettings& Instance();

    Marrow::Enums::Store Store() const { return store; }
    const StoreSettings& Settings() const;  // of the build's store
    const DebugSettings& Debug() const { return debug; }
    const HostSettings& Hosts() const { return hosts; }

    static std::string FullGameVersion();  // "v2.4.1 #310 #1"
    static DAL::GameVersion Version();     // what other games have to know of it

    // These come with the server's configuration.
    static inline std::string RelayId;  // only players with the same one meet in rooms
    static inline bool IsLocalLocalizationEnabled = false;
    BEGINS_ANEW(RelayId, IsLocalLocalizationEnabled)

private:
    Marrow::Enums::Store store = Marrow::Enums::Store::Unknown;
    StoreSettings settingsGooglePlay, settingsIOS, settingsVimo, settingsQuorvel, settingsEngineEditor, settingsUnknown;
    DebugSettings debug;
    HostSettings hosts;

    DESCRIBE(GameSettings, (), (),
        (store, settingsGooglePlay, settingsIOS, settingsVimo, settingsQuorvel, settingsEngineEditor, settingsUnknown,
            debug, hosts))
};
