#pragma once
#include "Engine/Events/HandlerList.h"
#include "Engine/Routines/Routine.h"
#include "SoftTask.h"

namespace SoftTasks {
    // Keeps the quests of the open account: three lists of them, and the marathon, which has a prize for each day. Whoever stays away loses none:
    // the marathon goes on once a later date has come and its last prize is taken.
    class SoftTaskController : public Referable {
    public:
        using Tasks = std::vector<std::shared_ptr<SoftTask>>;
        struct Data {
            Tasks dailyTasks, dailyBlockTasks, mainTasks, marathonTasks;
            std::vector<int> completedMainTasks;  // their ids
            std::string dailyDate, marathonDate;  // of the server's clock: when the daily ones were drawn, and when a prize was taken last
            int completedDailyBlocks = 0;
            int marathonDay = 0;       // from 1
            int startPlayerLevel = 0;  // kept for games that know it

            static std::string NameInJson(const std::string& field);
            DESCRIBE(Data, (),
                (dailyTasks, dailyBlockTasks, mainTasks, marathonTasks, completedMainTasks, dailyDate, marathonDate, completedDailyBlocks, marathonDay, startPlayerLevel))
        };

        static SoftTaskController& Instance();
        static void ReloadAll() { _instance = nullptr; }  // the next one who asks finds it as after a start
        static inline HandlerList<> onChanged;            // whoever shows quests looks again

        Data data;
        bool newMarathonDay = false;  // one has begun in this run

        // Whatever quests could count is told here. In this edition nobody plays by it: the lists that it would move are not shown.
        static void ProgressTask(SoftTask::Type, int /*addProgress*/, const SoftTask::Data& /*additionalData*/ = {}) {}
        void ResetProgress(SoftTask::Type type);

        // --- The marathon
        void CheckMarathonTasks();  // whether its next day has come
        void CheckMarathonTasksForReplace();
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
        void NewMarathonBlocks();
        // Of the last prize that was taken: is it still on its way to the server?
        std::string Mark() const { return "marathon " + data.marathonDate; }
        bool IsOnItsWay() const;
        static void Begin(Routine (*routine)(std::shared_ptr<SoftTaskController>));
        static Routine LoadData(std::shared_ptr<SoftTaskController> controller);
        static Routine WaitForServer(std::shared_ptr<SoftTaskController> controller);

        static inline std::shared_ptr<SoftTaskController> _instance;
        BEGINS_ANEW(_instance)

        std::string _account;
        int _tasksCountMain, _tasksCountDaily, _tasksLimitInDay;
        int _tasksCompletedToday = 0;  // in this run, until the server has said how many there were before
        bool _isCountKnown = false;
    };
}
