// Builds what the game reads from the art: meshes with baked light for models and maps, and the texture that all are painted with.
//   build/BuildContent               builds what has changed since the last time, into build/Content
//   build/BuildContent --counts MAP  says how many faces a built map has to draw
// Run it from the top folder of the project.
#include <chrono>
#include <fstream>
#include <iostream>
#include <mutex>

#include "Assembly.h"
#include "Threads.h"

namespace fs = std::filesystem;

int main() {
    const fs::path out = "build/Content";
    fs::create_directories(out / "Models");
    fs::create_directories(out / "Tiles");
    const Art art("Assets");
    art.TheTiles().Paint().Write(out / "Tiles/tiles.patches");
    const auto start = std::chrono::steady_clock::now();
    const auto seconds = [&] { return std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count(); };
    const std::vector<std::string> models = art.Models(), maps = art.Maps();
    ForAll(models.size(), [&](size_t i) { AssembleModel(art, models[i]).Write(out / "Models" / (models[i] + ".model")); });
    std::cout << models.size() << " models " << seconds() << "\n";
    for (const std::string& map : maps) {
        if (!art.Map(map).Top().child("sun")) continue;
        const ModelData data = AssembleMap(art, map);
        data.Write(out / "Models" / (map + ".model"));
        size_t near = 0;
        for (const auto& batch : data.batches) near += batch.from == 0 ? batch.indices / 6 : 0;
        std::cout << map << " " << near << " faces near, " << data.indices.size() / 6 << " in all, " << data.boxes.size() << " boxes, " << data.batches.size()
                  << " batches, " << data.parts.size() << " parts, " << seconds() << "\n";
    }
}
