/*
 * Reads and writes files below one root folder, with Locate turning each given path into a place
 * there or throwing. Write builds a new file beside the old one and renames it over that, so a
 * failure leaves the old content standing. WriteTwice and ReadEither add a second copy on top of
 * this. Turn locks the folder between programs, but no other method takes it, so callers must hold
 * one around a read, change and write.
 */
#include "Files.h"

#include <fcntl.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <cstdio>
#include <fstream>
#include <sstream>

#include "Engine/Describe/Type.h"
#include "Engine/Log/Log.h"

namespace fs = std::filesystem;

// Relative to the working directory until SetFolder is called.
static fs::path root = "Data";

void Files::SetFolder(const fs::path& folder) { root = folder; }
const fs::path& Files::Folder() { return root; }

// The moment in which it was made. No program can set it, so a copy has its own.
std::string Files::MarkOf(const fs::path& folder) {
    struct statx facts {};
    // Not every file system records a time of birth, so the mask has to be checked even when the
    // call succeeds.
    if (statx(AT_FDCWD, folder.c_str(), 0, STATX_BTIME, &facts) || !(facts.stx_mask & STATX_BTIME)) return "";
    return std::to_string(facts.stx_btime.tv_sec) + "." + std::to_string(facts.stx_btime.tv_nsec);
}

std::string Files::HintIfFull() {
    constexpr uintmax_t enough = 1 << 20;
    std::error_code none;
    const fs::space_info space = fs::space(root, none);
    // Begins with a space because it is appended to another sentence. If the space can't be found
    // out, there is no hint.
    return !none && space.available < enough ? " The disk is full: make some room for " + root.string() + "." : "";
}

fs::path Files::Locate(std::string_view path) {
    const fs::path inside = path;
    // An absolute path would replace the root when joined to it. Parts are compared whole, so
    // "a..b" is allowed and "a/../b" is not, though it would stay inside.
    const bool leadsOut = inside.is_absolute() || path.find('\\') != path.npos ||
        std::ranges::any_of(inside, [](const fs::path& part) { return part == ".."; });
    if (leadsOut) throw BadValue("\"" + std::string(path) + "\" leads out of the game's own folder");
    return root / inside;
}

bool Files::Exists(std::string_view path) {
    std::error_code none;
    return fs::exists(Locate(path), none);
}

std::optional<std::string> Files::Read(std::string_view path) {
    std::ifstream file(Locate(path), std::ios::binary);
    if (!file) return {};
    std::ostringstream bytes;
    bytes << file.rdbuf();
    return bytes.str();
}

// Nobody but the player's own account can read it, at no moment. It is on the disk itself before it takes the place of
// an older one: else a power cut leaves an empty file.
static std::error_code WriteNew(const fs::path& file, std::string_view bytes) {
    std::error_code none;
    // A leftover of an earlier attempt would make O_EXCL fail. Creating the file anew also makes
    // the permissions hold from the start.
    fs::remove(file, none);
    const int handle = open(file.c_str(), O_WRONLY | O_CREAT | O_EXCL | O_CLOEXEC, S_IRUSR | S_IWUSR);
    FILE* const stream = handle < 0 ? nullptr : fdopen(handle, "wb");
    if (!stream) return {errno, std::generic_category()};
    const bool isWhole =
        fwrite(bytes.data(), 1, bytes.size(), stream) == bytes.size() && fflush(stream) == 0 && fsync(handle) == 0;
    // Kept before fclose, which may set errno itself.
    const int mistake = errno;
    if (!isWhole) {
        fclose(stream);
        return {mistake, std::generic_category()};
    }
    return fclose(stream) == 0 ? std::error_code() : std::error_code(errno, std::generic_category());
}

bool Files::Write(std::string_view path, std::string_view bytes) {
    const fs::path file = Locate(path), unfinished = file.string() + ".new";
    std::error_code error, none;
    // A failure here isn't looked at, since opening the new file then fails and is logged.
    fs::create_directories(file.parent_path(), none);
    error = WriteNew(unfinished, bytes);
    // The new file lies in the same folder, so the rename stays on one file system and replaces
    // the old file in one step.
    if (!error) fs::rename(unfinished, file, error);
    if (!error) return true;

    Log::Error("The file " + file.string() + " can't be written: " + error.message());
    fs::remove(unfinished, none);
    return false;
}

static std::string SecondOf(std::string_view path) { return std::string(path) + ".copy"; }

bool Files::WriteTwice(std::string_view path, std::string_view bytes) {
    // The second file is touched only once the first is complete, so at each moment at least one
    // of them is whole if both were before.
    return Write(path, bytes) && Write(SecondOf(path), bytes);
}
std::optional<std::string> Files::ReadEither(std::string_view path, Check isWhole) {
    const std::string names[] = {std::string(path), SecondOf(path)};
    for (int i = 0; i < 2; i++) {
        const std::optional<std::string> bytes = Read(names[i]);
        if (!bytes || !isWhole(*bytes)) continue;
        // The first name is tried first. After a break between the two writes it holds the newer
        // content, which then replaces the older copy; if the first is damaged, the second
        // restores it.
        if (Read(names[1 - i]) != bytes) Write(names[1 - i], *bytes);
        return bytes;
    }
    return {};
}
bool Files::ExistsEither(std::string_view path) { return Exists(path) || Exists(SecondOf(path)); }
void Files::DeleteBoth(std::string_view path) {
    Delete(path);
    Delete(SecondOf(path));
}
void Files::PutAside(std::string_view path) {
    std::error_code none;
    // Either file may be absent, so errors are ignored. An earlier ".old" is replaced.
    for (const std::string& name : {std::string(path), SecondOf(path)})
        fs::rename(Locate(name), Locate(name + ".old"), none);
}

void Files::Delete(std::string_view path) {
    const fs::path inside = fs::path(path).lexically_normal();
    // Both "" and "./" come to the root itself, which remove_all would empty of everything.
    if (inside.empty() || inside == ".")
        throw BadValue("\"" + std::string(path) + "\" is the whole folder of the game; name something in it");
    std::error_code none;
    fs::remove_all(Locate(path), none);
}

std::vector<std::string> Files::List(std::string_view folder) {
    std::vector<std::string> names;
    std::error_code none;
    // A folder that can't be opened gives an empty list.
    for (const auto& entry : fs::directory_iterator(Locate(folder), none))
        names.push_back(entry.path().filename().string());
    std::ranges::sort(names);
    return names;
}

void Files::MakeFolder(std::string_view path) {
    std::error_code none;
    fs::create_directories(Locate(path), none);
}

Files::Turn::Turn() {
    std::error_code none;
    fs::create_directories(root, none);
    // Close-on-exec keeps a started program from inheriting the handle and with it the lock.
    _folder = open(root.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    // Waits without limit. The lock belongs to this one opening of the folder, so a second Turn in
    // the same program, made while the first lives, would wait for ever.
    if (_folder >= 0) flock(_folder, LOCK_EX);
}
Files::Turn::~Turn() {
    // Closing the handle gives up the lock.
    if (_folder >= 0) close(_folder);
}
