/*
 * Decides what a newcomer is shown about crafting and building. Whatever may change that ends in
 * Teach, which works everything out anew: changed resources, a deed done, a hit, the calm after
 * it, the end of the battle for him. A learnt deed is a number above 0 in the account's settings,
 * so it holds beyond this battle.
 */
#include "FirstDeeds.h"

#include "BattleRoyaleController.h"
#include "BlinkWhileAction.h"
#include "BuildInGameController.h"
#include "Engine/Data/StoredSettings.h"
#include "FastUpgrade.h"
#include "PlayerHealth.h"

static constexpr const char *crafting = "BRTrainingCraft", *building = "BRTrainingBuild";
static bool Knows(const char* deed) { return StoredSettings::Account().Get(deed, 0) > 0; }

void FirstDeeds::OnCreated() {
    BattleRoyaleResources::onChanged.Add({this, &FirstDeeds::Teach});
    FastUpgrade::onMade.Add({this, [this](const BattleRoyale::Item&) { Learn(crafting); }});
    BuildInGameController::onModeChanged.Add({this, [this] { Learn(building); }});
    PlayerHealth::onHurt.Add({this, &FirstDeeds::FeelFire});
    BattleRoyaleController::onObserve.Add({this, &FirstDeeds::End});
}
void FirstDeeds::Learn(const char* deed) {
    if (!Knows(deed)) StoredSettings::Account().Set(deed, 1);
    Teach();
}
void FirstDeeds::End(int, int) {
    _isOver = true;
    Teach();
}

void FirstDeeds::FeelFire(const Ref<SceneObject>& attacker) {
    // Harm that nobody dealt doesn't count as fire.
    if (!attacker) return;
    _isUnderFire = true;
    Teach();
    // Each hit starts the wait anew: after hits at 0 and 4 seconds he is calm at 10, not at 6.
    // Without the stop, the first routine would end it at 6.
    _calming.Stop();
    _calming = Start(CalmDown());
}
Routine FirstDeeds::CalmDown() {
    constexpr float reads = 6;
    co_await Seconds(reads);
    _isUnderFire = false;
    Teach();
}

static void Blink(const Ref<SceneObject>& what, const char* deed) {
    constexpr float pulse = 0.4f;  // seconds
    // The pointer is kept beyond this call, so the deed has to be one of the constants above, not
    // a passing string.
    const auto isLearnt = [deed] { return Knows(deed); };
    BlinkWhileAction::Blink(what, isLearnt, pulse);
}

void FirstDeeds::Teach() {
    const bool craft = !_isOver && !Knows(crafting) && FastUpgrade::Next();
    const bool mayBuild = BuildInGameController::instance && BuildInGameController::WeCanBuildSomething();
    const bool build = !_isOver && !Knows(building) && mayBuild;
    if (craft) Blink(_craft, crafting);
    if (build) Blink(_build, building);
    _craftHint->SetActive(craft);
    // Crafting goes first: if both are possible under fire, both blink but only its hint is shown.
    _buildHint->SetActive(build && !craft && _isUnderFire);
}
