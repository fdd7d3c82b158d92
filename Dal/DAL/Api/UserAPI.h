#pragma once
#include "Calls.h"
#include "Dal/Marrow/Common/Account.h"

namespace DAL::Common {
    class UserAPI {
    public:
        static auto GetProfile() { return GetValue<Marrow::Common::User::UserProfile>("api/UserData/Profile/Get"); }
        static auto SetupProfile(const Marrow::Common::User::SetupInfo& info) { return SendValue("api/User/Setup", info); }
        static auto GetAdsTier(const std::string& info) {
            return SendValue<ListItemResponse<Marrow::Common::Ads::AdsNumber>>("api/User/GetAdsTier", info, Param::Data | Param::UserId);
        }
        static auto GetDeleteGuid() { return GetValue<Marrow::Profiles::UserDelete>("api/UserData/DeleteGuid/Get"); }
    };
}

namespace DAL::Legacy {
    // Single numbers of the profile.
    class UserAPI {
    public:
        enum class FieldType { Rate = 1, Coins, Energy, Keys, TrainingState = 6, Level, AnalyticsTutorial, Score };

        static constexpr Routes Numbers{"api/UserData/Profile/Get", "api/Legacy/UserData/Num/Set"};
        static auto SetNumField(int val, FieldType type) { return SendFieldsLater(Numbers.set, {{"val", Number(val)}, {"type", Number(type)}}); }
        static auto SetRate(int val) { return SetNumField(val, FieldType::Rate); }
        static auto SetCoins(int val) { return SetNumField(val, FieldType::Coins); }
        static auto SetEnergy(int val) { return SetNumField(val, FieldType::Energy); }
        static auto SetKeys(int val) { return SetNumField(val, FieldType::Keys); }
        static auto SetLevel(uint8_t val) { return SetNumField(val, FieldType::Level); }
        static auto SetTrainingState(int val) { return SetNumField(val, FieldType::TrainingState); }
        static auto SetAnalyticsTutorial(int val) { return SetNumField(val, FieldType::AnalyticsTutorial); }
        static auto SetScore(int val) { return SetNumField(val, FieldType::Score); }
        static auto SetName(const std::string& val) { return Get<Response>("api/UserData/Name/Set", Param::Token, {{"val", val}}); }
    };
}
