#pragma once
#include "Events.h"
#include "Singleton.h"
#include "SmartFloat.h"

// A number of the player's own character that weapons, armor and effects multiply, each under a name of its own.
// Whoever sets one takes it back, at the latest when he is gone himself: he may set it once more after the match.
// What ends with a life or with the match anyway, a Kind names in OfLife.
template <class Kind, class Mods>
class CharacterModifier : public Singleton<Kind>, public Referable {
public:
    static void SetMod(Mods type, float amount) { SetMod(NameOf(type), amount); }
    static void SetMod(const std::string& uid, float amount) { Kind::Instance()._value.SetMultiplier(uid, amount); }
    static void RemoveMod(Mods type) { RemoveMod(NameOf(type)); }
    static void RemoveMod(const std::string& uid) { Kind::Instance()._value.RemoveMod(uid); }
    static void RemoveModsContains(const std::string& keyPart) { Kind::Instance()._value.RemoveModsContains(keyPart); }
    static std::string Print() { return Kind::Instance()._value.Print(); }  // for developers

protected:
    explicit CharacterModifier(float base) : _value(base) {
        for (Event<>* const end : {&Events::onMyPlayerDeath, &Events::OnMatchAbandoned, &Events::OnMatchCompleted})
            end->Add({this, &CharacterModifier::EndLife});
    }
    SmartFloat _value;

private:
    static std::string NameOf(Mods type) { return PrintMember(int64_t(type), MembersOf(type)); }
    void EndLife() {
        for (const char* const part : Kind::OfLife) _value.RemoveModsContains(part);
    }
};
