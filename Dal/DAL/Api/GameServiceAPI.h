#pragma once
#include "Dal/Marrow/Common/GameService.h"
#include "Replies.h"

// Achievements and tables of scores: see Marrow::Common::GameService, which also has their names.
namespace DAL::Common {
    class GameServiceAPI {
    public:
        using Player = Marrow::Common::GameService::Player;
        using Achievement = Marrow::Common::GameService::Achievement;
        using Score = Marrow::Common::GameService::Score;

        static Reply<AloneValueResponse<Player>> SignIn();
        static Reply<ListItemResponse<Achievement>> GetAchievements();
        // Goes together with the other changes of the frame, such as the reward.
        static Reply<Response> Unlock(const std::string& achievement);
        static Reply<Response> SendScore(const std::string& table, int points);  // the highest one counts
        static Reply<ListItemResponse<Score>> GetScores(const std::string& table);
    };
}
