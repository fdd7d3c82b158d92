#pragma once
#include <memory>
#include <span>
#include <vector>

// A long list of plain values in a file that was built from the content. It is read where the file lies, so that all
// games that run at the same time have it in memory once. Only whoever builds it fills a list of its own.
template <class T>
class MappedList {
public:
    using value_type = T;

    MappedList() = default;
    MappedList(std::span<const T> values, std::shared_ptr<const void> file) : _mapped(values), _file(std::move(file)) {}

    const T* data() const { return _file ? _mapped.data() : _own.data(); }
    size_t size() const { return _file ? _mapped.size() : _own.size(); }
    bool empty() const { return size() == 0; }
    const T* begin() const { return data(); }
    const T* end() const { return data() + size(); }
    const T& operator[](size_t i) const { return data()[i]; }

    void push_back(const T& value) { _own.push_back(value); }
    T& emplace_back() { return _own.emplace_back(); }

private:
    std::vector<T> _own;
    std::span<const T> _mapped;
    std::shared_ptr<const void> _file;
};
