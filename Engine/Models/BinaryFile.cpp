/*
 * Puts a header with version and checksum before the written bytes, and maps such files into
 * memory to read them. Save fills the room that the writer kept free at the start. The reader
 * checks size, version and checksum in its constructor, before a value can be taken.
 */
#include "BinaryFile.h"

#include <fcntl.h>
#include <sys/mman.h>
#include <sys/stat.h>
#include <unistd.h>
#include <zlib.h>

#include <fstream>
#include <stdexcept>

static uint32_t ChecksumOf(std::string_view bytes) {
    return uint32_t(crc32_z(0, reinterpret_cast<const Bytef*>(bytes.data()), bytes.size()));
}

void BinaryWriter::Save(const std::filesystem::path& file, uint32_t version) {
    const Header header{version, ChecksumOf(std::string_view(_bytes).substr(sizeof(Header)))};
    std::memcpy(_bytes.data(), &header, sizeof header);
    std::filesystem::path unfinished = file;
    unfinished += ".new";
    std::ofstream(unfinished, std::ios::binary).write(_bytes.data(), std::streamsize(_bytes.size()));
    // The stream was a temporary and is closed by now, so the size is final; a failed write alone
    // would not throw.
    if (std::filesystem::file_size(unfinished) != _bytes.size())
        throw std::runtime_error(file.string() + " can't be written; is the disk full?");
    std::filesystem::rename(unfinished, file);
}

BinaryReader::BinaryReader(const std::filesystem::path& file, uint32_t version) : _name(file.string()) {
    const int opened = open(_name.c_str(), O_RDONLY | O_CLOEXEC);
    struct stat about {};
    const size_t size = opened >= 0 && fstat(opened, &about) == 0 ? size_t(about.st_size) : 0;
    // A file that is built anew takes the place of this one, which stays as it is while somebody has it.
    void* const bytes = size ? mmap(nullptr, size, PROT_READ, MAP_SHARED, opened, 0) : MAP_FAILED;
    // The mapping stays valid without the descriptor.
    if (opened >= 0) close(opened);
    if (bytes == MAP_FAILED) Fail();
    // From here on the mapping has an owner, so the failures below unmap it too. Lists that share
    // this pointer keep it beyond the reader's life.
    _file = {bytes, [size](const void* mapped) { munmap(const_cast<void*>(mapped), size); }};
    _bytes = {static_cast<const char*>(bytes), size};

    if (size < sizeof(Header)) Fail();
    Header header;
    std::memcpy(&header, bytes, sizeof header);
    // Asked before the checksum, so that a file of another version gets its own message.
    if (header.version != version)
        throw std::runtime_error(_name + " was built by another version of the game; build the content anew");
    if (header.checksum != ChecksumOf(_bytes.substr(sizeof header))) Fail();
    madvise(bytes, size, MADV_DONTNEED);  // of what was only checked nothing stays in memory
}

void BinaryReader::Fail() const {
    throw std::runtime_error(_name + " is damaged; delete it and build the content anew");
}
