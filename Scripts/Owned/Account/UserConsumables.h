#pragma once
#include "Dal/DAL/Api/ConsumableAPI.h"
#include "OwnedItems.h"

// The grenades and medkits that the player owns. CarriedConsumables knows which he has with him in a battle.
class UserConsumables : public OwnedItems<UserConsumables, Marrow::Legacy::Consumables::UserConsumable> {
public:
    using UserConsumable = Marrow::Legacy::Consumables::UserConsumable;
    static constexpr DAL::Routes Server = DAL::Legacy::ConsumableAPI::All;
    static constexpr bool SendsAll = false;
    static int NumberOf(const std::string& key);

    const std::vector<UserConsumable>& All = _owned;
};
extern template class OwnedItems<UserConsumables, Marrow::Legacy::Consumables::UserConsumable>;
