/*
 * Declares the battle royale calls, in three pairs of a read and a change: a number of tags, a
 * text of data, and an amount with its last date.
 */
#pragma once
#include "Dal/Marrow/Legacy/Progress.h"
#include "Replies.h"

namespace DAL::Legacy {
    class BattleRoyaleAPI {
    public:
        using RessurectInfo = Marrow::Legacy::BattleRoyale::RessurectInfo;

        static constexpr Routes Tags{"api/Legacy/BattleRoyale/Tags/Get", "api/Legacy/BattleRoyale/Tags/Set"};
        /* The text is passed on as it is, so its form is up to the callers. */
        static constexpr Routes Data{"api/Legacy/BattleRoyale/Data/Get", "api/Legacy/BattleRoyale/Data/Set"};
        static Reply<AloneValueResponse<int32_t>> GetTags();
        static Reply<Response> SetTags(int amount);
        static Reply<Response> Set(const std::string& data);
        static Reply<AloneValueResponse<std::string>> Get();
        static Reply<AloneValueResponse<RessurectInfo>> GetRessurectInfo();
        static Reply<Response> SetRessurectInfo(uint8_t amount, const DateTime& lastDate);
    };
}
