#pragma once
#include <cstring>
#include <filesystem>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>

#include "MappedList.h"

// Files that are built from the content, in the machine's own form. Reading and writing go through one list of what is
// in them: `template <class File> void Transfer(File& file, Thing& thing) { file(thing.name, thing.sizes); }`
// The version is another number for each change of what lies in such files.
class BinaryFile {
protected:
    struct Header {
        uint32_t version, checksum;  // of all that follows
    };
    // Where long lists begin, so that they can be used where they lie.
    static size_t Aligned(size_t place) { return (place + 15) / 16 * 16; }
    template <class T>
    static constexpr bool isMapped = false;
    template <class T>
    static constexpr bool isMapped<MappedList<T>> = true;
};

class BinaryWriter : BinaryFile {
public:
    template <class... Values>
    void operator()(Values&... values) {
        (Put(values), ...);
    }
    // Appears whole or not at all.
    void Save(const std::filesystem::path& file, uint32_t version);

    template <class Thing>
    static void Write(const Thing& thing, const std::filesystem::path& file, uint32_t version) {
        BinaryWriter writer;
        writer(const_cast<Thing&>(thing));
        writer.Save(file, version);
    }

private:
    template <class T>
    void Put(T& value) {
        if constexpr (std::is_trivially_copyable_v<T>) _bytes.append(reinterpret_cast<const char*>(&value), sizeof(T));
        else if constexpr (requires { value.size(); }) {
            uint32_t size = uint32_t(value.size());
            Put(size);
            if constexpr (isMapped<T>) _bytes.resize(Aligned(_bytes.size()));
            if constexpr (std::is_trivially_copyable_v<typename T::value_type>)
                _bytes.append(reinterpret_cast<const char*>(value.data()), size * sizeof(*value.data()));
            else
                for (auto& one : value) Put(one);
        } else Transfer(*this, value);
    }
    std::string _bytes = std::string(sizeof(Header), '\0');
};

class BinaryReader : BinaryFile {
public:
    // Fails with a text when the file is damaged or of another version.
    BinaryReader(const std::filesystem::path& file, uint32_t version);

    template <class... Values>
    void operator()(Values&... values) {
        (Get(values), ...);
    }

    template <class Thing>
    static Thing Read(const std::filesystem::path& file, uint32_t version) {
        Thing thing;
        BinaryReader(file, version)(thing);
        return thing;
    }

private:
    template <class T>
    void Get(T& value) {
        if constexpr (std::is_trivially_copyable_v<T>) std::memcpy(&value, Take(sizeof(T)), sizeof(T));
        else if constexpr (requires { value.size(); }) {
            uint32_t size;
            Get(size);
            if constexpr (isMapped<T>) {
                using One = typename T::value_type;
                Take(Aligned(_at) - _at);
                value = T({reinterpret_cast<const One*>(Take(size * sizeof(One))), size}, _file);
            } else if constexpr (std::is_trivially_copyable_v<typename T::value_type>) {
                const char* const from = Take(size * sizeof(*value.data()));
                value.resize(size);
                if (size) std::memcpy(value.data(), from, size * sizeof(*value.data()));
            } else {
                if (size > _bytes.size() - _at) Fail();
                value.resize(size);
                for (auto& one : value) Get(one);
            }
        } else Transfer(*this, value);
    }
    const char* Take(size_t size) {
        if (size > _bytes.size() - _at) Fail();
        return _bytes.data() + std::exchange(_at, _at + size);
    }
    [[noreturn]] void Fail() const;

    std::string _name;
    std::shared_ptr<const void> _file;  // as long as somebody has a list of it
    std::string_view _bytes;
    size_t _at = sizeof(Header);
};
