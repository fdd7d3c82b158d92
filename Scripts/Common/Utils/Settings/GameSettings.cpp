/*
 * Loads the build's settings once, on the first call of Instance, and picks the block for the
 * build's store from them. The full version text is put together from that block, while Version
 * comes from a text file of its own and is kept after the first read.
 */
#include "GameSettings.h"

#include "Engine/Content/Resources.h"
#include "Engine/Text/Text.h"
#include "SettingsAssetLoader.h"

const GameSettings& GameSettings::Instance() {
    static const GameSettings instance = SettingsAssetLoader("GameSettings").Load<GameSettings>();
    return instance;
}

const StoreSettings& GameSettings::Settings() const {
    using enum Marrow::Enums::Store;
    switch (store) {
        case GooglePlay:
            return settingsGooglePlay;
        case IOS:
            return settingsIOS;
        case Quorvel:
            return settingsQuorvel;
        case EngineEditor:
            return settingsEngineEditor;
        case Vimo:
            return settingsVimo;
        // Unknown and any store without a case of its own end up here, so there is a block for
        // every value.
        default:
            return settingsUnknown;
    }
}

std::string GameSettings::FullGameVersion() {
    const StoreSettings& settings = Instance().Settings();
    return Text::Format("v{0} #{1} #{2}", settings.gameVersion, settings.bundleVersion, int(settings.serverNumberAsp));
}
DAL::GameVersion GameSettings::Version() {
    static const DAL::GameVersion version =
        DAL::GameVersion::Read(Resources::ReadFile(Resources::Find("match-number", ".txt")));
    return version;
}
