#include "Basketball.h"

#include "AddToPlayer.h"
#include "Engine/Data/GameData.h"
#include "PlayerManager_2.h"
#include "WeaponData.h"

void Basketball::OnFirstRun() {
    Whizzbang::OnFirstRun();
    Start(Arm());
    if (isMine) GiveAway();
}
Routine Basketball::Arm() {
    co_await Seconds(0.1f);
    Object()->SetName(pickupName);
    startPickuping = true;
}

// On level ground it would roll for a minute, and away from its ring.
void Basketball::OnPhysicsStep() {
    constexpr float slows = 4;  // times a second
    const Ref<Rigidbody> body = Object()->Get<Rigidbody>();
    if (isMine) body->SetAngularVelocity(body->AngularVelocity() * (1 - slows * Time::PhysicsStep));
}

void Basketball::GiveAway() const {
    const Ref<PlayerManager_2> thrower = PlayerManager_2::Mine();
    if (!thrower) return;
    WeaponData::Instance().ClearWeapon(WeaponData::SlotOf(nameWeapon));
    thrower->Disarm();
    thrower->Object()->Get<NetworkView>()->Call("Disarm", NetworkView::Target::Lasting);
    thrower->currWeapon = nullptr;
    thrower->isShoot = false;
    WeaponData::onChanged();
    onGivenAway();
}

void Basketball::OnContactBegun(const Ref<Collider>&, const Vector3& point, const Vector3& velocity) {
    constexpr float softest = 0.8f, loudest = 6;  // meters a second
    if (startPickuping && velocity.Length() > softest)
        Sounds::PlayAt(hit, point, std::min(1.f, velocity.Length() / loudest));
}

// It takes the place of what he has in its slot: not of a better tool that he has found since he threw it, nor of any
// while he fights with something else.
bool Basketball::IsWelcome() const {
    const WeaponData& carried = WeaponData::Instance();
    const int slot = WeaponData::SlotOf(pickupName);
    const std::string& has = carried.currentWeapons[size_t(slot)];
    return carried.LastSlot == slot && GameData::Whole(has, "Rank") <= GameData::Whole(pickupName, "Rank");
}
void Basketball::OnTriggerStays(const Ref<Collider>& other) {
    const Ref<PlayerManager_2> somebody = other->Object()->Get<PlayerManager_2>();
    if (!isMine || !startPickuping || !somebody || !somebody->isMine() || somebody->dead() || !IsWelcome()) return;
    startPickuping = false;
    AddToPlayer::GiveGunInBattle(pickupName, 1);
    Death();
}
