#pragma once
#include "Engine/Events/HandlerList.h"
#include "Engine/Text/DateTime.h"
#include "MatchReward.h"
#include "Singleton.h"

namespace BoosterOfKorness {
    // For a while each match that pays something brings more. It goes by the server's clock, also while nobody plays.
    // It begins when the prize of a marathon day is taken, and follows from the time of that: whoever has the prize has
    // it, and who doesn't, hasn't. Developers begin it at will.
    class KorBaff : public Singleton<KorBaff>, public Referable {
    public:
        KorBaff();

        static constexpr const char* BOOSTER_OF_KORNESS = "BoosterOfKorness";
        static inline HandlerList<> onKorBaffUpdate;  // it has begun, was loaded, or is over

        void Init();  // takes up that of the account, after each start and whenever the marathon has changed
        void ActivateBooster(float minutes);

        bool Activ() const;
        TimeSpan TimeLeft() const;
        int BoosterGold() const { return Configured("BoosterOfKornessGold"); }
        int BoosterExp() const { return Configured("BoosterOfKornessExp"); }
        MatchReward MoreFor(const MatchReward& earned) const;

    private:
        // As it is stored.
        struct DataForHolder {
            float lg = 0;    // minutes
            std::string ts;  // its beginning

            DESCRIBE(DataForHolder, (), (lg, ts))
        };
        DateTime _timeStart, _timeEnd;
        float _length = 0;  // minutes

        int Configured(const char* more) const;  // 0 while it doesn't run
        void Begin(const DateTime& start, float minutes);
        void LoadData();
        void StartTimer();
        void SaveData() const;
    };
}
