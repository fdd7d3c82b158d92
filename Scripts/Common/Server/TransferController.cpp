#include "TransferController.h"

#include "Dal/DAL/Settings.h"
#include "DateManager.h"
#include "Engine/Data/Json.h"
#include "Engine/Network/HostNames.h"
#include "Engine/Text/Text.h"
#include "GameSettings.h"
#include "PostponeController.h"
#include "SessionController.h"

namespace {
    constexpr int DEFAULT_REPEAT = 50, TASK_REPEAT = 5;
    constexpr float DEFAULT_TIMEOUT = 5;

    struct Sending {
        std::function<Http::Request()> send;
        TransferController::TextCallback callback, failCallback;
        TransferController::NotFound notFound;
        int repeat;
        bool endsWhenNotFound;                                         // also when there is nobody to tell
        std::function<void(const std::string& error, int index)> log;  // of each try that failed
    };

    Routine Send(Sending sending) {
        std::string error;
        for (int i = 0; i < sending.repeat; i++) {
            const Http::Request request = sending.send();
            co_await request->Done();
            if (request->Succeeded()) {
                if (sending.callback) sending.callback(request->Body());
                co_return;
            }
            error = request->Error();
            if (sending.log) sending.log(error, i);
            if (error.find("404") != error.npos && (sending.notFound || sending.endsWhenNotFound)) {
                if (sending.notFound) sending.notFound();
                co_return;
            }
            co_await RealSeconds(DEFAULT_TIMEOUT);
        }
        if (sending.failCallback) sending.failCallback(error.empty() ? "Unknown Error" : error);
    }
}

void TransferController::EnqueueTask(const DAL::DataTransportTask& dataTransportTask) {
    _tasks.push_back(dataTransportTask);
    PostponeController::SaveSoon();
    if (!_work.IsRunning()) _work = DateManager::Instance()->Start(Work());
}

TransferController::Fate TransferController::FateOf(const std::string& answer) {
    Json read;
    int64_t error = 0;
    if (!Json::Parse(answer, read)) return Fate::Unsent;
    if (read["Error"].ToWhole(error) && error) Log::Error("The server refuses a change: error " + std::to_string(error));
    switch (Marrow::Enums::ErrorCode(error)) {
        case Marrow::Enums::ErrorCode::ServerTimeout:
            return Fate::Unsent;
        case Marrow::Enums::ErrorCode::TokenNotValid:
            return Fate::SignedOut;
        default:
            return Fate::Settled;
    }
}

// The backend may have moved since the change was made, and the player may have signed in anew. Some changes only name him: they prove it too,
// or anybody could make them.
static DAL::DataTransportTask UpToDate(DAL::DataTransportTask task) {
    if (DAL::Settings::HasWebHost()) task.Address = DAL::Settings::WebHost() + task.Route();
    for (auto& [name, value] : task.Parameters)
        if (name == "token") value = DAL::Settings::Token;
    if (!task.Field("userId").empty() && task.Field("token").empty()) task.Parameters.emplace_back("token", DAL::Settings::Token);
    return task;
}

Routine TransferController::Work() {
    co_await NextFrame();  // what is done together is kept together
    bool isSignedInAnew = false;
    while (!_tasks.empty()) {
        PostponeController::SaveNow();
        const DAL::DataTransportTask task = _tasks.front();
        const std::string token = DAL::Settings::Token;
        Log::Information("Add Task <b>" + task.Address + "</b> ");
        const auto fate = std::make_shared<Fate>(Fate::Unsent);
        co_await RequestDataTaskToServer(
            UpToDate(task), [fate](const std::string& answer) { *fate = FateOf(answer); }, {}, TASK_REPEAT);
        _isSignedOut = *fate == Fate::SignedOut;
        if (_isSignedOut && !std::exchange(isSignedInAnew, true)) {
            if (token == DAL::Settings::Token) co_await SessionController::SignInAgain(token == _accepted);
            continue;
        }
        isSignedInAnew = false;
        if (*fate == Fate::Settled) {
            _accepted = token;
            Log::Information("End Task " + task.Address + " ");
            PostponeController::ForgetOlder(task);
        } else {
            Log::Error("End fail Task " + task.Address + " ");
            PostponeController::AddToTaskToSync(task);
        }
        _tasks.pop_front();
        PostponeController::SaveSoon();
    }
}

void TransferController::StopTransfer() {
    TransferController& worker = Instance();
    worker._work.Stop();
    worker._isSignedOut = false;
    for (const DAL::DataTransportTask& task : std::exchange(worker._tasks, {})) PostponeController::AddToTaskToSync(task);
    PostponeController::SaveNow();
}

void TransferController::RequestToServer(const DAL::DataTransportTask& transportTask, TextCallback callback, TextCallback failCallback) {
    DateManager::Instance()->Start(RequestDataTaskToServer(transportTask, std::move(callback), std::move(failCallback), DEFAULT_REPEAT));
}

Routine TransferController::RequestDataTaskToServer(
    DAL::DataTransportTask transportTask, TextCallback callback, TextCallback failCallback, int repeatCount, NotFound notFoundCallback) {
    return RequestToServerWait(transportTask.Parameters, transportTask.Address, std::move(callback), std::move(failCallback), repeatCount, std::move(notFoundCallback));
}
Routine TransferController::RequestToServerWait(
    HttpRequest::Fields form, std::string url, TextCallback callback, TextCallback failCallback, int repeatCount, NotFound notFoundCallback) {
    return Send({[=] { return Http::Post(url, form); }, std::move(callback), std::move(failCallback), std::move(notFoundCallback), repeatCount, true, {}});
}
Routine TransferController::RequestGet(std::string url, TextCallback callback, TextCallback failCallback, int repeat, NotFound notFoundCallback) {
    const auto log = [url](
                         const std::string& error, int index) { Log::Error(Text::Format("Fail get to connect:{0}.<b>Error:</b>{1} Wait retry:{2}", url, error, index)); };
    return Send({[=] { return Http::Get(url); }, std::move(callback), std::move(failCallback), std::move(notFoundCallback), repeat, false, log});
}
Routine TransferController::RequestEmptyPost(std::string url, TextCallback callback, TextCallback failCallback, int repeat, NotFound notFoundCallback) {
    return Send({[=] { return Http::Post(url, {}); }, std::move(callback), std::move(failCallback), std::move(notFoundCallback), repeat, false, {}});
}

bool TransferController::CheckInet() {
    if (HostNames::Resolves(GameSettings::Instance().Hosts().ReachabilityHost())) return true;
    Log::Error("No internet, cannot buy: the host can't be found");
    return false;
}

void TransferController::EngineInnerLogger::Error(const std::string& message) { Log::Error(message); }
void TransferController::EngineInnerLogger::Information(const std::string& message) { Log::Information(message); }
