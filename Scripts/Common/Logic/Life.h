#pragma once
#include "Engine/Engine.h"

// What a figure has to lose, and where it stands. Each has a life of its
// own; whoever needs to know no more of this machine's player asks for his.
class Life {
public:
    Ref<SceneObject> body;                 // none while there is no figure
    float mostHealth = 50, mostArmor = 0;  // that it can have
    bool isOver = false;

    // Of this machine's player; before his figure comes, what that one begins with.
    static Life& Mine();
    static void BeginMine(const std::shared_ptr<Life>& life);  // his figure has come

    bool IsMine() const { return this == _mine.get(); }
    bool IsOn() const { return body && !isOver; }
    float Health() const { return _health; }
    float Armor() const { return _armor; }
    float HealthLeft() const { return _health / std::max(1.f, mostHealth); }  // its share
    // Events::onHealthChanged and onArmorChanged tell it of this machine's player.
    void SetHealth(float health);
    void SetArmor(float armor);

private:
    static inline std::shared_ptr<Life> _mine;
    BEGINS_ANEW(_mine)

    float _health = 0, _armor = 0;
};
