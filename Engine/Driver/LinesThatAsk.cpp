/*
 * Defines the lines that look into the game, call one of its operations, save its picture or end
 * it. Each is a coroutine that takes its words from left to right and returns the answer as text.
 * Only the one for pictures waits for frames; the others end the first time they are resumed.
 */
#include <fstream>

#include "DriverLine.h"
#include "Engine/Drawing/Texture.h"
#include "Engine/Program/Program.h"
#include "Engine/Program/Window.h"
#include "Engine/Scenes/Scene.h"
#include "FindObject.h"

namespace {
    DriverTask Read(Words words) {
        const Ref<SceneObject> object = NeedObject(words.Next());
        co_return object->Read(words.Next()).Text();
    }

    DriverTask Where(Words words) { co_return PrintText(NeedObject(words.Next())->Position()); }

    DriverTask Call(Words words) {
        const Ref<SceneObject> object = NeedObject(words.Next());
        // Taken in a statement of its own: as arguments of one call, Rest might be evaluated first
        // and take the operation's name too.
        const std::string operation = words.Next();
        co_return object->CallOne(operation, words.Rest()).Text();
    }

    // Leaves out an inactive object with all that is below it.
    void AddTree(std::string& tree, const SceneObject& object, int depth) {
        if (!object.IsActive()) return;
        tree += "\n" + std::string(size_t(depth) * 2, ' ') + object.Name();
        // The exchange gives ": " once and ", " from then on, as in "Lamp: A, B".
        const char* mark = ": ";
        for (const Component* component : object.Components())
            tree += std::exchange(mark, ", ") + component->ItsClass().name;
        for (const Ref<SceneObject>& child : object.Children()) AddTree(tree, *child, depth + 1);
    }

    DriverTask Tree(Words words) {
        std::string tree;
        if (words.AreLeft()) {
            AddTree(tree, *NeedObject(words.Next()), 1);
        } else {
            for (const Scene* scene : Scenes::All())
                for (const SceneObject* root : scene->Roots()) AddTree(tree, *root, 1);
        }
        co_return tree.empty() ? "nothing" : tree;
    }

    DriverTask Shot(Words words) {
        constexpr int Patience = 100;  // frames
        const std::string file = words.Next();
        const auto png = std::make_shared<std::string>();  // may come after this line has ended
        Window::Catch([png](const Texture& picture) { *png = picture.EncodePng(); });
        for (int frame = 0; png->empty(); frame++) {
            // Reached after 100 waits without a picture.
            if (frame == Patience) throw BadValue("the game shows no picture");
            co_await NextFrame();
        }
        std::ofstream stream(file, std::ios::binary);
        // Flushed here, so that an error in writing fails this line instead of passing unnoticed
        // when the stream closes.
        if (!stream.write(png->data(), std::streamsize(png->size())).flush())
            throw BadValue(file + " can't be written");
        co_return "";
    }

    DriverTask Quit(Words) {
        Program::Quit();
        co_return "";
    }

    const DriverLine read("read", "PATH FIELD", &Read);
    const DriverLine where("where", "PATH", &Where);
    const DriverLine call("call", "PATH OPERATION [ARGUMENT...]", &Call);
    const DriverLine tree("tree", "[PATH]", &Tree);
    const DriverLine shot("shot", "FILE.png", &Shot);
    const DriverLine quit("quit", "", &Quit);
}
