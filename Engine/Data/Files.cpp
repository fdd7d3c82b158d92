#include "Files.h"

#include <algorithm>
#include <fstream>
#include <sstream>

#include "Engine/Describe/Type.h"
#include "Engine/Log/Log.h"

namespace fs = std::filesystem;

static fs::path root = "Data";

void Files::SetFolder(const fs::path& folder) { root = folder; }
const fs::path& Files::Folder() { return root; }

fs::path Files::Locate(std::string_view path) {
    const fs::path inside = path;
    const bool leadsOut = inside.is_absolute() || path.find('\\') != path.npos || std::ranges::any_of(inside, [](const fs::path& part) { return part == ".."; });
    if (leadsOut) throw BadValue("\"" + std::string(path) + "\" leads out of the game's own folder");
    return root / inside;
}

bool Files::Exists(std::string_view path) { return fs::exists(Locate(path)); }

std::optional<std::string> Files::Read(std::string_view path) {
    std::ifstream file(Locate(path), std::ios::binary);
    if (!file) return {};
    std::ostringstream bytes;
    bytes << file.rdbuf();
    return bytes.str();
}

bool Files::Write(std::string_view path, std::string_view bytes) {
    const fs::path file = Locate(path), unfinished = file.string() + ".new";
    std::error_code error;
    fs::create_directories(file.parent_path(), error);
    std::ofstream stream(unfinished, std::ios::binary);
    stream.write(bytes.data(), std::streamsize(bytes.size()));
    stream.close();
    if (stream.good()) fs::rename(unfinished, file, error);
    if (stream.good() && !error) return true;

    Log::Error("The file " + file.string() + " can't be written: " + (error ? error.message() : "is the disk full?"));
    fs::remove(unfinished, error);
    return false;
}

void Files::Delete(std::string_view path) {
    std::error_code none;
    fs::remove_all(Locate(path), none);
}

std::vector<std::string> Files::List(std::string_view folder) {
    std::vector<std::string> names;
    std::error_code none;
    for (const auto& entry : fs::directory_iterator(Locate(folder), none)) names.push_back(entry.path().filename().string());
    std::ranges::sort(names);
    return names;
}

void Files::MakeFolder(std::string_view path) {
    std::error_code none;
    fs::create_directories(Locate(path), none);
}
