/*
 * Reads and changes a player's tags, data and Ressurect record for the battle royale. Tags and
 * data are changed through the transfer worker.
 */
#include "BattleRoyaleAPI.h"

#include "Calls.h"

using namespace DAL::Legacy;

auto BattleRoyaleAPI::GetTags() -> Reply<AloneValueResponse<int32_t>> { return GetValue<int32_t>(Tags.get); }
auto BattleRoyaleAPI::SetTags(int amount) -> Reply<Response> {
    // The amount travels as a text field, 25 as "25", so Param::Data is not asked for.
    return SendFieldsLater(Tags.set, {{"amount", Number(amount)}});
}
auto BattleRoyaleAPI::Set(const std::string& data) -> Reply<Response> { return SendValueLater(Data.set, data); }
auto BattleRoyaleAPI::Get() -> Reply<AloneValueResponse<std::string>> { return GetValue<std::string>(Data.get); }
auto BattleRoyaleAPI::GetRessurectInfo() -> Reply<AloneValueResponse<RessurectInfo>> {
    return GetValue<RessurectInfo>("api/Legacy/BattleRoyale/Ressurect/Get");
}
auto BattleRoyaleAPI::SetRessurectInfo(uint8_t amount, const DateTime& lastDate) -> Reply<Response> {
    // Goes out at once, unlike the two other changes, so it doesn't wait behind them.
    return SendValue("api/Legacy/BattleRoyale/Ressurect/Set", RessurectInfo{amount, lastDate});
}
