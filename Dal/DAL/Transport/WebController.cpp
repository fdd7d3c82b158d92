#include "WebController.h"

#include "Dal/DAL/Settings.h"
#include "Engine/Network/Http.h"
#include "Engine/Text/Text.h"

void DAL::WebController::RequestToServerAsync(const DataTransportTask& task, const TextCallback& callback, const TextCallback& failResult) {
    if (Settings::UseCustomTransport) return ExternalRequestToServer(task, callback, failResult);

    try {
        const auto answer = [callback, failResult](const HttpRequest& request) {
            const TextCallback& listener = request.Succeeded() ? callback : failResult;
            if (listener) listener(request.Succeeded() ? request.Body() : request.Error());
        };
        Http::Post(task.Address, task.Parameters, answer, task.Headers);
    } catch (const std::exception& error) {
        InnerLogger::Error(Text::Format("Inner DAL Exep{0}, failResAction:{1}", std::string(error.what()), std::string(failResult ? "True" : "False")));
        if (failResult) failResult(error.what());
    }
}
