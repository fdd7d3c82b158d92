#include "TilePatches.h"

#include "BinaryFile.h"

void TilePatches::Write(const std::filesystem::path& file) const {
    BinaryWriter writer;
    auto& self = const_cast<TilePatches&>(*this);
    writer(self.layers, self.levels);
    writer.Save(file);
}

TilePatches TilePatches::Load() {
    const std::filesystem::path file = Resources::Find("Tiles/tiles", ".patches");
    if (file.empty()) throw std::runtime_error("the tile texture is missing; build the content with build/BuildContent");
    BinaryReader reader(file);
    TilePatches patches;
    reader(patches.layers, patches.levels);
    return patches;
}
