/*
 * Declares two classes named UserAPI: the one in Common is for the account and the whole profile,
 * the one in Legacy for writing single fields. Code that opens both namespaces must say which one
 * it means.
 */
#pragma once
#include "Dal/Marrow/Common/Account.h"
#include "Replies.h"

namespace DAL::Common {
    class UserAPI {
    public:
        static Reply<AloneValueResponse<Marrow::Common::User::UserProfile>> GetProfile();
        static Reply<Response> SetupProfile(const Marrow::Common::User::SetupInfo& info);
        static Reply<ListItemResponse<Marrow::Common::Ads::AdsNumber>> GetAdsTier(const std::string& info);
        static Reply<AloneValueResponse<Marrow::Profiles::UserDelete>> GetDeleteGuid();
    };
}

namespace DAL::Legacy {
    // Single numbers of the profile.
    class UserAPI {
    public:
        // These numbers are sent as the type, so they mustn't shift: Coins is 2, Keys is 4, 5 is
        // left out, Level is 7 and Score is 9. A field put in the middle would renumber those
        // after it.
        enum class FieldType { Rate = 1, Coins, Energy, Keys, TrainingState = 6, Level, AnalyticsTutorial, Score };
        enum class FieldStringType { Name = 1000, Achieve };  // texts; each has a call of its own

        // A number is written alone but read with the whole profile: the get address is the one
        // that Common's GetProfile asks.
        static constexpr Routes Numbers{"api/UserData/Profile/Get", "api/Legacy/UserData/Num/Set"};
        static Reply<Response> SetNumField(int val, FieldType type);
        static Reply<Response> SetRate(int val);
        static Reply<Response> SetCoins(int val);
        static Reply<Response> SetEnergy(int val);
        static Reply<Response> SetKeys(int val);
        static Reply<Response> SetLevel(uint8_t val);
        static Reply<Response> SetTrainingState(int val);
        static Reply<Response> SetAnalyticsTutorial(int val);
        static Reply<Response> SetScore(int val);

        // A plain address and no Routes, since the name is only written through this class.
        static constexpr const char* Name = "api/UserData/Name/Set";
        static Reply<Response> SetName(const std::string& val);
    };
}
