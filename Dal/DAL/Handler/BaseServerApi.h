/*
 * Sends a request and turns what comes back into a typed reply. CallServerAsync writes the request
 * as JSON and has MakeTask build a task from it; a postponed one then goes to the worker in the
 * settings, any other to WebController. The text that returns goes to Answer, which reads it, runs
 * afterAction, writes the log and completes the handler, in this order. The caller holds the same
 * handler as its reply and learns the result through it.
 */
#pragma once
#include "AnswerLog.h"
#include "Dal/DAL/Transport/WebController.h"
#include "Dal/Marrow/Common/Request.h"
#include "Engine/Data/Json.h"
#include "Engine/Text/Text.h"
#include "ResponseHandler.h"

namespace DAL {
    // Turns requests into forms, and the texts that come back into answers.
    class BaseServerApi {
    public:
        // Fails here, before anything is sent, when the settings lack what
        // the request needs. `afterAction` runs before all subscribers.
        template <class TResponse, class TRequest>
        static Reply<TResponse> CallServerAsync(
            const TRequest& request, std::function<void(const TResponse&)> afterAction = {}) {
            // The callbacks below hold copies of this pointer, so the handler lives until the
            // answer comes, even if the caller drops the reply.
            const auto handler = std::make_shared<ResponseHandler<TResponse>>();
            // What MakeTask throws reaches the caller directly and not through the reply, for
            // postponed requests too.
            const DataTransportTask task = MakeTask(request, Json::Write(request, Form));
            if (request.IsPostpone) {
                handler->SetTransportTask(task);
                // Serves as both callbacks of the worker, so whichever is called, the reply ends
                // with NotError. The text is not read and afterAction doesn't run; the result says
                // nothing of what the backend thought of the change.
                const TextCallback done = [handler](const std::string&) {
                    handler->SetResult(WithError<TResponse>(Marrow::Enums::ErrorCode::NotError));
                };
                if (Settings::DataTaskToWorker) Settings::DataTaskToWorker(task, done, done);
                return handler;
            }
            const AnswerLog log(request.ActionPath);
            // Copies afterAction and the log as well, since this function has returned by the time
            // they are needed. The copied log keeps its starting time, so the wait is measured
            // from the asking.
            const auto take = [=](const std::string& text) { Answer(*handler, text, afterAction, log); };
            const auto fail = [handler, log](const std::string& error) {
                log.Failed(error);
                // A failed transport ends as an exception, while a text that can't be read ends as
                // a result with an error code.
                handler->SetException(error);
            };
            WebController::RequestToServerAsync(task, take, fail);
            return handler;
        }

        template <class TResponse>
        static Reply<TResponse> ItemOperation(int64_t itemId, const std::string& route) {
            Marrow::Common::SimpleRequest request(route);
            // Item 42 goes as the custom value itemId with the text 42. Params below has no Data,
            // so the JSON isn't put into the form.
            request.CustomValues = {{"itemId", std::to_string(itemId)}};
            request.Params = Marrow::Common::Param::Token;
            return CallServerAsync<TResponse>(request);
        }

    private:
        // Used for writing and for reading alike, so that both follow the same rules.
        static constexpr JsonForm Form{.types = true};

        static DataTransportTask MakeTask(const Marrow::Common::Request& request, const std::string& json);

        template <class TResponse>
        static TResponse WithError(Marrow::Enums::ErrorCode error) {
            TResponse response;
            response.Error = error;
            return response;
        }

        template <class TResponse>
        static void Answer(ResponseHandler<TResponse>& handler, const std::string& text,
            const std::function<void(const TResponse&)>& afterAction, const AnswerLog& log) {
            TResponse response;
            std::string mistake;
            if (Text::IsBlank(text)) {
                // A blank text counts as an answer: it goes on through afterAction and the log
                // with this error set.
                response.Error = Marrow::Enums::ErrorCode::EmptyResponse;
            } else if (!ReadObject(text, mistake) || !Json::Read(text, response, &mistake, Form)) {
                LogUnreadable(MarkOf<TResponse>.Name(), text, mistake);
                log.Failed("what can't be read");
                // A fresh response and not the one above, which may be half filled from before the
                // mistake.
                return handler.SetResult(WithError<TResponse>(Marrow::Enums::ErrorCode::NotCorrectData));
            }
            try {
                // Comes before SetResult, so that what it changes is in place when subscribers
                // hear of the answer. If it throws, they get the exception and not the response.
                if (afterAction) afterAction(response);
            } catch (const std::exception& error) {
                return handler.SetException(error.what());
            }
            log.Answered(response.Error, Json::Write(response, Form));
            // Must stay last, since the response is moved away and the log line above still needs
            // it.
            handler.SetResult(std::move(response));
        }
        static bool ReadObject(const std::string& text, std::string& mistake);
        static void LogUnreadable(const std::string& type, const std::string& text, std::string mistake);
    };
}
