#pragma once
#include <cstdint>
#include <filesystem>
#include <memory>
#include <vector>

// An Ogg Vorbis file. It is decoded only when someone asks for what is in it.
class SoundFile : public std::enable_shared_from_this<SoundFile> {
public:
    explicit SoundFile(std::filesystem::path path);  // fails when it is no such file

    int Channels() const { return _channels; }
    int Rate() const { return _rate; }  // samples a second
    int Count() const { return _count; }
    float Length() const { return float(_count) / float(_rate); }  // seconds

    // From one sample on, the channels side by side; fewer at the end.
    std::vector<int16_t> Read(int from, int count) const;
    std::vector<float> ReadLeft(int from, int count) const;  // of the left or only channel, -1 to 1

private:
    std::filesystem::path _path;
    int _channels = 0, _rate = 0, _count = 0;
};
