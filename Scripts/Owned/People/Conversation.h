#pragma once
#include <map>
#include <optional>
#include <vector>

#include "Engine/Time/RunState.h"
#include "MessageData.h"

namespace GlobalChat {
    // The latest lines of one chat, in the order in which all see them. What the player writes stands there at once, at
    // the end, until the chat has brought it back. A line that never comes back was lost.
    class Conversation {
    public:
        static constexpr size_t Most = 50;
        struct Line {
            std::string sender;
            MessageData data;
            int number = 0;  // each of any chat has another one
            double since = 0;

            bool Says(const Line& other) const {
                return sender == other.sender && data.type == other.data.type && data.message == other.data.message;
            }
        };
        using Said = std::pair<std::string, MessageData>;  // by whom

        // What others say, and what comes back of the player. What shows nothing is left out.
        void Add(const std::vector<Said>& said);
        // The same of a chat that tells its last lines again to whoever comes back.
        void AddNew(const std::vector<Said>& said);
        void Write(const std::string& me, const MessageData& data);
        std::optional<Line> TakeLost();

        std::vector<Line> Lines() const;
        const std::vector<Line>& Heard() const { return _heard; }

    private:
        std::vector<Line> _heard, _onTheirWay;
        static inline int _count = 0;
        BEGINS_ANEW(_count)

        void Append(std::vector<Line>&& lines);
        size_t Repeated(const std::vector<Line>& said) const;
    };

    // The chat of all players, who write in their own languages. Each goes on while no window shows it: the player may
    // change his.
    class PublicChat {
    public:
        static Conversation& Lines() { return Now().lines; }
        static int Unread();  // how many others have written since the player has looked last, also before a restart
        static void SetRead();

    private:
        struct Channel {
            Conversation lines;
            int read = 0;  // number of the last line that the player has seen; 0: none since the game has begun
        };
        static inline std::map<std::string, Channel> _channels;
        BEGINS_ANEW(_channels)

        static Channel& Now();
        static void Hear(const std::string& channel, const std::vector<Conversation::Said>& said);
        static const bool _hears;
    };
}
