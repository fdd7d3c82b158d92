#pragma once
#include "Dal/Marrow/Legacy/Inventory.h"
#include "Engine/Drawing/Texture.h"
#include "Price.h"
#include "ServerCopy.h"

namespace GlobalChat {
    // What the player's lines can have: stickers, and colors in which others see them. They are sold in sets, of one
    // kind each, and the table "ChatCustomization" has them all.
    class ChatCustomization {
    public:
        enum class CustomType { Sticker = 1, TextColor = 2 };
        enum class TextPlace { SpriteBack, NickName, TextMessage };
        struct ChatCustomData {
            std::string fullName;  // its key, and the name of its picture
            int id = 0, setId = 0;
            CustomType type{};
            std::string packInfo;             // what the price of its set is called
            std::vector<std::string> colors;  // by TextPlace
            std::string localizationKey;      // of its set
        };

        static std::vector<int> SetIds();  // in the table's order
        static std::vector<ChatCustomData> GetAllCustomDataInSet(int setId);
        static ChatCustomData GetFirstCustomDataBySetId(int setId);
        static ChatCustomData GetCustomData(int id);  // an empty one when there is none

        // A color as panels write it; of the place behind the text none, unless the item has one.
        static std::string GetColorText(int textId, TextPlace place, bool isVip);
        static Texture GetStickerById(const std::string& id);  // as it comes from others: there may be none

        static bool IsUserHaveSet(int setId);
        static Price PriceOf(int setId);
        static bool BuyPack(int setId);              // for gems; answers whether it is his now
        static int TextId() { return _own.TextId; }  // the color that he has chosen, 0: the usual ones
        static void SetupTextId(int id);
        static Routine LoadUserData();

    private:
        static inline Marrow::Legacy::ChatItems::ChatItemsInfo _own;
        static ServerCopy _copy;
        static void SaveUserData();
        BEGINS_ANEW(_own)
    };
}
