#include "Resources.h"

#include <algorithm>
#include <fstream>
#include <map>
#include <sstream>

namespace fs = std::filesystem;

namespace {
    struct Entry {
        std::string path;
        fs::path file;
    };
    std::map<std::string, Entry, std::less<>>& Index() {
        static std::map<std::string, Entry, std::less<>> index;
        return index;
    }
    std::string Folded(std::string_view text) {
        std::string folded(text);
        std::ranges::transform(folded, folded.begin(), [](char c) { return c >= 'A' && c <= 'Z' ? char(c + 32) : c; });
        return folded;
    }
}

void Resources::AddFolder(const fs::path& folder) {
    for (const auto& entry : fs::recursive_directory_iterator(folder)) {
        if (!entry.is_regular_file()) continue;
        const std::string path = entry.path().lexically_relative(folder).generic_string();
        Index()[Folded(path)] = {path, entry.path()};
    }
}

fs::path Resources::Find(std::string_view path, std::string_view ending) {
    const auto found = Index().find(Folded(std::string(path) + std::string(ending)));
    return found == Index().end() ? fs::path() : found->second.file;
}

std::vector<std::string> Resources::All(std::string_view folder, std::string_view ending) {
    std::vector<std::string> paths;
    const std::string below = folder.empty() ? "" : Folded(folder) + "/";
    for (auto entry = Index().lower_bound(below); entry != Index().end() && entry->first.starts_with(below); ++entry)
        if (entry->first.ends_with(ending)) paths.push_back(entry->second.path.substr(0, entry->second.path.size() - ending.size()));
    return paths;
}

std::string Resources::ReadFile(const fs::path& file) {
    std::ifstream stream(file, std::ios::binary);
    std::ostringstream text;
    text << stream.rdbuf();
    return text.str();
}
