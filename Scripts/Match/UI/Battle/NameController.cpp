#include "NameController.h"

#include "BattleRoyaleController.h"
#include "BattleRoyaleScene.h"
#include "Engine/Data/Localization.h"
#include "Life.h"
#include "MenuController.h"
#include "ModeController.h"
#include "ModeRules.h"
#include "PlayerManager_2.h"
#include "UIFollowTarget.h"
#include "Weapon.h"

using Way = BattleRoyaleController::StartPlayerState;

void NameController::Init(const Ref<SceneObject>& target, std::function<std::string()> name) {
    targetGO = target->Get<TargetableObject>();
    const Ref<UIFollowTarget> place = Object()->Get<UIFollowTarget>();
    place->target = target;
    for (const Ref<Collider>& limb : target->GetAllBelow<Collider>())
        place->offsetY = std::max(place->offsetY, limb->WorldBounds().highest.y - target->Position().y);
    _label->SetMarked(false);
    _name = std::move(name);
    Write();
    Localization::onChanged.Add({this, &NameController::Write});
}

// Nobody who hides is betrayed by it.
static Ref<TargetableObject> AimedAt() {
    const Ref<PlayerManager_2> me = PlayerManager_2::Mine();
    const bool isArmed = me && !me->dead() && me->currWeapon && me->currWeapon->IsArmed;
    const std::optional<Hit> hit = isArmed ? me->currWeapon->AimsAt() : std::nullopt;
    return hit ? hit->object->GetAbove<TargetableObject>() : nullptr;
}
// What the middle of the screen shows, as long as it is somebody.
static Ref<TargetableObject> LookedAt() {
    constexpr float reach = 300;
    static const LayerMask mask = Value("Default Bot Player Terrain").As<LayerMask>();
    const Ref<Camera> camera = Camera::Main();
    if (!camera || !Life::Mine().body) return {};
    const Ray ray = camera->ViewportRay({0.5f, 0.5f});
    const std::optional<Hit> hit = Physics::Ray(ray.origin, ray.direction, reach, mask);
    return hit ? hit->object->GetAbove<TargetableObject>() : nullptr;
}

// Below whoever looks on after his own end his result stays open.
static bool IsCovered() {
    const Ref<BattleRoyaleController>& match = BattleRoyaleController::instance;
    const bool isOver = match && match->playerState == BattleRoyaleController::PlayerState::MATCH_OVER;
    const bool looksOn = isOver && match->isObserve;
    return MenuController::IsAnyOpened() && !looksOn;
}

bool NameController::IsBesidePlayer() const {
    const Ref<BattleRoyaleController>& match = BattleRoyaleController::instance;
    if (!isOfSquad || !match || match->isObserve || match->startPlayerState == Way::WARM_UP) return isOfSquad;
    constexpr float standing = 3;  // meters; higher up he hasn't landed yet
    return match->startPlayerState != Way::INBATTLE &&
        BattleRoyaleScene::HeightAboveGround(targetGO->Object()->Position() + Vector3::Up) > standing;
}

// All of a squad ride in one place, where their names would cover each other.
static bool RidesAlong(const TargetableObject& other) {
    constexpr float aboard = 12;  // meters; what others tell comes a little late
    const Ref<BattleRoyaleScene>& scene = BattleRoyaleScene::instance;
    return scene && BattleRoyaleController::IsPlayerInUfo() &&
        Vector3::Distance(other.Object()->Position(), scene->Ufo()->Position()) < aboard;
}

// On the island the fallen lie there for a moment only; nothing is left then that could have a name.
bool NameController::IsSeen() const {
    if (!Life::Mine().body || !targetGO->Object()->IsActive() || IsCovered() || RidesAlong(*targetGO)) return false;
    if (IsBesidePlayer() || (ModeController::isTeamMode && targetGO->IsMate())) return true;
    if (AlwaysSeeEnemies) return !targetGO->IsDead();
    if (ModeController::Rules().canHide) return AimedAt() == targetGO;
    return (ModeController::isTeamMode || ModeController::isDeathMode) && LookedAt() == targetGO;
}

void NameController::OnFrame() {
    constexpr float comes = 0.1f, goes = 0.3f;  // seconds
    if (!targetGO) return Object()->Destroy();
    _label->SetColor(targetGO->IsDead() ? _dead : IsMate() ? _mate : _enemy);
    const bool isSeen = IsSeen();
    if (isSeen) Write();  // the rooms may learn only after he has come what he is called
    const float step = Time::RealDelta() / (isSeen ? comes : -goes);
    _plate->SetAlpha(Clamp01(_plate->Alpha() + step));
}
