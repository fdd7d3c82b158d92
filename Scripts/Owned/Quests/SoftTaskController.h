#pragma once
#include "Engine/Events/HandlerList.h"
#include "Engine/Routines/Routine.h"
#include "SoftTask.h"

namespace SoftTasks {
    // Has the quests of the open account: three lists of them, which stay on this machine, and the marathon, which has
    // a prize for each day. Whoever stays away loses none: the marathon goes on once a later date has come and its last
    // prize is taken. MarathonPosition keeps where it is.
    class SoftTaskController : public Referable {
    public:
        using Tasks = std::vector<std::shared_ptr<SoftTask>>;
        struct Data {
            Tasks dailyTasks, dailyBlockTasks, mainTasks;
            std::vector<int> completedMainTasks;  // their ids
            std::string dailyDate;                // when the daily ones were drawn, by the server's clock
            int completedDailyBlocks = 0;
            int startPlayerLevel = 0;  // kept for games that know it
            // The marathon of accounts whose server has not heard of it yet.
            Tasks oldMarathonTasks;
            std::string oldMarathonDate;
            int oldMarathonDay = 0;

            static std::string NameInJson(const std::string& field);
            DESCRIBE(Data, (),
                (dailyTasks, dailyBlockTasks, mainTasks, oldMarathonTasks, completedMainTasks, dailyDate,
                    oldMarathonDate, completedDailyBlocks, oldMarathonDay, startPlayerLevel))
        };

        static SoftTaskController& Instance();
        static void ReloadAll() { _instance = nullptr; }  // the next one who asks finds it as after a start
        static inline HandlerList<> onChanged;            // whoever shows quests looks again

        Data data;
        Tasks marathonTasks;  // the days of this round
        int marathonDay = 1;  // that of the prize which waits, or else of the last one

        // Here somebody can tell what quests count. In this edition that moves nothing, since the lists of such quests
        // are not shown; Deeds has what they would need.
        static void ProgressTask(SoftTask::Type, int /*addProgress*/, const SoftTask::Data& /*additionalData*/ = {}) {}
        void ResetProgress(SoftTask::Type type);

        // --- The marathon
        void CheckMarathonTasks();                     // what its days bring, and whether the next one has come
        std::shared_ptr<SoftTask> TodaysTask() const;  // none when the marathon has become shorter
        bool CheckRewardReady() const;                 // the prize of its day waits
        void GetMarathonTaskReward();
        bool TasksCompletedToday() const { return _tasksLimitInDay == _tasksCompletedToday; }

        void SaveData();

    private:
        SoftTaskController();
        void ReadData();
        void NewData();
        void NewDailyMissions();
        void CheckMarathonTasksForReplace();
        void BeginDay();
        void CountDailyBlock();
        static Routine LoadData(std::shared_ptr<SoftTaskController> controller);

        static inline std::shared_ptr<SoftTaskController> _instance;
        BEGINS_ANEW(_instance)

        std::string _account;
        int _tasksCountMain, _tasksCountDaily, _tasksLimitInDay;
        int _tasksCompletedToday = 0;  // in this run, until the server has said how many there were before
        bool _isCountKnown = false;
    };
}
