/*
 * Supplies from local content what the game would otherwise ask its services for. LoadPanelTables
 * fills the shared tables, and SignInNowhere runs the usual sign-in against an answer made up on
 * the spot.
 */
#include "PanelTables.h"

#include "ConfigLoader.h"
#include "ConfigurationValues.h"
#include "Dal/DAL/Api/AccountAPI.h"
#include "Dal/DAL/Settings.h"
#include "Dal/DAL/Transport/WebController.h"
#include "Dal/Marrow/Legacy/Catalogs/DbCatalog.h"
#include "Engine/Data/GameData.h"
#include "LanguageInitializer.h"
#include "LevelController.h"
#include "Maps.h"
#include "Services/Content.h"
#include "TransferController.h"

void LoadPanelTables() {
    // Called before each panel, but the tables are loaded only until that has worked once.
    if (ConfigLoader::Ready) return;
    ConfigLoader::Ready = ConfigLoader::CreateTable(Content::Configuration(), ConfigLoader::ConfigData);
    GameData::Load(Content::Tables());
    Maps::GetMaps();
    Marrow::Legacy::Catalogs::DbCatalog::InitCatalogs();
    // Reads its levels from the configuration, so it follows CreateTable.
    LevelController::Load(ConfigurationValues::GetConfigurationStringByPlatform("LevelsData_"));
}

void SignInNowhere(int64_t user) {
    using DAL::Settings;
    const auto logger = std::make_shared<TransferController::EngineInnerLogger>();
    if (!Settings::IsInited()) Settings::Init(Marrow::Enums::Store::Unknown, "1.0.0", logger);
    Settings::SetWebHost("http://localhost/");
    Settings::SetAccountId("his");
    Settings::SetDeviceId("his");
    Settings::SetPlatform(Marrow::Enums::Platform::Native);
    Settings::SetLanguage(Marrow::Enums::Language::English);
    Settings::UseCustomTransport = true;
    // The answer is given within the request itself, with no network between. The number is
    // captured by value because the function stays stored after this call.
    DAL::WebController::ExternalRequestToServer = [user](const auto&, const DAL::TextCallback& answer, const auto&) {
        answer(R"({"Error":0,"Token":"token","UserId":)" + std::to_string(user) + "}");
    };
    DAL::Common::AccountAPI::Authorization();
    // Off again, so that only the sign-in gets this answer.
    Settings::UseCustomTransport = false;
}

std::vector<Marrow::Common::News::News> LoadPanelNews() {
    return Content::News(int(LanguageInitializer::GetMyLanguage()));
}
