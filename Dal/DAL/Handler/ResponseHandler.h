/*
 * Carries the answer to one request from its sender to those who wait for it. SetResult and
 * SetException store the answer, raise the completion flag and then call the callbacks gathered by
 * Subscribe or Catch. The base class lets others wait on the flag alone, without the type of the
 * answer. Completed makes handlers that are over from the start, to be read through Result and
 * Error.
 */
#pragma once
#include <atomic>
#include <chrono>
#include <memory>
#include <optional>
#include <thread>

#include "Dal/DAL/Settings.h"
#include "Dal/Marrow/Common/Response.h"
#include "Engine/Events/HandlerList.h"
#include "Engine/Routines/Routine.h"

namespace DAL {
    // An answer that is still to come, for those who only want to know when.
    class IResponseHandlerVoid {
    public:
        virtual ~IResponseHandlerVoid() = default;
        bool IsComplete() const { return *_isComplete; }
        // `co_await handler->WaitUntilComplete();`
        Until WaitUntilComplete() const {
            // The lambda holds the flag and not the handler, so the condition can still be asked
            // after the handler is gone.
            return Until([isComplete = _isComplete] { return bool(*isComplete); });
        }
        // Never on the main loop, where answers arrive.
        void SleepUntilComplete() const {
            while (!IsComplete()) std::this_thread::sleep_for(std::chrono::milliseconds(100));
        }

    protected:
        void Complete() { *_isComplete = true; }

    private:
        // Shared with the conditions that WaitUntilComplete hands out, and atomic because
        // SleepUntilComplete reads it on another thread than the one that sets it.
        std::shared_ptr<std::atomic<bool>> _isComplete = std::make_shared<std::atomic<bool>>(false);
    };

    // The answer to a request: a result with an error code of its own, or an exception when none came. Whoever
    // subscribes is told once, and no more once he is destroyed. One who comes when all is over hears nothing.
    template <class TResponse>
    class ResponseHandler : public IResponseHandlerVoid,
                            public std::enable_shared_from_this<ResponseHandler<TResponse>> {
    public:
        using Pointer = std::shared_ptr<ResponseHandler>;

        const std::optional<TResponse>& Result() const { return _result; }
        const std::optional<std::string>& Exception() const { return _exception; }
        bool Succeeded() const { return _result && _result->NoError(); }
        // NotCorrectData stands for a missing result, whether an exception came or the request is
        // still under way; IsComplete tells these apart.
        Marrow::Enums::ErrorCode Error() const {
            return _result ? _result->Error : Marrow::Enums::ErrorCode::NotCorrectData;
        }

        // Returns the handler for chaining. A shared_ptr must own it already, or shared_from_this
        // throws std::bad_weak_ptr.
        Pointer Subscribe(Handler<const TResponse&> callback) {
            _callbacks.push_back(std::move(callback));
            return this->shared_from_this();
        }
        Pointer Catch(Handler<const std::string&> callback) {
            _failCallbacks.push_back(std::move(callback));
            return this->shared_from_this();
        }

        void SetResult(TResponse result) {
            _result = std::move(result);
            // The result is in place before the flag goes up, so a thread that sees the flag can
            // read it.
            Complete();
            Tell(_callbacks, *_result);
        }
        void SetException(std::string message) {
            _exception = std::move(message);
            Complete();
            Tell(_failCallbacks, *_exception);
        }

        // Of a request that can wait.
        const DAL::DataTransportTask& GetTransportTask() const {
            if (_task) return *_task;
            InnerLogger::Error("GetTransportTask is null");
            throw MissingValue("GetTransportTask");
        }
        void SetTransportTask(DAL::DataTransportTask task) { _task = std::move(task); }

        static Pointer GetEmptyHandler() { return GetEmptyVistaHandler(); }
        static Pointer GetEmptyVistaHandler() { return Completed(Marrow::Enums::ErrorCode::NotError); }
        static Pointer NotCorrectParams() {
            const Pointer handler = Completed(Marrow::Enums::ErrorCode::NotCorrectParams);
            handler->_exception = "not correct params";
            return handler;
        }
        static Pointer Completed(TResponse result) {
            const Pointer handler = std::make_shared<ResponseHandler>();
            handler->_result = std::move(result);
            handler->Complete();
            return handler;
        }
        static Pointer Completed(Marrow::Enums::ErrorCode error) {
            TResponse result;
            result.Error = error;
            return Completed(std::move(result));
        }

    private:
        // More may subscribe while they are told.
        template <class A>
        static void Tell(const std::vector<Handler<const A&>>& callbacks, const A& what) {
            // A callback that subscribes could make the vector move its elements, so a copy is
            // walked; the newcomer is not called in this round.
            const std::vector<Handler<const A&>> all = callbacks;
            // A callback may let go of the last pointer to the handler. This copy keeps the answer
            // alive for the callbacks that follow.
            const A answer = what;
            for (const Handler<const A&>& callback : all) callback(answer);
        }

        std::optional<TResponse> _result;
        std::optional<std::string> _exception;
        std::optional<DAL::DataTransportTask> _task;
        std::vector<Handler<const TResponse&>> _callbacks;
        std::vector<Handler<const std::string&>> _failCallbacks;
    };

    template <class TResponse>
    using Reply = std::shared_ptr<ResponseHandler<TResponse>>;
    using Completion = std::shared_ptr<IResponseHandlerVoid>;
}
