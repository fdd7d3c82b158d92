/*
 * Measures pictures of several scenes, and the processor time that a separate process of the game
 * takes until it ends. The scene measures go through Open, add what shall move, and leave the
 * frames to Measure::Pictures. The components do their work in OnFrame, so the scene changes while
 * it is being measured. The last measure opens no window here: it writes a file of steps, starts
 * the game with it and reads what the system has counted for that process.
 */
#include <fcntl.h>
#include <spawn.h>
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>
#include <limits>

#include "Engine/Animation/Animator.h"
#include "Engine/Engine.h"
#include "Engine/Program/Window.h"
#include "Engine/Time/Frame.h"
#include "Measure.h"
#include "QualityEffectsController.h"

namespace {
    void OpenWindow() {
        if (!Window::IsOpen()) Window::Open("Speed", 1280, 720);
    }

    // The old scene is cleared before the new one loads, and a frame of no duration follows, so
    // callers add their objects to a scene that has already had a frame.
    void Open(const std::string& scene) {
        OpenWindow();
        Scenes::Clear(DestructionCause::Play);
        Scenes::Load(scene);
        Frame::Run(0);
    }

    const Measure harbor("the harbor from its map's camera", [] {
        Open("Harbor");
        return Measure::Pictures({1.7, 8});
    });

    // In turns from the eyes of those who stand in the middle, look over the land, and hide in the woods.
    class Visitor : public Component {
        int _frame = 0;
        void OnFrame() override {
            static constexpr std::pair<Vector3, float> views[] = {
                {{30, 9.7f, -58}, 0},
                {{100, 15, 15}, -110},
                {{-150, 11, 80}, 60},
                {{14, 13.7f, 120}, 180},
            };
            // The view changes by frames and not by seconds, so a slow machine draws as many
            // pictures of each view as a fast one. Frames 0 to 9 show the first, 10 to 19 the
            // second, and frame 40 is back at the first.
            const auto& [place, turn] = views[_frame++ / 10 % 4];
            Camera::Main()->Object()->SetPosition(place);
            Camera::Main()->Object()->SetEulerAngles({0, turn, 0});
        }
        DESCRIBE(Visitor, (Component), ())
    };
    const Measure island("the island on foot, at the lowest quality", [] {
        Open("Island");
        QualityEffectsController::SetLevel(QualityLevel::Low);
        SceneObject::Make("Visitor")->Add<Visitor>();
        return Measure::Pictures({1.3, 8.5});
    });

    // Walks to and fro.
    class Pacer : public Component {
        void OnFrame() override {
            // A round takes six seconds, three forward and three back at 2 units a second, so he
            // strays about 6 units. His x shifts the moment of turning, so the columns of figures
            // don't turn together.
            const float speed = std::fmod(float(Time::Now()) + Object()->LocalPosition().x, 6.f) < 3 ? 2.f : -2.f;
            Object()->SetLocalEulerAngles({0, speed > 0 ? 0.f : 180.f, 0});
            Object()->SetLocalPosition(Object()->LocalPosition() + Vector3::Forward * (speed * Time::Delta()));
        }
        DESCRIBE(Pacer, (Component), ())
    };

    const Measure figures("16 animated characters in the harbor, with the battle overlay", [] {
        Open("Harbor");
        for (int i = 0; i < 16; i++) {
            const Ref<SceneObject> figure = Copy("Models/drifter");
            // Four in a row, 1.6 apart, and the rows 3 apart. Figure 5 has column 1 and row 1,
            // which gives x = 0.1 and z = 5.
            figure->SetPosition({float(i % 4) * 1.6f - 1.5f, 9.5f, float(i / 4) * 3.f + 2});
            figure->Add<Animator>()->SetMachine("suit");
            figure->Add<Pacer>();
        }
        Copy("Interface/battle");
        return Measure::Pictures({1.8, 12});
    });

    class Drifter : public Component {
        void OnFrame() override {
            const Vector3 place = Object()->LocalPosition();
            // The speed swings around zero, so the block bobs by about a third of a unit to either
            // side and doesn't drift away. Its x doesn't change here and serves as a phase, so
            // neighbours move differently.
            const float speed = std::sin(float(Time::Now()) * 3 + place.x);
            Object()->SetLocalPosition(place + Vector3::Up * (speed * Time::Delta()));
            Object()->Turn({0, 60 * Time::Delta(), 0});
        }
        DESCRIBE(Drifter, (Component), ())
    };

    const Measure blocks("2,000 separate moving blocks", [] {
        Open("Harbor");
        // The blocks are placed relative to this pose, which puts them before the camera wherever
        // the scene has it.
        const Pose eye = Camera::Main()->Object()->WorldPose();
        for (int i = 0; i < 2000; i++) {
            const Ref<SceneObject> block = SceneObject::Make("Block");
            // Two layers of 20 rows with 50 blocks each. Block 1234 is in column 34, row 4 and
            // layer 1, so it lies at (9, -1, 23) as seen from the camera. The divisions of whole
            // numbers must come before the conversion to float.
            block->SetPosition(eye.Point({float(i % 50) - 25, float(i / 50 % 20) - 5, 20 + float(i / 1000) * 3}));
            block->SetLocalScale(Vector3::One * 0.4f);
            block->Add<Model>()->SetPath("crate");
            block->Add<Drifter>();
        }
        return Measure::Pictures({2.4, 21});
    });

    // The game itself, which ends as soon as it has shown something.
    const Measure start("start of the process to the first picture", [] {
        namespace fs = std::filesystem;
        // The number of the process keeps runs at the same time out of each other's folders.
        const fs::path folder = fs::temp_directory_path() / ("speed-" + std::to_string(getpid()));
        const fs::path steps = folder / "steps";
        fs::create_directories(folder);
        // The stream is a temporary, so the file is written and closed at the end of this
        // statement, before the game starts.
        std::ofstream(steps) << "quit\n";
        // The game has to lie in the same folder as this program.
        const std::string game = fs::read_symlink("/proc/self/exe").parent_path() / "game";
        // These strings own the text that the list below points into, so they must live until the
        // process has been started.
        const std::string arguments[] = {
            game, "--data", folder, "--scene", "Harbor", "--drive", steps, "--log", folder / "log"};
        std::vector<char*> list;
        for (const std::string& argument : arguments) list.push_back(const_cast<char*>(argument.c_str()));
        // The list of arguments ends with a null pointer, as posix_spawn requires.
        list.push_back(nullptr);

        posix_spawn_file_actions_t silence;
        posix_spawn_file_actions_init(&silence);
        // Output and errors of the child go nowhere; the streams of this process stay as they are.
        for (const int stream : {1, 2}) posix_spawn_file_actions_addopen(&silence, stream, "/dev/null", O_WRONLY, 0);
        const auto result = Measure::Once(1700, [&] {
            pid_t process;
            // It begins as a failure, so a game that couldn't be started is treated like one that
            // ended badly: both give infinity, which no finite goal allows.
            int status = 1;
            rusage used{};
            if (posix_spawn(&process, game.c_str(), &silence, nullptr, list.data(), environ) == 0)
                wait4(process, &status, 0, &used);
            if (status) return std::numeric_limits<double>::infinity();
            const auto millisecondsOf = [](const timeval& time) {
                return double(time.tv_sec) * 1000 + double(time.tv_usec) / 1000;
            };
            // Time of the processor in the program and in the kernel, added up, and not time on
            // the clock. 1 second and 250,000 microseconds make 1250 milliseconds.
            return millisecondsOf(used.ru_utime) + millisecondsOf(used.ru_stime);
        });
        // The game reads its steps and writes its log in this folder, so it is removed after the
        // game has ended.
        fs::remove_all(folder);
        return result;
    });
}
