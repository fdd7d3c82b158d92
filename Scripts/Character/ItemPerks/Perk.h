#pragma once
#include "Engine/Engine.h"
#include "PerkType.h"

// A special ability of a weapon or a set of armor; the column Perk of their tables has its number, and the table
// ItemPerks says how strong it is. There is one of each kind, shared by all that have it, which works for this
// machine's player while he has such a thing in his hand or on.
class Perk : public Referable {
public:
    using Type = PerkType;
    const Type type;

    // Percent mostly; each kind says of what.
    float Value() const { return Number("Value"); }
    float ExtraValue() const { return Number("ExtraValue"); }
    float TimeInSeconds() const { return Number("Time"); }

    std::string Icon() const;  // the name of its picture
    std::string GetLocalizedTitle() const;
    std::string GetLocalizedDescription() const;
    std::string GetLocalizedText() const;  // both, the name in color

    void Arm();
    void Disarm();
    bool IsArmed() const { return _update.IsRunning(); }

protected:
    static constexpr float UPDATE_TIME = 0.5f;  // seconds of game time

    explicit Perk(Type type) : type(type) {}
    std::string Name() const;

    virtual void OnArmed() {}
    virtual void OnDisarmed() {}
    virtual void OnUpdate() {}  // at once and then every UPDATE_TIME
    void Tell() const;          // by its sound, that it works
    // Once its time is over, in real seconds. What came last counts.
    void DoAfterTime(std::function<void()> action);
    static bool Heal(float health);  // the player; not beyond the whole. False when nothing was missing

private:
    Routine _update, _later;

    std::string GameDataKey() const { return "ItemPerk_" + std::to_string(int(type)); }
    float Number(const char* field) const;
    Routine Update();
    Routine Wait(float seconds, std::function<void()> action);
};
