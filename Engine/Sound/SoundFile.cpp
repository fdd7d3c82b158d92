/*
 * Checks an Ogg Vorbis file when it is constructed, noting channels, rate and length, and later
 * decodes the stretch asked for into 16-bit samples. Read opens the file anew and closes it on
 * return, so nothing but the path and those three numbers lives between calls. ReadLeft is built
 * on Read and thins out its result.
 */
#include "SoundFile.h"

#include <vorbis/vorbisfile.h>

#include <algorithm>
#include <stdexcept>

namespace {
    struct OpenFile {
        OggVorbis_File file;

        explicit OpenFile(const std::filesystem::path& path) {
            if (ov_fopen(path.c_str(), &file) != 0)
                throw std::runtime_error(path.string() + " is no sound in the form Ogg Vorbis");
        }
        // Closes the file too when an exception leaves the scope. If the constructor throws, this
        // does not run, and ov_fopen has cleaned up by itself.
        ~OpenFile() { ov_clear(&file); }
        OpenFile(const OpenFile&) = delete;
        OpenFile& operator=(const OpenFile&) = delete;
    };
}

SoundFile::SoundFile(std::filesystem::path path) : _path(std::move(path)) {
    OpenFile open(_path);
    const vorbis_info* info = ov_info(&open.file, -1);
    _channels = info->channels;
    _rate = int(info->rate);
    _count = int(ov_pcm_total(&open.file, -1));
    // ov_pcm_total answers a negative number on failure, which lands here as well.
    if (_channels > 2 || _rate <= 0 || _count <= 0)
        throw std::runtime_error(_path.string() + " is empty or has more than two channels");
}

std::vector<int16_t> SoundFile::Read(int from, int count) const {
    // The start is bounded first, so that what remains behind it cannot be negative: of 1000
    // samples, Read(900, 300) gives 100 for each channel.
    from = std::clamp(from, 0, _count);
    count = std::clamp(count, 0, _count - from);
    std::vector<int16_t> samples(size_t(count) * size_t(_channels));
    OpenFile open(_path);
    if (from > 0) ov_pcm_seek(&open.file, from);

    char* next = reinterpret_cast<char*>(samples.data());
    for (size_t left = samples.size() * sizeof(int16_t); left > 0;) {
        int stream = 0;
        const int most = int(std::min<size_t>(left, 1 << 16));
        const long read = ov_read(&open.file, next, most, 0, sizeof(int16_t), 1, &stream);
        // A gap in the data is a negative answer too, so it has to be sorted out before the test
        // for end and failure.
        if (read == OV_HOLE) continue;
        // The vector was filled with zeros, so what could not be decoded stays silent and the size
        // stays as computed.
        if (read <= 0) break;
        next += read;
        left -= size_t(read);
    }
    return samples;
}

std::vector<float> SoundFile::ReadLeft(int from, int count) const {
    const std::vector<int16_t> read = Read(from, count);
    std::vector<float> samples;
    // Steps over the right channel; -32768 becomes -1, and 32767 stays just below 1.
    for (size_t i = 0; i < read.size(); i += size_t(_channels)) samples.push_back(float(read[i]) / 32768);
    return samples;
}
