#include "ShopCharacter.h"

#include "ArmorController.h"
#include "ArmorOnDummy.h"
#include "Engine/Data/GameData.h"
#include "Events.h"
#include "HeldWeapon.h"
#include "Parashute.h"
#include "TrailPlayer.h"
#include "UserSkins.h"
#include "UserSuits.h"

void ShopCharacter::OnCreated() {
    Events::onResetShopCharacter.Add({this, &ShopCharacter::Refresh});
    UserSuits::Instance().OnCurrentSuitUpdate.Add({this, &ShopCharacter::Refresh});
    UserSkins::OnSkinChanged.Add({this, &ShopCharacter::Refresh});
    ResetModel();
}
// Nobody can dress who isn't there: the one in the garage waits until the shop is closed.
void ShopCharacter::Refresh() {
    _isOld = !IsActive();
    if (!_isOld) ResetModel();
}
void ShopCharacter::OnActivated() {
    if (_isOld) Refresh();
}

void ShopCharacter::ResetModel() {
    SetUpSuit(UserSuits::Instance().CurrentSuit);
    if (UserSuits::Instance().IsDefaultSuit()) UserSkins::PutOn(_figure, UserSkins::GetUglyNameCurrentSkin());
    _emotion.Stop();
    if (_flier) _flier->Object()->Destroy();
    if (_trail) _trail->Destroy();
    const Ref<Animator> animator = _figure->Get<Animator>();
    animator->CrossFade("None", 0.15f, animator->LayerOf("Emotions"));
    animator->Set("fly", false);
    _figure->Get<HeldWeapon>()->TakeOwn();
    WearArmor(ArmorController::Instance()->curSet());
}

// Without a template for the suit it keeps the one that it has.
void ShopCharacter::SetUpSuit(int suitId) {
    if (std::exchange(_suitId, suitId) == suitId) return;
    if (const Template suit = UserSuits::GetSuitObject(suitId)) {
        _figure->Destroy();
        _figure = Copy(suit, Object());
    }
    _figure->GetOrAdd<HeldWeapon>();
    _figure->GetOrAdd<ArmorOnDummy>();
    _figure->Get<Animator>()->Set("shop", true);
}
void ShopCharacter::SetSkin(const std::string& skin) {
    SetUpSuit(UserSuits::DEFAULT_SUIT);
    UserSkins::PutOn(_figure, skin);
}
void ShopCharacter::WearArmor(const ArmorSet& set) { _figure->Get<ArmorOnDummy>()->Show(set); }
void ShopCharacter::TryArmor(const ArmorSet& set) {
    WearArmor(set);
    EmptyHands();
}
void ShopCharacter::EmptyHands() {
    ShowWeapon(false);
    _figure->Get<Animator>()->Set("weapon", 0);
}
void ShopCharacter::Hold(const std::string& weapon) {
    const Ref<HeldWeapon> hand = _figure->Get<HeldWeapon>();
    hand->Take(weapon);
    if (_figure->Get<Animator>()->LengthOf(hand->Model()->Get<Model>()->Data()->hold + "-inspect") > 0) hand->Play("Inspect");
}
void ShopCharacter::ShowWeapon(bool shown) const { _figure->Get<HeldWeapon>()->Model()->SetActive(shown); }

void ShopCharacter::PlayEmotion(const std::string& emotion) {
    EmptyHands();
    _emotion = Start(Repeat(GameData::Text(emotion, "clip")));
}
Routine ShopCharacter::Repeat(std::string gesture) {
    constexpr float pause = 2;
    const Ref<Animator> animator = _figure->Get<Animator>();
    while (true) {
        animator->CrossFade(gesture, 0.15f, animator->LayerOf("Emotions"));
        co_await Seconds(animator->LengthOf(gesture) + pause);
    }
}

bool ShopCharacter::MakesGesture() const {
    const Ref<Animator> animator = _figure->Get<Animator>();
    return animator->State(animator->LayerOf("Emotions")) != "None";
}
void ShopCharacter::Rejoice(bool overWeapon) {
    if (!_emotion.IsRunning() && !_flier && !_trail) _emotion = Start(RejoiceOnce(overWeapon));
}
Routine ShopCharacter::RejoiceOnce(bool overWeapon) {
    const std::string gesture = !overWeapon && Random::Between(0, 2) ? "cheer" : "clap";  // on the weapon, which is seen all the time
    const Ref<Animator> animator = _figure->Get<Animator>();
    const bool isArmed = animator->Get("weapon") > 0;
    ShowWeapon(overWeapon);
    animator->CrossFade(gesture, 0.15f, animator->LayerOf("Emotions"));
    co_await Seconds(animator->LengthOf(gesture));
    ShowWeapon(isArmed);
}

void ShopCharacter::Fly(const std::string& state) {
    ShowWeapon(false);
    WearArmor({});
    _figure->Get<Animator>()->Set("fly", true);
    _figure->Get<Animator>()->CrossFade(state, 0.2f);
}
void ShopCharacter::SpawnFlier(const std::string& flier) {
    Fly(GameData::Text(flier, "clip"));
    _flier = Parashute::InstantiateOffline(flier, _figure);
}
void ShopCharacter::SpawnTrail(const std::string& trail) {
    Fly("free-fall");
    _trail = TrailPlayer::SpawnTrails(trail, _figure, false);
}
