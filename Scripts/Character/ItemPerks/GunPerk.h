#pragma once
#include "PerkList.h"

class DamageGetter;
class Weapon;

// The special ability of a weapon. The weapon in the player's hand
// tells it what happens, and shines in its color while it works.
class GunPerk : public Perk {
public:
    explicit GunPerk(Type type = Type::None);
    static GunPerk& Get(Type type) { return PerkList<GunPerk>::Get(type); }
    static GunPerk& GetByGunName(const std::string& weapon);
    static std::vector<std::unique_ptr<GunPerk>> MakeAll();

    bool infiniteBullets = false;  // shots take no rounds
    virtual void AfterReload() {}
    void OnDealDamage(const Hit& hit, float damage, const Ref<DamageGetter>& getter);  // before it is dealt
    virtual void OnHitObstacle(const Hit&) {}

protected:
    static Ref<Weapon> MyGun();  // in the player's hand

    virtual void OnHitEnemy(const Hit&, float /*damage*/, const Ref<DamageGetter>&) {}
    virtual void OnKill() {}                // by the player, with a weapon that has this ability
    virtual void OnAmmoChanged(Weapon&) {}  // of the weapon in his hand

    void SetFx(float power);  // from 0 to 1: how brightly the weapon shines
    void FireFxOnce();        // a flash that fades

    void OnArmed() override;
    void OnDisarmed() override;

private:
    Material _shine;
    std::vector<Ref<Model>> _wearing;
    float _heard = 0;  // the power that one has last heard of
    Routine _flash;

    void HearOfKill(const std::shared_ptr<class VirtualPlayer>& killer, const std::shared_ptr<VirtualPlayer>& target,
        const std::string& weapon);
    void HearOfAmmo(const std::string& weapon);
    Routine Flash();
};
