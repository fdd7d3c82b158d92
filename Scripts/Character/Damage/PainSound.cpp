#include "PainSound.h"

#include "Engine/Data/GameData.h"
#include "Engine/Rooms/NetworkView.h"
#include "Engine/Sound/AudioListener.h"
#include "GunPerk.h"
#include "Life.h"
#include "WeaponData.h"

// Storm, water and fire hurt again and again. They have their
// own voices, and leave those of shots to shots. So have blasts.
static std::string VoiceOf(const std::string& weapon, bool lingers) {
    if (lingers) return GunPerk::GetByGunName(weapon).type == Perk::Type::Burner ? "body/burn" : "body/poison";
    if (weapon == "Stupidity") return "body/shock";
    if (weapon == "Water") return "body/choke";
    if (const std::string& pain = GameData::Text(weapon, "pain"); !pain.empty()) return "body/" + pain;
    return GameData::Whole(weapon, "AreaDamage") == 1 ? "body/blast" : "";
}

// A bot's weapon has no name. Whoever stands that near bites.
bool PainSound::IsBlade(const std::string& weapon, const Vector3& way) {
    constexpr float bites = 2.2f;
    return WeaponData::IsTool(weapon) || (weapon.empty() && way != Vector3() && way.Length() < bites);
}

// The storm hurts each second. One hears it at once, and then now and then, or it would tick like a clock.
static double stormIsSilentUntil = 0;
BEGINS_ANEW(stormIsSilentUntil)
static void HearStorm(const Sound* shock) {
    constexpr float shortest = 1.2f, longest = 4.2f;  // seconds
    if (Time::Now() < stormIsSilentUntil) return;
    stormIsSilentUntil = Time::Now() + Random::Between(shortest, longest);
    Sounds::Play(shock, Random::Between(0.6f, 1.f));
}

// A blow is heard at that side of the head; then what took it: armor or flesh.
void PainSound::Play(const std::string& weapon, const Ref<SceneObject>& attacker, bool lingers) {
    if (weapon == "Storm") return HearStorm(Sound::Find("body/shock"));
    // Powder that stands around, or the armor of a player who has just died: no bot is in a room
    const bool isBomb = weapon.empty() && (!attacker || attacker->Get<NetworkView>());
    const std::string voice = isBomb ? "body/blast" : VoiceOf(weapon, lingers);
    if (!voice.empty()) return Sounds::Play(Sound::Find(voice));
    const Ref<AudioListener> ears = AudioListener::Hearing();
    const Vector3 place = ears ? ears->Object()->Position() : Vector3();
    const Vector3 way = attacker ? attacker->Position() + Vector3::Up - place : Vector3();
    const Sound* const blow = Sound::Find(IsBlade(weapon, way) ? "weapons/hit/blade" : "weapons/hit/bullet");
    Sounds::PlayAt(blow, place + way.Normalized());
    Sounds::Play(Sound::Find(Life::Mine().Armor() > 0 ? "weapons/hit/armor" : "body/hurt"));
}
