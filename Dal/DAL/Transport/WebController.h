#pragma once
#include "DataTransportTask.h"
#include "Engine/Time/RunState.h"

namespace DAL {
    // Sends requests to the backend. Answers come on the main loop.
    class WebController {
    public:
        static inline CustomRequesterToServer ExternalRequestToServer;  // used while Settings::UseCustomTransport is on
        BEGINS_ANEW(ExternalRequestToServer)

        static void RequestToServerAsync(
            const DataTransportTask& task, const TextCallback& callback, const TextCallback& failResult);
    };
}
