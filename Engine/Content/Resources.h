#pragma once
#include <filesystem>
#include <string>
#include <string_view>
#include <vector>

// The files of the game's content, found by their path below Assets without ending and without regard to letter case.
// Only what was there when the program started can be found, so no name from outside leads anywhere else.
class Resources {
public:
    // Where Assets and the content built from it lie. Later folders add to earlier ones.
    static void AddFolder(const std::filesystem::path& folder);

    // Empty when there is none: a missing resource is no error.
    static std::filesystem::path Find(std::string_view path, std::string_view ending);
    static std::vector<std::string> All(std::string_view folder, std::string_view ending);  // paths, sorted
    static std::string ReadFile(const std::filesystem::path& file);

    // For tables that are looked up like files.
    struct PathOrder {
        using is_transparent = void;
        bool operator()(std::string_view a, std::string_view b) const;
    };
};
