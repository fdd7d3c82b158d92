#include "FirstDeeds.h"

#include "BlinkWhileAction.h"
#include "BuildInGameController.h"
#include "Engine/Data/StoredSettings.h"
#include "FastUpgrade.h"

static constexpr const char *crafting = "BRTrainingCraft", *building = "BRTrainingBuild";
static bool Knows(const char* deed) { return StoredSettings::Protected().Get(deed, 0) > 0; }
static void Learn(const char* deed) {
    if (!Knows(deed)) StoredSettings::Protected().Set(deed, 1);
}

void FirstDeeds::OnCreated() {
    BattleRoyaleResources::onChanged.Add({this, &FirstDeeds::Teach});
    FastUpgrade::onMade.Add({this, [](const BattleRoyale::Item&) { Learn(crafting); }});
    BuildInGameController::onModeChanged.Add({this, [] { Learn(building); }});
}

void FirstDeeds::Teach() {
    constexpr float pulse = 0.4f;  // seconds
    if (!Knows(crafting) && FastUpgrade::Next())
        BlinkWhileAction::Blink(
            _craft, [] { return Knows(crafting); }, pulse);
    if (!Knows(building) && BuildInGameController::instance && BuildInGameController::WeCanBuildSomething())
        BlinkWhileAction::Blink(
            _build, [] { return Knows(building); }, pulse);
}
