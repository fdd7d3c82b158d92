#include "PrivacyPolicy.h"

#include "AnalyticsManager.h"
#include "ConfigurationValues.h"
#include "LevelLoader.h"
#include "QBRgarageManager.h"
#include "Utils.h"

void PrivacyPolicy::OnFirstRun() {
    AnalyticsManager::Event("PrivacyOpen");
    ButtonOnOff();
}

void PrivacyPolicy::ButtonOnOff() { buttonAgree->SetState(toggle->Value() ? ButtonState::Normal : ButtonState::Disabled); }

void PrivacyPolicy::LoadFirstStartScene() {
    if (!toggle->Value()) return;
    QBRgarageManager::SetPrivacyAccepted(true);
    AnalyticsManager::Event("PrivacyAccept");
    LevelLoader::LoadLevel("GaragePlayer");
}

void PrivacyPolicy::Read() { Utils::OpenURL(ConfigurationValues::GetConfigurationString("PrivacyPolicyLink")); }
