/*
 * Lets the player pick a story mission and start it, and fills in the stars won in each. Missions
 * are numbered from 1 in the order of storyMissions, so an index into the vector is the number
 * less 1. OnShow clears the stars and starts ShowStars, which merges results that still wait to be
 * sent with those of the server and asks again until it gets an answer.
 */
#include "SelectMissionPanel.h"

#include "Dal/DAL/Api/ProgressAPI.h"
#include "Engine/Data/Json.h"
#include "Engine/Data/Localization.h"
#include "MenuType.h"
#include "PostponeController.h"
#include "RelayController.h"

using DAL::Legacy::QuestsAPI;

void SelectMissionPanel::ShowPanel() { MenuEvents::OpenMenuEvent(MenuType::SelectMissionAdventure); }

void SelectMissionPanel::OnCreated() {
    for (int number = 1; const Ref<StoryMission>& mission : storyMissions) {
        // The number is captured by value, so each button keeps its own while the loop counts on.
        mission->Object()->Get<Button>()->onClick.Add({this, [this, number] { SelectMission(number); }});
        number++;
    }
}
void SelectMissionPanel::OnShow() {
    for (const Ref<StoryMission>& mission : storyMissions) mission->SetRecord(0);
    SelectMission(1);
    _silent->SetActive(false);
    // The routine of an earlier showing ends first, so that two of them don't write the stars side
    // by side.
    _asking.Stop();
    _asking = Start(ShowStars());
}

void SelectMissionPanel::SelectMission(int num) {
    _selectedMission = Clamp(num, 1, int(storyMissions.size()));
    for (size_t i = 0; i < storyMissions.size(); i++) storyMissions[i]->SetSelected(int(i) + 1 == _selectedMission);
    _labelDescription->SetText(Localization::Text(storyMissions[size_t(_selectedMission) - 1]->descriptionKey));
}

// Also those that the services haven't heard of yet. As long as
// they don't answer the player reads that there may be more.
Routine SelectMissionPanel::ShowStars() {
    constexpr float pause = 5;
    std::map<int, int> stars;
    // The better count wins: 2 unsent and 3 from the server give 3. A mission met for the first
    // time starts from 0.
    const auto add = [&](int mission, int count) { stars[mission] = std::max(stars[mission], count); };
    for (const DAL::DataTransportTask& change : PostponeController::Unsent(QuestsAPI::Results.set)) {
        Marrow::Common::Quests::StatQuestEndRequest won;
        if (Json::Read(change.Field("data"), won)) add(won.QuestId, won.Star1 + won.Star2 + won.Star3);
    }
    while (true) {
        const auto reply = QuestsAPI::GetStats();
        co_await reply->WaitUntilComplete();
        const bool isAnswered = reply->Succeeded();
        if (isAnswered && reply->Result()->Items)
            for (const auto& kept : *reply->Result()->Items) add(kept.Id, kept.Stars);
        // Reached after a failed answer too, so the unsent results show while the server is
        // silent.
        for (size_t i = 0; i < storyMissions.size(); i++) storyMissions[i]->SetRecord(stars[int(i) + 1]);
        _silent->SetActive(!isAnswered);
        if (isAnswered) co_return;
        co_await RealSeconds(pause);
    }
}

void SelectMissionPanel::StartStoryMode() {
    RelayController::PrepareOfflineGame(storyMissions[size_t(_selectedMission) - 1]->missionMode);
}
