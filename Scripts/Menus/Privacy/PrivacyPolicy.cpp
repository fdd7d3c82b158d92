/*
 * Lets the player agree only while the box is ticked, then stores that, reports it and loads the
 * garage.
 */
#include "PrivacyPolicy.h"

#include "AnalyticsManager.h"
#include "LevelLoader.h"
#include "OpenUrl.h"
#include "QBRgarageManager.h"

void PrivacyPolicy::OnFirstRun() {
    AnalyticsManager::Event("PrivacyOpen");
    ButtonOnOff();
}

void PrivacyPolicy::ButtonOnOff() {
    buttonAgree->SetState(toggle->Value() ? ButtonState::Normal : ButtonState::Disabled);
}

void PrivacyPolicy::LoadFirstStartScene() {
    // Asks the box itself, so the rule holds whatever the state of the button.
    if (!toggle->Value()) return;
    QBRgarageManager::SetPrivacyAccepted(true);
    AnalyticsManager::Event("PrivacyAccept");
    LevelLoader::LoadLevel("GaragePlayer");
}

void PrivacyPolicy::Read() { OpenUrl::Open("PrivacyPolicyLink"); }
