// What the player has reached, and who is better.
#include "AchievementController.h"
#include "Dal/Marrow/Common/GameService.h"
#include "Engine/Data/Localization.h"
#include "Engine/Interface/Interface.h"
#include "GPGManager.h"
#include "LeaderboardController.h"
#include "MenuController.h"
#include "SocialServicesConnection.h"
#include "StatsPanel.h"
#include "TabsController.h"
#include "Tools/Panels/PanelContents.h"
#include "UserData.h"
#include "UserStatistic.h"

namespace {
    // The game service with some players, who all are good at it.
    class SampleGameServices : public GameServices {
    public:
        // It is read when scores are asked for, so it must be set before that.
        bool isLonely = false;  // nobody else has a score

    private:
        void Configure() override {}
        // The answer comes at once, before SignIn() returns, so nobody has to wait for frames to
        // pass.
        void SignIn(const std::function<void(bool)>& answer) override { answer(true); }
        void SignOut() override {}
        std::string PlayerId() const override { return "100234"; }
        std::string PlayerName() const override { return UserData::Name; }
        void LoadAchievements(const Achievements& answer) override {
            std::vector<Achievement> all;
            // The id is held as a std::string so that the endings can be joined to it: each id has
            // one key for its title and one for its description. No achievement is reported as
            // reached here.
            for (const std::string id : Marrow::Common::GameService::Achievements)
                all.push_back({id, Localization::Text(id + "Title"), Localization::Text(id + "Description"), false});
            answer(all);
        }
        void Unlock(const std::string&) override {}
        void SendScore(const std::string&, int, const std::function<void(bool)>&) override {}
        void LoadScores(const std::string&, const Scores& answer) override {
            // Alone he is the first, with 4260. The return hands on a void result and keeps the
            // others from being added.
            if (isLonely) return answer(std::vector<Score>{{1, UserData::Name, 4'260, true}});
            std::vector<Score> best;
            // Place and score both come from the size before the player is added: 1 with 24680, 2
            // with 22370, and so on down to 7 with 10820.
            for (const char* const name : {"Marlow", "Captain Longsplice", "Brine", "Wick", "Hazel", "Gull", "Tar"})
                best.push_back({int(best.size()) + 1, name, 24'680 - 2'310 * int(best.size())});
            // His own 1240 lies below the last of them, so the order holds although the places
            // jump from 7 to 31.
            best.push_back({31, UserData::Name, 1'240, true});
            answer(best);
        }
    };

    void ShowStatistics() {
        // The achievements are prepared before the menu opens, so that it finds them when it is
        // filled.
        AchievementController::Initialize();
        MenuEvents::OpenMenuEvent(MenuType::Stats);
    }

    void ShowAchievements() {
        // The statistics are set before FillPersonalInfo() is called, or it would fill the panel
        // with the old numbers.
        UserStatistic::KillCounter = 164;
        UserStatistic::Wins = 12;
        UserStatistic::MaxScoreArena = 1'240;
        // Each entry is an id, an underscore and its state, closed by a semicolon, the last one
        // too.
        UserData::AchievementsProgress =
            "idKill20_True;idWins5_True;idReachLevel3_True;idReachLevel7_True;idReachLevel11_True;";
        // No menu is opened here, unlike in ShowStatistics(), so the panel must be in the scene
        // already.
        Scenes::FindFirst<StatsPanel>()->FillPersonalInfo();
        AchievementController::Initialize();
        LeaderboardController::Initialize();
        // The sample service takes its place before Connect(), so that the connection is made with
        // it.
        GPGManager::Service = std::make_shared<SampleGameServices>();
        SocialServicesConnection::instance().Connect();
    }

    void ShowBestPlayers() {
        ShowAchievements();
        Scenes::FindFirst<TabsController>()->Select(1);
    }

    void ShowOnlyPlayer() {
        ShowAchievements();
        // The cast holds because ShowAchievements() has just put a SampleGameServices there. It
        // shares the same object, so the flag reaches the service in use, and it is set before the
        // tab with the scores is chosen.
        std::static_pointer_cast<SampleGameServices>(GPGManager::Service)->isLonely = true;
        Scenes::FindFirst<TabsController>()->Select(1);
    }
}

// All but the first row build on ShowAchievements(), so a change to its numbers shows in three of
// them.
static const PanelRows rows{
    {"UI/Menu/Panel_Stats", {.call = &ShowStatistics}},
    {"UI/Menu/Panel_Stats achievements", {.call = &ShowAchievements}},
    {"UI/Menu/Panel_Stats best players", {.call = &ShowBestPlayers}},
    {"UI/Menu/Panel_Stats only player", {.call = &ShowOnlyPlayer}},
};
