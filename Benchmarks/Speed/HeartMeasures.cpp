/*
 * Measures the core of the engine: frame steps, routines, copies of objects and memory over many
 * scene changes. The first three set the engine beside plain C++ or hand-written construction that
 * does the same amount of work, and AtMostTimes lets both take turns. Counter and Idle are the
 * components on the side of the engine, Plain and Bare their counterparts. The last measure
 * compares the heap with itself, after few and after many scene changes.
 */
#include <malloc.h>

#include <fstream>

#include "Engine/Content/Resources.h"
#include "Engine/Engine.h"
#include "Engine/Time/Frame.h"
#include "Measure.h"

namespace {
    constexpr int Many = 10000;
    // Raised by both kinds of routine, so that each resume does the same work on either side.
    long resumes = 0;
    void RunFrame() { Frame::Run(0); }
    void Clear() {
        Scenes::Clear(DestructionCause::Play);
        RunFrame();
    }

    class Counter : public Component {
    public:
        int frames = 0;
        float step = 1;
        Ref<SceneObject> tool;

        void OnFrame() override { frames++; }

    private:
        DESCRIBE(Counter, (Component), (frames, step, tool))
    };
    class Idle : public Component {
    public:
        int frames = 0;
        Routine Count() {
            while (true) {
                resumes++;
                co_await NextFrame();
            }
        }

    private:
        DESCRIBE(Idle, (Component), (frames))
    };

    // --- what the engine is compared with

    struct Plain {
        // Step is virtual and each object is allocated by itself, so the plain loop also pays for
        // a call through a pointer and for scattered memory.
        virtual ~Plain() = default;
        virtual void Step() { frames++; }
        int frames = 0;
    };
    struct PlainCounter : Plain {
        void Step() override { frames++; }
    };

    struct Bare {
        struct promise_type {
            Bare get_return_object() { return {std::coroutine_handle<promise_type>::from_promise(*this)}; }
            // The body doesn't run until the first resume, so making 10,000 of them counts nothing
            // yet. Each resume then raises resumes once and stops at the co_await.
            std::suspend_always initial_suspend() noexcept { return {}; }
            std::suspend_always final_suspend() noexcept { return {}; }
            void return_void() {}
            void unhandled_exception() {}
        };
        // Bare has no destructor that frees the coroutine, so whoever makes one must call destroy
        // on this handle. Copies of a Bare share one coroutine, and it may be destroyed only once.
        std::coroutine_handle<promise_type> body;
    };
    Bare CountBarely() {
        while (true) {
            resumes++;
            co_await std::suspend_always();
        }
    }

    const Measure steps("frame steps of 10,000 components", [] {
        for (int i = 0; i < Many; i++) SceneObject::Make("Counter")->Add<Counter>();
        std::vector<std::unique_ptr<Plain>> plain;
        for (int i = 0; i < Many; i++) plain.push_back(std::make_unique<PlainCounter>());
        const auto result = Measure::AtMostTimes(3.4, RunFrame, [&] {
            for (const auto& one : plain) one->Step();
        });
        Clear();
        return result;
    });

    const Measure routines("10,000 routines that wait for the next frame", [] {
        const Ref<Idle> host = SceneObject::Make("Host")->Add<Idle>();
        for (int i = 0; i < Many; i++) host->Start(host->Count());
        std::vector<Bare> bare;
        for (int i = 0; i < Many; i++) bare.push_back(CountBarely());
        const auto result = Measure::AtMostTimes(4, RunFrame, [&] {
            for (const Bare& one : bare) one.body.resume();
        });
        // These loops never end by themselves. Destroying them is allowed because each is
        // suspended at its co_await.
        for (const Bare& one : bare) one.body.destroy();
        Clear();
        return result;
    });

    // 50 objects in five rows, each with two components.
    Ref<SceneObject> MakeByHand() {
        const auto top = SceneObject::Make("Top");
        Ref<SceneObject> parent = top;
        for (int i = 0; i < 50; i++) {
            // Object 0 is the top itself; the others hang from the current parent.
            const auto object = i ? SceneObject::Make("Part", parent) : top;
            object->SetLocalPosition({float(i), 0, 1});
            const Ref<Counter> counter = object->Add<Counter>();
            counter->step = float(i);
            // Every Counter refers to the top, so the template also holds references between its
            // own objects.
            counter->tool = top;
            object->Add<Idle>()->frames = i;
            // The parent changes after the object is placed: part 10 still hangs from the top, and
            // parts 11 to 20 hang from part 10. So the tree gets deeper, not only wider.
            if (i % 10 == 0) parent = object;
        }
        return top;
    }

    const Measure copies("copies of a template of 50 objects and 100 components", [] {
        const auto source = MakeByHand();
        std::vector<Ref<SceneObject>> made;
        const auto copy = [&] { made.push_back(Copy(source)); };
        // Both deeds add to the scene and nothing is removed between rounds. With one warm-up and
        // at most 301 rounds, that is up to 604 trees of 50 objects. No frame runs meanwhile, so
        // their steps don't count.
        const auto result = Measure::AtMostTimes(1.6, copy, [&] { made.push_back(MakeByHand()); });
        Clear();
        return result;
    });

    const Measure memory("memory after 1,000 scene changes, against after 10", [] {
        const std::filesystem::path folder = std::filesystem::temp_directory_path() / "game-speed";
        std::filesystem::create_directories(folder / "Scenes");
        // The stream is a temporary that closes at the end of this statement, so the file is
        // complete before the scene is loaded.
        std::ofstream(folder / "Scenes/Changing.xml")
            << "<scene><object name='A'><Counter/><object name='B'><Idle/></object></object></scene>";
        Resources::AddFolder(folder);
        const auto change = [](int times) {
            for (int i = 0; i < times; i++) {
                Scenes::Load("Changing");
                for (int frame = 0; frame < 3; frame++) Frame::Run(0.02);
            }
            // Bytes of the heap that are in use, as KiB. Memory that was freed but is still held
            // by the allocator doesn't count.
            return double(mallinfo2().uordblks) / 1024;
        };
        // The order matters: the second call goes on from the first, so many is read after 10 +
        // 990 = 1,000 changes. What is allocated once, in the first changes, is in both numbers.
        const double few = change(10), many = change(990);
        std::filesystem::remove_all(folder);
        Clear();
        const auto print = [](double kilobytes) { return std::to_string(long(kilobytes)) + " KiB"; };
        // Growth of up to 1 KiB in all still meets the goal.
        return Measure::Result{print(many), print(few), "", "no growth", many <= few + 1};
    });
}
