/*
 * Works out whether platform and mode both fit, and gives that one answer to all listed
 * components, colliders and objects. Apply runs on creation and on activation, so a change of mode
 * in between shows only at the next of these.
 */
#include "ActivateConditions.h"

#include <algorithm>

#include "ModeController.h"
#include "ModeRules.h"
#include "PropManager.h"

bool ActivateConditions::IsPlatformRight() const {
    return allPlatform || (PropManager::IsMobilePlatform() ? android : standalone);
}

bool ActivateConditions::IsModeRight() const {
    using Mode = ModeController;
    // Comes before the flags, so a listed mode is refused even with allModes.
    if (std::ranges::count(diactivateModes, Mode::ModeGame())) return false;
    const std::pair<bool, bool> wantedAndThere[] = {
        {isOnline, Mode::isOnline},
        {isOffline, !Mode::isOnline},
        {isTeamMode, Mode::isTeamMode},
        {isTeamBattle, Mode::isTeamBattle},
        {isDeathMode, Mode::isDeathMode},
        {isArena, Mode::isArena},
        {isDeathMatch, Mode::isDeathMatch},
        {isCapturePoint, Mode::isCapturePoint},
        {isBattleRoyale, Mode::isBattleRoyale},
        {lastOneWins, Mode::Rules().lastOneWins},
    };
    // A true flag demands nothing; only a false one whose kind holds right now refuses. In an
    // online arena, isArena = false is enough to switch things off, whatever isOnline says.
    const auto isUnwanted = [](const auto& kind) { return !kind.first && kind.second; };
    return allModes || std::ranges::none_of(wantedAndThere, isUnwanted);
}

void ActivateConditions::Apply() {
    const bool isOn = IsPlatformRight() && IsModeRight();
    for (const auto& component : componentsToActive)
        if (component) component->SetEnabled(isOn);
    for (const auto& collider : collidersToActive)
        if (collider) collider->SetEnabled(isOn);
    for (const auto& object : objectsToActive)
        if (object) object->SetActive(isOn);
    // With objects listed, the component's own object is left alone.
    if (objectsToActive.empty() && deactivateSelfIfNoObjectsToActive) Object()->SetActive(isOn);
}
