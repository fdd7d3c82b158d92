/*
 * Plays random evenings in the shop while the services fail or stop, then kills the game and
 * compares what is owned before and after the new start. PressAnything chooses one action in each
 * of a thousand rounds, and Owned takes the snapshots. The seed is the parameter of the test, so
 * an evening's choices can be drawn again from its number.
 */
#include "AddToPlayer.h"
#include "Engine/Interface/Button.h"
#include "Engine/Maths/Random.h"
#include "ItemKind.h"
#include "ItemLoader.h"
#include "MenuController.h"
#include "MenuType.h"
#include "StartedGame.h"

// Somebody presses whatever there is in the shop and the bank, twice or thrice, while now and then something goes
// wrong. Nothing may fail, and on the next day he has what he was shown.
struct ShopEvening : StartedGame, testing::WithParamInterface<int> {
    template <class T>
    static T Any(const std::vector<T>& all) {
        // The upper bound is left out of the draw, so the index stays within the list. An empty
        // list has nothing to give; callers make sure there is something.
        return all[size_t(Random::Between(0, int(all.size())))];
    }
    static std::string PressAnything() {
        if (Scenes::Active().Name() != "GaragePlayer") return "nothing";
        if (!MenuController::IsAnyOpened()) {
            MenuEvents::OpenMenuEvent(Any<MenuType>({MenuType::Shop, MenuType::Bank, MenuType::WinterSkins}));
            return "opened";
        }
        const auto menus = MenuController::Instance->GetOpenedMenus();
        // Menus may lie over one another, and a player can only reach the highest.
        const Ref<MenuBase> top =
            *std::ranges::max_element(menus, {}, [](const auto& menu) { return menu->BaseLayer(); });
        std::vector<Ref<Button>> buttons = top->Object()->GetAllBelow<Button>(Switched::LeftOut);
        // About one round in twenty may leave; otherwise the menus would be closed too soon to get
        // deep into them.
        const bool isLeaving = Random::Between(0, 20) == 0;
        std::erase_if(buttons, [&](const auto& one) {
            const std::string& name = one->Object()->Name();
            return one->State() == ButtonState::Disabled || ((name == "close" || name == "back") && !isLeaving);
        });
        if (buttons.empty()) {
            top->Close();
            return "closed";
        }
        const Ref<Button> button = Any(buttons);
        // Put together before the clicks, because a click can destroy the button.
        const std::string name = top->Object()->Name() + "/" + button->Object()->Name();
        // One to three clicks, which end early when the button is gone.
        for (int i = Random::Between(1, 4); i > 0 && button; i--) button->Click();
        return name;
    }
    // Coins and gems are in the same map as the goods, so a payment that is lost or taken twice
    // shows too. Goods that are used up are compared by amount, the others by level.
    static std::map<std::string, int> Owned() {
        std::map<std::string, int> all{{"coins", UserData::Coins}, {"gems", UserData::Energy}};
        for (const std::string& category : ItemLoader::Categories())
            for (const ShopItem& item : ItemLoader::GetItemList(category))
                if (item.IsOwned())
                    all[item.ItemId] = item.Kind().amount ? item.Kind().amount(item.ItemId) : item.Level();
        return all;
    }
};

TEST_P(ShopEvening, BringsWhatWasShown) {
    Random::Seed(uint64_t(GetParam()));
    Options::Read({"--set", "StorePays=Always"});
    EnterGarage();
    AddToPlayer::AddCoins(20000);
    AddToPlayer::AddEnergy(500);
    UserData::Level = 30;
    for (int i = 0; i < 1000; i++) {
        const std::string pressed = PressAnything();
        if (Random::Between(0, 60) == 0)
            Fault(
                Any<std::string>({"500", "blank", "cut", "nonsense"}) + " * " + std::to_string(Random::Between(1, 9)));
        if (Random::Between(0, 300) == 0) {
            services.Kill();
            Run(Random::Between(0.f, 10.f));
            services.Start();
        }
        for (int frame = Random::Between(0, 6); frame > 0; frame--) {
            // The services need real time to answer, while the frames below only advance the time
            // of the game.
            std::this_thread::sleep_for(std::chrono::microseconds(200));
            Frame::Run(0.05);
        }
        for (const std::string& error : TakeErrors())
            EXPECT_EQ(error.find("is used here that is absent"), error.npos) << error << " after " << pressed;
    }
    // The snapshot may be taken only when no purchase waits for confirmation and the server lacks
    // nothing; what is still on its way could be lost with the killed game.
    const auto isAllThere = [] {  // and he is: when his session has ended, the game begins anew
        return Scenes::Active().Name() == "GaragePlayer" &&
            StoredSettings::Account().Get("StoreUnconfirmed", "[]") == "[]" && !ServerCopy::IsAnyMissing();
    };
    EXPECT_TRUE(RunUntil(isAllThere));
    RunFrames(3);
    const auto shown = Owned();
    KillGame();
    EnterGarage();
    // The result isn't checked here, as the comparison below also prints what differs.
    RunUntil([&] { return Owned() == shown; });
    EXPECT_EQ(Owned(), shown);
}
INSTANTIATE_TEST_SUITE_P(Evenings, ShopEvening, testing::Range(1, 4));
