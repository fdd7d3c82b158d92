// Builds what the game reads from the art: meshes with baked light for models and maps, and the texture that all are painted with.
// Run it from the top folder of the project: build/BuildContent. Only what has changed since the last time is built, into build/Content.
#include <algorithm>
#include <atomic>
#include <chrono>
#include <iostream>

#include "Assembly.h"
#include "Engine/Describe/Type.h"
#include "Results.h"
#include "Threads.h"

namespace fs = std::filesystem;

namespace {
    const fs::path assets = "Assets", out = "build/Content";

    struct Result {
        std::string file;  // below `out`
        std::function<void(const Art& art, const fs::path& file)> make;
        bool isLarge = false;  // uses all processors by itself
    };

    std::vector<Result> AllResults() {
        std::vector<Result> all = {{"Tiles/tiles.patches", [](const Art& art, const fs::path& file) { art.TheTiles().Paint().Write(file); }}};
        for (const auto& entry : fs::recursive_directory_iterator(assets / "Models"))
            if (const std::string name = entry.path().stem().string(); entry.path().extension() == ".xml")
                all.push_back({"Models/" + name + ".model", [name](const Art& art, const fs::path& file) { AssembleModel(art, name).Write(file); }});
        // What lies in a folder below are places that maps use.
        for (const auto& entry : fs::directory_iterator(assets / "Maps"))
            if (const std::string name = entry.path().stem().string(); entry.path().extension() == ".xml")
                all.push_back({"Models/" + name + ".model", [name](const Art& art, const fs::path& file) { AssembleMap(art, name).Write(file); }, true});
        return all;
    }
}

int main() {
    const auto start = std::chrono::steady_clock::now();
    if (!fs::exists(assets / "Models")) return std::cerr << "Run this from the top folder of the project.\n", 1;
    fs::create_directories(out / "Models");
    fs::create_directories(out / "Tiles");

    Results results(out, {assets / "Models", assets / "Maps", assets / "Tiles"}, {"Tools/BuildContent", "Engine/Models"});
    const std::vector<Result> all = AllResults();
    std::vector<const Result*> stale;
    for (const Result& result : all)
        if (results.IsStale(result.file)) stale.push_back(&result);
    if (stale.empty()) return 0;

    const Art art(assets);
    std::atomic<int> failed = 0;
    const auto build = [&](const Result& result) {
        Art::Use use;
        try {
            result.make(art, out / result.file);
        } catch (const std::exception& error) {
            std::cerr << result.file << ": " << error.what() << "\n";
            use.sound = false;
        }
        if (use.sound) results.Note(result.file, use.files);
        else failed++;
    };
    const auto large = std::ranges::stable_partition(stale, [](const Result* result) { return !result->isLarge; });
    ForAll(stale.size() - large.size(), [&](size_t i) { build(*stale[i]); });
    for (const Result* result : large) build(*result);

    std::vector<std::string> names;
    for (const Result& result : all) names.push_back(result.file);
    for (const std::string& gone : results.Save(names)) fs::remove(out / gone);

    const std::chrono::duration<double> time = std::chrono::steady_clock::now() - start;
    std::cout << "Built " << stale.size() - size_t(failed) << " models and maps in " << std::round(time.count() * 10) / 10 << " s.\n";
    if (failed) std::cerr << failed << " could not be built; the lines above say why.\n";
    return failed ? 1 : 0;
}
