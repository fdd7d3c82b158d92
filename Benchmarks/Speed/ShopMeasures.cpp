/*
 * Measures the shop in four ways: how soon it appears, the longest picture while its pages and
 * items are looked at, scrolling through a long list, and the memory left after many visits. Every
 * measure is a constant at namespace scope, made of a title and a function. Each function begins
 * with EnterGarage, which loads the garage scene anew, then opens the shop and moves the game on
 * with Run.
 */
#include <malloc.h>

#include <algorithm>
#include <limits>
#include <set>

#include "ArmorController.h"
#include "Engine/Data/Files.h"
#include "Engine/Interface/ScrollView.h"
#include "Engine/Program/Window.h"
#include "Engine/Time/Frame.h"
#include "ItemLoader.h"
#include "Measure.h"
#include "MenuController.h"
#include "MenuType.h"
#include "ShopController.h"
#include "ThreadTimes.h"
#include "Tools/Panels/PanelTables.h"
#include "UserData.h"

namespace {
    // Each frame is given the same step of 1/60, however long it really takes, so Run(60) is one
    // second to the game.
    void Run(int frames) {
        for (int i = 0; i < frames; i++) Frame::Run(1 / 60.);
    }

    // A player who is home for the first time since the start, so that all is still to be read.
    void EnterGarage() {
        Window::Open("Speed", 1280, 720);
        Files::SetFolder("build/speed");
        LoadPanelTables();
        SignInNowhere();
        ArmorController::LoadArmorList();
        // Set before the scene is loaded, so that the garage starts with this level and these
        // coins.
        UserData::Level = 12;
        UserData::Coins = UserData::Energy = 5000;
        Scenes::Load("GaragePlayer");
        Run(60);
        // Needs MenuController::Instance, so it comes after the scene and its first 60 frames; 30
        // more pass before the caller goes on.
        MenuController::Instance->CloseAll();
        Run(30);
    }
    void OpenShop() { MenuEvents::OpenMenuEvent(MenuType::Shop); }

    // The picture comes to the screen when the next one begins.
    const Measure opening("the shop, from the press to its first picture", [] {
        // Stays outside of what Took is given, so loading the garage is not part of the time.
        EnterGarage();
        return Measure::Once(140, [] {
            return Measure::Took([] {
                OpenShop();
                Run(2);
            });
        });
    });

    // Each page is opened, and each item of it chosen.
    double LongestPicture() {
        double longest = 0;
        // Does one deed and runs one frame, then keeps the greatest work seen so far: looks of 9,
        // 31 and 12 ms leave 31.
        const auto look = [&](const Measure::Deed& at) {
            const ThreadTimes before = ThreadTimes::Now();
            at();
            Run(1);
            longest = std::max(longest, ThreadTimes::Now().LongestSince(before));
            // These frames come after the reading, so work left over falls between two looks and
            // counts for neither.
            Run(3);
        };
        for (const std::string& category : ItemLoader::Categories()) {
            // A set, since items can share a page: Head, Head and Body make two pages to open.
            std::set<std::string> pages;
            for (const ShopItem& item : ItemLoader::GetItemList(category)) pages.insert(item.ShopCategory);
            for (const std::string& page : pages) {
                look([&] { ShopController::instance->OpenShop(category, page); });
                const Ref<SceneObject> shop = ShopController::instance->Object();
                // The slots are listed once the page is open. One may be gone when its turn comes,
                // after the clicks before it, and is then passed over.
                for (const Ref<ShopSlot>& slot : shop->GetAllBelow<ShopSlot>(Switched::LeftOut))
                    if (slot) look([&] { slot->Object()->Get<Button>()->Click(); });
            }
        }
        return longest;
    }
    const Measure tour("the longest picture of a look at all that the shop has", [] {
        EnterGarage();
        OpenShop();
        return Measure::Once(55, &LongestPicture);
    });

    // Moves a list up and down.
    class Scroller : public Component {
        void OnFrame() override {
            const Ref<ScrollView> view = Object()->Get<ScrollView>();
            // The factor swings between 0 and 1 with a period of 8 seconds: after 4 seconds it is
            // 1, after 6 the remainder of 1.5 is -0.5 and gives 0.5, after 8 it is 0 again.
            view->SetPosition(view->Range() * std::abs(std::remainder(float(Time::Now()) / 4, 2.f)));
        }
        DESCRIBE(Scroller, (Component), ())
    };
    const Measure scrolling("scrolling through all that the shop has, on one page", [] {
        EnterGarage();
        OpenShop();
        ShopController::instance->OpenShop("Armor", "Head");
        const Ref<SceneObject> shop = ShopController::instance->Object();
        // The pattern for the copies below, which join it under the same parent. The page opened
        // above must therefore have a slot.
        const Ref<SceneObject> slot = shop->GetBelow<ShopSlot>(Switched::LeftOut)->Object();
        for (const std::string& category : ItemLoader::Categories())
            for (const ShopItem& item : ItemLoader::GetItemList(category))
                Copy(slot, slot->Parent())->Get<ShopSlot>()->SetItem(item, false);
        // Scroller looks for the ScrollView on its own object, so it must be added there and not
        // to the slot.
        slot->GetAbove<ScrollView>()->Object()->Add<Scroller>();
        Run(30);
        return Measure::Pictures({1.5, 8});
    });

    const Measure memory("memory after the shop was opened 100 times", [] {
        EnterGarage();
        const auto visit = [](int times) {
            for (int i = 0; i < times; i++) {
                OpenShop();
                ShopController::instance->OpenShop("Guns", "3");
                Run(2);
                MenuEvents::CloseMenuEvent(MenuType::Shop);
                Run(4);
            }
        };
        // Pictures in the making hold some megabytes, each time others.
        const auto atRest = [] {
            // Starts at the greatest value, so that the first reading replaces it; readings of
            // 812, 805 and 809 give 805.
            size_t least = std::numeric_limits<size_t>::max();
            for (int i = 0; i < 60; i++) {
                Run(1);
                least = std::min(least, mallinfo2().uordblks);
            }
            return double(least);
        };
        visit(10);  // what is loaded once
        const double before = atRest();
        // Counted after the first ten visits, as the memory is, so that what stays loaded for good
        // is not held against the shop.
        const size_t things = Scenes::FindAll<Component>().size();
        visit(100);
        const double after = atRest();
        // This goes to the log alone; the measure still returns its figure for the memory.
        if (Scenes::FindAll<Component>().size() > things) Log::Error("Something of the shop is still in the garage");
        return Measure::AtMost(1, (after - before) / 1e6, "MB more");
    });
}
