#pragma once
#include "AdvertisementBuff.h"
#include "AdvertisingViewer.h"
#include "MenuBase.h"
#include "RelayController.h"

// Offers an advertisement before a battle, which follows in any case.
// Parameters: its mode; for one with others, whether on maps that players built.
class AdvPropositionPanel : public MenuBase {
public:
    void WatchAdvertisement() {
        const auto goOn = [params = Params()] { Battle(params); };
        AdvertisingViewer::PrepareToShow(AdViewCategory::MATCH_START, &AdvertisementBuff::AdvertisementWatched, goOn);
        Close();
    }
    void StraightToBattle() {
        Close();
        Battle(Params());
    }

private:
    static void Battle(const MenuParams& params) {
        const int mode = params.At<int>(0);
        if (mode < 0) RelayController::StartOfflineGame(mode);
        else RelayController::JoinMap(mode, params.At<bool>(1));
    }

    DESCRIBE(AdvPropositionPanel, (MenuBase), (WatchAdvertisement, StraightToBattle))
};
