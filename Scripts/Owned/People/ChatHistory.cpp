/*
 * Turns the heard lines of a private talk into JSON under a key of that friend, and reads them
 * back from the account's settings in the form that Conversation::Add takes.
 */
#include "ChatHistory.h"

#include "ChatController.h"
#include "Engine/Data/Json.h"
#include "Engine/Data/StoredSettings.h"
#include "Engine/Log/Log.h"

namespace GlobalChat {
    static std::string KeyOf(const std::string& friendId) { return "ChatPrivateHistory_" + friendId; }

    std::vector<Conversation::Said> ChatHistory::With(const std::string& friendId) {
        const std::string key = KeyOf(friendId);
        std::vector<CashedMessageData> kept;
        // A friend without a history gives "[]", an empty list, so the error is left for text that
        // can't be read.
        if (!Json::Read(StoredSettings::Account().Get(key, "[]"), kept))
            Log::Error("CHAT PANEL: Can't deserialize private chat history! Prefs: " + key);
        std::vector<Conversation::Said> said;
        for (const CashedMessageData& one : kept)
            if (one.channel == friendId) said.emplace_back(one.senderId, one.messageData);
        return said;
    }
    void ChatHistory::Keep(const std::string& friendId, const Conversation& talk) {
        std::vector<CashedMessageData> kept;
        // Heard() leaves out lines that are still on their way, so one that never came back isn't
        // kept.
        for (const Conversation::Line& line : talk.Heard()) kept.push_back({line.sender, line.data, friendId});
        ChatController::KeepRead(KeyOf(friendId), Json::Write(kept));
    }
}
