#include "LoadingMode.h"

#include <map>

#include "Engine/Data/Localization.h"
#include "Engine/Interface/Label.h"
#include "GameMode.h"
#include "ModeController.h"

void LoadingMode::OnActivated() {
    static const std::map<GameMode, const char*> keys{
        {GameMode::DeathMatch, "0087"}, {GameMode::TeamBattle, "0088"}, {GameMode::BattleRoyale, "mode.battleRoyale"}, {GameMode::Arena, "mode.arena"}};
    const auto key = keys.find(GameMode(ModeController::ModeGame()));
    Object()->Child("Mode")->Get<Label>()->SetText(key == keys.end() ? "" : Localization::Text(key->second));
}
