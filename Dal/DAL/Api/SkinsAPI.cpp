/*
 * Reads and writes a player's simple skins, custom skins and suites as lists, and the skin in use
 * as a single state. The lists go through SendListLater and GetList. The state goes out as two
 * number fields and comes back in a response type of its own.
 */
#include "SkinsAPI.h"

#include "Calls.h"

using namespace DAL::Legacy;

auto SkinsAPI::SetSimpleGroup(const std::vector<UserSkin>& items) -> Reply<Response> {
    return SendListLater(Simple.set, items);
}
auto SkinsAPI::GetSimpleAll() -> Reply<ListItemResponse<UserSkin>> { return GetList<UserSkin>(Simple.get); }
auto SkinsAPI::SetCustomGroup(const std::vector<UserSkinCustom>& items) -> Reply<Response> {
    return SendListLater(Custom.set, items);
}
auto SkinsAPI::GetCustomAll() -> Reply<ListItemResponse<UserSkinCustom>> { return GetList<UserSkinCustom>(Custom.get); }
auto SkinsAPI::SetSuitesGroup(const std::vector<UserSuite>& items) -> Reply<Response> {
    return SendListLater(Suites.set, items);
}
auto SkinsAPI::GetSuitesAll() -> Reply<ListItemResponse<UserSuite>> { return GetList<UserSuite>(Suites.get); }
auto SkinsAPI::GetUsed() -> Reply<Marrow::Legacy::Skins::SkinCurrentResponse> {
    // Get and not GetValue, because SkinCurrentResponse is the whole response and isn't wrapped in
    // AloneValueResponse.
    return Get<Marrow::Legacy::Skins::SkinCurrentResponse>(Worn.get);
}
auto SkinsAPI::SetUsed(const Marrow::Legacy::Skins::SkinState& state) -> Reply<Response> {
    // Id and type go in one request, so a new id isn't paired with the type of an earlier change.
    return SendFieldsLater(Worn.set, {{"skinId", Number(state.SkinId)}, {"skinType", Number(state.Type)}});
}
