#pragma once
#include "AdvertisingViewer.h"
#include "Engine/Engine.h"
#include "GameStep.h"
#include "PurchaseController.h"

namespace Marrow::Common::Account {
    struct AuthorizationResponse;
}

// The steps of the start, in their order.

// Looks whether the outside can be reached, again and again until it can.
class InternetCheckStep : public GameStep {
public:
    InternetCheckStep(int stepNum, Ref<SceneObject> noInternet);
    std::string ToString() const override { return "Internet Check Step"; }
    void ProcessStep() override;
    void ResetState() override;

private:
    void OnAnswer(bool isThere);
    Ref<SceneObject> _noInternet;
};

// Without a configuration nothing works. When there is none that
// can be read, the player is told, and it is asked for again.
class DownloadConfigStep : public GameStep {
public:
    DownloadConfigStep(int stepNum, Ref<SceneObject> blockingWindow)
        : GameStep(stepNum), _blockingWindow(blockingWindow) {}
    std::string ToString() const override { return "DownloadConfig"; }
    void ProcessStep() override;

private:
    void OnDone();
    void OnFail();
    Ref<SceneObject> _blockingWindow;
};

// Says where rooms are and which of them are ours.
class RelayInitStep : public GameStep {
public:
    using GameStep::GameStep;
    std::string ToString() const override { return "InitRelayPStep"; }
    void ProcessStep() override;
};

class GetServerTimeStep : public GameStep {
public:
    explicit GetServerTimeStep(int stepNum);
    std::string ToString() const override { return "ServerTime"; }
    void ProcessStep() override;

private:
    void TimeGetted();
};

class DownloadGameDataCheckStep : public GameStep {
public:
    using GameStep::GameStep;
    std::string ToString() const override { return "DownloadGameData"; }
    void ProcessStep() override;

private:
    void OnSuccess();
    void OnFail();
};

// Tries until it has the texts.
class LocalizationDownloadStep : public GameStep {
public:
    explicit LocalizationDownloadStep(int stepNum);
    std::string ToString() const override { return "LocalizationDownload"; }
    void ProcessStep() override;

private:
    int _failures = 0;

    void ReadyStep();
};

// A game that is too old ends here.
class BlockVersionStep : public GameStep {
public:
    BlockVersionStep(int stepNum, Ref<SceneObject> blockingWindow);
    std::string ToString() const override { return "BlockVersion"; }
    void ProcessStep() override;
    void ResetState() override;

    // Compares as many parts as both have: 2.4 and 2.4.1 are equal.
    static bool CheckFirstMoreOrEquallySecond(const std::string& first, const std::string& second);

private:
    Ref<SceneObject> _blockingWindow;
};

// Signs the player in. Until that works it is tried every few seconds. He is told when this machine can't say who he is
// any more, or can't keep who he will be, and when the server can't keep anything.
class AuthorizationASPStep : public GameStep {
public:
    AuthorizationASPStep(int stepNum, Handler<> successCallback, Ref<SceneObject> lost, Ref<SceneObject> noRoom,
        Ref<SceneObject> serverFull);
    std::string ToString() const override { return "AuthorizationASPStep"; }
    void ProcessStep() override;
    void ResetState() override;

private:
    void OnReply(const Marrow::Common::Account::AuthorizationResponse& reply);
    void OnError(const std::string& error);
    Handler<> _successCallback;
    Ref<SceneObject> _lost, _noRoom, _serverFull;
};

class CatalogLoadStep : public GameStep {
public:
    using GameStep::GameStep;
    std::string ToString() const override { return "CatalogLoadStepGo"; }
    void ProcessStep() override;
};

// Loads all that the player owns.
class InitUserStep : public GameStep {
public:
    using GameStep::GameStep;
    std::string ToString() const override { return "InitUser"; }
    void ProcessStep() override;

private:
    void OnComplete() { End(true); }
};

class InitAnalyticsStep : public GameStep {
public:
    using GameStep::GameStep;
    std::string ToString() const override { return "InitAnalyticsStep"; }
    void ProcessStep() override;

private:
    void AnaluticsInitDone();
};

// Asks the player to agree to advertisements where the law wants it. The start goes on meanwhile.
class GdprStep : public GameStep {
public:
    using GameStep::GameStep;
    std::string ToString() const override { return "Source.Scripts.Startup.Steps.GdprStep"; }
    void ProcessStep() override;
};

// Fetches the first advertisements. The start goes on meanwhile.
class InitAdsStep : public GameStep {
public:
    using GameStep::GameStep;
    std::string ToString() const override { return "InitAdsStep"; }
    void ProcessStep() override {
        AdvertisingViewer::StartInit();
        End(true);
    }
};

// Opens the store. Nobody waits for it.
class InitPurchaseStep : public GameStep {
public:
    using GameStep::GameStep;
    std::string ToString() const override { return "InitPurchaseStep"; }
    void ProcessStep() override {
        PurchaseController::Init();
        End(true);
    }
};

// Tells the room service how our own types travel.
class StepRelayTypesRegister : public GameStep {
public:
    using GameStep::GameStep;
    std::string ToString() const override { return "StepRelayTypesRegister"; }
    void ProcessStep() override;
};

class LoadNewsStep : public GameStep {
public:
    using GameStep::GameStep;
    std::string ToString() const override { return "LoadNews"; }
    void ProcessStep() override;
};

// Opens the garage, or the privacy notice until the player has agreed to it. It never ends: the start scene goes.
class LevelLoadStep : public GameStep {
public:
    using GameStep::GameStep;
    std::string ToString() const override { return "LevelLoadStep"; }
    void ProcessStep() override;
};
