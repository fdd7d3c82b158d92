/*
 * Fills the fields of a described class from its data file, and has a content check try the same
 * reading on the record files among the resources.
 */
#include "Records.h"

#include "ContentCheck.h"
#include "DataFile.h"
#include "Resources.h"

bool Records::Read(std::string_view path, const Class& recordClass, void* record) {
    const std::filesystem::path found = Resources::Find(path, ".xml");
    if (found.empty()) return false;
    const DataFile file(found, std::string(path));
    const pugi::xml_node element = file.Top();
    // A wrong outermost element returns false with the record untouched, as a missing file does,
    // but it also leaves a report.
    if (element.name() != recordClass.name) {
        file.Report(element, "this should be a <" + recordClass.name + ">");
        return false;
    }
    ReadFields(recordClass, record, element, {nullptr, nullptr, &file});
    return true;
}

static const ContentCheck::Part check([](const ContentCheck::Part::Report&) {
    for (const std::string& path : Resources::All("", ".xml")) {
        const DataFile file(Resources::Find(path, ".xml"), path);
        const Class* const recordClass = Class::Find(file.Top().name());
        // The record is thrown away at once, since only the reading matters here. Elements that
        // name no class, or one without makeRecord, are passed over.
        if (recordClass && recordClass->makeRecord)
            ReadFields(*recordClass, recordClass->makeRecord().get(), file.Top(), {nullptr, nullptr, &file});
    }
});
