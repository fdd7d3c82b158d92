/*
 * Posts a request and gives the reply's body to callback, or a problem text to failResult. Send
 * and SendAgain call each other: a 429 starts a routine that pauses and posts again with one try
 * fewer. When the custom transport is switched on, it takes the request before any of this.
 */
#include "WebController.h"

#include "Dal/DAL/Settings.h"
#include "Engine/Routines/LastingWork.h"
#include "Engine/Text/Text.h"
#include "OwnWords.h"

using DAL::OwnWords;

static void Send(const DAL::DataTransportTask& task, const DAL::TextCallback& callback,
    const DAL::TextCallback& failResult, int tries);
// Takes its arguments by value: a coroutine keeps references as references, and they could dangle
// after the pause.
static Routine SendAgain(
    DAL::DataTransportTask task, DAL::TextCallback callback, DAL::TextCallback failResult, int tries) {
    constexpr float pause = 2;
    co_await RealSeconds(pause);
    Send(task, callback, failResult, tries);
}
static void Send(const DAL::DataTransportTask& task, const DAL::TextCallback& callback,
    const DAL::TextCallback& failResult, int tries) {
    // Copies everything it needs, as the reply can come after Send has returned.
    const auto answer = [=](const HttpRequest& request) {
        // Ten tries allow at most 9 pauses of 2 seconds, about 18 seconds of waiting. The tenth
        // 429 falls through to the listeners.
        if (request.Status() == OwnWords::NoRoomNow && tries > 1)
            return void(LastingWork::Start(SendAgain(task, callback, failResult, tries - 1)));
        // An unknown route counts as answered: callback gets the 404's body and has to look at the
        // error code in it.
        const bool isAnswered = request.Succeeded() || OwnWords::IsUnknownRoute(request);
        const DAL::TextCallback& listener = isAnswered ? callback : failResult;
        if (listener) listener(isAnswered ? request.Body() : OwnWords::ProblemOf(request));
    };
    Http::Post(task.Address, task.Parameters, answer, task.Headers);
}

void DAL::WebController::RequestToServerAsync(
    const DataTransportTask& task, const TextCallback& callback, const TextCallback& failResult) {
    if (Settings::UseCustomTransport) return ExternalRequestToServer(task, callback, failResult);

    constexpr int tries = 10;  // while there is no room
    try {
        Send(task, callback, failResult, tries);
    } catch (const std::exception& error) {
        const std::string what = error.what(), isHeard = failResult ? "True" : "False";
        InnerLogger::Error(Text::Format("Inner DAL Exep{0}, failResAction:{1}", what, isHeard));
        if (failResult) failResult(error.what());
    }
}
