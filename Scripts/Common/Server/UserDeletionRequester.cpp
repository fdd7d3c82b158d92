/*
 * Gets the code for deleting an account and builds the link to the page for it, for the Google
 * Play store only. A simple link is there as soon as the constructor has run; a complex one waits
 * for the code, which comes from the settings or from the server. Both ways end in Take.
 */
#include "UserDeletionRequester.h"

#include "ConfigurationValues.h"
#include "Engine/Data/StoredSettings.h"
#include "Engine/Log/Log.h"
#include "Engine/Text/Text.h"

static constexpr const char *PREFS_LAST_GUID = "lastGuid", *PREFS_LAST_GUID_USER = "lastGuidUser";

UserDeletionRequester::UserDeletionRequester() {
    if (DAL::Settings::Store() != Marrow::Enums::Store::GooglePlay) return;
    _root = ConfigurationValues::GetConfigurationString("AddressDeletionRequest");
    if (_root.empty()) return;
    _isComplex = ConfigurationValues::GetConfigBool("IsComplexDeletionRequest");
    if (!_isComplex) _link = _root;

    // The stored code counts only together with the user it was given to. After a change of user
    // the server is asked again.
    const std::string known = StoredSettings::Account().Get(PREFS_LAST_GUID, "");
    const std::string user = StoredSettings::Account().Get(PREFS_LAST_GUID_USER, "");
    if (known.empty() || user != std::to_string(DAL::Settings::UserId()))
        DAL::Common::UserAPI::GetDeleteGuid()->Subscribe({this, &UserDeletionRequester::OnReply});
    else Take(known);
}

// After an error nothing is stored, so the next requester asks again.
void UserDeletionRequester::OnReply(const Marrow::Common::AloneValueResponse<Marrow::Profiles::UserDelete>& reply) {
    if (reply.IsError() || !reply.Value) return;
    const std::string guid = reply.Value->SystemGuid.Print();
    StoredSettings::Account().Set(PREFS_LAST_GUID, guid);
    StoredSettings::Account().Set(PREFS_LAST_GUID_USER, std::to_string(DAL::Settings::UserId()));
    Take(guid);
}

void UserDeletionRequester::Take(const std::string& guid) {
    _guid = guid;
    if (!_isComplex) return;
    // The last character of the root gives way to the query: "page/" with user 5 and code "g"
    // becomes "page?game=7&ad=5&guid=g". The root is not empty here, as the constructor sets
    // _isComplex only after checking that.
    const std::string page = _root.substr(0, _root.size() - 1);
    _link = page + Text::Format("?game=7&ad={0}&guid={1}", DAL::Settings::UserId(), guid);
}

std::string UserDeletionRequester::GetDeletionId() const {
    return std::to_string(DAL::Settings::UserId()) + " " + GetDeletionGuid();
}
std::string UserDeletionRequester::GetDeletionGuid() const {
    if (_guid) return *_guid;
    Log::Error("[UserDeletionGuid::GetDeletionGuid] No deletion Guid");
    return Guid().Print();
}
