#pragma once
#include <filesystem>
#include <functional>
#include <pugixml.hpp>
#include <string>

// An XML file of the content while it is read. Whoever reads it reports each mistake, and goes on behind it.
class DataFile {
public:
    // `path` is what the rest of the content calls the file by.
    DataFile(const std::filesystem::path& file, std::string path);

    const std::string& Path() const { return _path; }
    std::string Name() const { return std::filesystem::path(_file).stem().string(); }
    // Its outermost element; none when the file can't be read at all, which is reported.
    pugi::xml_node Top() const { return _document.document_element(); }

    // "Assets/Playground/StreetLamp.xml:4"
    std::string PlaceOf(const pugi::xml_node& element) const { return PlaceAt(element.offset_debug()); }
    // The same with what is wrong there.
    void Report(const pugi::xml_node& element, const std::string& mistake) const {
        ReportAt(element.offset_debug(), mistake);
    }
    void Report(const pugi::xml_attribute& attribute, const std::string& mistake) const {
        ReportAt(attribute.name() - _buffer.data(), mistake);
    }

    // An error that leaves the deed becomes a report.
    template <class Place, class Deed>
    void Try(const Place& place, Deed&& deed) const {
        try {
            deed();
        } catch (const std::exception& error) {
            Report(place, error.what());
        }
    }

    // Told of each mistake; by default the log is.
    static inline std::function<void(const std::string&)> onMistake;

private:
    std::string PlaceAt(ptrdiff_t offset) const;
    void ReportAt(ptrdiff_t offset, const std::string& mistake) const;

    std::string _file, _path, _text, _buffer;  // the buffer is the text as the parser has cut it up
    pugi::xml_document _document;
};
