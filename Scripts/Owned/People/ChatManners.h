#pragma once
#include <string>

namespace GlobalChat {
    // Who uses a bad word for the second time on a day, or is complained about by sixteen others, can't write until the next one, by the server's
    // clock. Each counts once a day, at both ends.
    class ChatManners {
    public:
        static bool IsBanned();
        static void AddBadWord();
        static void AddComplaint(const std::string& from);

        static bool MayComplainAbout(const std::string& playerId);
        static void ComplainAbout(const std::string& playerId);

    private:
        static void CheckDate();
    };
}
