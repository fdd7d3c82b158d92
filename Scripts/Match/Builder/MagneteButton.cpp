/*
 * A click flips the shared switch, then updates the button's mark and shows the message for the
 * new state.
 */
#include "MagneteButton.h"

#include "Engine/Data/Localization.h"
#include "Messages.h"

void MagneteButton::OnClick() {
    MagneteActive = !MagneteActive;
    Show();
    Messages::Show(Localization::Text(MagneteActive ? "0882" : "0881"), 1.5f);
}
