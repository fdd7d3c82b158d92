#include "DriverLine.h"

#include <map>

namespace {
    struct Kind {
        std::string usage;
        DriverLine::Begin begin;
    };
    std::map<std::string, Kind>& Kinds() {
        static std::map<std::string, Kind> kinds;
        return kinds;
    }
}

Words::Words(std::string_view line) {
    while (true) {
        const size_t from = line.find_first_not_of(" \t\r");
        if (from == line.npos) return;
        const bool quoted = line[from] == '"';
        line.remove_prefix(from + quoted);
        const size_t to = std::min(line.find_first_of(quoted ? "\"" : " \t\r"), line.size());
        _words.emplace_back(line.substr(0, to));
        line.remove_prefix(std::min(to + quoted, line.size()));
    }
}

std::vector<Value> Words::Rest() {
    std::vector<Value> rest;
    while (AreLeft()) rest.emplace_back(Next());
    return rest;
}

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
