/*
 * Shows where the next block would go and turns held fire into blocks. OnAfterUpdates does this in
 * a fixed order: it moves the preview on the grid, finds what hinders a block there, shows the
 * answer and only then reads the trigger. Show, SetupElement and Refuse rely on the _obstacle
 * found for that position, so the check mustn't come before the move or after the building.
 */
#include "BuildInGameElement.h"

#include "BlockLight.h"
#include "BlocksParamsData.h"
#include "Deeds.h"
#include "Engine/Data/GameData.h"
#include "Engine/Data/Localization.h"
#include "Messages.h"
#include "PlayerManager_2.h"
#include "SceneObjectInstantiater.h"

static constexpr float highest = 180;  // in the world

BlockForm BuildInGameElement::Form() const {
    const BlocksParamsItem* const block = BlocksParamsData::GetItem(element.id);
    if (!block) return BlockForm::Wall;
    // A slot outside the known forms would give a BlockForm that doesn't exist, so it is drawn to
    // the nearest valid one.
    return BlockForm(Clamp(block->slot, 0, BuildInGameController::BUILD_IN_GAME_SLOT_COUNT - 1));
}
void BuildInGameElement::OnCreated() {
    _model->SetPath(GameData::Text(element.Key(), "model"));
    // The cast isn't checked: _form has to be a ModelCollider. It takes the model's path, so that
    // the tests with BuildGrid::Holds use the shape that is seen.
    static_cast<ModelCollider&>(*_form).SetPath(_model->Path());
}

void BuildInGameElement::OnAfterUpdates() {
    if (Object()->IsLeaving()) return;  // what he presses now is meant for what he holds instead
    const Ref<PlayerManager_2> player = PlayerManager_2::Mine();
    if (!player || player->dead()) return BuildInGameController::instance->DeselectElement();
    if (player->isFlying) return BuildInGameController::instance->SetBuilding(false);
    SetPosition(*player);
    _obstacle = CheckCanSetup();
    Show();
    _inGameTimer -= Time::Delta();
    Build(player->trigger);
}
void BuildInGameElement::Build(Trigger& trigger) {
    // Letting go of fire is what allows the next refusal to be heard.
    if (!trigger.isHeld) _hasAnswered = false;
    if (!trigger.isHeld || trigger.IsFromBefore()) return;
    trigger.Spend();  // the weapon that comes back after it wants a press of its own
    // While the pause runs, a held trigger does nothing, not even refuse. After that, holding it
    // on goes on building wherever the preview finds a free place.
    if (_inGameTimer <= 0 && !SetupElement()) Refuse();
}

// --- Where it goes

void BuildInGameElement::SetPosition(const PlayerManager_2& player) {
    const Vector3 view = player.ViewDirection();
    // Only the level part of the view counts, so looking up or down doesn't turn the block.
    const float yaw = BuildGrid::QuarterTurn(Quaternion::Look({view.x, 0, view.z}).EulerAngles().y);
    Object()->SetLocalPose(BuildGrid::PlaceFor(Form(), player.Object()->Position(), view, yaw));
}

bool BuildInGameElement::IsStoodIn() const {
    return std::ranges::any_of(Scenes::FindAll<PlayerManager_2>(), [this](const auto& one) {
        const Vector3 feet = one->Object()->Position();
        // This machine's player may stand in the place if PlaceOn finds a spot on the block for
        // his feet, as SetupElement then lifts him there. Other living players can't be moved from
        // here, so they hinder it.
        return !one->dead() && BuildGrid::Holds(_form, feet) &&
            !(one->isMine() && BuildGrid::PlaceOn(Form(), Object()->WorldPose(), feet));
    });
}

// The room keeps a list of all blocks. Where they cost nothing, one player could fill it.
bool BuildInGameElement::IsFull() const {
    constexpr int most = 480;
    const auto& things = SceneObjectInstantiater::Instance->Things();
    // Blocks with a price are limited by the resources, so the count is only for free ones. With
    // 479 built, one more fits; with 480, none.
    if (element.needResources != BattleRoyaleResources::Amounts{}) return false;
    const auto isBuilt = [](const auto& one) { return one.second.type == TYPEOBJECT::BUILD && !one.second.isOfMap; };
    return std::ranges::count_if(things, isBuilt) >= most;
}

BuildInGameElement::Obstacle BuildInGameElement::CheckCanSetup() const {
    // The first reason found is the one that is shown, so the order decides: a place that is
    // already taken says Built even if he couldn't pay either.
    if (PlayerManager_2::Mine()->emotionEnabled) return Obstacle::Gesture;
    if (IsFull()) return Obstacle::TooMany;
    if (BuildGrid::IsTaken(Form(), Object()->Position())) return Obstacle::Built;
    // No other spot would help.
    if (!BattleRoyaleResources::Instance().EnoughRes(element.needResources)) return Obstacle::TooDear;
    if (Object()->Position().y > highest) return Obstacle::TooHigh;
    const Vector3 eye = PlayerManager_2::Mine()->EyePosition();
    if (BuildGrid::IsInTheWay(Form(), Object()->WorldPose(), eye) || IsStoodIn()) return Obstacle::InTheWay;
    return Obstacle::None;
}

// --- What the player sees of it

// A block that stands there already is no mistake, and looks as it is.
bool BuildInGameElement::IsSeen() const { return _obstacle != Obstacle::Built && _obstacle != Obstacle::Gesture; }
void BuildInGameElement::Show() const {
    _model->SetEnabled(IsSeen());
    _edges->SetEnabled(IsSeen());
    if (IsSeen())
        BlockLight::Show(*_model, *_edges, _obstacle == Obstacle::None ? BlockLight::Free : BlockLight::Refused);
}
// The bar of blocks says all other reasons.
void BuildInGameElement::Refuse() {
    constexpr float stays = 3;  // seconds
    // The flag is set before IsSeen is asked. A pull that starts on a block that stands already
    // therefore stays silent until fire is released, even if the view moves on to a place that is
    // refused.
    if (std::exchange(_hasAnswered, true) || !IsSeen()) return;
    Sounds::Play(Sound::Find("interface/refused"));
    if (_obstacle == Obstacle::InTheWay) Messages::Show(Localization::Text("0728"), stays);
}

// --- Building

bool BuildInGameElement::SetupElement() {
    constexpr float pause = 0.1f, kick = 2;  // seconds, degrees
    if (_obstacle != Obstacle::None) return false;
    SceneObjectInstantiater::Instance->AddInSceneObjList(
        element.id, Object()->Position(), Object()->Rotation(), TYPEOBJECT::BUILD);
    BattleRoyaleResources::Instance().SpendingRes(element.needResources);
    const Ref<PlayerManager_2> player = PlayerManager_2::Mine();
    // The new block may enclose his feet, for which IsStoodIn made an exception; he is put on top
    // of it so that he doesn't stay inside.
    if (const Vector3 feet = player->Object()->Position(); BuildGrid::Holds(_form, feet))
        if (const std::optional<Vector3> above = BuildGrid::PlaceOn(Form(), Object()->WorldPose(), feet))
            player->Object()->SetPosition(*above);
    player->PlayInHands("Shoot");
    player->Kick(kick);
    _inGameTimer = pause;
    _hasAnswered = true;
    // The place counts as taken at once. Another call before the next check thus can't build or
    // pay a second time.
    _obstacle = Obstacle::Built;
    Deeds::Tell(Deeds::Built{element.Key()});
    return true;
}
