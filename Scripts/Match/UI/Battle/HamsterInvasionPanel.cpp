#include "HamsterInvasionPanel.h"

#include "Boss.h"
#include "Engine/Data/Localization.h"
#include "Engine/Interface/WidgetMotion.h"
#include "HamsterInvasionController.h"
#include "Hostage.h"

using Story = HamsterInvasionController;

void HamsterInvasionPanel::OnCreated() {
    instance = this;
    for (const Ref<SceneObject>& card : cards) card->SetActive(false);
    SwitchState(state);
    Story::onTurn.Add({this, &HamsterInvasionPanel::LookAtStory});
}
void HamsterInvasionPanel::LookAtStory() {
    SwitchState(!Story::IsRunning() ? State::OFF : Story::HasFightBegun() ? State::BOSS_FIGHT : State::SAVE_PEOPLE);
    for (size_t i = 0; i < cards.size(); i++)
        if (int(i) < Story::allCards) cards[i]->SetActive(true);
}

void HamsterInvasionPanel::SwitchState(State newState) {
    state = newState;
    _counters->SetActive(state != State::OFF);
    _people->SetActive(state == State::SAVE_PEOPLE);
    for (const Ref<SceneObject>& part : bossFightStuff) part->SetActive(state == State::BOSS_FIGHT);
    if (state == State::OFF) _failure->SetActive(false);
    if (state == State::BOSS_FIGHT) ShowBoss();
}
void HamsterInvasionPanel::ActivateCard() {
    const auto next = std::ranges::find_if(cards, [](const Ref<SceneObject>& card) { return card && !card->OwnActive(); });
    if (next != cards.end()) (*next)->SetActive(true);
}

void HamsterInvasionPanel::OnFrame() {
    ShowWhoCalls();
    if (state == State::SAVE_PEOPLE) ShowPeople();
    if (state == State::BOSS_FIGHT) ShowBoss();
    SeeWhetherItFailed();
}

static void Show(const Ref<Label>& counter, int number) {
    const std::string text = std::to_string(number);
    if (counter->Text() == text) return;
    counter->SetText(text);
    counter->Object()->GetOrAdd<WidgetMotion>()->Play("amount grows");
}
void HamsterInvasionPanel::ShowPeople() {
    Show(txtSaved, Story::allSaved);
    Show(txtKidnapped, Story::allKidnapped);
}
void HamsterInvasionPanel::ShowBoss() {
    const Ref<Boss> boss = Story::Fight() ? Story::Fight()->BossAI() : nullptr;
    bossHpBar->SetValue(boss && Story::data.bossHp > 0 ? Clamp01(boss->hp / Story::data.bossHp) : 0);
    _untouchable->SetActive(boss && boss->IsImmortal());
}

void HamsterInvasionPanel::ShowWhoCalls() {
    std::erase_if(_signs, [this](const Ref<HelpSign>& sign) {
        const Ref<Hostage> person = sign && sign->target ? sign->target->Get<Hostage>() : nullptr;
        if (state != State::OFF && person && person->kidnapped) return false;
        if (sign) sign->Object()->Destroy();
        return true;
    });
    for (const Ref<Hostage>& person : Hostage::AllInScene()) {
        if (state == State::OFF || !person->kidnapped || std::ranges::count(_signs, person->Object(), [](const auto& sign) { return sign->target; })) continue;
        const Ref<HelpSign>& sign = _signs.emplace_back(Copy(_sign, _sign->Parent())->Get<HelpSign>());
        sign->target = person->Object();
        sign->Object()->SetActive(true);
    }
}

void HamsterInvasionPanel::SeeWhetherItFailed() {
    const Ref<SavePeople> before =
        std::exchange(_mission, Story::currentMission && Story::currentMission->state == SavePeople::State::PROCESS ? Story::currentMission : nullptr);
    if (!before || before->state != SavePeople::State::FAIL || state == State::OFF) return;
    const int people = int(before->Hostages().size()), left = people - before->kidnappedPeople;
    _why->SetText(left > 0 ? Localization::Text("story.why.left", left) : Localization::Text("story.why.taken", people));
    _failure->SetActive(true);
}
