/*
 * Reads the table of stickers and text colors, answers which colors or picture a line of the chat
 * gets, and sells the sets. Lookups in the table go through All(), which reads it again, so
 * nothing from it is cached here. What the player owns and has chosen lives in _own: LoadUserData
 * fills it from the server's reply, BuyPack and SetupTextId change it, and SaveUserData sends it
 * and passes the chosen color on to ChatController.
 */
#include "ChatCustomization.h"

#include <algorithm>

#include "ChatController.h"
#include "ConfigurationValues.h"
#include "Dal/DAL/Api/ItemsAPI.h"
#include "Engine/Data/GameData.h"
#include "Engine/Text/Text.h"
#include "ShopPurchaseManager.h"

using DAL::Legacy::ChatItemsAPI;

namespace GlobalChat {
    using Data = ChatCustomization::ChatCustomData;

    ServerCopy ChatCustomization::_copy{"api/Legacy/ChatItems/Set", &ChatCustomization::LoadUserData};

    static std::vector<Data> All() {
        std::vector<Data> all;
        for (const std::string& key : GameData::Items("ChatCustomization")) {
            const auto whole = [&](const char* field) { return GameData::Whole(key, field); };
            const auto text = [&](const char* field) { return GameData::Text(key, field); };
            all.push_back({key, whole("ItemID"), whole("SetID"), ChatCustomization::CustomType(whole("Type")),
                text("PackInfo"), Text::Split(text("Colors"), '\n'), text("LocalizationKey")});
        }
        return all;
    }

    std::vector<int> ChatCustomization::SetIds() {
        std::vector<int> ids;
        for (const Data& item : All())
            if (!std::ranges::count(ids, item.setId)) ids.push_back(item.setId);
        return ids;
    }
    std::vector<Data> ChatCustomization::GetAllCustomDataInSet(int setId) {
        std::vector<Data> items = All();
        std::erase_if(items, [&](const Data& item) { return item.setId != setId; });
        return items;
    }
    Data ChatCustomization::GetFirstCustomDataBySetId(int setId) {
        const std::vector<Data> items = GetAllCustomDataInSet(setId);
        return items.empty() ? Data() : items[0];
    }
    Data ChatCustomization::GetCustomData(int id) {
        const std::vector<Data> all = All();
        const auto found = std::ranges::find(all, id, &Data::id);
        return found == all.end() ? Data() : *found;
    }

    // An id of 0, an unknown id and that of a sticker end at the usual colors below. So does a
    // place that the item has no color for: with two colors it answers for SpriteBack (0) and
    // NickName (1), while TextMessage (2) fails 2 > 2.
    std::string ChatCustomization::GetColorText(int textId, TextPlace place, bool isVip) {
        const Data item = textId ? GetCustomData(textId) : Data();
        if (item.type == CustomType::TextColor && item.colors.size() > size_t(place)) return item.colors[size_t(place)];
        if (place == TextPlace::SpriteBack) return "";
        if (place == TextPlace::TextMessage) return "[FFFFFFFF]";
        return isVip ? "[FFE6A6B4]" : "[9FF1FFFF]";
    }

    Texture ChatCustomization::GetStickerById(const std::string& id) {
        constexpr size_t longest = 9;
        const auto isDigit = [](char one) { return one >= '0' && one <= '9'; };
        // Nine digits at most keep std::stoi from overflowing: 999999999 still fits an int of 32
        // bits, ten digits may not. Signs, spaces and letters are refused as well, so it has
        // nothing to throw about.
        if (id.empty() || id.size() > longest || !std::ranges::all_of(id, isDigit)) return {};
        const Data item = GetCustomData(std::stoi(id));
        return item.type == CustomType::Sticker ? Texture::Load("stickers/" + item.fullName) : Texture();
    }

    // --- What the player has

    bool ChatCustomization::IsUserHaveSet(int setId) { return std::ranges::count(_own.Items, setId); }
    Price ChatCustomization::PriceOf(int setId) {
        const std::string setting = "ChatPrice_" + GetFirstCustomDataBySetId(setId).packInfo;
        return Price::GetPrice(ConfigurationValues::GetConfigIntByPlatform(setting), Currency::Energy);
    }
    // Who buys colors wants to be seen in them.
    bool ChatCustomization::BuyPack(int setId) {
        const Data first = GetFirstCustomDataBySetId(setId);
        if (IsUserHaveSet(setId)) return false;
        return ShopPurchaseManager::Buy(PriceOf(setId), CurrencyLogCategory::CHAT_VISUAL_PACK, first.packInfo, [&] {
            // One byte is kept of the id, so set ids have to stay below 256: 300 would be kept as
            // 44.
            _own.Items.push_back(uint8_t(setId));
            if (first.type == CustomType::TextColor) _own.TextId = uint8_t(first.id);
            SaveUserData();
            return true;
        });
    }
    void ChatCustomization::SetupTextId(int id) {
        const Data item = GetCustomData(id);
        // 0 needs no set, as it takes the player back to the usual colors. Another id has to be a
        // text color from a set that he has.
        if (!_copy.MayWrite() || (id && (item.type != CustomType::TextColor || !IsUserHaveSet(item.setId)))) return;
        _own.TextId = uint8_t(id);
        SaveUserData();
    }

    void ChatCustomization::SaveUserData() {
        ChatItemsAPI::Set(_own);
        ChatController::TextColorId = _own.TextId;
    }
    Routine ChatCustomization::LoadUserData() {
        const auto reply = _copy.Asked(ChatItemsAPI::Get());
        co_await reply->WaitUntilComplete();
        // ChatController gets the color only if TakeChoice says yes; else it keeps the one it has.
        if (_copy.TakeChoice(reply, _own)) ChatController::TextColorId = _own.TextId;
    }
}
