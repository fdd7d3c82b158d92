/*
 * Keeps a list of possible foes and picks the nearest known one each time SelectTarget is called.
 * The list grows at the start and whenever the event for new targets comes; the gone are dropped
 * just before choosing.
 */
#include "BotEyes.h"

#include "BotPanel.h"
#include "Events.h"
#include "Life.h"
#include "ModeController.h"
#include "TestParams.h"
#include "Weapon.h"

void BotEyes::OnFirstRun() {
    CallLater("AddTargets", 1);
    Events::botsRefreshTargets.Add({this, &BotEyes::AddTargets});
}

void BotEyes::Add(const Ref<SceneObject>& one) {
    // Refreshing offers everybody again; a second entry would begin as unknown beside the one that
    // is known.
    if (one && !std::ranges::count(_targets, one, &Target::object)) _targets.push_back({one});
}
void BotEyes::AddTargets() {
    if (ModeController::isDeathMatch && BotPanel::Instance)
        for (const Ref<BotController>& bot : BotPanel::Instance->AllBots())
            if (!Object()->IsBelow(*bot->Object())) Add(bot->Object());
    if (!TestParams::FriendlyBots) Add(Life::Mine().body);
}

std::optional<Hit> BotEyes::Look(const Ref<SceneObject>& at, float length) const {
    const Vector3 eyes = Object()->Position();
    return Physics::Ray(eyes, (ChestOf(at) - eyes).Normalized(), length, Weapon::LayersToHit());
}

// What is met first must be himself.
bool BotEyes::CheckTargetVisibility(const Ref<SceneObject>& enemy) const {
    // Of 140 degrees, 70 lie to either side. This cheap test spares the ray.
    if (Vector3::Angle(Object()->Forward(), ChestOf(enemy) - Object()->Position()) > fieldOfViewAngle / 2) return false;
    const std::optional<Hit> hit = Look(enemy, distance);
    return hit && (hit->object == enemy || hit->object->IsBelow(*enemy));
}

static bool Fights(const Ref<SceneObject>& somebody) {
    const Ref<BotController> bot = somebody->Get<BotController>();
    return bot ? bot->hp > 0 : Life::Mine().Health() > 0;
}

bool BotEyes::SelectTarget() {
    currentTarget = {};
    float nearest = 100;
    const auto isGone = [](const Target& one) {
        // Dead bots leave for good. The player's entry stays while his body exists, so he counts
        // again once he has health.
        return !one.object || (one.object->Get<BotController>() && !Fights(one.object));
    };
    std::erase_if(_targets, isGone);
    for (Target& one : _targets) {
        const float away = Vector3::Distance(Object()->Position(), one.object->Position());
        // Known and within 4 m, he needs no line of sight.
        const bool isFollowed = one.isKnown && away <= distanceToLose;
        one.isKnown = Fights(one.object) && (isFollowed || CheckTargetVisibility(one.object));
        if (!one.isKnown || away >= nearest) continue;
        nearest = away;
        currentTarget = one.object;
    }
    return bool(currentTarget);
}
