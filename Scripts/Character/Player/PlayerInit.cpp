/*
 * Finds out what a character wears and puts it on. All ways lead to Wear, which lets PlayerLook
 * dress the figure; when that yields another body, TakeBody makes it one that can be hit and
 * heard. The suit itself remembers what is worn, and from this Wear learns what is new and has to
 * be told to the others.
 */
#include "PlayerInit.h"

#include "ArmorController.h"
#include "BodySounds.h"
#include "Engine/Physics/Ragdoll.h"
#include "Engine/Rooms/Relay.h"
#include "ObjectTrees.h"
#include "PlayerDamageGetter.h"
#include "PlayerManager_2.h"
#include "PlayerSuit.h"

void PlayerInit::OnCreated() {
    if (_player->isMine()) ArmorController::Instance()->BeginBattle();
    ApplySkin();
}

void PlayerInit::ApplySkin() {
    if (_player->isMine()) return Wear(PlayerLook::Own());
    PlayerLook told = PlayerLook::Of(_player->Owner());
    // PlayerLook::Of knows nothing of armor, so without this line a new skin would undress him.
    if (_player->playerSuit) told.armor = _player->playerSuit->worn.armor;
    Wear(told);
}
void PlayerInit::ChangeSkinRemote() {
    if (!_player->isMine()) ApplySkin();
}
void PlayerInit::WearArmor(const ArmorSet& armor) {
    PlayerLook look = _player->playerSuit->worn;
    look.armor = armor;
    Wear(look);
}

void PlayerInit::Wear(const PlayerLook& look) {
    const Ref<PlayerSuit> before = _player->playerSuit;
    // A copy, made before PutOn overwrites what the suit remembers; Tell needs the old state.
    const PlayerLook worn = before ? before->worn : PlayerLook();
    // The first time there is no suit yet, and the first child of the holder serves as figure.
    const Ref<PlayerSuit> body = look.PutOn(before ? before->Object() : suitHolder->Child(0));
    if (body != before) TakeBody(body);
    if (_player->isMine()) {
        look.PutOnArms(_arms, *body);
        Tell(worn, look);
    }
    _player->ShowBody();
}

void PlayerInit::TakeBody(const Ref<PlayerSuit>& body) {
    constexpr float ownSteps = 0.7f;  // those of others are louder
    const bool isMine = _player->isMine();
    if (_player->playerSuit) _player->Disarm();  // or the weapon would go with the old one
    suitHolder->Get<Ragdoll>()->Rise();          // it was the old one that fell
    for (const Limb& limb : limbs) {
        const Ref<SceneObject> part = ObjectTrees::FindTransform(body->Object(), limb.part);
        if (!part) continue;
        part->SetLayer(Layers::Find("Player"));
        const Ref<BoxCollider> box = part->Add<BoxCollider>();
        box->SetCenter(limb.center);
        box->SetSize(limb.size);
        part->Add<PlayerDamageGetter>();
    }
    body->CollidersActive(!isMine && !_player->dead());  // he would shoot himself
    body->animator->Object()->Add<BodySounds>()->volume = isMine ? ownSteps : 1;
    _player->playerSuit = body;
}

// Only what has changed.
void PlayerInit::Tell(const PlayerLook& before, const PlayerLook& now) const {
    const Ref<NetworkView> view = Object()->Get<NetworkView>();
    // Tell sets the properties first; the call then makes the others read them, and is spared when
    // nothing was new.
    if (Relay::Room() && now.Tell()) view->Call("ChangeSkinRemote", NetworkView::Target::Others);
    const ArmorSet& armor = now.armor;
    const std::vector<Value> pieces{armor.setHead, armor.setBody, armor.setArms, armor.setLegs};
    if (armor != before.armor) view->Call("WearClones", NetworkView::Target::Lasting, pieces);
}
