#pragma once
#include <filesystem>
#include <map>
#include <mutex>
#include <set>
#include <string>
#include <vector>

// Sorted; none when there is no such folder.
std::vector<std::filesystem::path> FilesBelow(const std::filesystem::path& folder, const char* ending = "");

// What was built, and from what: files, and values of tables. A result is stale when one of those or the rules have
// changed, whatever their dates say, and when something of it is missing.
class Results {
public:
    // What may be written of one; each has some of them.
    static constexpr const char* Endings[] = {".model", ".xml", ".png", ".navigation", ".sights", ".patches"};
    // rules: folders with the code that makes the results.
    Results(const std::filesystem::path& folder, const std::vector<std::filesystem::path>& sources,
        const std::vector<std::filesystem::path>& rules);

    bool IsStale(const std::string& result, const std::string& values) const;
    // Once it is written; from any thread.
    // It is remembered at once, so whoever stops the build loses only what is being made.
    void Note(const std::string& result, const std::string& values, const std::set<std::string>& files);
    std::vector<std::string> Keep(const std::vector<std::string>& all);  // answers the others, which were built once

private:
    struct Made {
        uint64_t key;
        std::set<std::string> files, endings;
    };
    uint64_t KeyOf(const std::string& values, const std::set<std::string>& files) const;
    void Save() const;

    std::filesystem::path _folder, _list;
    uint64_t _rules = 0;
    std::map<std::string, uint64_t> _sources;
    std::map<std::string, Made> _made;
    std::mutex _lock;
};
