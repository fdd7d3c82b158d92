/*
 * Dresses and animates the player's figure outside of battles. Whatever is to be seen is put into
 * a PlayerLook, which Wear puts on the figure; ResetModel returns to the player's own look and
 * ends gestures, flight and trails. SpawnFlier and SpawnTrail overwrite their references without
 * destroying what was there, so ResetModel has to come before them, as it does in
 * ShopStage::SetAlone.
 */
#include "ShopCharacter.h"

#include "ArmorController.h"
#include "BodySounds.h"
#include "Engine/Data/GameData.h"
#include "Engine/Models/ModelData.h"
#include "Events.h"
#include "HeldWeapon.h"
#include "ObjectTrees.h"
#include "Parashute.h"
#include "PlayerSuit.h"
#include "PrizeType.h"
#include "TrailPlayer.h"
#include "UserSuits.h"

void ShopCharacter::OnCreated() {
    const auto reset = [this] {
        // An inactive figure needs no reset here, since OnActivated does it later.
        if (IsActive()) ResetModel();
    };
    Events::onResetShopCharacter.Add({this, reset});
    Events::broadcastString.Add({this, &ShopCharacter::CatchString});
    // The battle ended before he could put it on.
    if (ArmorController::Instance()->ArmorChanged()) ArmorController::Instance()->ApplyNewSet();
}
// The shop, a prize or the server may dress him anew at any moment.
void ShopCharacter::OnFrame() {
    // Wear renews _own, so one change leads to one reset.
    if (_own != PlayerLook::Own()) ResetModel();
}
void ShopCharacter::CatchString(const std::string& word) {
    if (word == "WearShopArmor" || word == "WearArmor") WearArmor(ArmorController::Instance()->curSet());
    if (word == "ClearShopArmor" || word == "ClearArmor") WearArmor({});
}

bool ShopCharacter::IsSuitOff() const {
    // The first test matters because DEFAULT_SUIT in _suitOff means that nothing is taken off.
    // With suit 7 taken off, putting on suit 9 makes this false again.
    return !UserSuits::Instance().IsDefaultSuit() && UserSuits::Instance().CurrentSuit == _suitOff;
}
PlayerLook ShopCharacter::Own() const {
    PlayerLook look = PlayerLook::Own();
    if (IsSuitOff()) look.suit = UserSuits::DEFAULT_SUIT;
    return look;
}
void ShopCharacter::SwitchSuitToDefault() {
    // Only notes the choice: the figure changes when Own is next asked for and worn, as in
    // ResetModel.
    _suitOff = IsSuitOff() ? UserSuits::DEFAULT_SUIT : UserSuits::Instance().CurrentSuit;
}

void ShopCharacter::ResetModel() {
    Wear(Own());
    // Has to stop before the fade to "None", or Repeat would start its gesture again after the
    // pause.
    _emotion.Stop();
    if (_flier) _flier->Object()->Destroy();
    if (_trail) _trail->Destroy();
    const Ref<Animator> animator = _figure->Get<Animator>();
    animator->CrossFade("None", 0.15f, animator->LayerOf("Emotions"));
    animator->Set("fly", false);
    _figure->Get<HeldWeapon>()->TakeOwn();
}

// Here the goggles are pushed up, and would look out of a helmet.
void ShopCharacter::Wear(const PlayerLook& look) {
    // The player's real look, not the one being put on: otherwise OnFrame would take anything
    // tried on for a change and reset it.
    _own = PlayerLook::Own();
    // The figure may be another object from here on, so callers fetch its components after Wear,
    // not before.
    _figure = look.PutOn(_figure)->Object();
    _figure->GetOrAdd<HeldWeapon>();
    _figure->GetOrAdd<BodySounds>();
    _figure->Get<Animator>()->Set("shop", true);
    const Ref<SceneObject> goggles = ObjectTrees::FindTransform(_figure, "Goggles");
    if (goggles) goggles->SetActive(look.armor.GetKeyInSlot(ArmorSlot::Head).empty());
}
void ShopCharacter::WearArmor(const ArmorSet& set) {
    // Starts from what the figure wears now, so a suit or skin that is being tried on stays and
    // only the armor changes.
    PlayerLook look = _figure->Get<PlayerSuit>()->worn;
    look.armor = set;
    Wear(look);
}
void ShopCharacter::TryOn(const PlayerLook& look) {
    Wear(look);
    EmptyHands();
}
void ShopCharacter::SetUpSuit(int suitId) {
    PlayerLook look = PlayerLook::Own();
    look.suit = suitId;
    Wear(look);
}
void ShopCharacter::SetSkin(const std::string& skin) { Wear(PlayerLook::Own().With(PrizeType::SKIN, skin)); }
void ShopCharacter::EmptyHands() {
    ShowWeapon(false);
    // RejoiceOnce reads this value to decide whether the weapon comes back after the gesture.
    _figure->Get<Animator>()->Set("weapon", 0);
}
void ShopCharacter::Hold(const std::string& weapon) {
    const Ref<HeldWeapon> hand = _figure->Get<HeldWeapon>();
    hand->Take(weapon);
    const Ref<Animator> animator = _figure->Get<Animator>();
    // A length of 0 means that there is no such clip for the way this weapon is held, and the
    // figure keeps its pose.
    if (animator->LengthOf(hand->Model()->Get<Model>()->Data()->hold + "-inspect") > 0)
        animator->CrossFade("admire", 0.2f);
}
void ShopCharacter::ShowWeapon(bool shown) const { _figure->Get<HeldWeapon>()->Model()->SetActive(shown); }

void ShopCharacter::PlayEmotion(const std::string& emotion) {
    EmptyHands();
    _emotion = Start(Repeat(GameData::Text(emotion, "clip")));
}
// The name is taken by value because the routine outlives the call: a reference to the caller's
// temporary would dangle after the first wait.
Routine ShopCharacter::Repeat(std::string gesture) {
    constexpr float pause = 2;
    const Ref<Animator> animator = _figure->Get<Animator>();
    while (true) {
        animator->CrossFade(gesture, 0.15f, animator->LayerOf("Emotions"));
        // A gesture of 3 seconds thus starts again every 5, until ResetModel stops the routine.
        co_await Seconds(animator->LengthOf(gesture) + pause);
    }
}

bool ShopCharacter::MakesGesture() const {
    const Ref<Animator> animator = _figure->Get<Animator>();
    // Asks the animator, since _emotion also runs during the pauses of Repeat.
    return animator->State(animator->LayerOf("Emotions")) != "None";
}
void ShopCharacter::Rejoice(bool overWeapon) {
    // Sharing _emotion with PlayEmotion means that a second call during the gesture does nothing,
    // and a shown emotion isn't interrupted.
    if (!_emotion.IsRunning() && !_flier && !_trail) _emotion = Start(RejoiceOnce(overWeapon));
}
Routine ShopCharacter::RejoiceOnce(bool overWeapon) {
    // The figure claps on the weapon, which is seen all the time.
    const std::string gesture = !overWeapon && Random::Between(0, 2) ? "cheer" : "clap";
    const Ref<Animator> animator = _figure->Get<Animator>();
    // ShowWeapon hides only the model and leaves this value alone; it tells whether to show the
    // weapon again at the end.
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
    // Comes after Fly, whose change of armor may replace _figure: the flier must get the one that
    // stays.
    _flier = Parashute::InstantiateOffline(flier, _figure);
}
void ShopCharacter::SpawnTrail(const std::string& trail) {
    Fly("free-fall");
    _trail = TrailPlayer::SpawnTrails(trail, _figure, false);
}
