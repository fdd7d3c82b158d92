#pragma once
#include "Engine/Engine.h"
#include "Engine/Text/DateTime.h"
#include "Prize.h"

// A gift on each day that he comes, in turn: who stays away goes on where he was. Which one is next lies at the server.
// The prizes and the step to the next gift are changes of one frame, so either both are kept or none; and nothing is
// given before it is known where he was.
class PromoDailyGifts : public Component {
public:
    static constexpr const char *JELASTIC_SWITCH = "PromoDailyGifts", *JELASTIC_CONFIG = "PromoDailyGiftsConfig";

    // What the configuration says of a day.
    struct DailyPrize {
        int dayIndex = 0;
        std::vector<Prize> prizes;

        DESCRIBE(DailyPrize, (), (dayIndex, prizes))
    };

    static Routine LoadData();
    static bool IsKnown();  // where he is
    // Takes in that the clock was set back, or the gifts were switched off. Call it before IsToday.
    static void CatchUp();
    bool IsToday() const;  // one waits for him, also without a network
    void Initialize();     // gives today's, and shows it with what comes tomorrow

private:
    using Days = std::vector<DailyPrize>;
    static inline int PromoDailyGiftsIndex = 0;  // the next one; -1 when there is none any more
    static inline DateTime PromoDailyGiftsDate;  // of the last one, by the server's clock
    BEGINS_ANEW(PromoDailyGiftsIndex, PromoDailyGiftsDate)
    bool _loopCycle = false;  // behind the last one comes the first

    static Days ReadDays();
    Days::const_iterator From(const Days& days, int index) const;
    static void Rewind();
    static void SaveData();

    DESCRIBE(PromoDailyGifts, (Component), (), (_loopCycle))
};
