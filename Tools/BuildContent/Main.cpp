// Builds what the game reads from the art: meshes with baked light for models and maps, the texture that all are
// painted with, pictures of items.
// Run it from the top folder of the project: build/BuildContent. Only what has changed since the last time is built,
// into build/Content.
#include <algorithm>
#include <atomic>
#include <chrono>
#include <fstream>
#include <iostream>

#include "Assembly.h"
#include "Engine/Content/Resources.h"
#include "Engine/Data/Csv.h"
#include "Engine/Navigation/Baking/NavigationBaker.h"
#include "Engine/Physics/Baking/FaceBaker.h"
#include "ItemPicture.h"
#include "ObjectTree.h"
#include "Picture.h"
#include "Preview.h"
#include "Results.h"
#include "SightBaker.h"
#include "Threads.h"

namespace fs = std::filesystem;

namespace {
    const fs::path assets = "Assets", out = "build/Content";

    // One piece of work. The path and values tell Results whether it is stale, and Build then
    // calls make with the shared Art and the path below out. As make adds the endings itself, one
    // result can leave several files.
    struct Result {
        std::string path;    // of its files below `out`, without their endings
        std::string values;  // of tables, that it is made of; all else that is in them may change
        std::function<void(const Art& art, const fs::path& path)> make;
        bool isLarge = false;  // uses all processors by itself
    };

    // Opens neither file after a mistake, so half a model doesn't replace what an earlier run left
    // there. The .xml holds the same data as an object tree.
    void Write(const ModelData& data, const fs::path& path) {
        if (Art::HadMistake()) return;
        data.Write(path.string() + ".model");
        std::ofstream(path.string() + ".xml") << ObjectTree(data);
    }

    // Painting happens once, on the first call; the others, also those on other threads, wait for
    // it and then share the patches. The pictures are noted outside of the static, so that each
    // result which uses the patches notes them, not only the one that came first.
    const TilePatches& Patches(const Art& art) {
        static const TilePatches patches = art.TheTiles().Paint();
        for (const fs::path& picture : art.TheTiles().Pictures()) Art::Note(picture.generic_string());
        return patches;
    }

    void WritePicture(const Texture& picture, const fs::path& path) {
        if (!Art::HadMistake()) std::ofstream(path.string() + ".png", std::ios::binary) << picture.EncodePng();
    }

    // A scene that is played on a map has a picture of it from above.
    struct Played {
        std::string scene, offset, side, scale;
    };
    // The columns stay text here: AddMap puts them into the values of the result as they are, and
    // WriteMapPictures turns them into numbers only when the map is built.
    std::vector<Played> AllPlayedOn(const std::string& map) {
        std::vector<Played> all;
        for (auto& row : ReadTable(Resources::ReadFile(assets / "Tables/Maps.csv")))
            if (row["map"] == map)
                all.push_back({row["key"], row["MinimapOffset"], row["MinimapSize"], row["MinimapScale"]});
        return all;
    }

    // One from above, and one from the map's camera, which all scenes share.
    void WriteMapPictures(const Art& art, const ModelData& map, const std::vector<Played>& scenes) {
        // Makes the folders too, since these pictures lie beside the folder of the map's own
        // files, which is the one that Build has made.
        const auto write = [](const std::string& name, const std::string& png) {
            fs::create_directories((out / name).parent_path());
            std::ofstream(out / (name + ".png"), std::ios::binary) << png;
        };
        std::string preview;
        for (const Played& played : scenes) {
            float x = 0, z = 0;
            // Two numbers with a colon between: "12:-8" gives x = 12 and z = -8, so {-12, 0, 8} is
            // handed on below. What can't be read stays 0.
            std::sscanf(played.offset.c_str(), "%f:%f", &x, &z);
            const int side = std::stoi(played.side);
            // The scale is in texels per meter: a side of 512 at a scale of 4 shows 128 meters.
            // Text that is no number throws, which Build catches.
            const float meters = float(side) / std::stof(played.scale);
            const Texture fromAbove = PictureFromAbove(map, Patches(art), {-x, 0, -z}, meters, side);
            write("Minimaps/" + played.scene, fromAbove.EncodePng());
            // Drawn for the first scene only, then written again for each other one under its own
            // name. A map without scenes gets no pictures at all.
            if (preview.empty()) preview = PreviewOf(map, Patches(art), 1008, 496).EncodePng();
            write("PreviewMaps/" + played.scene + "_Preview", preview);
        }
    }

    // The squares are baked side by side. Each call writes only its own slot, so no lock is
    // needed, and Join gets them in the order of their numbers however the threads ran.
    void WriteWays(const ModelData& map, const fs::path& path) {
        const NavigationBaker baker(map);
        std::vector<std::string> squares(baker.Squares());
        ForAll(squares.size(), [&](size_t i) { squares[i] = baker.Bake(i); });
        baker.Join(std::move(squares)).Write(path.string() + ".navigation");
    }

    // The faces have to be set before Write, or the .model would lack them. After a mistake the
    // slow steps that follow are left out.
    void WriteMap(const Art& art, ModelData map, const std::vector<Played>& scenes, const fs::path& path) {
        map.faces = FaceBaker::Bake(map);
        Write(map, path);
        if (Art::HadMistake()) return;
        WriteMapPictures(art, map, scenes);
        WriteWays(map, path);
        // The first part bears the name of the map, with which the layout is set up anew.
        const MapLayout layout(art, map.parts[0].name);
        if (layout.HasAfar() || !map.bounds.empty())
            SightBaker(layout, art.TheTiles()).Bake(map).Write(path.string() + ".sights");
    }

    // The model is put together even for an item that has only a picture, since the picture is
    // drawn from it.
    void WriteItem(const Art& art, const TableItem& item, const fs::path& path) {
        const ModelData data = AssembleItem(art, item);
        if (Art::HadMistake()) return;
        if (item.hasModel) data.Write(path.string() + ".model");
        if (item.hasPicture) WritePicture(PictureOfItem(art, Patches(art), item, data), path);
    }

    // Lands that players build on: each one with each soil that the table offers.
    void AddTerrains(std::vector<Result>& all) {
        const auto rows = ReadTable(Resources::ReadFile(assets / "Tables/BuildTerrains.csv"));
        // Each land is paired with each soil, its own too: three full rows give nine results. A
        // row without a map still offers its soil, and one without a soil still offers its land.
        for (auto land : rows)
            for (auto surface : rows) {
                const std::string map = land["map"], soil = surface["soil"];
                if (map.empty() || soil.empty()) continue;
                // Takes copies of map and soil, as it runs in Build, long after these loops have
                // ended.
                const auto make = [=](const Art& art, const fs::path& path) {
                    ModelData data = AssembleMap(art, map, &art.TheTiles().SoilNamed(soil));
                    data.faces = FaceBaker::Bake(data);
                    if (!Art::HadMistake()) data.Write(path.string() + ".model");
                };
                // The keys make the path, the map and soil make the values: if a key gets another
                // soil in the table, the path stays but the values differ.
                all.push_back({"Maps/" + land["key"] + "-" + surface["key"], map + "|" + soil, make});
            }
    }

    void AddMap(const std::string& name, std::vector<Result>& all) {
        std::string values;
        const std::vector<Played> scenes = AllPlayedOn(name);
        // A bar ends each column, so that "1" and "23" don't read the same as "12" and "3".
        for (const Played& played : scenes)
            values += played.scene + "|" + played.offset + "|" + played.side + "|" + played.scale + "|";
        const auto make = [=](const Art& art, const fs::path& path) {
            WriteMap(art, AssembleMap(art, name), scenes, path);
        };
        all.push_back({"Maps/" + name, values, make, true});
    }

    // What lies below Pictures is only looked at.
    void AddModel(const fs::path& file, std::vector<Result>& all) {
        const std::string name = file.stem().string();
        // Icons/Hat.xml below Pictures becomes "Icons/Hat", while Models/Tree.xml becomes
        // "../Tree". The leading dots thus tell a model of the game from one that is only drawn.
        const fs::path picture = fs::relative(file, assets / "Models/Pictures").replace_extension();
        const auto make = [name](const Art& art, const fs::path& path) { Write(AssembleModel(art, name), path); };
        const auto draw = [name](const Art& art, const fs::path& path) {
            WritePicture(PictureOfModel(art, Patches(art), name, AssembleModel(art, name)), path);
        };
        if (picture.generic_string().starts_with("..")) all.push_back({"Models/" + name, "", make});
        else all.push_back({picture.generic_string(), "", draw});
    }

    std::vector<Result> AllResults() {
        const auto paint = [](const Art& art, const fs::path& path) { Patches(art).Write(path.string() + ".patches"); };
        std::vector<Result> all = {{"Tiles/tiles", "", paint}};
        for (const TableItem& item : TableItem::All(assets)) {
            const auto make = [item](const Art& art, const fs::path& path) { WriteItem(art, item, path); };
            all.push_back({item.path, item.Values(), make});
        }
        for (const fs::path& file : FilesBelow(assets / "Models", ".xml")) AddModel(file, all);
        AddTerrains(all);
        // In folders below lie places that maps use.
        for (const fs::path& file : FilesBelow(assets / "Maps", ".xml"))
            if (file.parent_path() == assets / "Maps") AddMap(file.stem().string(), all);
        return all;
    }

    // Answers how many of them could not be built.
    int Build(std::vector<const Result*> stale, Results& results) {
        // Read once and shared by all results; main doesn't call Build when nothing is stale,
        // which saves this.
        const Art art(assets);
        std::atomic<int> failed = 0;
        std::atomic<size_t> begun = 0;
        const auto build = [&](const Result& result) {
            const std::string progress = "[" + std::to_string(++begun) + "/" + std::to_string(stale.size()) + "] ";
            const char* const patience = result.isLarge ? " (a large map takes some minutes)" : "";
            // Joined to one string first, so that lines of several threads don't mix. The number
            // counts what has begun, not what is done.
            std::cout << progress + result.path + patience + "\n" << std::flush;
            Art::Use use;
            try {
                fs::create_directories((out / result.path).parent_path());
                result.make(art, out / result.path);
            } catch (const std::exception& error) {
                // An error ends only this result; the others go on.
                std::cerr << result.path << ": " << error.what() << "\n";
                use.sound = false;
            }
            // A failed result isn't noted, so the next run doesn't take it for up to date.
            if (use.sound) results.Note(result.path, result.values, use.files);
            else failed++;
        };
        // Moves the large ones to the end and answers their range. Of ten with three large ones,
        // the first seven are built side by side and the three then one after another, as each
        // spreads over all processors itself.
        const auto large = std::ranges::stable_partition(stale, [](const Result* result) { return !result->isLarge; });
        ForAll(stale.size() - large.size(), [&](size_t i) { build(*stale[i]); });
        for (const Result* result : large) build(*result);
        return failed;
    }
}

int main() {
    const auto start = std::chrono::steady_clock::now();
    Resources::AddFolder(assets);
    if (!fs::exists(assets / "Models")) {
        std::cerr << "Run this from the top folder of the project.\n";
        return 1;
    }

    // Assets/Tables is not among the folders: what a result takes from a table is compared through
    // its values, so a change in one row doesn't make everything stale.
    Results results(out, {assets / "Models", assets / "Maps", assets / "Tiles", assets / "Clips"},
        {"Tools/BuildContent", "Engine/Models", "Engine/Navigation/Baking", "Engine/Physics/Baking"});
    // Must stay as it is until Build is done, since stale points into it.
    const std::vector<Result> all = AllResults();
    std::vector<const Result*> stale;
    std::vector<std::string> paths;
    for (const Result& result : all) {
        // All paths are gathered, not only the stale ones, or Keep would take what is up to date
        // for gone.
        paths.push_back(result.path);
        if (results.IsStale(result.path, result.values)) stale.push_back(&result);
    }
    const int failed = stale.empty() ? 0 : Build(stale, results);
    // A result seldom has files with all endings; removing one that doesn't exist does nothing.
    for (const std::string& gone : results.Keep(paths))
        for (const char* const ending : Results::Endings) fs::remove(out / (gone + ending));

    const std::chrono::duration<double> time = std::chrono::steady_clock::now() - start;
    // To one decimal: 12.34 becomes 123.4, then 123, then 12.3.
    const double seconds = std::round(time.count() * 10) / 10;
    const size_t built = stale.size() - size_t(failed);
    if (!stale.empty()) std::cout << "Built " << built << " models, maps and pictures in " << seconds << " s.\n";
    if (failed) std::cerr << failed << " could not be built; the lines above say why.\n";
    return failed ? 1 : 0;
}
