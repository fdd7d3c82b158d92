/*
 * Keeps one table from relative paths to files on disk, filled by AddFolder and searched by Find
 * and All. Its order ignores the case of A to Z, so "Effects/Case.xml" and "effects/case.xml" are
 * one key. Folders must be added before anything is looked up, because a lookup never goes to the
 * disk.
 */
#include "Resources.h"

#include <algorithm>
#include <fstream>
#include <map>

#include "Engine/Time/RunState.h"

namespace fs = std::filesystem;

namespace {
    auto& Index() {
        static std::map<std::string, fs::path, Resources::PathOrder> index;
        return index;
    }
    BEGINS_ANEW(Index())
    unsigned char Small(char c) { return c >= 'A' && c <= 'Z' ? c + 32 : c; }
    bool Same(std::string_view a, std::string_view b) { return std::ranges::equal(a, b, {}, Small, Small); }
}

bool Resources::PathOrder::operator()(std::string_view a, std::string_view b) const {
    return std::ranges::lexicographical_compare(a, b, {}, Small, Small);
}

void Resources::AddFolder(const fs::path& folder) {
    // A path that is already known gets the later folder's file but keeps the spelling of its
    // first key.
    for (const auto& entry : fs::recursive_directory_iterator(folder))
        if (entry.is_regular_file()) Index()[entry.path().lexically_relative(folder).generic_string()] = entry.path();
}

fs::path Resources::Find(std::string_view path, std::string_view ending) {
    const auto found = Index().find(std::string(path) + std::string(ending));
    return found == Index().end() ? fs::path() : found->second;
}

std::vector<std::string> Resources::All(std::string_view folder, std::string_view ending) {
    std::vector<std::string> paths;
    // The slash keeps the folder "Gun" from taking in "Guns/a.xml".
    const std::string below = folder.empty() ? "" : std::string(folder) + "/";
    for (auto entry = Index().lower_bound(below); entry != Index().end(); ++entry) {
        const std::string_view path = entry->first;
        // All paths below one folder stand side by side in this order, so the first that differs
        // ends the walk.
        if (!Same(path.substr(0, below.size()), below)) break;
        if (path.size() >= ending.size() && Same(path.substr(path.size() - ending.size()), ending))
            paths.emplace_back(path.substr(0, path.size() - ending.size()));
    }
    return paths;
}

std::string Resources::ReadFile(const fs::path& file) {
    // Opening at the end makes tellg give the size. An unreadable file and an empty one both give
    // "".
    std::ifstream stream(file, std::ios::binary | std::ios::ate);
    if (!stream) return "";
    std::string bytes(size_t(stream.tellg()), '\0');
    stream.seekg(0).read(bytes.data(), std::streamsize(bytes.size()));
    return bytes;
}
