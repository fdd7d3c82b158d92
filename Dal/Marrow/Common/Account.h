#pragma once
#include "Dal/Marrow/Legacy/Skins.h"
#include "Engine/Text/DateTime.h"
#include "Engine/Text/Guid.h"
#include "Request.h"
#include "Response.h"

// Signing in, and who the player is.

namespace Marrow::Common::Account {
    struct AuthorizationRequest : SimpleRequest {
        std::string DeviceUid, AccountUid;
        Enums::Platform Platform = Enums::Platform::Native;
        Enums::Store Store = Enums::Store::Unknown;
        Enums::Language Language = Enums::Language::English;
        std::string Version;
        std::optional<std::vector<std::string>> InnerSign;

        using SimpleRequest::SimpleRequest;
        DESCRIBE(AuthorizationRequest, (SimpleRequest),
            (DeviceUid, AccountUid, Platform, Store, Language, Version, InnerSign))
    };

    struct AuthorizationResponse : Response {
        bool IsBanned = false, IsNewUser = false;
        int64_t UserId = 0;
        uint8_t BanReason = 0;
        int16_t VersionId = 0;
        bool IsNewAccount = false, IsNewDevice = false;
        bool Rogue = false;  // a mark of the account
        DateTime LastEnter;
        std::string Token;  // of this session: whoever has it acts as the player
        bool IsMigratedNow = false;
        int64_t HostId = 0;    // the player by whose invitation this one came; 0: none
        std::string HostName;  // as he was called then
        DateTime MadeAt;       // the account: when that is another time than before, the player has another account

        DESCRIBE(AuthorizationResponse, (Response),
            (IsBanned, IsNewUser, UserId, BanReason, VersionId, IsNewAccount, IsNewDevice, Rogue, LastEnter, Token,
                IsMigratedNow, HostId, HostName, MadeAt))
    };
}

namespace Marrow::Common::User {
    struct UserProfile {
        int32_t Coins = 0, Energy = 0;  // Energy: gems
        std::string Name;
        int32_t Keys = 0;
        DateTime LastNewGame;
        uint8_t Gender = 0, Level = 0;
        int32_t Rate = 0, Score = 0;  // Score: experience
        uint8_t NameChanged = 0, TrainingState = 0;

        DESCRIBE(UserProfile, (),
            (Coins, Energy, Name, Keys, LastNewGame, Gender, Level, Rate, Score, NameChanged, TrainingState))
    };

    struct SetupInfo {
        std::string Name;
        int16_t SkinId = 0;
        Legacy::Skins::SkinType SkinType = Legacy::Skins::SkinType::Simple;
        uint8_t Gender = 0;

        DESCRIBE(SetupInfo, (), (Name, SkinId, SkinType, Gender))
    };
    enum class Gender : uint8_t { Male = 1, Female };
}

namespace Marrow::Profiles {
    struct UserDelete {
        Guid SystemGuid;  // whoever has it can delete the account

        DESCRIBE(UserDelete, (), (SystemGuid))
    };
}

namespace Marrow::Common::Ads {
    struct AdsNumber {
        Enums::AdsServiceType Type = Enums::AdsServiceType::EngineAds;
        uint8_t Order = 0;

        DESCRIBE(AdsNumber, (), (Type, Order))
    };
}

namespace Marrow::Common::QLogin {
    enum class QLoginState : uint8_t {
        Unknown,
        UserIsExists,
        PasswordOrLoginInvalid,
        PasswordToLong,
        PasswordToShort,
        NameToLong,
        NameToShort,
        Success,
        NoLatinLogin,
        NoLatinPass
    };

    struct QLoginRequest : Request {
        std::string Login, Password;

        QLoginRequest() = default;
        explicit QLoginRequest(std::string route) : Request(std::move(route)) {}
        DESCRIBE(QLoginRequest, (Request), (Login, Password))
    };
    struct QLoginResponse : Response {
        Guid Uid;
        QLoginState State = QLoginState::Unknown;

        DESCRIBE(QLoginResponse, (Response), (Uid, State))
    };

    // Whether a name and a password can be right at all.
    struct QLoginHelper {
        static QLoginState Check(const std::string& login, const std::string& pass);
    };
}
