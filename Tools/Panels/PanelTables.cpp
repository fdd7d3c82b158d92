#include "PanelTables.h"

#include "ConfigLoader.h"
#include "ConfigurationValues.h"
#include "Dal/DAL/Settings.h"
#include "Dal/Marrow/Legacy/Catalogs/DbCatalog.h"
#include "Engine/Data/GameData.h"
#include "Engine/Program/Options.h"
#include "LanguageInitializer.h"
#include "LevelController.h"
#include "Maps.h"
#include "ServerCopy.h"
#include "Services/Content.h"

void LoadPanelTables() {
    if (ConfigLoader::Ready) return;
    ConfigLoader::Ready = ConfigLoader::CreateTable(Content::Configuration(), ConfigLoader::ConfigData);
    GameData::Load(Content::Tables());
    Maps::GetMaps();
    Marrow::Legacy::Catalogs::DbCatalog::InitCatalogs();
    LevelController::Load(ConfigurationValues::GetConfigurationStringByPlatform("LevelsData_"));
}

void SignInNowhere() {
    Options::Read({"--set", "Network=1"});
    DAL::Settings::SetWebHost("http://localhost/");
    ServerCopy::PretendLoaded();
    LoadPanelTables();
}

std::vector<Marrow::Common::News::News> LoadPanelNews() { return Content::News(int(LanguageInitializer::GetMyLanguage())); }
