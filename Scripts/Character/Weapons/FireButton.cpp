/*
 * Keeps the fire buttons' icons in step with the weapon and the second button in step with the
 * AutoFire setting. Each button enters itself at creation into one of two static references,
 * chosen by isAltFire, and the static methods reach the buttons through these.
 */
#include "FireButton.h"

#include "Engine/Data/GameData.h"
#include "Events.h"
#include "ObjectTrees.h"
#include "PlayerManager_2.h"
#include "PlayerSettings.h"
#include "Weapon.h"
#include "WeaponData.h"

void FireButton::OnCreated() {
    (isAltFire ? altInstance : instance) = this;
    Events::onWeaponChanged.Add({this, [this](const std::string& weapon) { SwitchFireIcon(weapon); }});
    if (isAltFire) PlayerSettings::AutoFire.onChange.Add({this, &FireButton::Show});
}
void FireButton::OnFirstRun() {
    const Ref<PlayerManager_2> me = PlayerManager_2::Mine();
    const Ref<Weapon> weapon = me ? me->currWeapon : nullptr;
    SwitchFireIcon(weapon ? weapon->Object()->Name() : "Weapon_1");
    if (isAltFire) Show();
}

// A button that isn't there counts as 0, so this can be asked before either has been created.
int FireButton::Fingers() {
    const auto on = [](const Ref<FireButton>& button) { return button ? button->_fingers : 0; };
    return on(instance) + on(altInstance);
}

void FireButton::SwitchFireIcon(const std::string& weapon) {
    if (!icons) return;
    TypeFireIcon kind = WeaponData::IsTool(weapon) ? TypeFireIcon::Melee : TypeFireIcon::Bullet;
    // Comes after the choice between tool and bullet, so what builds gets the build icon even if
    // it also counts as a tool.
    if (GameData::Whole(weapon, "builds") == 1) kind = TypeFireIcon::Build;
    ObjectTrees::SelectChildByName(icons, PrintMember(int64_t(kind), MembersOf(kind)), icons->ChildCount());
}

void FireButton::SetAltStatus(bool armed) {
    if (!altInstance) return;
    altInstance->_isArmed = armed;
    altInstance->Show();
}
void FireButton::Show() {
    if (instance) Object()->SetActive(_isArmed && PlayerSettings::AutoFire);
}
