#pragma once
#include <functional>

#include "GameStep.h"

// Steps of the start for other platforms. GameStartController takes them like those that it has.

// Signs the player in to the game service of his platform. The game begins when that has worked.
class FacebookLoginStep : public GameStep {
public:
    explicit FacebookLoginStep(int stepNum);
    std::string ToString() const override { return "FacebookLoginStep"; }
    void ProcessStep() override;

protected:
    virtual void LoginFail() { TryAgainSoon(); }
    void LoginSuccess() { End(true); }
};

// The same, but nobody has to be signed in.
class SocialServiceConnectStep : public FacebookLoginStep {
public:
    using FacebookLoginStep::FacebookLoginStep;
    std::string ToString() const override { return "SocialServiceConnection"; }

private:
    void LoginFail() override { LoginSuccess(); }
};

// Loads the map that the player has built, where it is needed before the garage.
class MapLoadStep : public GameStep {
public:
    using GameStep::GameStep;
    std::string ToString() const override { return "MapLoadStep"; }
    void ProcessStep() override;
};

// Ends the start of a game whose own tables have been changed.
class GameDataHashCheckStep : public GameStep {
public:
    GameDataHashCheckStep(int stepNum, std::string expected, Ref<SceneObject> loading, Ref<SceneObject> updateApp)
        : GameStep(stepNum), _expected(std::move(expected)), _loading(loading), _updateApp(updateApp) {
        ResetState();
    }
    std::string ToString() const override { return "GameDataHash"; }
    void ProcessStep() override;
    void ResetState() override;

private:
    std::string _expected;
    Ref<SceneObject> _loading, _updateApp;
};

// Tells the partner who brought the player here that the game is installed.
class PartnerAdsRewardStep : public GameStep {
public:
    struct Deed {
        std::string partner, siteKey, campaign, action = "install", returnLink;
    };
    using Report = std::function<bool(const Deed&)>;  // the partner's service, and whether it has taken it

    PartnerAdsRewardStep(int stepNum, Deed deed, Report report)
        : GameStep(stepNum), _deed(std::move(deed)), _report(std::move(report)) {}
    std::string ToString() const override { return "PartnerAdsRewardStep"; }
    void ProcessStep() override;

private:
    Deed _deed;
    Report _report;
};
