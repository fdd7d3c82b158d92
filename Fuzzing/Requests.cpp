#include "Engine/Log/Log.h"
#include "Services/Backend.h"
#include "Services/RequestLog.h"

// What anybody can send to the services. The first byte chooses
// a route; the rest is the form of a player who is signed in.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    static Backend backend(":memory:");
    static RequestLog log("/dev/null");
    static const std::vector<std::string> paths = backend.Paths();
    static const std::string token = [] {
        Log::SetShown(false);
        const Answer answer = backend.Call(Request::Read("/api/Account/Authorization", R"(data={"AccountUid":"ann"})"));
        Json read;
        Json::Parse(answer.body, read);
        return read["Token"].Text();
    }();
    if (!size) return 0;
    const std::string path = "/" + paths[data[0] % paths.size()];
    Request request = Request::Read(path, {reinterpret_cast<const char*>(data) + 1, size - 1});
    request.fields.emplace_back("token", token);
    request.fields.emplace_back("userId", "100001");
    if (backend.Call(request).status >= 500) abort();
    log.Write(request, 200, 0);
    return 0;
}
