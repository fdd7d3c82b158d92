/*
 * Turns two server numbers into addresses and gives one to the backend client and one to the
 * session client. SetWebAdresses only stores the numbers; InitServerAdress looks the addresses up,
 * so numbers set later change nothing until it runs again.
 */
#include "ServerConfigHelper.h"

#include "ConfigurationValues.h"
#include "Dal/DAL/Settings.h"
#include "GameSettings.h"
#include "Lumo.Client.Mediator/Settings.h"

void ServerConfigHelper::SetWebAdresses(ServerNumberAsp serverNumberAsp, ServerSessionNumber sessionNumber) {
    _numberWebAsp = serverNumberAsp;
    _numberServerSession = sessionNumber;
}

void ServerConfigHelper::InitServerAdress() {
    DAL::Settings::SetWebHost(ChooseServerAsp());
    // SessionController::Init copies this address into its socket creator, so it has to be set
    // before that runs.
    Lumo::Client::Mediator::Settings::Address = ChooseServerSession();
}

std::string ServerConfigHelper::ChooseServerAsp() {
    using enum ServerNumberAsp;
    const HostSettings& hosts = GameSettings::Instance().Hosts();
    switch (_numberWebAsp) {
        case Standart2:
            return ConfigurationValues::GetConfigurationString("AdressServerASP2");
        case Standart3:
            return ConfigurationValues::GetConfigurationString("AdressServerASP3");
        case Standart4:
            return ConfigurationValues::GetConfigurationString("AdressServerASP4");
        case DevelopLocal:
            return hosts.developLocal;
        case DevelopOuter:
            return hosts.developOuter;
        // Standart and whatever has no case of its own end here, with the key that bears no
        // number: Standart2 reads "AdressServerASP2", Standart reads "AdressServerASP".
        default:
            return ConfigurationValues::GetConfigurationString("AdressServerASP");
    }
}
std::string ServerConfigHelper::ChooseServerSession() {
    using enum ServerSessionNumber;
    // Chosen apart from the backend: Standart3 there changes nothing here.
    switch (_numberServerSession) {
        case Develop:
            return GameSettings::Instance().Hosts().developSession;
        case Standart2:
            return ConfigurationValues::GetConfigurationString("AdressServerSession2");
        default:
            return ConfigurationValues::GetConfigurationString("AdressServerSession");
    }
}

std::string ServerConfigHelper::CONFIG_ROOT() { return GameSettings::Instance().Hosts().ConfigurationRoot(); }
std::string ServerConfigHelper::BAD_WORDS_LINK() {
    return ConfigurationValues::GetConfigurationString("LinkToBadWordsFile");
}
