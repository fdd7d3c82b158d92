/*
 * Defines what the armor abilities do, by overriding the hooks that ArmorPerk calls at a kill, a
 * hit, a death or a change of armor, and OnUpdate for what takes time. Their strength comes from
 * GetValue at the moment of use, so it follows the pieces worn then. What weapons do to the player
 * is asked through GetDamageCoef instead, and asking has effects of its own, such as a sound or a
 * throw of chance: ask once for each hit.
 */
#include "Ammo.h"
#include "ArmorPerk.h"
#include "Grenade.h"
#include "Life.h"
#include "PlayerAttackController.h"
#include "PlayerManager_2.h"
#include "PlayerSpeedController.h"
#include "RunningMatch.h"
#include "Utils.h"
#include "Weapon.h"

// What each of them does. Those that are only a Kind multiply
// something elsewhere: whoever does that asks for their GetCoef.
namespace {
    template <Perk::Type Which>
    class Kind : public ArmorPerk {
    public:
        // PerkList makes each perk without arguments, so the type has to come from the template.
        Kind() : ArmorPerk(Which) {}
    };

    // Once a second, as soon as nobody has hurt him for some time.
    class Regeneration : public Kind<Perk::Type::Regeneration> {
        // The first counts the time since the last hit, the second the time since the last
        // healing. With a Time of 5, the tenth update after a hit is the first to add to
        // _timerHeal, which then holds 0.5; the eleventh brings it to 1 and heals.
        float _timerDamage = 0, _timerHeal = 0;

        void OnGetDamage() override { _timerDamage = _timerHeal = 0; }
        void OnUpdate() override {
            _timerDamage += UPDATE_TIME;
            if (_timerDamage < TimeInSeconds()) return;
            _timerHeal += UPDATE_TIME;
            // At full health Heal gives false: no sound is played, and _timerHeal stays as it is,
            // ready for when something is missing.
            if (_timerHeal < 1 || !Heal(Life::Mine().mostHealth * GetValue() / 100)) return;
            _timerHeal = 0;
            Tell();
        }
    };

    class BattlePatches : public Kind<Perk::Type::BattlePatches> {
        void OnKill() override {
            Life& life = Life::Mine();
            if (life.isOver || life.Armor() >= life.mostArmor) return;
            const float share = RunningMatch::Now ? RunningMatch::Now->MendsByKill() : 1;
            // With 100 as the most, 20 percent and a share of 0.5, a kill mends 10, but never
            // beyond the most.
            life.SetArmor(std::min(life.mostArmor, life.Armor() + life.mostArmor * GetValue() / 100 * share));
            Tell();
            PlayerManager_2::ShowOnMine("armor");
        }
    };

    class SurpriseArmor : public Kind<Perk::Type::SurpriseArmor> {
        void OnPlayerDeath() override {
            constexpr float radius = 2;
            Tell();
            Utils::DelayedCall(TimeInSeconds(), [this] {
                // Place and strength are read when the wait is over, not at the death. Without a
                // body by then, nothing explodes.
                const Life& life = Life::Mine();
                if (life.body) Grenade::Explode(life.body->Position(), life.mostArmor * GetValue() / 100, radius, "");
            });
        }
    };

    // --- What weapons do to him
    // Flames come ten times a second: one hears of it less often.
    class VulkanEdge : public Kind<Perk::Type::VulkanEdge> {
        // Mutable because GetDamageCoef is const. It only notes that flames were lessened;
        // OnUpdate plays the sound and clears it, so one hears it at most once in each
        // UPDATE_TIME.
        mutable bool _helps = false;

        float GetDamageCoef(const std::string& weapon) const override {
            if (GameData::Text(weapon, "pain") != "burn") return 1;
            _helps = true;
            return 1 - GetValue() / 100;
        }
        void OnUpdate() override {
            if (std::exchange(_helps, false)) Tell();
        }
    };
    class Pyrotech : public Kind<Perk::Type::Pyrotech> {
        float GetDamageCoef(const std::string& weapon) const override {
            if (GameData::Text(weapon, "AnimationDeath") != "ExplosionDead") return 1;
            Tell();
            return 1 - GetValue() / 100;
        }
    };
    class Ricochet : public Kind<Perk::Type::Ricochet> {
        float GetDamageCoef(const std::string&) const override {
            // All or nothing: at 15 percent, a share of 0.1 takes the whole hit away and one of
            // 0.4 leaves it as it is.
            if (Random::Share() > GetValue() / 100) return 1;
            Tell();
            return 0;
        }
    };

    // --- When the player's armor is gone
    template <Perk::Type Which>
    class Unarmored : public Kind<Which> {
        virtual void Multiply(float by) = 0;
        // Remembers the last state, so that the sound comes when the armor runs out and not at
        // each further change while there is none.
        bool _works = false;

        void OnArmorChanged() override {
            const bool works = Life::Mine().Armor() <= 0;
            Multiply(works ? 1 + this->GetValue() / 100 : 1);
            if (works && !_works) this->Tell();
            _works = works;
        }
        void OnDisarmed() override {
            // Multiply(1) takes the bonus back, and clearing _works lets the sound be heard again
            // the next time.
            Multiply(1);
            _works = false;
        }
    };
    class FastOrDead : public Unarmored<Perk::Type::FastOrDead> {
        void Multiply(float by) override { PlayerSpeedController::SetMod(SpeedMods::ARMOR_PERK_FAST_OR_DEAD, by); }
    };
    class ForTheArmor : public Unarmored<Perk::Type::ForTheArmor> {
        void Multiply(float by) override { PlayerAttackController::SetMod(AttackMods::ARMOR_PERK_FOR_THE_ARMOR, by); }
    };

    class Kleptoman : public Kind<Perk::Type::Kleptoman> {
        void OnKill() override {
            const Ref<PlayerManager_2> me = PlayerManager_2::Mine();
            const Ref<Weapon> gun = me ? me->currWeapon : nullptr;
            const int most = gun ? gun->Controller()->AmmoMax : 0;  // below 0: it takes none
            // Without a gun the most is 0. A negative most ends here too, as no count is below it.
            if (!gun || gun->AmmoAll() >= most) return;
            // With a most of 90 and 10 percent, a kill brings 9 rounds: 60 become 69, but 85
            // become 90.
            const int more = ToWhole(Round(float(most) * GetValue() / 100));
            Ammo::ammoCounts[gun->Object()->Name()] = std::min(most, gun->AmmoAll() + more);
            Tell();
        }
    };
}

std::vector<std::unique_ptr<ArmorPerk>> ArmorPerk::MakeAll() {
    // The plain ArmorPerk stands for Type::None and must stay, since PerkList falls back on it for
    // types it does not find. The order does not matter, as the list sorts them by type; a kind
    // left out here would do nothing.
    return PerkList<ArmorPerk>::Make<ArmorPerk, Regeneration, BattlePatches, SurpriseArmor, VulkanEdge, Pyrotech,
        FastOrDead, Kind<Type::Healer>, ForTheArmor, Ricochet, Kind<Type::DareDevil>, Kind<Type::FastEye>, Kleptoman,
        Kind<Type::Grenader>>();
}
