/*
 * Loads an XML file and turns places in it into file and line for reports. The parser works inside
 * _buffer and changes it, so lines are counted in _text, where the offsets still fit.
 */
#include "DataFile.h"

#include <algorithm>

#include "Engine/Log/Log.h"
#include "Resources.h"

DataFile::DataFile(const std::filesystem::path& file, std::string path)
    : _file(file.generic_string()), _path(std::move(path)), _text(Resources::ReadFile(file)), _buffer(_text) {
    const pugi::xml_parse_result result = _document.load_buffer_inplace(_buffer.data(), _buffer.size());
    if (result) return;
    ReportAt(result.offset, result.description());
    // Drops what was parsed before the error, so that Top gives none.
    _document.reset();
}

std::string DataFile::PlaceAt(ptrdiff_t offset) const {
    const auto place = _text.begin() + std::clamp<ptrdiff_t>(offset, 0, ptrdiff_t(_text.size()));
    return _file + ":" + std::to_string(1 + std::count(_text.begin(), place, '\n'));
}

void DataFile::ReportAt(ptrdiff_t offset, const std::string& mistake) const {
    const std::string whole = PlaceAt(offset) + ": " + mistake;
    if (onMistake) onMistake(whole);
    else Log::Error(whole);
}
