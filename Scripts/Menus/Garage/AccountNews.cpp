/*
 * Tells the player, one popup at a time, what happened to his account: lost settings, a copied
 * account, or changes that the server refused. IsThere says whether there is such news, and Show
 * picks the first in the same order. For refused changes it compares what each wanted with what
 * the account has now, and names only what is missing. The news is forgotten once the popup is
 * answered, or at once if nothing turns out to be missing.
 */
#include "AccountNews.h"

#include <algorithm>

#include "AccountController.h"
#include "Currency.h"
#include "Dal/DAL/Api/MapCraftAPI.h"
#include "Dal/DAL/Api/UserAPI.h"
#include "Engine/Data/GameData.h"
#include "Engine/Data/Json.h"
#include "Engine/Data/Localization.h"
#include "Engine/Data/LostSettings.h"
#include "Engine/Data/StoredSettings.h"
#include "Engine/Text/Text.h"
#include "ItemKind.h"
#include "MessagePopupHandler.h"
#include "PopupWindowsController.h"
#include "PostponeController.h"
#include "ServerCopy.h"
#include "SkinEditorController.h"
#include "UserMaps.h"
#include "UserSkinsCustom.h"

using DAL::Legacy::UserAPI;

static bool IsCopy() { return StoredSettings::Protected().Get(AccountController::IsCopy, false); }
bool AccountNews::IsThere() {
    if (LostSettings::AreThere() || IsCopy()) return true;
    // Refused changes wait until no copy from the server is missing, as they are compared with
    // what the account has.
    return !PostponeController::Refused().empty() && !ServerCopy::IsAnyMissing();
}

static void TellOfSettings() {
    const auto message = std::make_shared<MessagePopupData>();
    message->Text = Localization::Text("settings.lost");
    // Forgotten only with the answer: if the game ends before it, the news is told again.
    PopupWindowsController::Instance->ShowPopup(message, false, [](const PopupResult&) { LostSettings::Forget(); });
}
// To be called when IsThere is true: with nothing refused it would still tell of a small loss.
void AccountNews::Show() {
    if (LostSettings::AreThere()) return TellOfSettings();
    const auto message = std::make_shared<MessagePopupData>();
    const bool isCopy = IsCopy();
    message->Text = isCopy ? Localization::Text("account.copy") : TellOfRefused();
    // An empty text means that all of it has arrived, so there is nothing to show.
    if (message->Text.empty()) return PostponeController::ForgetRefused();
    // The kind of news is copied, so that the answer clears just what the popup told.
    PopupWindowsController::Instance->ShowPopup(message, false, [isCopy](const PopupResult&) {
        if (isCopy) StoredSettings::Protected().Delete(AccountController::IsCopy);
        else PostponeController::ForgetRefused();
    });
}

// Whether the change says more of the item than the account has.
static bool IsMissing(const ItemKind& kind, const std::string& item, const Json& changed) {
    // A field that can't be read stays 0 and so asks for nothing. With level 5 in the change, an
    // item at level 4 is missing and one at 5 has arrived.
    int64_t level = 0, amount = 0;
    changed["Level"].ToWhole(level);
    changed["Amount"].ToWhole(amount);
    if (kind.isOwned && !kind.isOwned(item)) return true;
    if (kind.level && kind.level(item) < level) return true;
    return kind.amount && kind.amount(item) < amount;
}
static void Add(std::vector<std::string>& names, const std::string& name) {
    if (!std::ranges::count(names, name)) names.push_back(name);
}
// Answers whether the change is about such things.
static bool AddMissing(const ItemKind& kind, const DAL::DataTransportTask& change, std::vector<std::string>& names) {
    bool isAny = false;
    Json data;
    Json::Parse(change.Field("data"), data);
    const Json changed = data["Items"];
    for (const ItemKind::Table& table : kind.tables)
        for (const std::string& item : GameData::Items(table.name))
            for (size_t i = 0; i < changed.Size(); i++) {
                // An entry is either an object with an "Id" or the bare number; both are compared
                // as text.
                const std::string number = changed[i].IsObject() ? changed[i]["Id"].Text() : changed[i].Text();
                if (number != std::to_string(kind.number(item))) continue;
                // Set also for an item that has arrived: the change is then understood, though it
                // adds no name.
                isAny = true;
                if (IsMissing(kind, item, changed[i])) Add(names, Localization::Text(ItemKind::Fill(kind.title, item)));
            }
    return isAny;
}

static bool AddMissingMoney(const DAL::DataTransportTask& change, std::vector<std::string>& names) {
    if (change.Route() != UserAPI::Numbers.set) return false;
    using enum UserAPI::FieldType;
    const std::tuple<UserAPI::FieldType, Currency::Pointer, const char*> purses[] = {
        {Coins, Currency::Coins, "bank.coins"},
        {Energy, Currency::Energy, "bank.gems"},
        {Keys, Currency::Key, "bank.keys"},
    };
    bool isAny = false;
    for (const auto& [type, currency, name] : purses) {
        int balance = 0;
        // A change of another purse, or one whose value can't be read, is passed over.
        if (change.Field("type") != std::to_string(int(type)) || !Json::Read(change.Field("val"), balance)) continue;
        isAny = true;
        // A change to 500 coins counts as missing at a balance of 450, but not at 500 or more.
        if (currency->GetUserBalance() < balance) Add(names, Text::ToLower(Localization::Text(name)));
    }
    return isAny;
}

// The player's map isn't lost, but he may look for it.
static std::string TellOfMap(const DAL::DataTransportTask& change) {
    Json data;
    Json::Parse(change.Field("data"), data);
    // The space parts it from the sentence before it; without a draft there is nothing to look
    // for.
    return UserMaps::HasDraft() ? " " + Localization::Text("builder.lost", data["Value"]["Name"].Text()) : "";
}

static void KeepSkins(const DAL::DataTransportTask& change) {
    Json data;
    Json::Parse(change.Field("data"), data);
    const Json skins = data["Items"];
    for (size_t i = 0; i < skins.Size(); i++) {
        int id = 0;
        // Skins are kept for later instead of being named as lost; an entry whose number can't be
        // read is left out.
        if (Json::Read(skins[i]["Id"].Text(), id)) SkinEditorController::KeepForLater(id, skins[i]["Data"].Text());
    }
}

// The server may have made a change before the game ended, and refuse it when it comes once more. As it makes all that
// waited or nothing, the rest has arrived where things that can be found in the account have.
std::string AccountNews::TellOfRefused() {
    std::vector<std::string> names;
    std::string map;
    bool isAnyKnown = false;
    for (const DAL::DataTransportTask& change : PostponeController::Refused()) {
        if (change.Route() == DAL::Legacy::MapCraftAPI::Map.set) {
            // Known even if there is no draft to tell of, so the map alone doesn't bring the
            // general words below.
            isAnyKnown = true;
            map = TellOfMap(change);
        }
        if (change.Route() == UserSkinsCustom::Server.set) KeepSkins(change);
        // The sum with |= evaluates its right side each time, so names are gathered even after a
        // change is known.
        for (const ItemKind& kind : ItemKind::All())
            if (change.Route() == kind.changes) isAnyKnown |= AddMissing(kind, change, names);
        isAnyKnown |= AddMissingMoney(change, names);
    }
    // If no change was understood, general words stand in for the names, and the text can't be
    // empty.
    if (!isAnyKnown) names.push_back(Localization::Text("account.refused.small"));
    // Something was understood and none of it is missing: the caller then forgets it silently.
    if (names.empty() && map.empty()) return "";
    const std::string things = Text::Join(names, ", ");
    const std::string lost = names.empty() ? "" : " " + Localization::Text("account.refused.lost", things);
    return Localization::Text("account.refused") + lost + map;
}
