/*
 * Remembers whether the worn armor counts as half a set, and shows a message for three seconds
 * when a change of armor has altered that.
 */
#include "JumpNote.h"

#include "ArmorController.h"
#include "Engine/Data/Localization.h"
#include "Messages.h"

void JumpNote::OnCreated() {
    _jumpsHigh = ArmorController::Instance()->curSet().isHalf();
    ArmorController::onWorn.Add({this, &JumpNote::Compare});
}
// Whoever wears nothing has just begun.
void JumpNote::Compare() {
    constexpr float stays = 3;  // seconds
    const ArmorSet& worn = ArmorController::Instance()->curSet();
    // The new state is stored before the test for bare armor. Whoever drops all of it gets no
    // message, but is told again when he next completes a half.
    if (std::exchange(_jumpsHigh, worn.isHalf()) == worn.isHalf() || worn == ArmorSet()) return;
    Messages::Show(Localization::Text(_jumpsHigh ? "armor.jumpsHigher" : "armor.jumpsLower"), stays);
}
