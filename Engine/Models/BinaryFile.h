#pragma once
#include <cstring>
#include <filesystem>
#include <fstream>
#include <stdexcept>
#include <string>
#include <type_traits>
#include <vector>

#include "Engine/Content/Resources.h"

// Files that are built from the content, in the machine's own form. Reading and writing go through one list of what is in them:
// `template <class File> void Transfer(File& file, Thing& thing) { file(thing.name, thing.sizes); }`
class BinaryWriter {
public:
    template <class... Values>
    void operator()(Values&... values) {
        (Put(values), ...);
    }
    // Appears whole or not at all.
    void Save(const std::filesystem::path& file) const {
        std::filesystem::path unfinished = file;
        unfinished += ".new";
        std::ofstream(unfinished, std::ios::binary).write(_bytes.data(), std::streamsize(_bytes.size()));
        if (std::filesystem::file_size(unfinished) != _bytes.size()) throw std::runtime_error(file.string() + " can't be written; is the disk full?");
        std::filesystem::rename(unfinished, file);
    }

private:
    template <class T>
    void Put(T& value) {
        if constexpr (std::is_trivially_copyable_v<T>) _bytes.append(reinterpret_cast<const char*>(&value), sizeof(T));
        else if constexpr (requires { value.size(); }) {
            uint32_t size = uint32_t(value.size());
            Put(size);
            if constexpr (std::is_trivially_copyable_v<typename T::value_type>) _bytes.append(reinterpret_cast<const char*>(value.data()), size * sizeof(*value.data()));
            else
                for (auto& one : value) Put(one);
        } else Transfer(*this, value);
    }
    std::string _bytes;
};

class BinaryReader {
public:
    explicit BinaryReader(const std::filesystem::path& file) : _name(file.string()), _bytes(Resources::ReadFile(file)) {}

    template <class... Values>
    void operator()(Values&... values) {
        (Get(values), ...);
    }

private:
    template <class T>
    void Get(T& value) {
        if constexpr (std::is_trivially_copyable_v<T>) Take(&value, sizeof(T));
        else if constexpr (requires { value.size(); }) {
            uint32_t size;
            Get(size);
            if (size > _bytes.size() - _at) Fail();
            value.resize(size);
            if constexpr (std::is_trivially_copyable_v<typename T::value_type>) Take(value.data(), size * sizeof(*value.data()));
            else
                for (auto& one : value) Get(one);
        } else Transfer(*this, value);
    }
    void Take(void* to, size_t size) {
        if (size > _bytes.size() - _at) Fail();
        if (size) std::memcpy(to, _bytes.data() + _at, size);
        _at += size;
    }
    [[noreturn]] void Fail() const { throw std::runtime_error(_name + " is damaged; delete it and build the content anew"); }

    std::string _name, _bytes;
    size_t _at = 0;
};
