#pragma once
#include <optional>
#include <stdexcept>
#include <vector>

#include "Dal/Marrow/Enums.h"
#include "Engine/Text/Guid.h"
#include "Engine/Time/RunState.h"
#include "InnerLogger.h"
#include "Transport/DataTransportTask.h"

namespace DAL {
    namespace Common {
        class AccountAPI;
    }

    // Something was asked for that nobody has set yet, or set to nothing.
    class MissingValue : public std::runtime_error {
        using runtime_error::runtime_error;
    };

    // Who plays, from where, and where the backend is. The start of the game fills it, the answer to the login adds the
    // rest, and every request reads it. What is not there yet fails with MissingValue.
    class Settings {
    public:
        // Once in a run.
        static void Init(
            Marrow::Enums::Store store, const std::string& version, std::shared_ptr<IInnerLogger> innerLogger);
        static bool IsInited();

        static int64_t UserId();
        static Marrow::Enums::Platform Platform();
        static void SetPlatform(Marrow::Enums::Platform platform);
        static const std::string& AccountId();
        static void SetAccountId(const std::string& id);
        static const std::string& DeviceId();
        static void SetDeviceId(const std::string& id);
        static Marrow::Enums::Store Store();
        static Marrow::Enums::Language Language();
        static void SetLanguage(Marrow::Enums::Language language);
        static std::string Version();
        static void SetVersion(const std::string& version);
        static int16_t VersionId();

        static bool IsBan();
        static bool IsRogue();
        static uint8_t BanReason();

        // Ends with "/", since routes are added to it.
        static const std::string& WebHost();
        static bool HasWebHost();
        static void SetWebHost(const std::string& address);
        static const std::string& SessionServerHost();
        static void SetSessionServerHost(const std::string& address);

        static inline std::string Token;
        static inline std::optional<std::vector<std::string>> InnerSign;
        static inline bool AnalyticsEnable = false;
        static inline bool UseCustomTransport = false;
        static inline CustomRequesterToServer DataTaskToWorker;  // takes the requests that can wait
        static inline Guid SessionID;
        static inline Notes::All SignInNotes;
        BEGINS_ANEW(Token, InnerSign, AnalyticsEnable, UseCustomTransport, DataTaskToWorker, SessionID, SignInNotes)

    private:
        friend class Common::AccountAPI;
        static void SetUserId(int64_t id);
        static void SetVersionId(int16_t id);
        static void SetBan(bool ban, bool rogue, uint8_t reason);
    };
}
