#pragma once
#include "Dal/Marrow/Enums.h"
#include "Engine/Network/Http.h"

namespace DAL {
    // What the services themselves say of a request that they don't answer as usual. Whatever stands between them and
    // the game may use the same HTTP statuses, and knows nothing of them.
    class OwnWords {
        using ErrorCode = Marrow::Enums::ErrorCode;

    public:
        // For so large a form, or for who keeps all waiting: nothing is done, and it may go again a moment later.
        static constexpr int NoRoomNow = 429;
        // The game is newer than they are: they have nothing of the kind.
        static constexpr ErrorCode UnknownRoute{1015};
        static constexpr ErrorCode AccountsAreDamaged{1016};  // until their next start, which mends them

        static bool IsUnknownRoute(const HttpRequest& request) {
            return request.Status() == 404 && ErrorIn(request) == UnknownRoute;
        }
        // What has failed, for whoever hears only a text: "HTTP status 503, error 1016".
        static std::string ProblemOf(const HttpRequest& request);
        static bool IsDamage(const std::string& problem);

    private:
        static ErrorCode ErrorIn(const HttpRequest& request);  // NotQuery when they say nothing
    };
}
