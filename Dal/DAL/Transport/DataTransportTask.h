#pragma once
#include <functional>
#include <string>
#include <utility>
#include <vector>

#include "Engine/Describe/Describe.h"

namespace DAL {
    // What goes along with a request beside its form, which is fixed. Services that don't know a note read over it.
    namespace Notes {
        using All = std::vector<std::pair<std::string, std::string>>;
        // With a sign-in: that of this game which it goes on from, by its token (or several, the likeliest first), and
        // by which names the player was known here before, hashed: they may still be his secrets at another server.
        constexpr const char *GoesOnFrom = "Goes-On-From", *KnownAs = "Known-As";
        // With one on the server's own machine: the proof of that (see ServerKey),
        // and the name by which a copy of this game would come as a guest.
        constexpr const char *AtHome = "At-Home", *AsGuest = "As-Guest";
        // With that of the host's own game, which others come to by his invitation: "1".
        constexpr const char* LetsFriendsIn = "Lets-Friends-In";
        // With a change: the sign-in under which it was made, by its token,
        // and its place in a whole, with a number of that one: "2/3 f81d".
        constexpr const char *MadeUnder = "Made-Under", *Part = "Part";
        constexpr const char* Names[] = {GoesOnFrom, KnownAs, AtHome, AsGuest, LetsFriendsIn, MadeUnder, Part};
    }

    // One request that is ready to be sent: the fields of its form, in order, and the whole address.
    struct DataTransportTask {
        std::vector<std::pair<std::string, std::string>> Parameters;
        std::string Address;
        Notes::All Headers = {};  // for this one time: they are not kept

        // Empty when there is none.
        std::string Field(std::string_view name) const {
            for (const auto& [field, value] : Parameters)
                if (field == name) return value;
            return {};
        }
        // The address below that of the backend, which may move.
        std::string Route() const { return Address.substr(Address.find('/', Address.find("//") + 2) + 1); }

        DESCRIBE(DataTransportTask, (), (Parameters, Address))
    };

    using TextCallback = std::function<void(const std::string&)>;
    // Sends a task in a way of its own. The first callback takes the
    // answer, the second one what went wrong; both may be absent.
    using CustomRequesterToServer =
        std::function<void(const DataTransportTask& task, TextCallback callback, TextCallback failCallback)>;
}
