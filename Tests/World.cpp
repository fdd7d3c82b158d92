#include "World.h"

#include <unistd.h>

#include <fstream>

#include "Engine/Content/Resources.h"
#include "Engine/Data/Files.h"

static const bool contentKnown = [] { return Resources::AddFolder(ASSETS), Resources::AddFolder(BUILT_CONTENT), true; }();

// A data folder of its own for each run, so that tests touch neither a player's progress nor each other.
struct DataFolder {
    std::filesystem::path path = std::filesystem::temp_directory_path() / ("game-data-" + std::to_string(getpid()));
    DataFolder() { Files::SetFolder(path); }
    ~DataFolder() {
        std::error_code ignored;
        std::filesystem::remove_all(path, ignored);
    }
};

World::World() {
    static const DataFolder own;
    Frame::Reset();
    _listener = Log::Listen([this](Log::Kind kind, const std::string& text) {
        std::lock_guard guard(_lock);
        if (kind == Log::Kind::Error) _errors.push_back(text);
    });
}
World::~World() {
    Scenes::Clear(DestructionCause::Quitting);
    Frame::Run(0);
    Log::StopListening(_listener);
}

std::vector<std::string> World::TakeErrors() {
    std::lock_guard guard(_lock);
    return std::exchange(_errors, {});
}

void World::Write(const std::string& path, const std::string& text) {
    struct Folder {
        std::filesystem::path path = std::filesystem::temp_directory_path() / ("game-tests-" + std::to_string(getpid()));
        ~Folder() { std::filesystem::remove_all(path); }
    };
    static const Folder folder;
    std::filesystem::create_directories((folder.path / path).parent_path());
    std::ofstream(folder.path / path) << text;
    Resources::AddFolder(folder.path);
}
