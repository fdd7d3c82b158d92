/*
 * Tells the player what became of his changes. ShowSoon starts Tell, which gives the sending a few
 * seconds and then picks one text from what PostponeController and TransferController know;
 * KeepDraft reports a disk that takes nothing.
 */
#include "SaveNotice.h"

#include <algorithm>

#include "Engine/Data/Localization.h"
#include "Messages.h"
#include "PostponeController.h"
#include "TransferController.h"

void SaveNotice::Begin() {
    const auto remember = [this](const DAL::DataTransportTask& change) { _impossible.insert(change.Route()); };
    TransferController::onImpossible.Add({this, remember});
}
bool SaveNotice::KeepDraft(const std::map<std::string, std::optional<StoredSettings::Value>>& draft) {
    // The message comes only on the turn from kept to not kept, so a row of failed drafts is told
    // once.
    const bool isKept = StoredSettings::Account().Change(draft), wasFull = std::exchange(_isDiskFull, !isKept);
    if (!isKept && !wasFull) Messages::Show(Localization::Text("notice.disk.unsaved"), 8);
    return isKept;
}
void SaveNotice::ShowSoon(const std::string& route, bool (*areSent)()) {
    const Ref<SaveNotice> notice = Instance();
    if (!notice) return;
    // Forgets earlier trouble on this route, so that only what is reported from now on counts in
    // Tell.
    notice->_impossible.erase(route);
    notice->Start(notice->Tell(route, areSent));
}
Routine SaveNotice::Tell(std::string route, bool (*areSent)()) {
    constexpr float patience = 4, readable = 3;
    const double until = Time::Real() + patience;
    while (!areSent() && Time::Real() < until) co_await NextFrame();
    const auto isRefused = [&](const DAL::DataTransportTask& change) { return change.Route() == route; };
    const char* text = PostponeController::CanSave() ? "notice.unsent" : "notice.disk.unsaved";
    // Later choices outrank earlier ones: a refusal on the route wins even when areSent says yes.
    if (areSent()) text = "0048";
    if (_impossible.contains(route) || std::ranges::any_of(PostponeController::Refused(), isRefused))
        text = "notice.refused";
    Messages::Show(Localization::Text(text), readable);
}
