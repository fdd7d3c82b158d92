/*
 * Reads the days of the marathon from configured JSON, and turns a prize into coins or gems by its
 * price. A day that can't be read or given is logged and left out, so those after it move up in
 * the list.
 */
#include "Marathon.h"

#include <algorithm>

#include "ConfigurationValues.h"
#include "Engine/Data/Json.h"
#include "Engine/Data/StoredSettings.h"
#include "Engine/Engine.h"
#include "Engine/Log/Log.h"
#include "Engine/Maths/Random.h"
#include "Price.h"
#include "Prize.h"

namespace SoftTasks {
    std::vector<std::shared_ptr<SoftTask>> Marathon::GetAllMarathonTasks() {
        std::vector<std::shared_ptr<SoftTask>> tasks;
        std::string mistake;
        Json days;
        const std::string text = ConfigurationValues::GetConfigurationStringByPlatform("NewMarathonPrizes");
        if (!text.empty() && !Json::Parse(text, days, &mistake))
            Log::Error("The prizes of the marathon can't be read: " + mistake);
        for (size_t i = 0; i < days.Size(); i++) {
            SoftTask task;
            if (!Json::Read(days[i].Print(), task, &mistake))
                Log::Error("A day of the marathon is left out: " + mistake);
            else if (!Prize{task.prizeType, task.prizeId, "", task.rewardCount}.CanBeGiven())
                Log::Error("A day of the marathon brings nothing that can be given: " + days[i].Print());
            else tasks.push_back(std::make_shared<SoftTask>(task));
        }
        return tasks;
    }

    void Marathon::ReplacePrize(SoftTask& task, int place) {
        constexpr int coinsOfGem = 5, leastCoins = 10, leastGems = 8;
        const Price price = Price::GetPrice(task.prizeId);
        // The worth is counted in coins: a price of 20 in Energy makes 100.
        const int worth = price.Currency == Currency::Energy ? price.Value * coinsOfGem : price.Value;
        const uint64_t account = std::hash<std::string>()(StoredSettings::OpenedAccount());
        // Account and place alone make the seed, so asking again for the same place doesn't change
        // the choice.
        const bool inCoins = RandomSequence(account + uint64_t(place)).Between(0, 2) == 0;
        task.prizeType = inCoins ? PrizeType::GOLD : PrizeType::GEM;
        // A worth of 100 gives 100 coins or 20 gems. A worth of 5 would give 5 or 1, and is raised
        // to 10 coins or 8 gems.
        task.rewardCount = inCoins ? std::max(leastCoins, worth) : std::max(leastGems, worth / coinsOfGem);
        // The price was looked up by this id, so it can't be cleared any earlier.
        task.prizeId.clear();
        task.replaced = true;
    }
}
