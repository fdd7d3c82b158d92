#pragma once
#include <map>
#include <memory>
#include <set>
#include <string>

#include "Engine/Content/DataFile.h"
#include "Tiles.h"

// The files of the art, read once and checked for elements and attributes that nothing knows. Names are unique below
// Models and below Maps, so folders before a name may be left out.
class Art {
public:
    explicit Art(const std::filesystem::path& assets);

    // Both fail when there is none.
    const DataFile& Model(const std::string& name) const { return Find(_models, name, "model"); }
    const DataFile& Map(const std::string& name) const { return Find(_maps, name, "map"); }
    const Tiles& TheTiles() const { return _tiles; }
    std::vector<std::string> Models() const { return Names(_models); }
    std::vector<std::string> Maps() const { return Names(_maps); }

    // What one result was made from. While one lives, it notes the files that its thread asks for,
    // and whether there was a mistake.
    struct Use {
        Use();
        ~Use();
        std::set<std::string> files;
        bool sound = true;
    };
    static void Note(const std::string& file);  // that was read without the art
    static bool HadMistake() { return !_inUse->sound; }

private:
    struct File {
        std::unique_ptr<DataFile> data;
        std::string place;
        bool sound = true;
    };
    static void Print(const std::string& mistake);
    using Files = std::map<std::string, File, std::less<>>;
    static Tiles ReadTiles(const std::filesystem::path& assets);
    static Files Read(const std::filesystem::path& folder);
    static std::vector<std::string> Names(const Files& files);
    static const DataFile& Find(const Files& files, const std::string& path, const char* kind);

    static inline thread_local Use* _inUse = nullptr;
    Tiles _tiles;
    Files _models, _maps;
};
