/*
 * Keeps the garage's button for a paid advertisement up to date and starts the viewing. The prize
 * is written at each activation, while the waiting time is asked for in every frame. ViewAds
 * checks for itself whether an advertisement is due and hands GarageAds::ViewsDone to the viewer.
 */
#include "GarageAdsUI.h"

#include "AdvertisingViewer.h"
#include "Engine/Data/Localization.h"
#include "Engine/Text/Text.h"
#include "GarageAds.h"
#include "Messages.h"
#include "PostponeController.h"

bool GarageAdsUI::OfferActive() const { return GarageAds::Reward().count > 0; }

void GarageAdsUI::OnActivated() {
    const Prize prize = GarageAds::Reward();
    _reward->SetText("+" + std::to_string(prize.count));
    _picture->SetTexture(prize.GetTexture());
}
void GarageAdsUI::OnFrame() {
    const TimeSpan wait = GarageAds::Wait();
    const bool isAvailable = wait <= TimeSpan();
    const bool wasAvailable = _button->State() != ButtonState::Disabled;
    // Set only on a change: Normal in each frame would wipe out any other state that the button
    // has meanwhile.
    if (isAvailable != wasAvailable) _button->SetState(isAvailable ? ButtonState::Normal : ButtonState::Disabled);
    _prize->SetAlpha(isAvailable ? 1 : 0.5f);
    // 125 seconds read 2:05, and a whole hour 60:00.
    const std::string left = Text::Format("{0}:{1:00}", int(wait.TotalSeconds()) / 60, wait.Seconds());
    _note->SetText(isAvailable ? Localization::Text("garage.ad") : Localization::Text("garage.ad.wait", left));
}

void GarageAdsUI::ViewAds() {
    // What the disk can't keep would be paid at each start.
    if (!PostponeController::CanSave()) return Messages::Show(Localization::Text("notice.disk.refused"), 4);
    if (!GarageAds::IsAvailable()) return;
    AdvertisingViewer::PrepareToShow(AdViewCategory::FREE_CURRENCY, &GarageAds::ViewsDone);
}
