/*
 * Turns the hands toward a place and builds one block there. MayBuild has to be asked before
 * Begin, and IsBuilding before GoOn, as these two use the site without testing for it. GoOn ends
 * the building when the block stands, is gone, or isn't done within 1.6 seconds.
 */
#include "Bricklayer.h"

#include "BuildInGameController.h"
#include "BuildInGameElement.h"

static const Ref<BuildInGameController>& Site() { return BuildInGameController::instance; }

bool Bricklayer::MayBuild(int slot) const {
    if (!Site() || Time::Now() < _pauses) return false;
    const BuildInGameElementData block = BuildInGameController::GetElements()[size_t(slot)];
    return BattleRoyaleResources::Instance().EnoughRes(block.needResources);
}
bool Bricklayer::IsBuilding() const { return Site() && Site()->IsBuilding(); }

void Bricklayer::Begin(int slot, const Vector3& toward) {
    constexpr double patience = 1.6;  // seconds
    _toward = Vector3{toward.x, 0, toward.z}.Normalized();
    _givesUp = Time::Now() + patience;
    Site()->SelectElement(slot);
}
void Bricklayer::GoOn(const Marksman& hands) {
    constexpr float straight = 15;  // degrees
    const Ref<BuildInGameElement>& block = Site()->CurrentElement();
    if (!block || block->WhyNot() == BuildInGameElement::Obstacle::Built || Time::Now() > _givesUp)
        return Site()->SetBuilding(false);
    // Until he faces the spot to within 15 degrees, Fire gets false.
    hands.Fire(hands.Turn(_toward) < straight);
}
