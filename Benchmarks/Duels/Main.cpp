// Duels [TABLE [COUNT [PAGE [LEVEL]]]]: a player of middling skill fights one opponent after the other with each weapon
// at each distance, with all that the game knows of spread, rounds and abilities, and it is printed how many seconds
// each of them takes him. Weapons of a page should each be the better one somewhere; "!" marks those that another one
// of their page beats everywhere. PlayerGuns.csv is tuned by it.
// Before that it prints after how many hits whom they fell at each level, and what else upgrades bring. It fails where
// one of them changes nothing. Duels TABLE 0 prints only that; a number behind the page lets the player have that level
// of all weapons, from 1.
#include <algorithm>
#include <cstdio>
#include <map>

#include "Ammo.h"
#include "Battle.h"
#include "Engine/Content/Resources.h"
#include "Engine/Data/Files.h"
#include "Engine/Data/GameData.h"
#include "Engine/Rooms/Relay.h"
#include "Engine/Time/Frame.h"
#include "Folders.h"
#include "GameMode.h"
#include "GunType.h"
#include "Life.h"
#include "Marksman.h"
#include "Opponent.h"
#include "PlayerManager_2.h"
#include "Tools/Panels/PanelTables.h"
#include "Upgrades.h"
#include "Weapon.h"

namespace {
    constexpr double frame = 1 / 60.;
    constexpr float distances[] = {1.5f, 2.2f, 5, 9, 14, 22, 35, 50};  // meters
    constexpr float never = 12;                                        // seconds
    constexpr float chest = 1.15f;                                     // meters above the ground

    class Range {
    public:
        Range();
        float Duel(const std::string& weapon, float distance, int count);
        int level = 1;  // of his weapons

    private:
        Ref<PlayerManager_2> _me;
        Ref<Opponent> _opponent;

        Vector3 Aim(float distance) const;
        float Fight(Marksman& hands, float distance);
        void Pause() const;
    };

    Range::Range() {
        const Ref<BoxCollider> floor = SceneObject::Make("Floor")->Add<BoxCollider>();
        floor->SetSize({200, 1, 200});
        floor->SetCenter({0, -0.5f, 0});
        _me = Copy("Player")->Get<PlayerManager_2>();
        _me->Rebirth(true);
        _opponent = SceneObject::Make("Opponent")->Add<Opponent>();
        for (int i = 0; i < 5; i++) Frame::Run(frame);
    }

    // A little ahead of him: the hand is late, and what flies has to get there.
    // What bursts goes to his feet, while they are near.
    Vector3 Range::Aim(float distance) const {
        constexpr float hand = 1 / 12.f, foreseen = 0.5f, nearby = 6;  // seconds, share of the flight, meters
        const WeaponController& gun = *_me->currWeapon->Controller();
        const float flight = gun.ThrowPower > 0 ? distance / (5 * gun.ThrowPower) : 0;
        const bool bursts = gun.Blast > 0;
        const float height = bursts && distance < nearby ? 0.1f : chest;
        const float ahead = _opponent->Velocity() * (hand + flight * foreseen);
        return _opponent->Object()->Position() + Vector3::Up * height + Vector3::Right * ahead;
    }
    // Seconds until the opponent has fallen.
    float Range::Fight(Marksman& hands, float distance) {
        constexpr float scopeFrom = 7, slow = 0.4f, wide = 0.35f, degrees = 57.3f;
        _opponent->StandAt(distance);
        const Ref<Weapon> gun = _me->currWeapon;
        const WeaponController& kind = *gun->Controller();
        for (float time = 0; time < never; time += float(frame)) {
            if (_opponent->HasFallen()) return time;
            if (distance > scopeFrom && kind.IsScopeAvailable && !gun->IsScopeEnabled() && !gun->IsReload())
                gun->Scope();
            hands.error = gun->IsScopeEnabled() ? 1 / std::sqrt(kind.ScopeFactor) : 1;
            const Vector3 place = Aim(distance);
            hands.Attack(place);
            // Who has only one shot waits until it is a good one.
            const bool isSlow = kind.FireRate > slow || kind.ClipSize == 1;
            const bool hasOneShot = kind.CurrentGunType != GunType::Melee && isSlow;
            const bool isScopeComing = gun->IsScopeEnabled() && !gun->IsBehindSight();
            const float beside = Vector3::Angle(place - _me->EyePosition(), _me->ViewDirection());
            if (hasOneShot && (isScopeComing || beside > wide / distance * degrees)) _me->trigger.Hold(false);
            Frame::Run(frame);
        }
        return never;
    }
    // The next one comes at once or after a while; there is time to reload.
    void Range::Pause() const {
        constexpr float step = 0.1f;
        _me->trigger.Hold(false);
        const Ref<Weapon> gun = _me->currWeapon;
        for (float left = Random::Between(3.f, 13.f); left > 0; left -= step) {
            if (gun->AmmoInClip() < gun->Controller()->ClipSize / 2 && !gun->IsReload()) gun->Reload();
            Frame::Run(step);
        }
    }

    float Range::Duel(const std::string& weapon, float distance, int count) {
        _me->Disarm();
        _me->Object()->SetPosition({});
        _me->WeaponName(weapon);
        const Ref<Weapon> gun = _me->currWeapon;
        gun->Controller()->LoadParamsByUpgrade(level - 1);
        const WeaponController& kind = *gun->Controller();
        if (distance > kind.AttackDistance * 2 && kind.AttackDistance < 5) return never;
        Marksman hands(_me);
        hands.settling = 0;
        float sum = 0;
        for (int i = 0; i < count; i++) {
            Ammo::ammoCounts[weapon] = 1000;
            if (i == 0) gun->FillClip();
            sum += Fight(hands, distance);
            Pause();
        }
        return sum / float(count);
    }

    using Times = std::vector<float>;  // by distance
    // Whether there is no distance at which one would rather have the second.
    bool IsBetterEverywhere(const Times& one, const Times& other) {
        constexpr float felt = 0.96f;
        for (size_t i = 0; i < one.size(); i++)
            if (other[i] < one[i] * felt) return false;
        return true;
    }

    void Print(const std::map<std::string, Times>& page) {
        for (const auto& [weapon, times] : page) {
            std::printf("%-13s %-15s %4.0f", weapon.c_str(), GameData::Text(weapon, "model").c_str(),
                Opponent::averageLife / std::ranges::min(times));
            for (size_t i = 0; i < times.size(); i++) {
                const auto isSlower = [&](const auto& other) { return other.second[i] >= times[i]; };
                const char mark = std::ranges::all_of(page, isSlower) ? '*' : ' ';
                if (times[i] < never * 0.9f) std::printf("%6.2f%c", times[i], mark);
                else std::printf("     - ");
            }
            const bool bursts = !GameData::Text(weapon, "blast").empty();  // and hurts several at once
            for (const auto& [other, its] : page)
                if (other != weapon && !bursts && IsBetterEverywhere(its, times))
                    std::printf("  ! %s is better everywhere", other.c_str());
            std::printf("\n");
        }
        std::printf("\n");
        std::fflush(stdout);
    }
}

int main(int count, char** arguments) {
    const std::string table = count > 1 ? arguments[1] : "PlayerGuns";
    const int duels = count > 2 ? std::atoi(arguments[2]) : 40;
    const int page = count > 3 ? std::atoi(arguments[3]) : 0;
    const int level = count > 4 ? std::atoi(arguments[4]) : 1;
    Resources::AddFolder(ASSETS);
    Resources::AddFolder(BUILT_CONTENT);
    Files::SetFolder("build/duels");
    Log::SetShown(false);
    LoadPanelTables();
    SignInNowhere();
    Relay::SetOffline(true);
    Battle::Begin(GameMode::Arena);
    Life::Mine().mostHealth = 100;

    std::printf("Hits until somebody falls, and what else grows, by the level of the weapon\n");
    const bool areFelt = Upgrades::Print(table);
    if (duels <= 0) return areFelt ? 0 : 1;

    std::printf("Seconds until somebody has fallen, by how many meters he is away. ");
    std::printf("Before them the health a second at the best distance\n%-34s", "");
    for (const float distance : distances) std::printf("%6.1f ", distance);
    std::printf("\n");
    Range range;  // no map: there is nowhere to begin
    range.level = level;
    Log::Listen([](Log::Kind kind, const std::string& text) {
        if (kind == Log::Kind::Error) std::fprintf(stderr, "%s\n", text.c_str());
    });
    std::map<int, std::map<std::string, Times>> pages;
    for (const std::string& weapon : GameData::Items(table))
        if (const int slot = GameData::Whole(weapon, "Slot"); !page || slot == page) pages[slot][weapon];
    for (auto& [slot, weapons] : pages) {
        for (auto& [weapon, times] : weapons)
            for (const float distance : distances) times.push_back(range.Duel(weapon, distance, duels));
        Print(weapons);
    }
    return areFelt ? 0 : 1;
}
