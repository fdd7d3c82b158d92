/*
 * Chooses in each frame what a partner does. His senses are brought up to date first, then the
 * activities are asked in a fixed order, and the first one that acts has the frame. They share one
 * Partner, through which one leaves its state to the next; when another takes over, the rest are
 * told to stop. Hits come in by events between these choices and can start a wall at once.
 */
#include "PartnerMind.h"

#include "ClearsWay.h"
#include "ClimbsStairs.h"
#include "ComesToIsland.h"
#include "Engine/Data/GameData.h"
#include "Events.h"
#include "FinishesBlock.h"
#include "FleesStorm.h"
#include "FollowsSound.h"
#include "LooksForSomebody.h"
#include "MeetsFoe.h"
#include "PlayerFlightController.h"
#include "Rests.h"
#include "Roams.h"
#include "RunsErrands.h"
#include "Strolls.h"
#include "ThrowsGrenades.h"

template <class... A>
static std::vector<std::unique_ptr<Activity>> All(Partner& he) {
    // The fold keeps the order of the template's arguments, and that order is the priority in
    // OnFrame.
    std::vector<std::unique_ptr<Activity>> all;
    (all.push_back(std::make_unique<A>(he)), ...);
    return all;
}

void PartnerMind::OnCreated() {
    const Ref<PlayerManager_2> body = Object()->Get<PlayerManager_2>();
    _he = std::make_unique<Partner>(body, temper);
    // The activities are built on the Partner that _he owns, so it must be made before them and
    // not be replaced while they exist.
    _activities = All<ComesToIsland, Strolls,                                     // before the match
        FinishesBlock, ThrowsGrenades, MeetsFoe, ClearsWay, FleesStorm, Rests,    // what can't wait
        ClimbsStairs, LooksForSomebody, FollowsSound, RunsErrands, Roams>(*_he);  // what he wants

    const auto feel = [this](float damage) {
        if (damage > 0) FeelHit();
    };
    const auto land = [this] {
        // Landing counts as a meeting, so that his patience runs from here and not from time 0.
        _he->met = Time::Now();
        _he->feet.SetOff();  // or what lies there would count as in his way
        Partner::Tell("lands");
    };
    Events::onMyPlayerDamaged.Add({this, feel});
    PlayerFlightController::onLanding.Add({this, land});
    Scavenger::onCrafted.Add({this, [](const std::string& item) { Partner::Tell("crafts " + item); }});
    Events::onMyPlayerDeath.Add({this, [] { Partner::Tell("dies"); }});
}

// Needs the Partner that OnCreated makes, since care, error and haste go straight into its parts.
// The rest goes into temper, which the Partner refers to.
void PartnerMind::Become(const std::string& character) {
    const auto number = [&](const char* field) { return GameData::Number(character, field); };
    temper.courage = number("Courage");
    temper.curiosity = number("Curiosity");
    temper.building = number("Building");
    temper.patience = number("Patience");
    temper.reaction = number("Reaction");
    _he->storm.care = number("Care");
    _he->hands.error = number("Error");
    _he->hands.haste = number("Haste");
}

bool PartnerMind::IsBusy() const { return !_he->HasFreeHands() || _he->body->trigger.isHeld; }

void PartnerMind::OnFrame() {
    // The trigger is let go first, also when he is dead: an activity that wants to go on shooting
    // must press it again in this frame.
    _he->hands.Fire(false);
    if (_he->body->dead()) return;
    if (Partner::Now() == Partner::Stage::Island) {
        _he->arsenal.Update();
        _he->senses.Look();
        _he->wanted.Watch();
        // Cleared after Look, which can so still find what GoOn noted in the last frame; GoOn sets
        // it again if he glances.
        _he->senses.glances = false;
        if (_he->HasFreeHands()) _he->MendInPassing();
    }
    // Act does the work and answers whether it did any, so the search itself moves him: those
    // after the first yes aren't asked. If nobody acts, _acting stays as it was.
    const auto first = std::ranges::find_if(_activities, [](const auto& one) { return one->Act(); });
    if (first == _activities.end() || first->get() == _acting) return;
    _acting = first->get();
    for (const auto& other : _activities)
        if (other.get() != _acting) other->Interrupt(_acting->Interrupts());
}

void PartnerMind::FeelHit() {
    // The senses learn of the hit first, as the foe or the suspicion read below may come from it.
    // A foe goes before a mere suspicion; with neither there is no direction for a wall.
    _he->senses.FeelHit();
    if (_he->body->dead()) return;
    const Ref<TargetableObject>& foe = _he->senses.Foe();
    if (foe) _he->BuildWall(foe->Object()->Position());
    else if (_he->senses.Suspicion()) _he->BuildWall(*_he->senses.Suspicion());
}
