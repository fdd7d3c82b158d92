#pragma once
#include "UserConsumables.h"

enum class CONSUMABLE_TYPE { Grenades, Health };
DESCRIBE_ENUM(CONSUMABLE_TYPE, (Grenades, Health))

// The grenades and medkits that the player has with him: his own, but on the island only those that he finds there. One
// of each type lies on a button of the battle; of his own ones the server knows which.
class CarriedConsumables : public Singleton<CarriedConsumables> {
public:
    using UserConsumable = UserConsumables::UserConsumable;

    const UserConsumable* Get(int id) const;
    int GetAmount(int id) const;
    bool Has(int id) const { return GetAmount(id) > 0; }
    const UserConsumable* GetByType(CONSUMABLE_TYPE type) const;    // the one on the button
    const UserConsumable* GetNotEmpty(CONSUMABLE_TYPE type) const;  // the first one that is left
    void PickUp(int id, int count);
    void Spend(int id);  // one, unless the mode keeps them

    void Equip(int id);
    bool IsEquipped(int id) const;

    // While the player is on the island.
    void LeaveOwn() { _found.emplace(); }
    void TakeOwn() { _found.reset(); }

    static std::string KeyOf(int id);  // in the game's tables

private:
    using OnButtons = DAL::Legacy::ConsumableAPI::Used;
    struct Found {
        std::vector<UserConsumable> items;
        OnButtons onButtons;
    };
    std::optional<Found> _found;
    OnButtons _own;

    const std::vector<UserConsumable>& Items() const {
        return _found ? _found->items : UserConsumables::Instance().All;
    }
    const OnButtons& Equipped() const { return _found ? _found->onButtons : _own; }
    static void Put(int id, OnButtons& buttons);
    static Routine LoadOwn();
    static ServerCopy _copy;
};
