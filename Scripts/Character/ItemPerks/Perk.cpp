/*
 * Holds what weapon and armor perks share: their texts and numbers from the tables, arming, a
 * regular update, one delayed action and healing. The running update is itself the sign that a
 * perk is armed.
 */
#include "Perk.h"

#include "Engine/Data/GameData.h"
#include "Engine/Data/Localization.h"
#include "Engine/Routines/LastingWork.h"
#include "Life.h"

// Also part of the keys for sound, description and material, so renaming a member of PerkType
// means renaming those.
std::string Perk::Name() const { return PrintMember(int64_t(type), MembersOf(type)); }
float Perk::Number(const char* field) const { return GameData::Number(GameDataKey(), field); }

std::string Perk::Icon() const { return GameData::Text(GameDataKey(), "icon"); }
std::string Perk::GetLocalizedTitle() const { return Localization::Text(GameDataKey() + "Title"); }
std::string Perk::GetLocalizedDescription() const { return Localization::Text(Name() + "Description"); }
std::string Perk::GetLocalizedText() const {
    return "[4fddbb]" + GetLocalizedTitle() + ".[c2b5a7] " + GetLocalizedDescription();
}

void Perk::Tell() const { Sounds::Play(Sound::Find("perks/" + Name())); }

void Perk::Arm() {
    // Keeps OnArmed and OnDisarmed in pairs when an armed perk is armed again. IsArmed is still
    // false within OnArmed, as the update starts after it.
    Disarm();
    OnArmed();
    _update = LastingWork::Start(Update());
}
void Perk::Disarm() {
    if (!IsArmed()) return;
    _update.Stop();
    OnDisarmed();
}
Routine Perk::Update() {
    while (true) {
        OnUpdate();
        co_await Seconds(UPDATE_TIME);
    }
}

void Perk::DoAfterTime(std::function<void()> action) {
    // Only one action can wait at a time; disarming leaves it running.
    _later.Stop();
    _later = LastingWork::Start(Wait(TimeInSeconds(), std::move(action)));
}
Routine Perk::Wait(float seconds, std::function<void()> action) {
    co_await RealSeconds(seconds);
    action();
}

bool Perk::Heal(float health) {
    Life& life = Life::Mine();
    if (!life.IsOn() || life.Health() >= life.mostHealth) return false;
    life.SetHealth(Clamp(life.Health() + health, 0.f, life.mostHealth));
    return true;
}
