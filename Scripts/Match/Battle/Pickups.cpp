#include "Pickups.h"

#include "Ammo.h"
#include "Engine/Rooms/Relay.h"
#include "Events.h"
#include "Life.h"
#include "ModeController.h"
#include "ModeRules.h"
#include "PlayerManager_2.h"
#include "SceneObjectPlacer.h"
#include "WeaponData.h"
#include "Witness.h"

// Whoever lays it out says what it is, and each game shows it.
void Pickups::OnCreated() {
    const std::vector<std::string> kinds = SceneObjectPlacer::Kinds();
    const std::string told = _view->data.empty() ? "" : _view->data[0].Text();
    ActivatePickup(std::ranges::count(kinds, told) ? told : kinds[0]);
    Relay::AddReceiver(Object());
}

void Pickups::OnTriggerEntered(const Ref<Collider>& other) {
    const Ref<PlayerManager_2> player = other->Object()->Get<PlayerManager_2>();
    if (player && player->isMine() && !player->dead()) UseItem();
}

// Gives the player what he lacks, and answers whether he lacked it.
bool Pickups::GiveWhatIsLacking() const {
    Life& life = Life::Mine();
    if (_kind == "health") {
        if (life.Health() >= life.mostHealth) return false;
        Events::OnPickupHealth();
    } else if (_kind == "armor") {
        if (life.Armor() >= (life.mostArmor > 0 ? life.mostArmor : MaxWithoutArmor)) return false;
        if (life.mostArmor > 0) Events::OnPickupArmor();
        else life.SetArmor(life.Armor() + addWithoutArmor);
    } else {
        if (!Ammo::NeedAmmoPack()) return false;
        for (const std::string& weapon : WeaponData::Instance().GetAllActiveWeapons()) Ammo::AddAmmoByPickup(weapon);
    }
    return true;
}

void Pickups::UseItem() {
    if (!IsThere() || !GiveWhatIsLacking()) return;
    const bool onlyAmmo = SceneObjectPlacer::Kinds().size() == 1;
    const float least = onlyAmmo ? respawnAmmoMin : respawnTimeMin, most = onlyAmmo ? respawnAmmoMax : respawnTimeMax;
    const float away = Random::Between(least, most);
    const double backAt = Relay::Clock() + away;
    _view->Call("Picked", NetworkView::Target::All, {backAt, SceneObjectPlacer::ChoosePickups("", this)});
}

// --- There and away
void Pickups::Show(const std::string& kind) {
    for (const Ref<SceneObject>& child : Object()->Children()) child->SetActive(child->Name() == kind);
    _reach->SetEnabled(!kind.empty());
}
void Pickups::ActivatePickup(const std::string& kind) {
    _kind = kind;
    Show(kind);
    _change.Stop();
    _change = Start(Change());
}
// Whatever nobody needs becomes something else.
Routine Pickups::Change() {
    if (SceneObjectPlacer::Kinds().size() == 1 || !ModeController::Rules().pickupsChange) co_return;
    while (true) {
        co_await Seconds(Random::Between(80, 120));
        _kind = SceneObjectPlacer::ChoosePickups(_kind, this);
        Show(_kind);
    }
}

// Others take only what they reach, and it comes back in time.
bool Pickups::CouldBePicked() const {
    const Relay::Player sender = NetworkView::Sender();
    const Ref<Witness> his = Witness::Of(sender);
    if (!sender || sender->IsLocal() || (his && his->CouldTouch(Object()->Position()))) return true;
    Witness::Doubt(sender, "something is picked up that he doesn't reach");
    return false;
}
// Whoever hears of it only after a gap in the network has it back with all others. Two may have taken it before they
// heard of each other: then the later moment counts.
void Pickups::Picked(double backAt, const std::string& nextTemplate) {
    if (!CouldBePicked()) return;
    if (const Ref<SceneObject> taken = Object()->Child(_kind))
        if (const Ref<Particles> effect = taken->GetBelow<Particles>())
            Effects::Play("pickup", Object()->WorldPose(), effect->tint);
    Sounds::PlayAt(Sound::Find("things/pickup/" + _kind), Object()->Position());
    if (std::ranges::count(SceneObjectPlacer::Kinds(), nextTemplate)) _kind = nextTemplate;
    const Ref<Witness> his = Witness::Of(NetworkView::Sender());
    const float least = respawnTimeMin - (his ? float(his->Delay()) : 0);
    StayAway(Clamp(float(backAt - Relay::Clock()), least, respawnAmmoMax));
}
void Pickups::StayAway(float seconds) {
    _change.Stop();
    _return.Stop();
    Show("");
    _backAt = std::max(_backAt, Time::Now() + seconds);
    _return = Start(Return(float(_backAt - Time::Now())));
}
Routine Pickups::Return(float seconds) {
    co_await Seconds(seconds);
    ActivatePickup(_kind);
}

void Pickups::OnPlayerJoined(const Player& newcomer) {
    if (!Relay::IsMaster() || IsThere()) return;
    _view->CallOne(newcomer, "ComeBackAt", {Relay::Clock() + _backAt - Time::Now(), _kind});
}
void Pickups::ComeBackAt(double moment, const std::string& kind) {
    const float away = float(moment - Relay::Clock());
    if (away <= 0) return;  // his map took longer
    if (std::ranges::count(SceneObjectPlacer::Kinds(), kind)) _kind = kind;
    StayAway(std::min(away, respawnAmmoMax));
}

// The master removes what belongs to the room.
void Pickups::PickedForever() {
    if (!CouldBePicked()) return;
    if (Relay::IsMaster()) Relay::Destroy(Object());
    else _view->Call("PickedForever", NetworkView::Target::Master);
}
