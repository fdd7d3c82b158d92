#include "FireButton.h"

#include "AutofireController.h"
#include "Engine/Data/GameData.h"
#include "Events.h"
#include "ObjectTrees.h"
#include "PlayerManager_2.h"
#include "Weapon.h"

void FireButton::OnCreated() {
    (isAltFire ? altInstance : instance) = this;
    Events::onWeaponChanged.Add({this, [this](const std::string& weapon) { SwitchFireIcon(weapon); }});
}
void FireButton::OnFirstRun() {
    const Ref<PlayerManager_2> me = PlayerManager_2::Mine();
    const Ref<Weapon> weapon = me ? me->currWeapon : nullptr;
    SwitchFireIcon(weapon ? weapon->Object()->Name() : "Weapon_1");
    if (isAltFire) AutofireController::LoadStateFromPrefs();
}

void FireButton::OnPress(bool pressed) {
    if (const Ref<PlayerManager_2> me = PlayerManager_2::Mine()) me->trigger.isHeld = pressed;
}

void FireButton::SwitchFireIcon(const std::string& weapon) {
    constexpr int melee = 2;  // its slot
    if (!icons) return;
    const TypeFireIcon kind = GameData::Text(weapon, "kind") == "Tool"   ? TypeFireIcon::Build
                              : GameData::Whole(weapon, "Slot") == melee ? TypeFireIcon::Melee
                                                                         : TypeFireIcon::Bullet;
    ObjectTrees::SelectChildByName(icons, PrintMember(int64_t(kind), MembersOf(kind)), icons->ChildCount());
}

void FireButton::SetAltStatus(bool visible) {
    if (instance && altInstance) altInstance->Object()->SetActive(visible);
}
