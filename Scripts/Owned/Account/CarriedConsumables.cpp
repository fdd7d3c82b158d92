/*
 * Works on one of two stocks: while _found is set, items and buttons are read and changed there
 * and nothing is sent; otherwise they are those of UserConsumables and _own. Items() and
 * Equipped() make that choice for the readers, PickUp() and Equip() make it for the changes.
 */
#include "CarriedConsumables.h"

#include "Deeds.h"
#include "Engine/Data/GameData.h"
#include "Engine/Text/Text.h"
#include "ModeController.h"
#include "ModeRules.h"

using DAL::Legacy::ConsumableAPI;

ServerCopy CarriedConsumables::_copy{ConsumableAPI::InUse.set, &CarriedConsumables::LoadOwn};

Routine CarriedConsumables::LoadOwn() {
    const auto reply = _copy.Asked(ConsumableAPI::GetUsed());
    co_await reply->WaitUntilComplete();
    _copy.TakeChoice(reply, Instance()._own);
}

std::string CarriedConsumables::KeyOf(int id) {
    for (const std::string& key : GameData::Items("Consumables"))
        if (GameData::Whole(key, "ItemID") == id) return key;
    return "";
}
static bool IsOfType(int id, CONSUMABLE_TYPE type) {
    const std::string written = GameData::Text(CarriedConsumables::KeyOf(id), "type");
    // The table writes the type as the name of the enum's member, in upper or lower case.
    return Text::EqualsIgnoringCase(written, PrintMember(int(type), MembersOf(type)));
}

// The pointer leads into the list itself. Adding an item may move the others, so don't keep it
// across a PickUp.
const CarriedConsumables::UserConsumable* CarriedConsumables::Get(int id) const {
    const auto found = std::ranges::find(Items(), id, &UserConsumable::Id);
    return found == Items().end() ? nullptr : &*found;
}
int CarriedConsumables::GetAmount(int id) const {
    const UserConsumable* const item = Get(id);
    return item ? item->Amount : 0;
}
const CarriedConsumables::UserConsumable* CarriedConsumables::GetByType(CONSUMABLE_TYPE type) const {
    // An empty button is looked up as -1, and without such an item the answer is null. Unlike
    // GetNotEmpty, this may return an item of which 0 are left.
    return Get((type == CONSUMABLE_TYPE::Health ? Equipped().MedkitId : Equipped().GrenadeId).value_or(-1));
}
const CarriedConsumables::UserConsumable* CarriedConsumables::GetNotEmpty(CONSUMABLE_TYPE type) const {
    const auto isThere = [&](const UserConsumable& item) { return item.Amount > 0 && IsOfType(item.Id, type); };
    const auto found = std::ranges::find_if(Items(), isThere);
    return found == Items().end() ? nullptr : &*found;
}

void CarriedConsumables::PickUp(int id, int count) {
    if (!_found) return UserConsumables::Add(KeyOf(id), count);
    const auto known = std::ranges::find(_found->items, id, &UserConsumable::Id);
    UserConsumable& item = known == _found->items.end() ? _found->items.emplace_back() : *known;
    item.Id = int16_t(id);
    item.Amount += count;
}
void CarriedConsumables::Spend(int id) {
    // Without this test the count could fall below 0. The last one leaves an entry with amount 0,
    // which is why Has() looks at the amount.
    if (!Has(id) || ModeController::Rules().keepsSupplies) return;
    // Spending is picking up -1, so it reaches the right stock by the same way.
    PickUp(id, -1);
    Deeds::Tell(Deeds::Used{KeyOf(id)});
}

bool CarriedConsumables::IsEquipped(int id) const { return Equipped().MedkitId == id || Equipped().GrenadeId == id; }
void CarriedConsumables::Put(int id, OnButtons& buttons) {
    (IsOfType(id, CONSUMABLE_TYPE::Health) ? buttons.MedkitId : buttons.GrenadeId) = int16_t(id);
}
void CarriedConsumables::Equip(int id) {
    Put(id, _found ? _found->onButtons : _own);
    if (!_found)
        _copy.WhenLoaded([id] {  // only then the other one is known, too
            // Loading may have replaced _own since the first Put, so the choice is made again
            // before both buttons are sent together.
            Put(id, Instance()._own);
            ConsumableAPI::SetUsed(Instance()._own);
        });
}
