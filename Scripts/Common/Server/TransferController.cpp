#include "TransferController.h"

#include <algorithm>
#include <cmath>

#include "Dal/DAL/Handler/AnswerLog.h"
#include "Dal/DAL/Settings.h"
#include "Engine/Data/Json.h"
#include "Engine/Data/Localization.h"
#include "Engine/Network/HostNames.h"
#include "Engine/Routines/LastingWork.h"
#include "Engine/Text/Guid.h"
#include "Engine/Text/Text.h"
#include "GameSettings.h"
#include "Messages.h"
#include "PostponeController.h"
#include "ServersDisk.h"
#include "SessionController.h"

namespace {
    constexpr int DEFAULT_REPEAT = 50, TASK_REPEAT = 5;

    // Not each time that a change is tried again.
    double lastTold = -INFINITY;
    BEGINS_ANEW(lastTold)
    void TellOfServersDisk(const std::string& error) {
        constexpr double pause = 300;
        const std::string notice = ServersDisk::NoticeOf(error);
        if (notice.empty() || Time::Real() < lastTold + pause) return;
        lastTold = Time::Real();
        Messages::Show(Localization::Text(notice), 8);
    }
}

void TransferController::EnqueueTask(const DAL::DataTransportTask& dataTransportTask) {
    // Whatever is made while others wait was counted from them, and holds only if they do.
    if (PostponeController::IsAllSent()) PostponeController::SetMadeUnder(DAL::Settings::Token);
    _tasks.push_back(dataTransportTask);
    PostponeController::SaveSoon();
    SendAll();
}
void TransferController::SendAll() {
    if (_work.IsRunning()) return;
    TakeKept();
    _work = LastingWork::Start(Work());
}

TransferController::Fate TransferController::FateOf(const std::string& answer) {
    using enum Marrow::Enums::ErrorCode;
    Json read;
    int64_t error = 0;
    if (!Json::Parse(answer, read) || !read["Error"].ToWhole(error)) return Fate::Unsent;
    switch (Marrow::Enums::ErrorCode(error)) {
        case ServerTimeout:
            return Fate::MissesOthers;
        case TokenNotValid:
            return Fate::SignedOut;
        case WaitsForRest:
            return Fate::Waiting;
        case ChangedElsewhere:
            return Fate::Refused;
        case NotError:
            return Fate::Settled;
        default:
            return Fate::Impossible;
    }
}

// The last answer also names those that the server has left out of the whole, as they are wrong in themselves.
void TransferController::TakeAnswer(const std::string& answer, std::vector<Fate>& fates) {
    fates.back() = FateOf(answer);
    Json read;
    Json::Parse(answer, read);
    const Json leftOut = read["LeftOut"];
    for (size_t i = 0; i < leftOut.Size(); i++)
        if (int64_t part = 0; leftOut[i].ToWhole(part) && part > 0 && part <= std::ssize(fates))
            fates[size_t(part) - 1] = Fate::Impossible;
    // Whoever refuses the last form itself has made nothing of those before it either.
    if (fates.back() == Fate::Impossible && !leftOut.Size()) std::ranges::replace(fates, Fate::Waiting, Fate::Unsent);
}

// The backend may have moved since the change was made, and the player may have signed in anew. Some changes only name
// him: they prove it too, or anybody could make them.
static DAL::DataTransportTask UpToDate(DAL::DataTransportTask task) {
    if (DAL::Settings::HasWebHost()) task.Address = DAL::Settings::WebHost() + task.Route();
    for (auto& [name, value] : task.Parameters)
        if (name == "token") value = DAL::Settings::Token;
    if (!task.Field("userId").empty() && task.Field("token").empty())
        task.Parameters.emplace_back("token", DAL::Settings::Token);
    if (const std::string& signIn = PostponeController::MadeUnder(); !signIn.empty() && signIn != DAL::Settings::Token)
        task.Headers.emplace_back(DAL::Notes::MadeUnder, signIn);
    return task;
}

// What could not be sent before comes first, but for what newer changes make pointless.
void TransferController::TakeKept() {
    PostponeController::Tasks kept = PostponeController::TakeTasksToSync();
    std::erase_if(kept, [&](const auto& older) {
        const auto covers = [&](const auto& newer) { return PostponeController::IsCovered(older, newer); };
        return std::ranges::any_of(_tasks, covers);
    });
    _tasks.insert(_tasks.begin(), kept.begin(), kept.end());
}

// All that waits now goes as one whole: the server makes all of it or nothing, whatever ends in between. One that knows
// nothing of that makes each change by itself.
Routine TransferController::SendTogether(std::shared_ptr<std::vector<Fate>> fates) {
    const size_t count = _tasks.size();
    const std::string whole = PrintText(Guid::Make());  // else the server could take parts of an earlier one for it
    while (fates->size() < count) {
        DAL::DataTransportTask task = UpToDate(_tasks[fates->size()]);
        const std::string part = std::to_string(fates->size() + 1) + "/" + std::to_string(count);
        if (count > 1) task.Headers.emplace_back(DAL::Notes::Part, part + " " + whole);
        Log::Information("Add Task <b>" + task.Address + "</b> ");
        fates->push_back(Fate::Unsent);
        co_await RequestDataTaskToServer(
            task, [fates](const std::string& answer) { TakeAnswer(answer, *fates); }, {}, TASK_REPEAT);
        if (fates->back() == Fate::SignedOut || fates->back() == Fate::Refused) co_return;
    }
}

Routine TransferController::Work() {
    co_await NextFrame();  // what is done together is kept together
    bool isSignedInAnew = false, isSentAnew = false;
    for (TakeKept(); !_tasks.empty(); TakeKept()) {
        PostponeController::SaveNow();
        const std::string token = DAL::Settings::Token;
        const auto fates = std::make_shared<std::vector<Fate>>();
        co_await SendTogether(fates);
        const Fate last = fates->back();
        _isSignedOut = last == Fate::SignedOut;
        if (_isSignedOut && !std::exchange(isSignedInAnew, true)) {
            if (token == DAL::Settings::Token) co_await SessionController::SignInAgain(token == _accepted);
            continue;
        }
        if (last == Fate::MissesOthers && !std::exchange(isSentAnew, true)) continue;
        isSignedInAnew = isSentAnew = false;
        if (last == Fate::Refused) GiveUp();
        else if (!Settle(*fates, token)) co_return;
        PostponeController::SaveSoon();
        // Else the next start would show it as made.
        if (std::ranges::count(*fates, Fate::Impossible)) PostponeController::SaveNow();
    }
}

// Also what was made meanwhile, as it was counted from the rest.
void TransferController::GiveUp() {
    Log::Error("The server refuses all changes that waited, as another game has changed the account since");
    PostponeController::Refuse({_tasks.begin(), _tasks.end()});
    _tasks.clear();
    PostponeController::SaveNow();
    onRefused();
}

// Answers whether all have arrived. If not, all that are left are tried again later.
bool TransferController::Settle(const std::vector<Fate>& fates, const std::string& token) {
    const auto isOver = [](Fate fate) { return fate == Fate::Settled || fate == Fate::Impossible; };
    bool isAll = true;
    for (const Fate fate : fates) {
        const DAL::DataTransportTask task = std::move(_tasks.front());
        _tasks.pop_front();
        if (isOver(fate) || (fate == Fate::Waiting && isOver(fates.back()))) {
            _accepted = token;
            if (fate == Fate::Impossible) {
                Log::Error("The server refuses a change: " + task.Route());
                onImpossible(task);
            }
            Log::Information("End Task " + task.Address + " ");
        } else {
            isAll = false;
            Log::Error("End fail Task " + task.Address + " ");
            PostponeController::AddToTaskToSync(task);
        }
    }
    if (isAll) {
        PostponeController::SetMadeUnder(token);
        return true;
    }
    for (const DAL::DataTransportTask& task : std::exchange(_tasks, {})) PostponeController::AddToTaskToSync(task);
    return false;
}

void TransferController::StopTransfer() {
    TransferController& worker = Instance();
    worker._work.Stop();
    worker._isSignedOut = false;
    for (const DAL::DataTransportTask& task : std::exchange(worker._tasks, {}))
        PostponeController::AddToTaskToSync(task);
    PostponeController::SaveNow();
}

void TransferController::RequestToServer(
    const DAL::DataTransportTask& transportTask, TextCallback callback, TextCallback failCallback) {
    LastingWork::Start(
        RequestDataTaskToServer(transportTask, std::move(callback), std::move(failCallback), DEFAULT_REPEAT));
}

Routine TransferController::RequestDataTaskToServer(DAL::DataTransportTask transportTask, TextCallback callback,
    TextCallback failCallback, int repeatCount, NotFound notFoundCallback) {
    const DAL::AnswerLog log(transportTask.Route());
    const auto post = [task = std::move(transportTask)] {
        return Http::Post(task.Address, task.Parameters, {}, task.Headers);
    };
    const auto take = [log, callback = std::move(callback)](const std::string& answer) {
        // What an error in it means is judged by whoever asked.
        log.Answered(Marrow::Enums::ErrorCode::NotError, answer);
        if (callback) callback(answer);
    };
    const auto fail = [log](const std::string& error, int) {
        log.Failed(error);
        TellOfServersDisk(error);
    };
    return Send({post, take, std::move(failCallback), std::move(notFoundCallback), repeatCount, true, fail});
}
Routine TransferController::RequestToServerWait(HttpRequest::Fields form, std::string url, TextCallback callback,
    TextCallback failCallback, int repeatCount, NotFound notFoundCallback) {
    return RequestDataTaskToServer({std::move(form), std::move(url)}, std::move(callback), std::move(failCallback),
        repeatCount, std::move(notFoundCallback));
}

bool TransferController::CheckInet() {
    if (HostNames::HaveWayTo(GameSettings::Instance().Hosts().ReachabilityHost())) return true;
    Log::Error("No internet, cannot buy: the host can't be found");
    return false;
}

void TransferController::EngineInnerLogger::Error(const std::string& message) { Log::Error(message); }
void TransferController::EngineInnerLogger::Information(const std::string& message) { Log::Information(message); }
