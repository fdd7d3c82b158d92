#include "Tests/World.h"

namespace {
    std::vector<std::string> told;

    class Teller : public Component {
        void OnCreated() override { Tell("created"); }
        void OnActivated() override { Tell("activated"); }
        void OnFirstRun() override { Tell("first"); }
        void OnFrame() override { Tell("frame"); }
        void OnDeactivated() override { Tell("deactivated"); }
        void OnDestroyed() override { Tell("destroyed"); }
        void Tell(const std::string& what) { told.push_back(Object()->Name() + " " + what); }
        DESCRIBE(Teller, (Component), ())
    };

    class Worker : public Component {
    public:
        int done = 0;
        Ref<SceneObject> tool;
        Routine Work(int times) {
            for (int i = 0; i < times; i++) {
                co_await Seconds(1);
                done++;
            }
        }
        DESCRIBE(Worker, (Component), (done, tool, Work))
    };
}

using Lifecycle = World;

TEST_F(Lifecycle, AllAreCreatedBeforeAnyIsActivated) {
    told.clear();
    const auto parent = Make("a");
    parent->SetActive(false);
    parent->Add<Teller>();
    Make("b", parent)->Add<Teller>();
    EXPECT_TRUE(told.empty());
    parent->SetActive(true);
    RunFrames(1);
    parent->DestroyNow();
    EXPECT_EQ(told, (std::vector<std::string>{"a created", "b created", "a activated", "b activated", "a first", "b first", "a frame", "b frame", "a deactivated",
                        "b deactivated", "a destroyed", "b destroyed"}));
}

TEST_F(Lifecycle, RoutinesEndWithTheirObject) {
    const Ref<Worker> worker = Make()->Add<Worker>();
    const Routine work = worker->Start("Work", 3);
    Run(1.5f);
    EXPECT_EQ(worker->done, 1);
    worker->Object()->SetActive(false);
    Run(2);
    EXPECT_EQ(worker->done, 1);
    EXPECT_FALSE(work.IsRunning());
}

TEST_F(Lifecycle, LinksInsideACopyLeadToTheCopy) {
    const auto source = Make("Source"), tool = Make("Tool", source);
    source->Add<Worker>()->tool = tool;
    const auto copy = Copy(source);
    EXPECT_EQ(copy->Name(), "Source(Clone)");
    EXPECT_EQ(copy->Get<Worker>()->tool, copy->Child("Tool"));
    EXPECT_NE(copy->Get<Worker>()->tool, tool);
}
