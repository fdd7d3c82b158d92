/*
 * Keeps the settings that requests to the backend are built from in one set of values shared by
 * the whole program. Setters for ids and addresses refuse blank input before they change anything,
 * so an earlier good value stays. Most getters throw MissingValue for what is not set, while
 * AccountId and Version return something even then. Init may run once and also hands the logger
 * on, so that later complaints can be written.
 */
#include "Settings.h"

#include "Engine/Text/Text.h"

using namespace Marrow::Enums;

namespace {
    // Values without a natural empty state are optional; for the texts, blank means not set.
    struct Values {
        bool isInited = false, isBan = false, isRogue = false;
        uint8_t banReason = 0;
        std::optional<int64_t> userId;
        std::optional<int16_t> versionId;
        std::optional<Platform> platform;
        std::optional<Store> store;
        std::optional<Language> language;
        std::string accountId, deviceId, version, webHost, sessionServerHost;
    };
    Values values;
    BEGINS_ANEW(values)

    template <class T>
    T Need(const std::optional<T>& value, const char* absent) {
        // The throw stands inside the conditional expression, so a value is either returned as a
        // copy or the caller gets the exception with the given text.
        return value ? *value : throw DAL::MissingValue(absent);
    }
    const std::string& NeedAddress(const std::string& address, const std::string& name) {
        if (!Text::IsBlank(address)) return address;
        DAL::InnerLogger::Information(name + " in DAL is NULL or Empty");
        throw DAL::MissingValue(name + " in DAL is NULL or Empty");
    }
    // Two names, because the text of the error and the line about the change may call the address
    // differently. The address is stored exactly as given, so its closing "/" must come from the
    // caller.
    void StoreAddress(
        std::string& to, const std::string& address, const std::string& nameInErrors, const std::string& name) {
        if (Text::IsBlank(address)) {
            const std::string mistake = "Value (from set) " + nameInErrors + " DAL is NULL or Empty";
            DAL::InnerLogger::Information(mistake);
            throw DAL::MissingValue(mistake);
        }
        to = address;
        DAL::InnerLogger::Information(name + " in DAL changed on " + address);
    }
    // Unlike a blank address, a blank id is logged as an error; both throw.
    void StoreId(std::string& to, const std::string& id, const std::string& name) {
        if (Text::IsBlank(id)) {
            DAL::InnerLogger::Error("Not correct value for " + name);
            throw DAL::MissingValue("Not correct value for " + name);
        }
        to = id;
    }
}

void DAL::Settings::Init(
    Marrow::Enums::Store store, const std::string& version, std::shared_ptr<IInnerLogger> innerLogger) {
    // Checked before anything is written, so a second call leaves the store, the version and the
    // logger as they were.
    if (values.isInited) throw std::runtime_error("DAL is already inited !!!");
    values.store = store;
    values.version = version;
    InnerLogger::Init(std::move(innerLogger));
    values.isInited = true;
}
bool DAL::Settings::IsInited() { return values.isInited; }

int64_t DAL::Settings::UserId() { return Need(values.userId, "No user in DAL (Possible not yet authorized)"); }
void DAL::Settings::SetUserId(int64_t id) {
    // Ids start at 1: 0 and negative ones throw, and the user set before remains.
    if (id <= 0) throw MissingValue(Text::Format("Not correct try set user:'{0}' in DAL", id));
    values.userId = id;
}

Platform DAL::Settings::Platform() { return Need(values.platform, "No platform in DAL"); }
void DAL::Settings::SetPlatform(Marrow::Enums::Platform platform) { values.platform = platform; }

// A missing account is logged but does not throw: the caller gets the blank text and must cope
// with it. The reference shows later changes, too.
const std::string& DAL::Settings::AccountId() {
    if (Text::IsBlank(values.accountId)) InnerLogger::Error("No AccountId in DAL");
    return values.accountId;
}
void DAL::Settings::SetAccountId(const std::string& id) { StoreId(values.accountId, id, "AccountId"); }

// Here a blank value throws after it is logged, so whoever gets a reference has an id in it.
const std::string& DAL::Settings::DeviceId() {
    if (!Text::IsBlank(values.deviceId)) return values.deviceId;
    InnerLogger::Error("No DeviceId in DAL");
    throw MissingValue("No DeviceId in DAL");
}
void DAL::Settings::SetDeviceId(const std::string& id) { StoreId(values.deviceId, id, "DeviceId"); }

Store DAL::Settings::Store() { return Need(values.store, "No store in DAL (Possible not yet authorized)"); }
Language DAL::Settings::Language() { return Need(values.language, "No language in DAL (Possible not yet authorized)"); }
void DAL::Settings::SetLanguage(Marrow::Enums::Language language) { values.language = language; }

// Never fails: a blank version, which Init and SetVersion both accept, is shown as "N/A".
std::string DAL::Settings::Version() { return Text::IsBlank(values.version) ? "N/A" : values.version; }
void DAL::Settings::SetVersion(const std::string& version) { values.version = version; }
int16_t DAL::Settings::VersionId() {
    return Need(values.versionId, "No VersionId in DAL (Possible not yet authorized)");
}
void DAL::Settings::SetVersionId(int16_t id) { values.versionId = id; }

bool DAL::Settings::IsBan() { return values.isBan; }
bool DAL::Settings::IsRogue() { return values.isRogue; }
uint8_t DAL::Settings::BanReason() { return values.banReason; }
// All three are replaced together, so no reason is left over from an earlier ban.
void DAL::Settings::SetBan(bool ban, bool rogue, uint8_t reason) {
    values.isBan = ban;
    values.isRogue = rogue;
    values.banReason = reason;
}

// Asks without an exception or a line in the log, for callers that can do without the address.
// Since SetWebHost refuses blank ones, empty means that none was set.
bool DAL::Settings::HasWebHost() { return !values.webHost.empty(); }
const std::string& DAL::Settings::WebHost() { return NeedAddress(values.webHost, "WebHost"); }
void DAL::Settings::SetWebHost(const std::string& address) {
    StoreAddress(values.webHost, address, "WebHost", "WebHost");
}
const std::string& DAL::Settings::SessionServerHost() {
    return NeedAddress(values.sessionServerHost, "sessionServerHost");
}
void DAL::Settings::SetSessionServerHost(const std::string& address) {
    StoreAddress(values.sessionServerHost, address, "_sessionServerHost", "_sessionServerHost");
}
