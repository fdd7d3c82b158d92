#pragma once
#include "Dal/DAL/Transport/DataTransportTask.h"
#include "Engine/Network/Http.h"
#include "Engine/Routines/Routine.h"

// Requests that are tried until there is an answer: `co_await RetriedRequests::RequestGet(...)`. Each try that fails is
// followed by a pause of 5 seconds. An answer 404 ends them at once if there is somebody to tell; when the services
// themselves say that they have nothing of the kind, that is their answer.
class RetriedRequests {
public:
    using TextCallback = DAL::TextCallback;
    using NotFound = std::function<void()>;

    static Routine RequestGet(
        std::string url, TextCallback callback, TextCallback failCallback, int repeat, NotFound notFoundCallback = {});
    static Routine RequestEmptyPost(
        std::string url, TextCallback callback, TextCallback failCallback, int repeat, NotFound notFoundCallback = {});

protected:
    struct Sending {
        std::function<Http::Request()> send;
        TextCallback callback, failCallback;
        NotFound notFound;
        int repeat;
        bool endsWhenNotFound;                                         // also when there is nobody to tell
        std::function<void(const std::string& error, int index)> log;  // of each try that failed
    };
    static Routine Send(Sending sending);
};
