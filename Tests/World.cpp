/*
 * Sets up and clears away the world around each test. Before the tests run, two constants register
 * the content folders and turn mistakes of RoomGame into failures. Each World then collects logged
 * errors until it ends.
 */
#include "World.h"

#include <unistd.h>

#include <fstream>

#include "Engine/Content/Resources.h"
#include "Folders.h"
#include "RoomGame.h"

static const bool contentKnown = [] {
    Resources::AddFolder(ASSETS);
    Resources::AddFolder(BUILT_CONTENT);
    return true;
}();

static const bool mistakesCount = [] {
    RoomGame::onMistake = [](const std::string& what) { ADD_FAILURE() << what; };
    return true;
}();

// The process id keeps test programs that run at the same time out of each other's files.
const std::filesystem::path World::folder =
    std::filesystem::temp_directory_path() / ("game-tests-" + std::to_string(getpid()));

World::World() {
    _listener = Log::Listen([this](Log::Kind kind, const std::string& text) {
        std::lock_guard guard(_lock);
        if (kind == Log::Kind::Error) _errors.push_back(text);
    });
}
World::~World() {
    Scenes::Clear(DestructionCause::Quitting);
    Frame::Run(0);
    // Comes last, so that errors from clearing are still collected, but before the members that
    // the listener writes to are gone.
    Log::StopListening(_listener);
}

Ref<BoxCollider> World::MakeSolid(const std::string& name, const Vector3& middle, const Vector3& size) {
    const Ref<BoxCollider> box = Make(name)->Add<BoxCollider>();
    box->SetCenter(middle);
    box->SetSize(size);
    return box;
}

bool World::IsHeard(const std::string& sound) {
    return std::ranges::any_of(Sounds::Now(), [&](const Sounds::Heard& heard) { return heard.sound->name == sound; });
}

std::vector<std::string> World::TakeErrors() {
    std::lock_guard guard(_lock);
    return std::exchange(_errors, {});
}

void World::Write(const std::string& path, const std::string& text) {
    const std::filesystem::path content = folder / "Content";
    std::filesystem::create_directories((content / path).parent_path());
    // The stream is a temporary: it closes with this statement, so the text is written before the
    // folder is added.
    std::ofstream(content / path) << text;
    Resources::AddFolder(content);
}
