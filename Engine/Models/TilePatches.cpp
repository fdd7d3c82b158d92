/*
 * Writes the tile texture to a binary file and loads it again, with the same version number both
 * ways.
 */
#include "TilePatches.h"

#include "BinaryFile.h"
#include "Engine/Content/Resources.h"

static constexpr uint32_t Version = 0x54494c01;  // another number for each change of what follows

template <class File>
static void Transfer(File& file, TilePatches& patches) {
    file(patches.layers, patches.levels);
}

void TilePatches::Write(const std::filesystem::path& file) const { BinaryWriter::Write(*this, file, Version); }

TilePatches TilePatches::Load() {
    const std::filesystem::path file = Resources::Find("Tiles/tiles", ".patches");
    // Checked before reading, so that the text can say how to get the file.
    if (file.empty())
        throw std::runtime_error("the tile texture is missing; build the content with build/BuildContent");
    return BinaryReader::Read<TilePatches>(file, Version);
}
