#pragma once
#include <deque>

#include "Dal/DAL/InnerLogger.h"
#include "Engine/Events/HandlerList.h"
#include "RetriedRequests.h"
#include "Singleton.h"

// Sends what can wait: one request after the other, each with some tries. All that
// waits at one moment is made as a whole or not at all. What fails all the same is
// kept by PostponeController, which also has it on the disk before it leaves.
class TransferController : public Singleton<TransferController>, public RetriedRequests, public Referable {
public:
    void EnqueueTask(const DAL::DataTransportTask& dataTransportTask);
    void SendAll();  // also what PostponeController has
    // Another game has changed the account since, and all that waited
    // here is given up. What this game knows of the account is wrong.
    static inline HandlerList<> onRefused;
    // The server has answered this change with an error, and would do so each time.
    static inline HandlerList<const DAL::DataTransportTask&> onImpossible;
    // Ends the work. What was not sent yet is kept.
    static void StopTransfer();

    static void RequestToServer(
        const DAL::DataTransportTask& transportTask, TextCallback callback, TextCallback failCallback);

    // An answer 404 ends these at once.
    static Routine RequestDataTaskToServer(DAL::DataTransportTask transportTask, TextCallback callback,
        TextCallback failCallback, int repeatCount, NotFound notFoundCallback = {});
    static Routine RequestToServerWait(HttpRequest::Fields form, std::string url, TextCallback callback,
        TextCallback failCallback, int repeatCount, NotFound notFoundCallback = {});

    const std::deque<DAL::DataTransportTask>& Waiting() const { return _tasks; }
    bool IsSignedOut() const { return _isSignedOut; }  // the server takes no change: perhaps somebody plays elsewhere
    static bool CheckInet();                           // blocks until it knows

    // Lets the backend client write into the game's log.
    class EngineInnerLogger : public DAL::IInnerLogger {
        void Error(const std::string& message) override;
        void Information(const std::string& message) override;
    };

private:
    friend class Singleton<TransferController>;
    // What has become of a change. Whatever stands between the game and the server may answer in its place, and the
    // server may be too busy: then nothing has been saved. When only its answer was lost, the server misses the others
    // that belonged to the change: it has made them all.
    enum class Fate { Unsent, MissesOthers, SignedOut, Waiting, Settled, Impossible, Refused };
    static Fate FateOf(const std::string& answer);
    static void TakeAnswer(const std::string& answer, std::vector<Fate>& fates);  // to the last one that was sent
    Routine Work();
    void TakeKept();
    Routine SendTogether(std::shared_ptr<std::vector<Fate>> fates);
    bool Settle(const std::vector<Fate>& fates, const std::string& token);
    void GiveUp();

    std::deque<DAL::DataTransportTask> _tasks;  // the first ones are being sent
    Routine _work;                              // runs while there are any
    std::string _accepted;                      // the last sign-in with which the server took a change
    bool _isSignedOut = false;
};
