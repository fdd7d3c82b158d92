/*
 * Builds one line of JSON from a request and its outcome, and passes the finished line through
 * WithoutSecrets before it is written, so path, field names and values are all filtered alike.
 */
#include "RequestLog.h"

#include "Dal/DAL/InnerLogger.h"
#include "Engine/Data/Json.h"
#include "Engine/Text/DateTime.h"

void RequestLog::Write(const Request& request, int status, double milliseconds) {
    constexpr size_t longestText = 1000;
    Json line;
    line.SetObject();
    line.Add("time").SetText(PrintText(DateTime::Universal()));
    line.Add("address").SetText(request.path.substr(0, longestText));
    Json fields = line.Add("fields");
    fields.SetObject();
    for (const auto& [name, value] : request.fields) {
        // With the cut at 1000 bytes this bounds a line: twenty fields at most.
        if (fields.Size() == 20) break;
        fields.Add(name.substr(0, longestText)).SetText(value.substr(0, longestText));
    }
    line.Add("status").SetWhole(status);
    line.Add("ms").SetFraction(milliseconds);
    _file.Add(DAL::InnerLogger::WithoutSecrets(line.Print()));
}
