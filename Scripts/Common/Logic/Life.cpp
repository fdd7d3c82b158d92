/*
 * Keeps the life of this machine's player, made when first asked for, and raises the health and
 * armor events only when a value of that life really changes.
 */
#include "Life.h"

#include "Events.h"

Life& Life::Mine() {
    if (!_mine) _mine = std::make_shared<Life>();
    return *_mine;
}
// Only the limits pass over to the new life; its health and armor stay its own.
void Life::BeginMine(const std::shared_ptr<Life>& life) {
    life->mostHealth = Mine().mostHealth;
    life->mostArmor = Mine().mostArmor;
    _mine = life;
}

void Life::SetHealth(float health) {
    if (std::exchange(_health, health) != health && IsMine()) Events::onHealthChanged();
}
void Life::SetArmor(float armor) {
    if (std::exchange(_armor, armor) != armor && IsMine()) Events::onArmorChanged();
}
