#include "PlayerInit.h"

#include "BodySounds.h"
#include "DamageGetter.h"
#include "Events.h"
#include "PlayerLook.h"
#include "PlayerManager_2.h"
#include "PlayerSuit.h"
#include "PropManager.h"
#include "UserSkins.h"
#include "UserSuits.h"

void PlayerInit::OnCreated() {
    ApplySkin();
    if (!Object()->Get<PlayerManager_2>()->isMine()) return;
    Events::broadcastString.Add({this, &PlayerInit::CatchString});
}

void PlayerInit::ChangeSkinRemote() {
    if (!Object()->Get<PlayerManager_2>()->isMine()) ApplySkin();
}

void PlayerInit::ApplySkin() {
    constexpr float ownSteps = 0.55f;  // those of others are louder
    const Ref<PlayerManager_2> player = Object()->Get<PlayerManager_2>();
    const PlayerLook worn = player->isMine() ? PlayerLook::Own() : PlayerLook::Of(player->Owner());
    const auto& [suit, skin] = worn;
    if (player->isMine() && Relay::Room()) {
        PlayerLook::Tell(worn);
        Object()->Get<NetworkView>()->Call("ChangeSkinRemote", NetworkView::Target::Others);
    }
    if (!player->playerSuit || player->playerSuit->suitId != suit) {
        const Template look = UserSuits::GetSuitObject(suit);
        if (!look) return Log::Error("There is no suit " + std::to_string(suit));
        player->Disarm();  // or the weapon would go with the old body
        if (player->playerSuit) player->playerSuit->Object()->Destroy();
        const Ref<SceneObject> body = Copy(look, suitHolder);
        AddLimbs(body);
        player->playerSuit = body->Add<PlayerSuit>();
        player->playerSuit->suitId = suit;
        if (const Ref<Animator> animator = body->GetBelow<Animator>()) animator->Object()->Add<BodySounds>()->volume = player->isMine() ? ownSteps : 1;
        player->ShowBody();
    }
    const Ref<SceneObject> body = player->playerSuit->Object();
    if (UserSuits::IsSupportSkins(suit)) UserSkins::PutOn(body, skin);
    if (player->isMine()) _arms->SetPath("arms-" + body->Get<Model>()->Path());
}

void PlayerInit::AddLimbs(const Ref<SceneObject>& body) const {
    for (const Limb& limb : limbs) {
        const Ref<SceneObject> part = PropManager::FindTransform(body, limb.part);
        if (!part) continue;
        part->SetLayer(Layers::Find("Player"));
        const Ref<BoxCollider> box = part->Add<BoxCollider>();
        box->SetCenter(limb.center);
        box->SetSize(limb.size);
        part->Add<PlayerDamageGetter>();
    }
}

void PlayerInit::CatchString(const std::string& word) {
    const Ref<PlayerManager_2> player = Object()->Get<PlayerManager_2>();
    if (word == "Finish") player->Finish();
    if (word != "Replay") return;
    ApplySkin();
    player->Rebirth(false);
}
