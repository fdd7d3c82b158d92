#pragma once
#include "DataTransportTask.h"

namespace DAL {
    // Sends requests to the backend. Answers come on the main loop.
    class WebController {
    public:
        static inline CustomRequesterToServer ExternalRequestToServer;  // used while Settings::UseCustomTransport is on

        static void RequestToServerAsync(const DataTransportTask& task, const TextCallback& callback, const TextCallback& failResult);
    };
}
