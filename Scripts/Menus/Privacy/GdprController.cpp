/*
 * Asks the consent service whether privacy options must be offered, and has it show them on
 * request.
 */
#include "GdprController.h"

#include "Engine/Log/Log.h"
#include "Engine/Services/Consent.h"

bool GdprController::IsPrivacyOptionsFormRequired() { return Consent::AreOptionsRequired(); }

void GdprController::ShowPrivacyOptionsForm(std::function<void()> completed) {
    Log::Information("[GdprController::ShowPrivacyOptionsForm] Showing privacy options form");
    Consent::ShowOptions([completed](const std::string& error) {
        if (!error.empty()) Log::Error("[GdprController::ShowPrivacyOptionsForm] Error: " + error);
        // The caller goes on after an error too, and may pass an empty function.
        if (completed) completed();
    });
}
