/*
 * Measures how long the forms get that a game posts when its player owns everything, and holds the
 * limits of FormLimits against those lengths. The fixture puts a callback in place of the DAL's
 * transport, which passes nothing on and keeps the longest encoded length for each route. The test
 * fills the account first, then adds noisy skins and a full map, and at last compares the routes
 * it has seen with their limits. A route that none of these steps calls is not compared.
 */
#include "Services/FormLimits.h"

#include <gtest/gtest.h>

#include "AchievementController.h"
#include "BlueprintController.h"
#include "Dal/DAL/Api/MapCraftAPI.h"
#include "Dal/Marrow/Common/GameService.h"
#include "Engine/Maths/Random.h"
#include "Engine/Models/ModelData.h"
#include "FillabilityIndicator.h"
#include "GameWorld.h"
#include "ItemKind.h"
#include "PrizeManager.h"
#include "PrizeType.h"
#include "SharedMap.h"
#include "TextureTexts.h"
#include "Tools/Panels/PanelTables.h"
#include "UserSkinsCustom.h"

// What the game of somebody sends who has everything.
struct Forms : LoggedInWorld {
    std::map<std::string, size_t> longest;  // on each route, as it travels

    Forms() {
        LoadPanelTables();
        SignInNowhere(10'000'000);
        StoredSettings::OpenAccount("his");
        // A plus has to be escaped in a form, as %2B, so these 44 characters travel as 132.
        DAL::Settings::Token = std::string(44, '+');
        DAL::Settings::UseCustomTransport = true;
        // Both hooks get the same callback, so a form is measured whichever of the two ways it
        // takes.
        DAL::Settings::DataTaskToWorker = DAL::WebController::ExternalRequestToServer =
            [this](const DAL::DataTransportTask& task, const auto&, const auto&) {
                // A new route starts at 0 here, and a shorter form sent later doesn't lower what
                // is known.
                size_t& known = longest[task.Route()];
                known = std::max(known, Http::EncodeForm(task.Parameters).size());
            };
    }

    static void OwnEverything() {
        for (const ItemKind& kind : ItemKind::All())
            for (const ItemKind::Table& table : kind.tables)
                for (const std::string& item : GameData::Items(table.name)) {
                    if (!kind.give || kind.type == PrizeType::BR_PRINT_PACK) continue;
                    kind.give(item, 1'000);
                    if (kind.comesOfShards)
                        PrizeManager::GetReward(PrizeType::SHARD, item, 1'000, CurrencyLogCategory::CHEST);
                    // The condition asks for kind.upgrade before each call, so a kind that can't
                    // be upgraded is passed over.
                    for (int level = 0; kind.upgrade && level < 10; level++) kind.upgrade(item);
                }
        for (BattleRoyale::Item& item : BlueprintController::Instance().MyItemsData()) item.level = item.prints = 100;
        BlueprintController::Instance().SaveData();
        AchievementController::Progress paid;
        for (const char* const achievement : Marrow::Common::GameService::Achievements) paid[achievement] = true;
        AchievementController::SetProgress(paid);
    }
    static std::string NoisySkin() {
        const Texture skin = TextureTexts::BlankSkin().Copy();
        // Random colours leave compression next to nothing to save, so the text doesn't come out
        // shorter than that of a drawn skin.
        for (int y = 0; y < skin.Height(); y++)
            for (int x = 0; x < skin.Width(); x++)
                Texture(skin).SetPixel(x, y, {Random::Share(), Random::Share(), Random::Share(), 1});
        return TextureTexts::ConvertTextureToString(skin);
    }
    // As many blocks as there can be, each anywhere and turned anyhow.
    static UserMaps::Map FullMap() {
        const auto trianglesOf = [](const std::string& block) {
            return int(ModelData::Find(block)->indices.size() / 3);
        };
        // The block with the fewest triangles fits most often into the limit on triangles. It must
        // have at least one, or the loop below would never end.
        const std::string smallest = *std::ranges::min_element(GameData::Items("BuildElements"), {}, trianglesOf);
        UserMaps::Map map;
        map.mapName = "My island";
        // The last block may go beyond the limit: with a limit of 100 and 12 triangles a block,
        // the loop still runs at 96 and makes nine blocks.
        for (int triangles = 0; triangles < FillabilityIndicator::maxCountTriangles;
             triangles += trianglesOf(smallest)) {
            auto& block = map.products.emplace_back();
            block.SetName(smallest);
            // From -180 to -100 a number has a sign and three digits before the point, so it is
            // long when written as text.
            for (float* const one : {&block.pX, &block.pY, &block.pZ, &block.rX, &block.rY, &block.rZ})
                *one = Random::Between(-180.f, -100.f);
        }
        return map;
    }
};

TEST_F(Forms, MayBeThreeTimesAsLongAsAnyHonestOne) {
    OwnEverything();
    for (const std::string& skin : GameData::Items("CustomSkins")) UserSkinsCustom::AddSkin(skin, NoisySkin());
    const UserMaps::Map map = FullMap();
    DAL::Legacy::MapCraftAPI::SaveMap(*map.mapName, true, map);
    DAL::Common::MapCacheAPI::Save(SharedMap::Pack(map), *map.mapName);
    size_t all = 0;
    for (const auto& [route, size] : longest) {
        constexpr size_t isLong = 10'000;
        EXPECT_GE(FormLimits::Of(route), 3 * size) << route;
        // Only long forms are held to an upper bound as well: a longest form of 20'000 needs a
        // limit of at least 60'000 and below 80'000. Short ones may have any room above three
        // times their length.
        if (size > isLong) EXPECT_LT(FormLimits::Of(route), 4 * size) << route;
        all += size;
    }
    EXPECT_GE(FormLimits::OfWhole, 3 * all);
}
