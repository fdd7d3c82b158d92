/*
 * Queues the kills that KillingInfo reports and shows them one after the other. ShowKillInfo puts
 * a message at the end, or adds a blast to one that waits, and starts ShowAnimation unless it is
 * running. That routine takes messages from the front until none is left, so a kill that comes
 * meanwhile is shown by the same run.
 */
#include "KillBanner.h"

#include "BattleRoyaleController.h"
#include "Engine/Data/Localization.h"
#include "ModeController.h"
#include "ModeRules.h"

// The player's place or victory takes the banner's place on the screen.
// The kill that decides the match may be heard of after it.
void KillBanner::OnCreated() {
    KillingInfo::onShowKillInfo.Add({this, &KillBanner::ShowKillInfo});
    BattleRoyaleController::onObserve.Add({this, [this](int, int) { Object()->SetActive(false); }});
    constexpr float belowSight = 64;
    // Against flying enemies the banner's upper edge hangs 64 units below the middle of the panel,
    // instead of where the layout has it.
    if (ModeController::Rules().enemiesFly)
        Object()->Get<Widget>()->top = {Object()->GetAbove<Panel>()->Object(), 0.5f, -belowSight};
}
void KillBanner::OnDeactivated() {
    // What still waits would otherwise be told late, when the banner is switched on again.
    _killingMessages.clear();
    _banner->SetActive(false);
}

// One blast that kills several is told once, with all of their experience.
void KillBanner::ShowKillInfo(const KillingInfo::KillingMessage& message) {
    // The event still arrives while the banner is hidden, for instance after onObserve. Nothing
    // may be queued then.
    if (!Object()->IsActive()) return;
    constexpr auto blast = KillingInfo::TypeKill::ExplosionKill;
    // Only waiting messages are searched. A blast that is already on the screen has left the
    // queue, so a further victim of it gets a banner of its own.
    const auto same = std::ranges::find(_killingMessages, blast, &KillingInfo::KillingMessage::typeKill);
    if (message.typeKill == blast && same != _killingMessages.end()) {
        // Two waiting victims worth 100 and 150 become one banner with 250. The range is that of
        // the latest.
        same->expKill += message.expKill;
        same->killingRange = message.killingRange;
    } else _killingMessages.push_back(message);
    if (!_routineKiller.IsRunning()) _routineKiller = Start(ShowAnimation());
}

Routine KillBanner::ShowAnimation() {
    constexpr double stays = 2, hurries = 0.6;
    while (!_killingMessages.empty()) {
        Write(_killingMessages.front());
        // Taken out before the wait, so that an empty queue means that nobody else is waiting.
        _killingMessages.pop_front();
        _banner->SetActive(true);
        _banner->Get<WidgetMotion>()->Play("banner comes");
        const double begin = Time::Now();
        // The limit is chosen anew at each check. A kill that comes after 0.2 seconds lets this
        // banner stay until 0.6; one that comes after 1 second ends it at once.
        co_await Until([this, begin] { return Time::Now() - begin >= (_killingMessages.empty() ? stays : hurries); });
    }
    _banner->SetActive(false);
}

void KillBanner::Write(const KillingInfo::KillingMessage& message) const {
    using enum KillingInfo::TypeKill;
    struct Look {
        const char *icon, *text;
    };
    static const std::map<KillingInfo::TypeKill, Look> looks{
        {Common, {"kills", "kill.one"}},
        {Butcher, {"knife", "kill.melee"}},
        {HeadShot, {"headshot", "kill.head"}},
        {ExplosionKill, {"explosion", "kill.blast"}},
        {DoubleKill, {"kills", "kill.double"}},
        {TripleKill, {"kills", "kill.triple"}},
        {Destroyer, {"kills", "kill.four"}},
        {Multikill, {"kills", "1113"}},
        {Flagship, {"boss", "kill.flagship"}},
    };
    // Throws for a kind that isn't in the table: a new TypeKill that is reported here needs an
    // entry above.
    const Look& look = looks.at(message.typeKill);
    _icon->SetPicture(std::string("icon ") + look.icon);
    const bool isSpecial = message.typeKill != Common;
    _icon->SetWidth(Length::Fixed(isSpecial ? 44 : 28));
    _icon->SetHeight(Length::Fixed(isSpecial ? 44 : 28));
    _text->SetRole(isSpecial ? "banner" : "counter");
    // Only this kind tells a number: a range of 6 adds ": 6" to the text.
    const std::string count = message.typeKill == Multikill ? ": " + std::to_string(message.killingRange) : "";
    _text->SetText(Localization::Text(look.text) + count);
    _labelEXP->Object()->SetActive(message.expKill != 0);
    _labelEXP->SetText("+" + std::to_string(message.expKill) + " " + Localization::Text("0138"));
}
