#include "RequestLog.h"

#include "Dal/DAL/InnerLogger.h"
#include "Engine/Data/Json.h"
#include "Engine/Text/DateTime.h"

void RequestLog::Write(const Request& request, int status, double milliseconds) {
    Json line;
    line.SetObject();
    line.Add("time").SetText(PrintText(DateTime::Universal()));
    line.Add("address").SetText(request.path);
    Json fields = line.Add("fields");
    fields.SetObject();
    for (const auto& [name, value] : request.fields) fields.Add(name).SetText(name == "token" ? "***" : DAL::InnerLogger::WithoutSecrets(value));
    line.Add("status").SetWhole(status);
    line.Add("ms").SetFraction(milliseconds);

    const std::lock_guard guard(_lock);
    _file << line.Print() << std::endl;
}
