#include "TilePatches.h"

#include "BinaryFile.h"
#include "Engine/Content/Resources.h"

static constexpr uint32_t Version = 0x54494c01;  // another number for each change of what follows

void TilePatches::Write(const std::filesystem::path& file) const {
    BinaryWriter writer;
    auto& self = const_cast<TilePatches&>(*this);
    writer(self.layers, self.levels);
    writer.Save(file, Version);
}

TilePatches TilePatches::Load() {
    const std::filesystem::path file = Resources::Find("Tiles/tiles", ".patches");
    if (file.empty()) throw std::runtime_error("the tile texture is missing; build the content with build/BuildContent");
    BinaryReader reader(file, Version);
    TilePatches patches;
    reader(patches.layers, patches.levels);
    return patches;
}
