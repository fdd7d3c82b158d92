#pragma once
#include "ArmorSet.h"
#include "Engine/Objects/SceneObject.h"

class PlayerSuit;
class RelayPlayer;
enum class PrizeType : uint8_t;

// All that a figure wears, and the only way to put it on: in battle, where the others
// see it too, in the garage, the shop and the result. A new thing to wear is a field
// here and a row in PlayerLook.cpp, which says whose it is and how it is put on.
struct PlayerLook {
    int suit = 0;                // a body of its own, which hides the skin; 0: none
    std::string skin = "skin1";  // its name, or the whole picture of a painted one
    ArmorSet armor;

    static PlayerLook Own();  // what this machine's player wears
    // As the player has told; of armor his character tells by itself.
    static PlayerLook Of(const std::shared_ptr<RelayPlayer>& player);
    // Without things that there aren't: what others say may be anything.
    PlayerLook Believable() const;
    // Lets the room know what it doesn't know yet: a painted picture is long. Answers whether there was something.
    bool Tell() const;
    static bool Wears(PrizeType kind);  // on the body
    // With something that the shop sells, and without what would hide it.
    PlayerLook With(PrizeType kind, const std::string& item) const;

    // Dresses a figure in all of this and in nothing else. For a suit another body takes its place.
    Ref<PlayerSuit> PutOn(const Ref<SceneObject>& figure) const;
    // Makes the arms before his own eyes those of his figure.
    void PutOnArms(const Ref<SceneObject>& arms, const PlayerSuit& figure) const;

    bool operator==(const PlayerLook&) const = default;
};
