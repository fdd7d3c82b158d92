/*
 * Answers who the player is from the device and from UserData, without asking a service.
 */
#include "DefaultSocialServicesConnection.h"

#include "Dal/DAL/Api/UserAPI.h"
#include "Dal/DAL/Settings.h"
#include "Engine/Text/Text.h"
#include "PlayerNameGenerator.h"
#include "UserData.h"

std::string DefaultSocialServicesConnection::GetId() const { return DAL::Settings::DeviceId(); }
std::string DefaultSocialServicesConnection::GetName() const {
    // The comparison ignores case, so "some name" is replaced too. The new name is put into
    // UserData before it is returned, so later calls find it there.
    if (UserData::Name.empty() || Text::ToLower(UserData::Name) == Text::ToLower(DEFAULT_DB_NAME))
        DAL::Legacy::UserAPI::SetName(UserData::Name = PlayerNameGenerator::RandomName());
    return UserData::Name;
}
