/*
 * Gathers a partner's story while he plays and writes it as JSON when his place is known. Events
 * fill in hits, crafted things and the cause of death; the frames between landing and end add the
 * way, the idle time, the finds and when a foe was last in sight. Times start below 0 and are set
 * once, so that the first occasion counts. Landing must come before the end for the frames to
 * count at all.
 */
#include "PartnerDiary.h"

#include "Arsenal.h"
#include "BattleRoyaleController.h"
#include "BattleRoyaleResources.h"
#include "BlueprintController.h"
#include "Engine/Data/Files.h"
#include "Engine/Data/Json.h"
#include "Engine/Rooms/Relay.h"
#include "Events.h"
#include "PartnerMind.h"
#include "PlayerFlightController.h"
#include "PlayerHealth.h"
#include "RoomClock.h"
#include "Scavenger.h"

static float Now() {
    const Ref<BattleRoyaleController>& match = BattleRoyaleController::instance;
    // The difference is taken in double and narrowed afterwards: a float has about seven digits,
    // too few for a large clock time with its fractions.
    return match ? float(RoomClock::Exact() - double(match->Timer()->Plan().timeStart)) : 0;
}
static void Note(float& time) {
    if (time < 0) time = Now();
}

void PartnerDiary::OnCreated() {
    // A story left by an earlier match would else pass for this one until End writes.
    Files::Delete(File);
    PlayerFlightController::onLanding.Add({this, &PartnerDiary::Begin});
    Scavenger::onCrafted.Add({this, [this](const std::string& item) { story.crafted.push_back(item); }});
    Events::onAddHitLabel.Add({this, [this](const Vector3&, float, bool, bool) { Note(story.fought); }});
    PlayerHealth::onHurt.Add({this, &PartnerDiary::FeelHit});
    const auto noteCause = [this](const auto&, const auto& who, const std::string& weapon) {
        // Deaths of others are announced here as well, and must not overwrite his own cause.
        if (who && who->IsMyPlayer()) story.cause = weapon;
    };
    PlayerHealth::onDeath.Add({this, noteCause});
    BattleRoyaleController::onObserve.Add({this, [this](int place, int) { End(place); }});
}

// The partner's game may have stood still for a moment since it asked for the time; when time runs fast, that is much.
void PartnerDiary::Begin() {
    Relay::RefreshClock();
    Note(story.landed);
    _where = _stays = Object()->Position();
    _since = Time::Now();
    // Real time, unlike _since: it shows how long the match took even when the game's time runs
    // faster.
    _begun = std::chrono::steady_clock::now();
}

void PartnerDiary::OnFrame() {
    constexpr float step = 1;
    if (story.landed < 0 || story.ended >= 0) return;
    if (Arsenal::IsArmed()) Note(story.armed);
    const Ref<PartnerMind> mind = Object()->Get<PartnerMind>();
    // This is refreshed in each frame that he has a foe, so FeelHit can tell how long ago he last
    // saw whoever hits him.
    if (mind && mind->Foe()) Know(mind->Foe()->Object()).seen = Time::Now();
    CountFound();
    CountIdle();
    const float way = Vector3::Distance(Object()->Position(), _where);
    // The place moves on after more than 1 m, so trembling on the spot adds nothing, while slow
    // steps add up until they count.
    if (way <= step) return;
    story.walked += way;
    _where = Object()->Position();
}
// The answer points into a vector that may grow: use it before the next call, which can move all
// entries.
PartnerDiary::Foe& PartnerDiary::Know(const Ref<SceneObject>& who) {
    const auto known = std::ranges::find(_foes, who, &Foe::who);
    return known != _foes.end() ? *known : _foes.emplace_back(who);
}
void PartnerDiary::FeelHit(const Ref<SceneObject>& attacker) {
    if (!attacker) return;
    Note(story.hurt);
    Foe& foe = Know(attacker);
    foe.hasHurt = true;
    // Counts attackers, not hits: three hits by one and one by another make 2. Foes that he has
    // merely seen are in the list too, but without the mark.
    story.foes = int(std::ranges::count(_foes, true, &Foe::hasHurt));
    story.away = Vector3::Distance(attacker->Position(), Object()->Position());
    story.unseen = foe.seen < 0 ? -1 : float(Time::Now() - foe.seen);
}

void PartnerDiary::CountFound() {
    for (const BattleRoyale::Item& item : BlueprintController::Instance().MyItemsData()) {
        // What he crafted is left out here, so that the two lists don't share a name.
        if (!item.created || std::ranges::count(story.crafted, item.name)) continue;
        if (!std::ranges::count(story.found, item.name)) story.found.push_back(item.name);
    }
}

// A rest of some seconds is reason enough, as is all that keeps
// him busy. Whoever climbs the stairs of a tower gets about.
void PartnerDiary::CountIdle() {
    constexpr float near = 3;
    constexpr double rest = 5;
    const Vector3 way = Object()->Position() - _stays;
    const Ref<PartnerMind> mind = Object()->Get<PartnerMind>();
    // Without a PartnerMind the rest begins anew in each frame, and the idle time stays 0.
    if (!mind || mind->IsBusy() || way.Length() > near) {
        _stays = Object()->Position();
        _since = Time::Now();
        return;
    }
    const double stays = Time::Now() - _since;
    if (stays < rest) return;
    story.idle += Time::Delta();
    // The sum leaves out the first 5 s of a stay, the longest one includes them: 12 s at one place
    // add about 7 to idle and make longestIdle 12.
    story.longestIdle = std::max(story.longestIdle, float(stays));
}

void PartnerDiary::End(int place) {
    const Ref<BattleRoyaleController>& match = BattleRoyaleController::instance;
    story.place = place;
    story.kills = match->MyKills;
    story.resources = BattleRoyaleResources::Instance().GetInfoResources();
    story.broken = match->myMinedContainers;
    story.built = match->myCreatedProps;
    story.circle = match->Timer()->CurrentCircle();
    Note(story.ended);
    // Whoever never landed has no _begun to count from, so took stays 0.
    if (story.landed >= 0) story.took = std::chrono::duration<float>(std::chrono::steady_clock::now() - _begun).count();
    Files::Write(File, Json::Write(story));
}
