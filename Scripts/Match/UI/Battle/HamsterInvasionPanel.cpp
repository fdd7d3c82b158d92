/*
 * Asks the director on each frame what is going on and turns the answer into a state, which
 * decides what parts are on. OnFrame settles the state first, because the counters, the boss's
 * bar, the signs and the message of failure all depend on it. Only two things come as events: what
 * the director says, and changes of ammo.
 */
#include "HamsterInvasionPanel.h"

#include "Ammo.h"
#include "Boss.h"
#include "Drone.h"
#include "Engine/Data/Localization.h"
#include "Engine/Interface/Style.h"
#include "Engine/Interface/WidgetMotion.h"
#include "Events.h"
#include "HamsterInvasionController.h"
#include "Hostage.h"
#include "InterfaceController.h"
#include "WeaponData.h"

using Director = HamsterInvasionController;

static void Announce(const std::string& text, const std::string& icon) {
    if (InterfaceController::instance) InterfaceController::instance->Announce(text, icon);
}

void HamsterInvasionPanel::OnCreated() {
    // Nothing has changed yet, but this brings the parts in line with the first state; OnFrame
    // would only do so at the next change.
    SwitchState(state);
    HamsterInvasionController::onSay.Add({this, [](const std::string& text) { Announce(text, "bots"); }});
    Events::onWeaponAmmoChanged.Add({this, &HamsterInvasionPanel::TellOfCrates});
}

// Rounds and health decide the raid, and whoever looks for them only then has lost it.
void HamsterInvasionPanel::TellOfCrates(const std::string& weapon) {
    const bool isCarried = std::ranges::count(WeaponData::Instance().currentWeapons, weapon);
    // Told once only. A weapon that isn't carried, or a moment when the panel is off, doesn't use
    // the hint up, so a later change of ammo can still bring it.
    if (_knowsCrates || !isCarried || Ammo::HaveAmmo(weapon) || state == State::OFF) return;
    _knowsCrates = true;
    Announce(Localization::Text("story.crates"), "ammo");
}

void HamsterInvasionPanel::SwitchState(State newState) {
    state = newState;
    _counters->SetActive(state != State::OFF);
    _people->SetActive(state == State::SAVE_PEOPLE);
    for (const Ref<SceneObject>& part : bossFightStuff) part->SetActive(state == State::BOSS_FIGHT);
    // Going from the rescue to the boss leaves the message of failure alone; only switching off
    // takes it away.
    if (state == State::OFF) _failure->SetActive(false);
}

void HamsterInvasionPanel::OnFrame() {
    State wanted = Director::HasFightBegun() ? State::BOSS_FIGHT : State::SAVE_PEOPLE;
    // This overrules the choice above: a cutscene hides the panel even during a fight.
    if (!Director::IsRunning() || Cutscene::IsShown()) wanted = State::OFF;
    if (wanted != state) SwitchState(wanted);
    // With allCards at 2, the first two are on and the rest off.
    for (size_t i = 0; i < cards.size(); i++) cards[i]->SetActive(int(i) < Director::allCards);
    if (state == State::SAVE_PEOPLE) ShowPeople();
    if (state == State::BOSS_FIGHT) ShowBoss();
    ShowWhoCalls();
    SeeWhetherItFailed();
}

static void Show(const Ref<Label>& counter, int number) {
    const std::string text = std::to_string(number);
    // This runs on each frame. Without the comparison the motion would start over each time, not
    // just when the number changes.
    if (counter->Text() == text) return;
    counter->SetText(text);
    counter->Object()->GetOrAdd<WidgetMotion>()->Play("amount grows");
}
void HamsterInvasionPanel::ShowPeople() {
    Show(txtSaved, Director::allSaved);
    Show(txtKidnapped, Director::allKidnapped);
}
void HamsterInvasionPanel::ShowBoss() {
    // Fight() is used unchecked, so this may run only in BOSS_FIGHT, which OnFrame chooses once
    // the director says that the fight has begun.
    const Ref<Boss> boss = Director::Fight()->BossAI();
    // Without a boss, or with a maximum of 0, the bar is empty and nothing is divided by 0.
    bossHpBar->SetValue(boss && Director::data.bossHp > 0 ? Clamp01(boss->hp / Director::data.bossHp) : 0);
    const bool isShielded = boss && boss->IsImmortal();
    _bossFace->SetPicture(isShielded ? "icon shield" : "icon boss");
    _bossFace->SetColor(Style::ColorOf(isShielded ? "armor" : "text"));
    bossHpBar->SetColor(Style::ColorOf(isShielded ? "armor" : "danger"));
}

// Nobody helps those any more whose ship can't be hurt.
static bool Calls(const Hostage& person) {
    return person.kidnapped && std::ranges::none_of(Drone::AllInScene(), [&](const Ref<Drone>& ship) {
        return ship->IsShielded() && ship->Target() == person.Object();
    });
}
void HamsterInvasionPanel::ShowWhoCalls() {
    // Old signs go before new ones are made: those whose person is gone or no longer calls, and
    // all of them when the panel is off. The object is destroyed in the same step that drops it
    // from the list, so none stays on the screen unowned.
    std::erase_if(_signs, [this](const Ref<HelpSign>& sign) {
        const Ref<Hostage> person = sign->target ? sign->target->Get<Hostage>() : nullptr;
        if (state != State::OFF && person && Calls(*person)) return false;
        sign->Object()->Destroy();
        return true;
    });
    if (state == State::OFF) return;
    for (const Ref<Hostage>& person : Hostage::AllInScene()) {
        const auto isHis = [&](const Ref<HelpSign>& sign) { return sign->target == person->Object(); };
        // Each person has one sign at most, though this is asked on every frame.
        if (std::ranges::any_of(_signs, isHis) || !Calls(*person)) continue;
        const Ref<HelpSign>& sign = _signs.emplace_back(Copy(_sign, _sign->Parent())->Get<HelpSign>());
        sign->target = person->Object();
        sign->Object()->SetActive(true);
    }
}

void HamsterInvasionPanel::SeeWhetherItFailed() {
    // Judges the mission of the frame before, not the current one, so a failure is still noticed
    // when the director has moved on to another mission or to none.
    const Ref<SavePeople> before = std::exchange(_mission, Director::currentMission);
    if (!before || before->state != SavePeople::State::FAIL || state == State::OFF) return;
    // With 5 hostages and 3 of them kidnapped, the text speaks of the 2 who are left; with all 5
    // kidnapped it is the other text, with 5.
    const int people = int(before->Hostages().size()), left = people - before->kidnappedPeople;
    if (left > 0) _why->SetText(Localization::Text("story.why.left", left));
    else _why->SetText(Localization::Text("story.why.taken", people));
    _failure->SetActive(true);
}
