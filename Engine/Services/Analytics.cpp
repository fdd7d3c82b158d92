/*
 * Appends each event as a line of JSON to a log, which is moved aside once it has grown past a
 * limit.
 */
#include "Analytics.h"

#include <fstream>

#include "Engine/Data/Files.h"
#include "Engine/Data/Json.h"
#include "Engine/Text/DateTime.h"
#include "Engine/Time/Frame.h"

void Analytics::Start(std::function<void()> onReady) { Frame::Later(std::move(onReady)); }

void Analytics::Tell(const std::string& event, const Parameters& parameters) {
    Json line;
    line.SetObject();
    line.Add("time").SetText(PrintText(DateTime::Universal()));
    line.Add("event").SetText(event);
    for (const auto& [name, value] : parameters) {
        Json member = line.Add(name);
        if (const int* whole = std::get_if<int>(&value)) member.SetWhole(*whole);
        else if (const double* fraction = std::get_if<double>(&value)) member.SetFraction(*fraction);
        else member.SetText(std::get<std::string>(value));
    }
    constexpr uintmax_t longest = 4 << 20;  // bytes; some days of play
    const std::filesystem::path file = Files::Folder() / "analytics.log";
    std::error_code none;
    // For a missing file file_size sets the error and returns the largest number, which passes the
    // comparison. The error has to be checked after it, or the first event would try to rename a
    // file that isn't there.
    if (std::filesystem::file_size(file, none) > longest && !none)
        std::filesystem::rename(file, file.string() + ".old", none);
    std::ofstream(file, std::ios::app) << line.Print() + "\n";
}
