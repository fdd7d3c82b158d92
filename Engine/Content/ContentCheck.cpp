/*
 * Runs all registered checks and collects what they report, each mistake once. Checks enter
 * themselves in a list as static objects; the one here makes and destroys the objects of each XML
 * file whose outermost element has a reader.
 */
#include "ContentCheck.h"

#include <algorithm>

#include "DataFile.h"
#include "Engine/Log/Log.h"
#include "ObjectReader.h"
#include "Resources.h"

namespace {
    auto& Parts() {
        // Made at its first use, because static Parts in other source files may register before
        // this file's own statics are set up.
        static std::vector<void (*)(const ContentCheck::Part::Report&)> parts;
        return parts;
    }

    void CheckObjects(const ContentCheck::Part::Report&) {
        for (const std::string& path : Resources::All("", ".xml")) {
            const std::filesystem::path file = Resources::Find(path, ".xml");
            if (ObjectReader::Knows(DataFile(file, path).Top().name())) ObjectReader::Read(file, path)->DestroyNow();
        }
    }
    const ContentCheck::Part objects(&CheckObjects);
}

ContentCheck::Part::Part(void (*check)(const Report&)) { Parts().push_back(check); }

std::vector<std::string> ContentCheck::Run() {
    std::vector<std::string> mistakes;
    // One file may be read for several others.
    const Part::Report report = [&](const std::string& mistake) {
        if (!std::ranges::count(mistakes, mistake)) mistakes.push_back(mistake);
    };
    // DataFile reports go into this list while the checks run, and the former receiver is put back
    // afterwards.
    const auto before = std::exchange(DataFile::onMistake, report);
    for (const auto check : Parts()) Guard("the check of the content", [&] { check(report); });
    DataFile::onMistake = before;
    return mistakes;
}
