/*
 * Sends the player back to the result for its advertisement, or on to what he was about to do.
 */
#include "PanelAdsReminder.h"

#include "Battle.h"
#include "FinishPanelBase.h"

// The player stays with the result, which pays.
void PanelAdsReminder::OnShowAdsClick() {
    // The base's own Close, as the one below would also leave or restart the match.
    MenuBase::Close();
    if (FinishPanelBase::Instance) FinishPanelBase::Instance->OnShowAdsClick();
}
void PanelAdsReminder::Close() {
    // Without a parameter he quits.
    const auto next = Params().At(0, CloseAction::QUIT);
    MenuBase::Close();
    if (next == CloseAction::QUIT) Battle::Leave();
    else if (FinishPanelBase::Instance) FinishPanelBase::Instance->CallRestart();
}
