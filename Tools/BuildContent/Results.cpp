/*
 * Remembers in a text file what each result was built from, as one hash over the rules, the given
 * values and the contents of its source files. The constructor hashes rules and sources and reads
 * the former list; IsStale compares with it, and Note and Keep change it. Sources are hashed once,
 * so one Results does not notice later changes to them.
 */
#include "Results.h"

#include <algorithm>
#include <fstream>
#include <sstream>

#include "Engine/Content/Resources.h"

namespace fs = std::filesystem;

std::vector<fs::path> FilesBelow(const fs::path& folder, const char* ending) {
    std::vector<fs::path> files;
    if (fs::exists(folder))
        for (const auto& entry : fs::recursive_directory_iterator(folder))
            if (entry.is_regular_file() && (!*ending || entry.path().extension() == ending))
                files.push_back(entry.path());
    std::ranges::sort(files);
    return files;
}

namespace {
    uint64_t Mixed(uint64_t hash, uint64_t more) {
        hash = (hash ^ more) * 0x9e3779b97f4a7c15u;
        return hash ^ hash >> 32;
    }
    uint64_t HashOf(const std::string& text) {
        // Starting from the length tells apart texts that differ just in trailing zero bytes, as
        // the last part is filled up with zeros.
        uint64_t hash = text.size();
        for (size_t i = 0; i < text.size(); i += 8) {
            uint64_t part = 0;
            text.copy(reinterpret_cast<char*>(&part), 8, i);
            hash = Mixed(hash, part);
        }
        return hash;
    }
    std::map<std::string, uint64_t> HashesOf(const std::vector<fs::path>& folders) {
        std::map<std::string, uint64_t> hashes;
        for (const fs::path& folder : folders)
            for (const auto& entry : FilesBelow(folder))
                hashes[entry.generic_string()] = HashOf(Resources::ReadFile(entry));
        return hashes;
    }
}

Results::Results(const fs::path& folder, const std::vector<fs::path>& sources, const std::vector<fs::path>& rules)
    : _folder(folder), _list(folder / "built.txt"), _sources(HashesOf(sources)) {
    for (const auto& [file, hash] : HashesOf(rules)) _rules = Mixed(_rules, hash);

    std::ifstream list(_list);
    for (std::string line; std::getline(list, line);) {
        std::istringstream words(line);
        std::string result, file;
        Made made;
        // A line reads "result key .png a/b.xml": after the key, words that start with a dot are
        // endings and the others are files.
        words >> result >> made.key;
        while (words >> file) (file.starts_with('.') ? made.endings : made.files).insert(file);
        _made[result] = made;
    }
}

uint64_t Results::KeyOf(const std::string& values, const std::set<std::string>& files) const {
    uint64_t key = Mixed(_rules, HashOf(values));
    for (const std::string& file : files) {
        // A file that is gone counts as 0, so losing it changes the key. To be found, names must
        // be spelled as generic_string gives them, with forward slashes.
        const auto found = _sources.find(file);
        key = Mixed(key, found == _sources.end() ? 0 : found->second);
    }
    return key;
}

bool Results::IsStale(const std::string& result, const std::string& values) const {
    const auto made = _made.find(result);
    // The files compared are those noted at the last build; a result without a record is stale.
    if (made == _made.end() || made->second.key != KeyOf(values, made->second.files)) return true;
    const auto isThere = [&](const std::string& ending) { return fs::exists(_folder / (result + ending)); };
    return !std::ranges::all_of(made->second.endings, isThere);
}

void Results::Note(const std::string& result, const std::string& values, const std::set<std::string>& files) {
    // What exists now is what IsStale will later ask for, so the result must be written before
    // this call.
    std::set<std::string> endings;
    for (const char* const ending : Endings)
        if (fs::exists(_folder / (result + ending))) endings.insert(ending);
    const std::lock_guard guard(_lock);
    _made[result] = {KeyOf(values, files), files, endings};
    Save();
}

std::vector<std::string> Results::Keep(const std::vector<std::string>& all) {
    // Collected first, since erasing from the map inside the loop would break its iterator.
    std::vector<std::string> gone;
    for (const auto& [result, made] : _made)
        if (std::ranges::find(all, result) == all.end()) gone.push_back(result);
    for (const std::string& result : gone) _made.erase(result);
    if (!gone.empty()) Save();
    return gone;
}

// Whoever is stopped in the middle of it leaves the former list.
void Results::Save() const {
    fs::create_directories(_folder);
    const fs::path next = _list.string() + ".new";
    std::ofstream list(next);
    for (const auto& [result, made] : _made) {
        list << result << ' ' << made.key;
        for (const std::string& ending : made.endings) list << ' ' << ending;
        for (const std::string& file : made.files) list << ' ' << file;
        list << '\n';
    }
    // Closing flushes, so a failed write shows in the stream's state before the new list replaces
    // the former one.
    list.close();
    if (list) fs::rename(next, _list);
}
