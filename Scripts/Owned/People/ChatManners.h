#pragma once
#include <string>

namespace GlobalChat {
    // Who uses a bad word for the second time on a day, or is complained about from sixteen addresses, can't write
    // until the next one, by the server's clock. The player complains about each of the others once a day.
    class ChatManners {
    public:
        static bool IsBanned();
        static void AddBadWord();
        static void AddComplaint();

        static bool MayComplainAbout(const std::string& playerId);
        static void ComplainAbout(const std::string& playerId);

    private:
        static void CheckDate();
    };
}
