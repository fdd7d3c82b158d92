#include "RequestLog.h"

#include <fstream>

#include "Dal/DAL/InnerLogger.h"
#include "Engine/Data/Json.h"
#include "Engine/Text/DateTime.h"

void RequestLog::Write(const Request& request, int status, double milliseconds) {
    constexpr size_t longestText = 1000;
    constexpr uintmax_t largestFile = 10 << 20;
    Json line;
    line.SetObject();
    line.Add("time").SetText(PrintText(DateTime::Universal()));
    line.Add("address").SetText(request.path.substr(0, longestText));
    Json fields = line.Add("fields");
    fields.SetObject();
    for (const auto& [name, value] : request.fields) {
        if (fields.Size() == 20) break;
        fields.Add(name.substr(0, longestText)).SetText(value.substr(0, longestText));
    }
    line.Add("status").SetWhole(status);
    line.Add("ms").SetFraction(milliseconds);

    // Opened for each line: after a full disk it goes on, and other services may write to it too.
    const std::lock_guard guard(_lock);
    std::error_code none;
    if (std::filesystem::exists(_file, none) && std::filesystem::file_size(_file, none) > largestFile) std::filesystem::rename(_file, _file.string() + ".old", none);
    std::ofstream(_file, std::ios::app) << DAL::InnerLogger::WithoutSecrets(line.Print()) + "\n";
}
