#pragma once
#include "Engine/Describe/Describe.h"

namespace GlobalChat {
    // What travels through the chat: lines for people, and the notices by which games make friends and squads.
    struct MessageData {
        enum class Type {
            MESSAGE,
            BAN,  // of former games: the chat itself passes complaints on
            INVITE_FRIEND,
            ACCEPT_FRIEND,
            DELETE_FRIEND,
            INVITE_TO_GROUP,
            ACCEPT_GROUP,
            DELETE_GROUP_MEMBER,
            START_GROUP_GAME,
            ALREADY_IN_GROUP,
            LEADER_GOES_GARAGE,
            UPDATE_GROUP,
            DECLINE_GROUP,
            STICKER,
            GUEST_ARRIVED,
            LEADER_IS_THERE,
            Count  // stays the last one
        };

        std::string userNickName, message;
        int vipLevel = 0;
        Type type = Type::MESSAGE;
        int userLevel = 0;    // in private ones
        int userColorID = 0;  // 0: the usual colors
        int userGame = 0;
        int home = 0;  // not sent: the chat says it of private ones, the same for all who come from one address

        static std::string NameInJson(const std::string& field) {
            return field == "userNickName" ? "n"
                : field == "userLevel"     ? "l"
                : field == "userColorID"   ? "k"
                : field == "userGame"      ? "g"
                                           : field.substr(0, 1);
        }
        DESCRIBE(MessageData, (), (userNickName, message, vipLevel, type, userLevel, userColorID, userGame))
    };
}
