/*
 * Keeps the known kinds of line by name and turns a text into a task: the first word picks the
 * kind, whose function gets the words behind it.
 */
#include "DriverLine.h"

#include <map>

namespace {
    struct Kind {
        std::string usage;
        DriverLine::Begin begin;
    };
    std::map<std::string, Kind>& Kinds() {
        // Made at its first use, since DriverLine objects in several files register before main,
        // in no fixed order between the files.
        static std::map<std::string, Kind> kinds;
        return kinds;
    }
}

Words::Words(std::string_view line) {
    for (std::string word; TakeWord(line, word);) _words.push_back(word);
}

std::vector<Value> Words::Rest() {
    std::vector<Value> rest;
    while (AreLeft()) rest.emplace_back(Next());
    return rest;
}

// A later kind of the same name replaces the earlier one.
DriverLine::DriverLine(const char* name, const char* usage, Begin begin) { Kinds()[name] = {usage, begin}; }

DriverTask DriverLine::Start(const std::string& line) {
    Words words(line);
    const std::string name = words.Next();
    const auto kind = Kinds().find(name);
    if (kind == Kinds().end()) throw BadValue("there is no \"" + name + "\". These are known:\n" + Help());
    return kind->second.begin(std::move(words));
}

std::string DriverLine::Help() {
    std::string help;
    for (const auto& [name, kind] : Kinds()) help += "  " + name + " " + kind.usage + "\n";
    return help;
}
