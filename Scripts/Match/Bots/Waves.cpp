/*
 * Runs a battle's waves of bots from a plan. Run is one long routine that sets the counts of a
 * wave, has Bring add its bots, and sleeps until OnBotDie has counted the last one down. Both
 * share _left, _toCome and _bots, so a bot that comes or dies has to pass through these methods.
 * Beside this, OnKill keeps a score for each kind of bot.
 */
#include "Waves.h"

#include "BotPanel.h"
#include "Events.h"
#include "MusicContainer.h"

void Waves::Begin(const WavePlan& plan) {
    // Run takes the size of the list less one, so an empty plan must not get there.
    if (plan.waves.empty()) return;  // nobody comes
    _plan = plan;
    _match = Object()->Get<BaseMatchController>();
    _byKind = _match->ActivePlayerList();
    Events::OnBotDie.Add({this, &Waves::OnBotDie});
    Events::OnPlayerKill.Add({this, &Waves::OnKill});
    Events::onReplay.Add({this, &Waves::GiveAir});
    _match->Start(Run());  // ends with the match
}
// Whoever comes back isn't at once among those who killed him.
void Waves::GiveAir() {
    if (BotPanel::Instance) BotPanel::Instance->GiveAir(_plan.from);
}

Routine Waves::Run() {
    for (;; co_await Seconds(_plan.rest)) {
        // With three waves planned and _current at 5, min(5, 2) picks the last one again.
        const WavePlan::Wave& wave = _plan.waves[std::min(size_t(_current), _plan.waves.size() - 1)];
        if (wave.kinds.empty()) co_return Log::Error("Nobody is planned for wave " + std::to_string(_current + 1));
        BattleResults::Wave = ++_current;
        _left = _toCome = wave.bots;
        onWave(_current);
        onEnemies(_left);
        constexpr float someCome = 0.5f;
        MusicContainer::FeelDanger(someCome);
        for (int i = 0; i < _plan.atOnce && _toCome > 0; i++) Bring(wave);
        for (double next = Time::Now() + double(_plan.between); _toCome > 0; Bring(wave)) {
            co_await Until([this, next] { return int(_bots.size()) < _plan.fewest || Time::IsReached(next); });
            // Only a time that was reached moves on. With 5 seconds between, a bot that comes
            // early at 3, because few live, leaves the next one due at 5.
            if (Time::IsReached(next)) next += double(_plan.between);
        }
        co_await Until([this] { return _left == 0; });
    }
}
void Waves::Bring(const WavePlan::Wave& wave) {
    // Counts those brought before this one, then takes it off. Of 6 bots with 4 at once, the fifth
    // finds 6 - 2 = 4 and is the first late one.
    const bool isLate = wave.bots - _toCome-- >= _plan.atOnce;
    const std::string& kind = wave.kinds[size_t(Random::Between(0, int(wave.kinds.size())))];
    const Participant bot = _match->AddBot(kind, false, 1, false);
    _bots.push_back(bot);
    if (BotPanel::Instance) BotPanel::Instance->SpawnBot(bot, _plan.from, isLate && int(_bots.size()) <= _plan.hunters);
    HuntWhenFew();
}

// Nobody has to look for the last ones of a wave, also when they came after all others had died.
void Waves::HuntWhenFew() const {
    if (_toCome <= _plan.hunters && int(_bots.size()) <= _plan.hunters && BotPanel::Instance)
        BotPanel::Instance->HuntThePlayer();
}

void Waves::OnBotDie(const Participant& bot) {
    // A bot that isn't in the list, or was already taken out, must not lower _left.
    if (!std::erase(_bots, bot)) return;
    _match->RemoveBot(bot);
    onEnemies(--_left);
    HuntWhenFew();
    if (_left) return;
    MusicContainer::Relax();
    onCleared(_current);
}

// --- Who killed whom
void Waves::OnKill(const Participant& killer, const Participant& target, const std::string&) {
    if (!killer || !target) return;
    if (target->IsMyPlayer()) KindOf(killer)->Kills++;
    if (killer->IsMyPlayer()) KindOf(target)->Deaths++;  // bots also hit each other
}
Waves::Participant Waves::KindOf(const Participant& bot) {
    // "stoker#3" becomes "stoker"; an id without the sign stays whole, as rfind then gives npos.
    const std::string kind = bot->Id.substr(0, bot->Id.rfind('#'));
    const auto known = std::ranges::find(_byKind, kind, &VirtualPlayer::Id);
    if (known != _byKind.end()) return *known;
    const Participant made = std::make_shared<VirtualPlayer>();
    made->Id = kind;
    made->Nickname = bot->Nickname;
    made->PlayerType = PlayerType::Bot;
    return _byKind.emplace_back(made);
}
