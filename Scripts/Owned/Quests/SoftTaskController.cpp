/*
 * Keeps the quests of one account: its stored lists, the days of the marathon and a count of the
 * marathon prizes taken today. Instance builds the object, which reads the stored lists or draws
 * new ones, and then a routine asks the server for its count. CheckMarathonTasks rebuilds the days
 * from MarathonPosition when that position or the date changes, and GetMarathonTaskReward moves
 * the position on. SaveData writes the lists to the account's settings, but sends the count only
 * once the server's own has arrived.
 */
#include "SoftTaskController.h"

#include <algorithm>
#include <array>

#include "AnalyticsManager.h"
#include "ConfigurationValues.h"
#include "Dal/DAL/Api/ProgressAPI.h"
#include "Deeds.h"
#include "Engine/Data/Json.h"
#include "Engine/Data/Localization.h"
#include "Engine/Data/StoredSettings.h"
#include "Engine/Engine.h"
#include "Engine/Maths/Random.h"
#include "Engine/Routines/LastingWork.h"
#include "GetServerDateTime.h"
#include "Marathon.h"
#include "MarathonPosition.h"
#include "Messages.h"
#include "PostponeController.h"
#include "PrizeManager.h"
#include "QuestKinds.h"
#include "ServerCopy.h"
#include "SoftTaskList.h"
#include "UserData.h"

using DAL::Legacy::SoftTaskAPI;

namespace SoftTasks {
    static constexpr const char* prefsToSave = "SoftTaskData";
    static constexpr JsonForm form{.types = true, .basesFirst = true};

    // The place in the array gives the letter: dailyTasks is "a", mainTasks "c". The empty entry
    // takes up "j", so startPlayerLevel is "k". Moving an entry would send stored values to other
    // fields.
    std::string SoftTaskController::Data::NameInJson(const std::string& field) {
        constexpr std::array names = {"dailyTasks", "dailyBlockTasks", "mainTasks", "oldMarathonTasks",
            "completedMainTasks", "dailyDate", "oldMarathonDate", "completedDailyBlocks", "oldMarathonDay", "",
            "startPlayerLevel"};
        return std::string(1, char('a' + (std::ranges::find(names, field) - names.begin())));
    }

    // An instance of another account is replaced at the next call. _instance is set before
    // CheckMarathonTasks because that calls onChanged, and a handler asking for Instance would
    // otherwise build yet another one.
    SoftTaskController& SoftTaskController::Instance() {
        if (_instance && _instance->_account == StoredSettings::OpenedAccount()) return *_instance;
        _instance.reset(new SoftTaskController);
        _instance->CheckMarathonTasks();  // whoever hears of that asks for the instance
        LastingWork::Start(LoadData(_instance));
        return *_instance;
    }

    SoftTaskController::SoftTaskController()
        : _account(StoredSettings::OpenedAccount()),
          _tasksCountMain(ConfigurationValues::GetConfigInt("SoftTask_TaskCountMain")),
          _tasksCountDaily(ConfigurationValues::GetConfigInt("SoftTask_TaskCountDaily")),
          _tasksLimitInDay(ConfigurationValues::GetConfigInt("SoftTask_LimitInDay")) {
        ReadData();
        // NewDailyMissions fills dailyDate, so an empty one means that no lists have been read,
        // and they are drawn now.
        if (data.dailyDate.empty()) NewData();
        MarathonPosition::onChanged.Add({this, &SoftTaskController::CheckMarathonTasks});
        GetServerDateTime::onNewDay.Add({this, &SoftTaskController::BeginDay});
        DailyBlock::onCompleted.Add({this, &SoftTaskController::CountDailyBlock});
    }
    void SoftTaskController::CountDailyBlock() {
        data.completedDailyBlocks++;
        SaveData();
    }
    void SoftTaskController::ReadData() {
        const std::string text = StoredSettings::Account().Get(prefsToSave, "");
        std::string mistake;
        if (!text.empty() && !Json::Read(text, data, &mistake, form))
            Log::Error("SOFT TASK DATA: JSON Deserializing error! " + mistake);
    }

    // --- What begins anew

    void SoftTaskController::NewData() {
        data = {};
        data.mainTasks = SoftTaskList::GetAllMainTasks();
        std::erase_if(data.mainTasks, [](const auto& task) { return task->level != UserData::Level; });
        // Only ever shortens, since growing would add null pointers. A negative count from the
        // configuration is taken as 0.
        data.mainTasks.resize(std::min(data.mainTasks.size(), size_t(std::max(0, _tasksCountMain))));
        NewDailyMissions();
        data.dailyBlockTasks = SoftTaskList::GetAllDailyBlockTasks();
        SaveData();
    }

    // One for each kind of money, and then any others.
    void SoftTaskController::NewDailyMissions() {
        Tasks all = SoftTaskList::GetAllDailyTasks();
        std::erase_if(all, [tier = ConfigurationValues::GetTier(UserData::Level)](const auto& task) {
            return ConfigurationValues::GetTier(task->level) != tier;
        });
        // After the shuffle, the first task found for a kind of money is a random one. If all
        // three kinds are found and the daily count is 5, the loop below adds two more; if it is 3
        // or less, none.
        Random::Shuffle(all);
        for (const PrizeType money : {PrizeType::GEM, PrizeType::GOLD, PrizeType::KEY}) {
            const auto found = std::ranges::find(all, money, &SoftTask::prizeType);
            if (found != all.end()) data.dailyTasks.push_back(*found);
        }
        while (!all.empty() && int(data.dailyTasks.size()) < _tasksCountDaily) {
            const auto& drawn = data.dailyTasks.emplace_back(all[Random::Between(size_t(0), all.size())]);
            const std::string name = AnalyticsManager::NameOf(drawn->type);
            AnalyticsManager::EventSoftTask("DayTaskOpen", name, drawn->prizeType, drawn->rewardCount);
        }
        data.dailyDate = GetServerDateTime::DateForSQL();
    }

    // Clears the first unfinished task of this type in each of the two lists. Finished ones keep
    // their progress.
    void SoftTaskController::ResetProgress(SoftTask::Type type) {
        const auto isOpen = [type](const auto& task) { return task->type == type && !task->IsReady(); };
        for (const Tasks* const tasks : {&data.mainTasks, &data.dailyTasks}) {
            const auto found = std::ranges::find_if(*tasks, isOpen);
            if (found != tasks->end()) (*found)->ResetProgress();
        }
        onChanged();
        SaveData();
    }

    // --- The marathon

    // Behind the last day comes the first.
    void SoftTaskController::CheckMarathonTasks() {
        const bool hasDayCome = MarathonPosition::HasDayCome();
        const MarathonPosition::Info& position = MarathonPosition::Get();
        marathonTasks = Marathon::GetAllMarathonTasks();
        const int days = int(marathonTasks.size());
        // With 30 days, 4 taken and a new date, day 5 waits; without a new date marathonDay stays
        // at 4, which is taken. With all 30 taken, a new date starts again at day 1. The minimum
        // covers a marathon that has become shorter.
        const int taken = hasDayCome && position.Taken >= days ? 0 : std::min(position.Taken, days);
        marathonDay = std::max(1, taken + hasDayCome);
        for (int day = 1; day <= days; day++) {
            SoftTask& task = *marathonTasks[size_t(day - 1)];
            task.activated = day > taken;
            // The tasks have just been fetched anew, so a taken day whose prize was replaced needs
            // the replacement again. In a new round taken is 0, so the last round's Replaced is
            // not consulted.
            if (!task.activated && std::ranges::count(position.Replaced, day)) Marathon::ReplacePrize(task, day);
        }
        CheckMarathonTasksForReplace();
        onChanged();
    }
    void SoftTaskController::BeginDay() {
        // Comes first, because CheckMarathonTasks calls onChanged and a handler may ask for
        // TasksCompletedToday.
        _tasksCompletedToday = 0;
        CheckMarathonTasks();
    }

    void SoftTaskController::CheckMarathonTasksForReplace() {
        const auto replace = [](const Tasks& tasks) {
            bool isAny = false;
            for (int place = 1; const auto& task : tasks) {
                const bool isOpen = task->activated && !task->replaced;
                if (isOpen && PrizeManager::CheckWeHaveThis(task->prizeType, task->prizeId)) {
                    Marathon::ReplacePrize(*task, place);
                    isAny = true;
                }
                place++;
            }
            return isAny;
        };
        replace(marathonTasks);
        // The marathon is rebuilt from its position each time, but the main tasks are stored, so a
        // replacement there has to be saved.
        if (replace(data.mainTasks)) SaveData();
    }

    std::shared_ptr<SoftTask> SoftTaskController::TodaysTask() const {
        const size_t place = size_t(marathonDay) - 1;
        return place < marathonTasks.size() ? marathonTasks[place] : nullptr;
    }
    bool SoftTaskController::CheckRewardReady() const {
        const auto task = TodaysTask();
        return task && task->activated && MarathonPosition::IsKnown();
    }

    // The step and the prize are changes of one frame. Whatever happens to them, he has both or can still take it.
    void SoftTaskController::GetMarathonTaskReward() {
        if (!CheckRewardReady()) return;
        if (!ServerCopy::MayGive()) {
            const char* const why = PostponeController::CanSave() ? "quests.offline" : "notice.disk.refused";
            return Messages::Show(Localization::Text(why), 4);
        }
        // Both are held here because CheckMarathonTasks, which also runs when the position
        // changes, sets marathonDay and marathonTasks anew.
        const int day = marathonDay;
        const auto task = TodaysTask();
        AnalyticsManager::EventGetMarathonReward(day, task->prizeType, task->rewardCount);
        // Day 1 opens a round, so it drops the replaced days of the round before.
        std::vector<int> replaced = day > 1 ? MarathonPosition::Get().Replaced : std::vector<int>();
        if (task->replaced) replaced.push_back(day);
        MarathonPosition::Set({day, GetServerDateTime::dtm, replaced});
        const bool showsItself = task->prizeType == PrizeType::BR_PRINT_PACK;
        task->GetReward(!showsItself);
        PostponeController::SaveNow();
        _tasksCompletedToday++;
        SaveData();
        CheckMarathonTasks();  // what he has now may come again
        Deeds::Tell(Deeds::MarathonPrizeTaken{day});
    }

    // --- Where it is kept

    void SoftTaskController::SaveData() {
        StoredSettings::Account().Set(prefsToSave, Json::Write(data, form));
        // Until the server has answered, the count covers this run alone and would overwrite the
        // one kept there.
        if (_isCountKnown) SoftTaskAPI::Set(_tasksCompletedToday, GetServerDateTime::dtm);
    }
    // Holding the controller by value keeps it alive during the wait. If it is no longer _instance
    // afterwards, the reply is dropped.
    Routine SoftTaskController::LoadData(std::shared_ptr<SoftTaskController> controller) {
        const auto reply = SoftTaskAPI::Get();
        co_await reply->WaitUntilComplete();
        if (!reply->Succeeded() || !reply->Result()->Value || controller != _instance) co_return;
        auto [count, last] = *reply->Result()->Value;
        // Must be set before SaveData, which otherwise sends no count. A count from an earlier day
        // is overwritten by this run's; one from today is added, so 2 on the server and 1 taken
        // during the wait make 3.
        controller->_isCountKnown = true;
        if (GetServerDateTime::HasDayCome(last)) controller->SaveData();
        else controller->_tasksCompletedToday += count;
    }
}
