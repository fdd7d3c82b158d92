/*
 * Talks to the backend about a player's account and the single fields of his profile. The two
 * classes share a name in different namespaces, so full names are written here; with both
 * namespaces opened, UserAPI would be ambiguous. The Legacy setters of numbers all end in
 * SetNumField, where the type tells the fields apart, while the name has a route of its own.
 */
#include "UserAPI.h"

#include "Calls.h"

auto DAL::Common::UserAPI::GetProfile() -> Reply<AloneValueResponse<Marrow::Common::User::UserProfile>> {
    return GetValue<Marrow::Common::User::UserProfile>("api/UserData/Profile/Get");
}
auto DAL::Common::UserAPI::SetupProfile(const Marrow::Common::User::SetupInfo& info) -> Reply<Response> {
    AloneValueRequest<Marrow::Common::User::SetupInfo> request("api/User/Setup", info);
    request.AllowEmptyResponse = true;
    // The request is moved away here, so whatever it needs must be set above this line.
    return Send(std::move(request));
}
auto DAL::Common::UserAPI::GetAdsTier(const std::string& info)
    -> Reply<ListItemResponse<Marrow::Common::Ads::AdsNumber>> {
    // Sends a value but gets a list back, so the response type has to be named.
    return SendValue<ListItemResponse<Marrow::Common::Ads::AdsNumber>>(
        "api/User/GetAdsTier", info, Param::Data | Param::UserId);
}
auto DAL::Common::UserAPI::GetDeleteGuid() -> Reply<AloneValueResponse<Marrow::Profiles::UserDelete>> {
    return GetValue<Marrow::Profiles::UserDelete>("api/UserData/DeleteGuid/Get");
}
auto DAL::Legacy::UserAPI::SetNumField(int val, FieldType type) -> Reply<Response> {
    // SetCoins(250) arrives here as val 250 with type 2, and SetScore(70) as val 70 with type 9.
    // No range is checked.
    return SendFieldsLater(Numbers.set, {{"val", Number(val)}, {"type", Number(type)}});
}
auto DAL::Legacy::UserAPI::SetRate(int val) -> Reply<Response> { return SetNumField(val, FieldType::Rate); }
auto DAL::Legacy::UserAPI::SetCoins(int val) -> Reply<Response> { return SetNumField(val, FieldType::Coins); }
auto DAL::Legacy::UserAPI::SetEnergy(int val) -> Reply<Response> { return SetNumField(val, FieldType::Energy); }
auto DAL::Legacy::UserAPI::SetKeys(int val) -> Reply<Response> { return SetNumField(val, FieldType::Keys); }
// The uint8_t widens to int on the way: level 12 becomes val 12 with type 7.
auto DAL::Legacy::UserAPI::SetLevel(uint8_t val) -> Reply<Response> { return SetNumField(val, FieldType::Level); }
auto DAL::Legacy::UserAPI::SetTrainingState(int val) -> Reply<Response> {
    return SetNumField(val, FieldType::TrainingState);
}
auto DAL::Legacy::UserAPI::SetAnalyticsTutorial(int val) -> Reply<Response> {
    return SetNumField(val, FieldType::AnalyticsTutorial);
}
auto DAL::Legacy::UserAPI::SetScore(int val) -> Reply<Response> { return SetNumField(val, FieldType::Score); }
auto DAL::Legacy::UserAPI::SetName(const std::string& val) -> Reply<Response> {
    // No type goes along, since the route alone says which text is written.
    return SendFieldsLater(Name, {{"val", val}});
}
