#pragma once
#include "Engine/Log/Log.h"
#include "Events.h"
#include "ServerCopy.h"
#include "Singleton.h"
#include "Utils.h"

// Items of one kind that the server keeps for the player, each under its number. How they are loaded, added, upgraded
// and sent stands here, for all kinds. Item is what is kept of one, and Kind only says what is its own:
//
//     class UserHats : public OwnedItems<UserHats, Marrow::Common::Item> {
//     public:
//         static constexpr PrizeType Type{33};
//         static constexpr DAL::Routes Server{"api/Legacy/Hats/Get/All", "api/Legacy/Hats/Set/Group"};
//     };
//
// With a row in ItemKinds.cpp the rest of the game knows the kind.
template <class Kind, class Item>
class OwnedItems : public Singleton<Kind> {
public:
    // What a Kind may say otherwise: the number of an item of the game's tables (below 0 there is none), and whether
    // each change sends all items or only the changed one.
    static int NumberOf(const std::string& key) { return Utils::GetIdFromUglyName(key); }
    static constexpr bool SendsAll = true;

    static bool Has(const std::string& key) { return Find(Kind::NumberOf(key)); }
    // Of upgrades; 0 when he doesn't have it.
    static int LevelOf(const std::string& key)
        requires requires(Item item) { item.Level; }
    {
        const Item* const item = Find(Kind::NumberOf(key));
        return item ? item->Level : 0;
    }
    // How many the player has of what is used up.
    static int AmountOf(const std::string& key)
        requires requires(Item item) { item.Amount; }
    {
        const Item* const item = Find(Kind::NumberOf(key));
        return item ? item->Amount : 0;
    }
    // One that he has stays as it is. What is given before the list is loaded comes once it is, even after a restart.
    static void Add(const std::string& key) {
        if (const int number = Kind::NumberOf(key); number >= 0) Put(Make(number), Adding);
    }
    // Of what is used up.
    static void Add(const std::string& key, int count)
        requires requires(Item item) { item.Amount; }
    {
        Item more = Make(Kind::NumberOf(key));
        more.Amount = count;
        if (more.Id >= 0) Put(more, Adding);
    }
    // One that he has, by a level. Answers whether it rises.
    static bool Upgrade(const std::string& key)
        requires requires(Item item) { item.Level; }
    {
        if (!Copy.MayWrite()) {
            Copy.Keep(Upgrading + key);
            return true;
        }
        Item* const item = Find(Kind::NumberOf(key));
        if (!item || item->Level == UINT8_MAX) return false;
        item->Level++;
        Send(*item);
        Events::OnItemChanged(key);
        return true;
    }

    static Routine LoadData();
    static ServerCopy Copy;

protected:
    std::vector<Item> _owned;
    static std::vector<Item>& Owned() { return Singleton<Kind>::Instance()._owned; }
    static Item* Find(int number) {
        const auto found = std::ranges::find(Owned(), number, &OwnedItems::NumberIn);
        return found == Owned().end() ? nullptr : &*found;
    }
    static Item Make(int number) {
        Item item{};
        if constexpr (std::integral<Item>) item = Item(number);
        else item.Id = int16_t(number);
        return item;
    }
    static constexpr char Adding = '+', Replacing = '=', Upgrading = '^';  // how a gift begins that has to wait
    static void Put(const Item& item, char way);

private:
    static int NumberIn(const Item& item) {
        if constexpr (std::integral<Item>) return item;
        else return item.Id;
    }
    static void Send(const Item& changed);
    static void TakeGift(const std::string& gift);
};

// What follows is costly to compile. A kind whose header says
// `extern template class` below its class has it in its .cpp alone.

template <class Kind, class Item>
ServerCopy OwnedItems<Kind, Item>::Copy{Kind::Server.set, &OwnedItems::LoadData, &OwnedItems::TakeGift};

template <class Kind, class Item>
Routine OwnedItems<Kind, Item>::LoadData() {
    const auto reply = Copy.Asked(DAL::GetList<Item>(Kind::Server.get));
    co_await reply->WaitUntilComplete();
    if (!Copy.Take(reply, Owned())) co_return;
    if constexpr (requires { Kind::OnLoaded(); }) Kind::OnLoaded();
}

template <class Kind, class Item>
void OwnedItems<Kind, Item>::Put(const Item& item, char way) {
    if (!Copy.MayWrite()) return Copy.Keep(way + Json::Write(item));
    Item* known = Find(NumberIn(item));
    if (!known) known = &Owned().emplace_back(item);
    else if (way == Replacing) *known = item;
    else if constexpr (requires { known->Amount; }) known->Amount += item.Amount;
    Send(*known);
}

template <class Kind, class Item>
void OwnedItems<Kind, Item>::Send(const Item& changed) {
    DAL::SendListLater(Kind::Server.set, Kind::SendsAll ? Owned() : std::vector<Item>{changed});
}

template <class Kind, class Item>
void OwnedItems<Kind, Item>::TakeGift(const std::string& gift) {
    Item item{};
    if (gift[0] != Upgrading) {
        if (!Json::Read(gift.substr(1), item)) return Log::Error("A gift that waited can't be read: " + gift);
        return Put(item, gift[0]);
    }
    if constexpr (requires { item.Level; }) Kind::Upgrade(gift.substr(1));
}
