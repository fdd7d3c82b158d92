/*
 * Keeps the account's place in the marathon in memory and at the server. LoadData asks the server
 * and falls back on the old settings when the reply brings no position. A step goes through Set,
 * which changes the memory, sends it and then tells the listeners. Until the position is known,
 * HasDayCome answers no.
 */
#include "MarathonPosition.h"

#include "Dal/DAL/Api/ProgressAPI.h"
#include "Engine/Data/Json.h"
#include "Engine/Data/StoredSettings.h"
#include "GetServerDateTime.h"
#include "PostponeController.h"
#include "ServerCopy.h"

using DAL::Legacy::SoftTaskAPI;

namespace SoftTasks {
    static ServerCopy copy{SoftTaskAPI::Marathon.set, &MarathonPosition::LoadData};

    // Accounts of before have it in their settings, and go on from there until the server has heard of a prize.
    static MarathonPosition::Info OfBefore() {
        Json quests;
        int64_t day = 0;
        MarathonPosition::Info info;
        const std::string stored = StoredSettings::Account().Get("SoftTaskData", "");
        if (!Json::Parse(stored, quests) || !quests["i"].ToWhole(day) || day < 1) return info;
        const std::string date = quests["g"].Text();
        // The day is at least 1 here, so the index can't wrap around. As in SoftTask::NameInJson,
        // "h" is activated, which GetReward clears: "false" means that the prize was taken.
        const bool isStored = quests["d"][size_t(day - 1)]["h"].Text() == "false";
        const bool isTaken = isStored || PostponeController::IsMarked("marathon " + date);
        // On day 3 this makes 3 if its prize was taken, else 2.
        info.Taken = int32_t(isTaken ? day : day - 1);
        if (isTaken) GetServerDateTime::TryParseDateTimeSQL(date, info.Last);
        return info;
    }

    Routine MarathonPosition::LoadData() {
        const auto reply = copy.Asked(SoftTaskAPI::GetMarathon());
        co_await reply->WaitUntilComplete();
        std::optional<Info> info;
        // If the reply isn't taken, _info stays as it was and no listener is called.
        if (!copy.TakeChoice(reply, info)) co_return;
        _info = info ? *info : OfBefore();
        onChanged();
    }
    bool MarathonPosition::IsKnown() { return copy.MayWrite(); }

    bool MarathonPosition::HasDayCome() {
        if (!IsKnown()) return false;
        DateTime last = _info.Last;
        const bool hasCome = GetServerDateTime::HasDayCome(last);
        // The call above can change the date that it is given. Such a change is kept and sent at
        // once, without onChanged.
        if (last != _info.Last) {
            _info.Last = last.Date();
            SoftTaskAPI::SetMarathon(_info);
        }
        return hasCome;
    }
    void MarathonPosition::Set(const Info& info) {
        _info = info;
        SoftTaskAPI::SetMarathon(_info);
        onChanged();
    }
}
