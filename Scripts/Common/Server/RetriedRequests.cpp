/*
 * Repeats a request until it is answered or the tries run out. RequestGet and RequestEmptyPost
 * only fill in a Sending, and Send runs the loop and calls at most one of the three callbacks for
 * the outcome.
 */
#include "RetriedRequests.h"

#include "Dal/DAL/Transport/OwnWords.h"
#include "Engine/Log/Log.h"
#include "Engine/Text/Text.h"

Routine RetriedRequests::Send(Sending sending) {
    constexpr float pause = 5;
    std::string error;
    for (int i = 0; i < sending.repeat; i++) {
        const Http::Request request = sending.send();
        co_await request->Done();
        if (request->Succeeded() || DAL::OwnWords::IsUnknownRoute(*request)) {
            if (sending.callback) sending.callback(request->Body());
            co_return;
        }
        error = DAL::OwnWords::ProblemOf(*request);
        if (sending.log) sending.log(error, i);
        // With neither a notFound nor endsWhenNotFound, a 404 is tried again like any other
        // failure.
        if (error.find("404") != error.npos && (sending.notFound || sending.endsWhenNotFound)) {
            if (sending.notFound) sending.notFound();
            co_return;
        }
        // The last failed try is followed by a pause too: with a repeat of 3, failCallback comes
        // after 15 seconds of pauses.
        co_await RealSeconds(pause);
    }
    if (sending.failCallback) sending.failCallback(error.empty() ? "Unknown Error" : error);
}

Routine RetriedRequests::RequestGet(
    std::string url, TextCallback callback, TextCallback failCallback, int repeat, NotFound notFoundCallback) {
    const auto log = [url](const std::string& error, int index) {
        Log::Error(Text::Format("Fail get to connect:{0}.<b>Error:</b>{1} Wait retry:{2}", url, error, index));
    };
    // The url is copied into the function, which is called again for each try.
    return Send({[=] { return Http::Get(url); }, std::move(callback), std::move(failCallback),
        std::move(notFoundCallback), repeat, false, log});
}
Routine RetriedRequests::RequestEmptyPost(
    std::string url, TextCallback callback, TextCallback failCallback, int repeat, NotFound notFoundCallback) {
    return Send({[=] { return Http::Post(url, {}); }, std::move(callback), std::move(failCallback),
        std::move(notFoundCallback), repeat, false, {}});
}
