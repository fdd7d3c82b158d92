#pragma once
#include <functional>
#include <string>
#include <vector>

#include "PrizeType.h"

// All that is to be said of a kind of thing that a player can be given. The kinds are the rows of ItemKinds.cpp.
struct ItemKind {
    using Key = const std::string&;
    struct Table {
        const char* name;       // of the game's tables
        const char* slot = "";  // only its items with this "Slot"
    };

    PrizeType type = PrizeType::NONE;
    const char* name = "";  // in data, "HAT", of one that PrizeType has no member for

    // In texts and pictures "{0}" is the item, "{1}" the same without "BR_", and "{Set}" what its table says under
    // that name.
    const char* title = "{0}Title";  // its name; of money and the like the word behind a number
    const char* word = "";           // for whatever is of this kind: "Emote"; money needs none
    const char* description = "{0}Description";
    const char* use = "";               // where it is good for something, if its name doesn't say that
    std::vector<const char*> pictures;  // the first one that is there
    bool looksLikeItsItem = false;      // its picture is that of the item that it is about

    std::vector<Table> tables;                      // where its items stand
    int (*number)(Key item) = nullptr;              // by which the server knows an item; -1 when there is none
    const char* changes = "";                       // the route by which it is told of changes
    std::function<bool(Key item, int count)> give;  // answers whether it was done
    bool (*isOwned)(Key item) = nullptr;            // of what one has once
    bool (*isOfUse)(Key item) = nullptr;            // of what is opened: whether he can use any of it
    int (*amount)(Key item) = nullptr;              // of what is used up: how many he has
    int (*level)(Key item) = nullptr;               // of upgrades, 0 while it isn't owned
    bool (*upgrade)(Key item) = nullptr;            // by a level; answers whether it rose
    void (*keep)(Key item) = nullptr;               // of upgrades: it becomes his, but he doesn't wear it for that

    // Of what the player wears or carries. What can't be taken off only gives way to another one.
    bool (*isWorn)(Key item) = nullptr;
    void (*wear)(Key item) = nullptr;
    void (*takeOff)(Key item) = nullptr;
    bool comesBlank = false;  // he makes something of it before he wears it

    bool comesOfShards = false;  // who has enough shards of an item is given it

    int NumberOf(Key item) const { return number ? number(item) : -1; }

    // One without anything when there is no such kind.
    static const ItemKind& Of(PrizeType type);
    static const ItemKind& OfItem(Key item);
    static const std::vector<ItemKind>& All();

    static std::string Fill(const char* pattern, Key item);
};
