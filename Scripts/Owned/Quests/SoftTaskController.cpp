#include "SoftTaskController.h"

#include <algorithm>
#include <array>

#include "AnalyticsManager.h"
#include "ConfigurationValues.h"
#include "Dal/DAL/Api/ProgressAPI.h"
#include "DateManager.h"
#include "Deeds.h"
#include "Engine/Data/Json.h"
#include "Engine/Data/Localization.h"
#include "Engine/Data/StoredSettings.h"
#include "Engine/Engine.h"
#include "Engine/Maths/Random.h"
#include "GetServerDateTime.h"
#include "Marathon.h"
#include "Messages.h"
#include "PostponeController.h"
#include "PrizeManager.h"
#include "QuestKinds.h"
#include "Reachability.h"
#include "ServerCopy.h"
#include "SoftTaskList.h"
#include "UserData.h"

using DAL::Legacy::SoftTaskAPI;

namespace SoftTasks {
    static constexpr const char* prefsToSave = "SoftTaskData";
    static constexpr JsonForm form{.types = true, .basesFirst = true};

    std::string SoftTaskController::Data::NameInJson(const std::string& field) {
        constexpr std::array names = {"dailyTasks", "dailyBlockTasks", "mainTasks", "marathonTasks", "completedMainTasks", "dailyDate", "marathonDate",
            "completedDailyBlocks", "marathonDay", "", "startPlayerLevel"};
        return std::string(1, char('a' + (std::ranges::find(names, field) - names.begin())));
    }

    SoftTaskController& SoftTaskController::Instance() {
        if (_instance && _instance->_account == StoredSettings::OpenedAccount()) return *_instance;
        _instance.reset(new SoftTaskController);
        Begin(&LoadData);
        Begin(&WaitForServer);
        return *_instance;
    }

    void SoftTaskController::Begin(Routine (*routine)(std::shared_ptr<SoftTaskController>)) {
        if (const Ref<DateManager> host = DateManager::Instance()) host->Start(routine(_instance));  // none at the end of the game
    }

    SoftTaskController::SoftTaskController()
        : _account(StoredSettings::OpenedAccount()),
          _tasksCountMain(ConfigurationValues::GetConfigInt("SoftTask_TaskCountMain")),
          _tasksCountDaily(ConfigurationValues::GetConfigInt("SoftTask_TaskCountDaily")),
          _tasksLimitInDay(ConfigurationValues::GetConfigInt("SoftTask_LimitInDay")) {
        ReadData();
        if (data.marathonTasks.empty()) NewData();
        CheckMarathonTasks();
        DailyBlock::onCompleted.Add({this, [this] { data.completedDailyBlocks++, SaveData(); }});
    }
    void SoftTaskController::ReadData() {
        const std::string text = StoredSettings::Account().Get(prefsToSave, "");
        std::string mistake;
        if (!text.empty() && !Json::Read(text, data, &mistake, form)) Log::Error("SOFT TASK DATA: JSON Deserializing error! " + mistake);
    }

    // --- What begins anew

    void SoftTaskController::NewData() {
        data = {};
        data.mainTasks = SoftTaskList::GetAllMainTasks();
        std::erase_if(data.mainTasks, [](const auto& task) { return task->level != UserData::Level; });
        data.mainTasks.resize(std::min(data.mainTasks.size(), size_t(std::max(0, _tasksCountMain))));
        NewDailyMissions();
        data.dailyBlockTasks = SoftTaskList::GetAllDailyBlockTasks();
        NewMarathonBlocks();
        newMarathonDay = true;
        SaveData();
    }

    // One for each kind of money, and then any others.
    void SoftTaskController::NewDailyMissions() {
        Tasks all = SoftTaskList::GetAllDailyTasks();
        std::erase_if(all, [tier = ConfigurationValues::GetTier()](const auto& task) { return ConfigurationValues::GetTier(task->level) != tier; });
        Random::Shuffle(all);
        for (const PrizeType money : {PrizeType::GEM, PrizeType::GOLD, PrizeType::KEY})
            if (const auto found = std::ranges::find(all, money, &SoftTask::prizeType); found != all.end()) data.dailyTasks.push_back(*found);
        while (!all.empty() && int(data.dailyTasks.size()) < _tasksCountDaily) {
            const auto& drawn = data.dailyTasks.emplace_back(all[Random::Between(size_t(0), all.size())]);
            AnalyticsManager::EventSoftTask("DayTaskOpen", AnalyticsManager::NameOf(drawn->type), drawn->prizeType, drawn->rewardCount);
        }
        data.dailyDate = GetServerDateTime::DateForSQL();
    }

    void SoftTaskController::NewMarathonBlocks() {
        data.marathonDay = 1;
        data.marathonDate = GetServerDateTime::DateForSQL();
        data.marathonTasks = Marathon::GetAllMarathonTasks();
    }

    void SoftTaskController::ResetProgress(SoftTask::Type type) {
        for (const Tasks* const tasks : {&data.mainTasks, &data.dailyTasks}) {
            const auto found = std::ranges::find_if(*tasks, [type](const auto& task) { return task->type == type && !task->IsReady(); });
            if (found != tasks->end()) (*found)->ResetProgress();
        }
        onChanged();
        SaveData();
    }

    // --- The marathon

    void SoftTaskController::CheckMarathonTasks() {
        CheckMarathonTasksForReplace();
        if (IsOnItsWay()) return;
        DateTime last;
        GetServerDateTime::TryParseDateTimeSQL(data.marathonDate, last);
        const bool hasDayCome = GetServerDateTime::HasDayCome(last);
        if (const std::string date = GetServerDateTime::ConvertDateToString(last); date != data.marathonDate) data.marathonDate = date, SaveData();
        const auto task = TodaysTask();
        if (!hasDayCome || (task && task->activated)) return;
        data.marathonDay++;
        if (int(data.marathonTasks.size()) < data.marathonDay) NewMarathonBlocks();
        newMarathonDay = true;
        _tasksCompletedToday = 0;
        SaveData();
        CheckMarathonTasksForReplace();
        onChanged();
    }

    // What has been replaced stays as it is, or it would be another prize each time that somebody looks.
    void SoftTaskController::CheckMarathonTasksForReplace() {
        bool isAnyReplaced = false;
        const auto replaceWhatHeHas = [&](SoftTask& task) {
            if (!PrizeManager::CheckWeHaveThis(task.prizeType, task.prizeId)) return;
            Marathon::ReplacePrize(task);
            isAnyReplaced = true;
        };
        const Tasks current = Marathon::GetAllMarathonTasks();
        const auto taken = IsOnItsWay() ? TodaysTask() : nullptr;
        for (size_t i = 0; i < data.marathonTasks.size(); i++) {
            SoftTask& task = *data.marathonTasks[i];
            if (!task.activated || task.replaced || data.marathonTasks[i] == taken) continue;
            if (i < current.size()) task.prizeType = current[i]->prizeType, task.prizeId = current[i]->prizeId, task.rewardCount = current[i]->rewardCount;
            replaceWhatHeHas(task);
        }
        for (const auto& task : data.mainTasks)
            if (task->activated) replaceWhatHeHas(*task);
        if (isAnyReplaced) SaveData();
    }

    std::shared_ptr<SoftTask> SoftTaskController::TodaysTask() const {
        const size_t place = size_t(data.marathonDay) - 1;
        return place < data.marathonTasks.size() ? data.marathonTasks[place] : nullptr;
    }
    bool SoftTaskController::IsOnItsWay() const { return PostponeController::IsMarked(Mark()); }
    bool SoftTaskController::CheckRewardReady() const {
        const auto task = TodaysTask();
        return task && task->activated && !IsOnItsWay();
    }

    // Wherever the game ends in between, he has the prize or can still take it: the mark is on the disk together with what he was given, and
    // until the server has that, nothing else says that it is taken.
    void SoftTaskController::GetMarathonTaskReward() {
        if (!CheckRewardReady()) return;
        if (!Reachability::IsThere() || ServerCopy::IsAnyMissing()) return Messages::Show(Localization::Text("quests.offline"), 4);
        const auto task = TodaysTask();
        AnalyticsManager::EventGetMarathonReward(data.marathonDay, task->prizeType, task->rewardCount);
        data.marathonDate = GetServerDateTime::DateForSQL();
        _tasksCompletedToday++;
        SaveData();
        const bool showsItself = task->prizeType == PrizeType::BR_PRINT_PACK;
        task->GetReward(!showsItself);
        task->activated = true;
        PostponeController::Mark(Mark());
        PostponeController::SaveNow();
        Begin(&WaitForServer);
        Deeds::Tell(Deeds::MarathonPrizeTaken{data.marathonDay});
        onChanged();
    }

    // Another game may have changed the account: then the server refuses the prize, its mark is gone, and it can be taken again.
    Routine SoftTaskController::WaitForServer(std::shared_ptr<SoftTaskController> controller) {
        const std::string mark = controller->Mark();
        if (!PostponeController::IsMarked(mark)) co_return;
        co_await Until([mark] { return PostponeController::IsAllSent() || !PostponeController::IsMarked(mark); });
        if (controller != _instance) co_return;
        if (PostponeController::IsMarked(mark)) {
            controller->TodaysTask()->activated = false;
            controller->SaveData();
            PostponeController::Unmark(mark);
        }
        controller->CheckMarathonTasks();
        onChanged();
    }

    // --- Where it is kept

    void SoftTaskController::SaveData() {
        StoredSettings::Account().Set(prefsToSave, Json::Write(data, form));
        if (_isCountKnown) SoftTaskAPI::Set(_tasksCompletedToday, GetServerDateTime::dtm);
    }
    Routine SoftTaskController::LoadData(std::shared_ptr<SoftTaskController> controller) {
        const auto reply = SoftTaskAPI::Get();
        co_await reply->WaitUntilComplete();
        if (!reply->Succeeded() || !reply->Result()->Value || controller != _instance) co_return;
        auto [count, last] = *reply->Result()->Value;
        controller->_isCountKnown = true;
        if (GetServerDateTime::HasDayCome(last)) controller->SaveData();
        else controller->_tasksCompletedToday += count;
    }
}
