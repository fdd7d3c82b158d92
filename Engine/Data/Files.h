#pragma once
#include <filesystem>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

// The files that the game keeps: all below one folder, named by
// paths such as "cache/news.texture". No path leads out of it.
class Files {
public:
    static void SetFolder(const std::filesystem::path& folder);
    static const std::filesystem::path& Folder();
    // Tells a folder from its copies: it stays the same wherever the
    // folder is moved on its disk. Empty when the disk can't say.
    static std::string MarkOf(const std::filesystem::path& folder);

    static bool Exists(std::string_view path);
    static std::optional<std::string> Read(std::string_view path);
    // Whole or not at all, and only for the player's own account to read.
    // Answers false, with a line in the log, when the disk does not take it.
    static bool Write(std::string_view path, std::string_view bytes);

    // A sentence for whoever reads that something failed; none while the disk has room.
    static std::string HintIfFull();

    // For a small file that must not get lost: a second one lies beside it, and whichever is whole mends the other.
    using Check = bool (*)(const std::string& bytes);
    static bool WriteTwice(std::string_view path, std::string_view bytes);
    static std::optional<std::string> ReadEither(std::string_view path, Check isWhole);
    static bool ExistsEither(std::string_view path);  // whole or not
    static void DeleteBoth(std::string_view path);
    static void PutAside(std::string_view path);  // both, as "NAME.old"

    static void Delete(std::string_view path);
    static std::vector<std::string> List(std::string_view folder);  // names, sorted
    static void MakeFolder(std::string_view path);

    // Several programs may share the folder. While one holds this, the
    // others wait for theirs: for what is read, changed and written back.
    class Turn {
    public:
        Turn();
        ~Turn();
        Turn(const Turn&) = delete;

    private:
        int _folder;
    };

private:
    static std::filesystem::path Locate(std::string_view path);
};
