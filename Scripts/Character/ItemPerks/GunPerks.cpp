/*
 * Gives the weapon abilities their behavior by overriding the hooks of GunPerk. Some act at once
 * on a kill or hit, ForAWhile keeps something on until its time is over, StrongWhile checks its
 * condition at each update, and the last few deal with rounds. Multipliers are set under a name
 * for each perk, and 1 means no change; SetFx and FireFxOnce show that it works. An override of
 * OnArmed or OnDisarmed must also call that of GunPerk, which handles the material and removes the
 * multipliers.
 */
#include "Ammo.h"
#include "ArmorController.h"
#include "DamageGetter.h"
#include "Engine/Physics/Motor.h"
#include "Engine/Rooms/Relay.h"
#include "Grenade.h"
#include "GunPerk.h"
#include "Life.h"
#include "PlayerAttackController.h"
#include "PlayerManager_2.h"
#include "PlayerSpeedController.h"
#include "TargetableObject.h"
#include "Utils.h"
#include "Weapon.h"

// What each of them does. Bonuses of weapons are taken back by
// themselves when the player changes his weapon, dies or leaves.
namespace {
    template <Perk::Type Which>
    class Kind : public GunPerk {
    public:
        Kind() : GunPerk(Which) {}
    };

    // Turns percent into a factor: 20 gives 1.2, and -30 gives 0.7.
    float Plus(float percent) { return 1 + percent / 100; }

    // --- At each kill or hit
    class Collector : public Kind<Perk::Type::Collector> {
        void OnKill() override {
            // At full health nothing is healed, so nothing is shown either.
            if (!Heal(Life::Mine().mostHealth * Value() / 100)) return;
            FireFxOnce();
            PlayerManager_2::ShowOnMine("heal");
        }
    };
    class Vampire : public Kind<Perk::Type::Vampire> {
        void OnHitEnemy(const Hit&, float damage, const Ref<DamageGetter>&) override {
            // Takes its share of the damage as reported, which is before it is dealt.
            if (Heal(damage * Value() / 100)) FireFxOnce();
        }
    };

    // The rest happens to whoever was hit: DamageEffectsController.
    template <Perk::Type Which>
    class Lasting : public Kind<Which> {
        void OnHitEnemy(const Hit&, float, const Ref<DamageGetter>&) override { this->FireFxOnce(); }
    };
    using Poison = Lasting<Perk::Type::Poison>;
    using Burner = Lasting<Perk::Type::Burner>;

    class ExplosionAmmo : public Kind<Perk::Type::ExplosionAmmo> {
        void OnHitEnemy(const Hit& hit, float, const Ref<DamageGetter>&) override { Burst(hit.point); }
        void OnHitObstacle(const Hit& hit) override { Burst(hit.point); }
        void Burst(const Vector3& place) {
            constexpr float radius = 1;
            const Ref<Weapon> gun = MyGun();
            // A shot may arrive when no weapon is in hand any more; then there is no burst.
            if (!gun) return;
            FireFxOnce();
            // The strength comes from the gun with its present bonuses, not from the hit that set
            // it off: 50 modified damage at 40 percent bursts with 20.
            Grenade::Explode(place, gun->ModifiedDamage() * Value() / 100, radius, gun->Object()->Name(),
                "Whizzbangs/RoundExplosion");
        }
    };

    // The same damage once more, in part and later. Who still expects one gets no second one.
    class SurpriseAmmo : public Kind<Perk::Type::SurpriseAmmo> {
        // One delayed blow that is still on its way; it stays in _letters until its call comes.
        struct Letter {
            Ref<DamageGetter> getter;
            float damage;
            double sent;
        };
        std::vector<Letter> _letters;

        void OnHitEnemy(const Hit& hit, float damage, const Ref<DamageGetter>& getter) override {
            if (!MyGun()) return;
            if (const auto known = std::ranges::find(_letters, getter, &Letter::getter); known != _letters.end()) {
                // Pellets of one shot arrive at the same game time and are added up: eight of 10
                // make 80, and at 50 percent 40 follow later. A hit at any other time finds the
                // letter waiting and adds nothing.
                if (known->sent == Time::Now()) known->damage += damage;  // another pellet of the shot
                return;
            }
            _letters.push_back({getter, damage, Time::Now()});
            // The name of the weapon is kept now, since the player may hold another one when the
            // time is over.
            Utils::DelayedCall(TimeInSeconds(), [this, hit, getter, weapon = MyGun()->Object()->Name()] {
                // Where the victim is gone by now, it may be that of anybody who is.
                const auto due = std::ranges::find(_letters, getter, &Letter::getter);
                // Each call leaves exactly one letter behind it and takes one away, so there is
                // one to find. The damage must be read before erase, which makes due invalid.
                const float more = due->damage * Value() / 100;
                _letters.erase(due);
                if (!getter || getter->IsDead()) return;
                FireFxOnce();
                getter->TakeDeflectDamage(more, Relay::LocalPlayer(), hit, weapon);
            });
        }
    };

    // Each hit on the same one is harder than the last. Whatever else is hit ends it.
    class Rage : public Kind<Perk::Type::Rage> {
        // Who was hit last. Empty after Reset, and then the next hit begins a new rise.
        Ref<DamageGetter> _lastGetter;
        float _damagePercent = 0;

        void Set(float percent) {
            _damagePercent = percent;
            PlayerAttackController::SetMod(AttackMods::GUN_PERK_RAGE, Plus(percent));
            // Full brightness is reached at ExtraValue. The check avoids dividing by zero where
            // the table gives none.
            SetFx(ExtraValue() > 0 ? std::min(1.f, percent / ExtraValue()) : 0);
        }
        void Reset() {
            _lastGetter = nullptr;
            Set(0);
        }
        void OnHitEnemy(const Hit&, float, const Ref<DamageGetter>& getter) override {
            // Covers a last victim who is gone: the rise must not pass on to the next one.
            if (!_lastGetter) _damagePercent = 0;
            // With a Value of 10 and an ExtraValue of 30, hits on one character give 10, 20, 30
            // and then stay. The first hit on another only sets it to 0, and his second gives 10;
            // after an obstacle, the first hit already gives 10. The limit is checked before
            // adding, so steps of 20 towards 50 end at 60.
            if (_lastGetter && !_lastGetter->IsSameCharacter(*getter)) Set(0);
            else if (_damagePercent < ExtraValue()) Set(_damagePercent + Value());
            _lastGetter = getter;
        }
        void OnHitObstacle(const Hit&) override { Reset(); }
        void OnArmed() override {
            GunPerk::OnArmed();
            // Comes after the base has loaded the material, whose brightness Reset sets.
            Reset();
        }
        void OnDisarmed() override {
            // Has to come before the base: SetMod afterwards would put back the entry that the
            // base has just removed.
            Reset();
            GunPerk::OnDisarmed();
        }
    };

    // --- For a while after a kill or a reload
    template <Perk::Type Which>
    class ForAWhile : public Kind<Which> {
    protected:
        void Begin() {
            Work(true);
            this->SetFx(1);
            // Another kill or reload in the meantime starts the wait anew, so the time does not
            // add up.
            this->DoAfterTime([this] { End(); });
        }

    private:
        virtual void Work(bool on) = 0;
        // Disarming does not stop the wait, so this can run at disarming and once more when the
        // time is over. Work(false) must therefore bear being repeated.
        void End() {
            Work(false);
            this->SetFx(0);
        }
        void OnKill() override { Begin(); }
        void OnDisarmed() override {
            // Before the base, for the same reason as in Rage. It is also what switches off
            // effects that are no multipliers.
            End();
            GunPerk::OnDisarmed();
        }
    };
    class Sprinter : public ForAWhile<Perk::Type::Sprinter> {
        void Work(bool on) override {
            PlayerSpeedController::SetMod(SpeedMods::GUN_PERK_SPRINTER, on ? Plus(Value()) : 1);
        }
    };
    class TasteVictory : public ForAWhile<Perk::Type::TasteVictory> {
        void Work(bool on) override {
            PlayerAttackController::SetMod(AttackMods::GUN_PERK_TASTE_VICTORY, on ? Plus(Value()) : 1);
        }
    };
    class RiseReload : public ForAWhile<Perk::Type::RiseReload> {
        void Work(bool on) override {
            PlayerAttackController::SetMod(AttackMods::GUN_PERK_RISE_RELOAD, on ? Plus(Value()) : 1);
        }
        // Empty on purpose: here only a reload begins it, not a kill as in ForAWhile.
        void OnKill() override {}
        void AfterReload() override { Begin(); }
    };
    class ReserveAmmo : public ForAWhile<Perk::Type::ReserveAmmo> {
        void Work(bool on) override { infiniteBullets = on; }
    };
    class Hunter : public ForAWhile<Perk::Type::Hunter> {
        // A flag for the whole game and no multiplier, so only End takes it back.
        void Work(bool on) override { TargetableObject::AlwaysSeeEnemies = on; }
    };

    // --- While something holds, looked at each half second
    template <Perk::Type Which, AttackMods Mod>
    class StrongWhile : public Kind<Which> {
        // Asked only with a weapon in hand. As it is polled, the bonus may come or go up to
        // UPDATE_TIME late.
        virtual bool Holds(const Weapon& gun) const = 0;
        virtual float Bonus() const { return this->Value(); }
        virtual float Fx() const { return 1; }

    protected:
        void OnUpdate() override {
            const Ref<Weapon> gun = this->MyGun();
            const bool holds = gun && Holds(*gun);
            // Set at each update, also to 1, so that the bonus ends as soon as the condition is
            // found to fail.
            PlayerAttackController::SetMod(Mod, holds ? Plus(Bonus()) : 1);
            this->SetFx(holds ? Fx() : 0);
        }
    };
    class Survivor : public StrongWhile<Perk::Type::Survivor, AttackMods::GUN_PERK_SURVIVOR> {
        // Value is the limit here and ExtraValue the bonus: with 30 and 50, damage is 1.5 times as
        // high below 0.3 of the health.
        bool Holds(const Weapon&) const override { return Life::Mine().HealthLeft() < Value() / 100; }
        float Bonus() const override { return ExtraValue(); }
    };
    class Camper : public StrongWhile<Perk::Type::Camper, AttackMods::GUN_PERK_CAMPER> {
        bool Holds(const Weapon& gun) const override {
            if (!gun.Controller()->IsSniperScope) return false;
            // Looks at what the player steers, not at whether he moves: being carried along does
            // not end it.
            return gun.Player()->Object()->Get<Motor>()->inputMoveDirection == Vector3();
        }
    };
    class Marksman : public StrongWhile<Perk::Type::Marksman, AttackMods::GUN_PERK_MARKSMAN> {
        bool Holds(const Weapon& gun) const override { return gun.IsScopeEnabled(); }
    };
    class Berserk : public StrongWhile<Perk::Type::Berserk, AttackMods::GUN_PERK_BERSERK> {
        bool Holds(const Weapon&) const override { return ArmorController::Instance()->IsCurrentSetEmpty(); }
        float Fx() const override { return 0.6f; }  // he may fight like this all the time
        void OnUpdate() override {
            StrongWhile::OnUpdate();
            // The same Value serves twice, for damage through StrongWhile and for speed here.
            const float faster = ArmorController::Instance()->IsCurrentSetEmpty() ? Plus(Value()) : 1;
            PlayerSpeedController::SetMod(SpeedMods::GUN_PERK_BERSERK, faster);
        }
    };
    class Trickster : public Kind<Perk::Type::Trickster> {
        void OnArmed() override {
            GunPerk::OnArmed();
            if (MyGun()) MyGun()->ScopeSpeedCoef = Plus(-Value());
        }
        // The bool becomes a power of 1 or 0, so the weapon shines in full while the scope is
        // used.
        void OnUpdate() override { SetFx(MyGun() && MyGun()->IsScopeEnabled()); }
    };

    // --- Rounds
    class SmartReload : public Kind<Perk::Type::SmartReload> {
        void OnKill() override {
            if (!MyGun()) return;
            MyGun()->FillClip();
            FireFxOnce();
        }
    };
    class SaveBullet : public Kind<Perk::Type::SaveBullet> {
        void OnAmmoChanged(Weapon& gun) override {
            // Rounds that change during a reload were not shot. Otherwise, at 20 percent, a share
            // of 0.15 gives the round back and one of 0.5 does not.
            if (gun.IsReload() || Random::Share() > Value() / 100) return;
            Ammo::clipCounts[gun.Object()->Name()]++;  // without telling, or chance would be asked again
            FireFxOnce();
        }
    };
    // The clip is counted down before a shot does its damage: the last one leaves none behind.
    class LastBullet : public Kind<Perk::Type::LastBullet> {
        void OnAmmoChanged(Weapon& gun) override {
            // Shines while one round is left, as a sign that the next shot is the strong one. From
            // 2 to 1 the factor stays 1; from 1 to 0 the shine ends and the factor rises for the
            // shot that is just being fired. Filling the clip brings it back to 1.
            SetFx(gun.AmmoInClip() == 1);
            PlayerAttackController::SetMod(AttackMods::GUN_PERK_LAST_BULLET, gun.AmmoInClip() == 0 ? Plus(Value()) : 1);
        }
    };
}

std::vector<std::unique_ptr<GunPerk>> GunPerk::MakeAll() {
    // The plain GunPerk is the one for Type::None, which weapons without an ability get. A new
    // kind has to be added here to be found at all.
    return PerkList<GunPerk>::Make<GunPerk, Collector, Poison, Burner, Sprinter, SmartReload, Survivor, RiseReload,
        ExplosionAmmo, Rage, Camper, Marksman, LastBullet, Trickster, SaveBullet, Berserk, TasteVictory, Hunter,
        SurpriseAmmo, ReserveAmmo, Vampire>();
}
