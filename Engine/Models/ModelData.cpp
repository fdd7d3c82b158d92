/*
 * Saves and loads models and maps, and finds them by name. Each Transfer lists the fields of a
 * type once, for writing and reading alike, so the order of its arguments is the layout of the
 * file. Find asks the maps that came at run time first, then an index of the built models, whose
 * files are read when first wanted.
 */
#include "ModelData.h"

#include <map>
#include <memory>

#include "BinaryFile.h"
#include "Engine/Content/Resources.h"
#include "Engine/Describe/Type.h"
#include "Engine/Log/Log.h"
#include "Engine/Time/RunState.h"

static constexpr uint32_t Version = 0x4d4f4407;  // another number for each change of what follows

template <class File>
static void Transfer(File& file, ModelData::Part& part) {
    file(part.name, part.parent, part.rest);
}
template <class File>
static void Transfer(File& file, ModelData::Point& point) {
    file(point.name, point.part, point.pose, point.model, point.text, point.group);
}
template <class File>
static void Transfer(File& file, ModelData::Land& land) {
    file(land.corner, land.cell, land.width, land.depth, land.heights);
}
template <class File>
static void Transfer(File& file, ModelData::Faces& faces) {
    file(faces.corners, faces.indices, faces.tree, faces.lowest, faces.highest);
}
template <class File>
static void Transfer(File& file, ModelData& data) {
    // Batches are copied byte for byte, while parts, points, lands and faces go through their own
    // Transfer. `arrival` is left out, so it is 0 after reading.
    file(data.parts, data.points, data.boxes, data.lands, data.lamps, data.rooms, data.batches, data.vertices,
        data.indices, data.hold, data.isMap, data.surroundings, data.bounds, data.faces);
}

void ModelData::Write(const std::filesystem::path& file) const { BinaryWriter::Write(*this, file, Version); }
ModelData ModelData::Read(const std::filesystem::path& file) { return BinaryReader::Read<ModelData>(file, Version); }

// Their addresses stay the same.
static std::map<std::string, ModelData, Resources::PathOrder> brought;
// Counts on with each map, so one that replaces another has a new number although its address is
// the same.
static int arrivals = 0;
BEGINS_ANEW(brought)

void ModelData::Bring(const std::string& name, ModelData map) {
    if (!map.indices.empty()) throw BadValue("the map \"" + name + "\" comes at run time, and can't have faces");
    map.isMap = true;
    map.arrival = ++arrivals;
    // Assigns into an entry that exists, so pointers that Find gave out earlier show the new map.
    brought[name] = std::move(map);
}

const ModelData* ModelData::Find(std::string_view path) {
    if (const auto found = brought.find(path); found != brought.end()) return &found->second;
    struct Entry {
        std::filesystem::path file;
        std::unique_ptr<ModelData> data = {};
    };
    // Never deleted, so the pointers given out hold even while the program ends.
    static auto& known = *new std::map<std::string, Entry, Resources::PathOrder>([] {
        std::map<std::string, Entry, Resources::PathOrder> all;
        for (const std::string& one : Resources::All("", ".model"))
            all.emplace(one.substr(one.rfind('/') + 1), Entry{Resources::Find(one, ".model")});
        return all;
    }());
    // Without a slash rfind gives npos, and npos + 1 is 0, which keeps the whole name.
    const auto found = known.find(path.substr(path.rfind('/') + 1));
    if (found == known.end()) return nullptr;
    auto& [file, data] = found->second;
    if (!data && !file.empty()) {
        Guard(path, [&] { data = std::make_unique<ModelData>(Read(file)); });
        // Once Guard returns, a file that gave no data is not tried again.
        file.clear();
    }
    return data.get();
}
