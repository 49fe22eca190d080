#pragma once
// The rankings.

#include "app/KelBaseSystem.h"
#include "engine/core/Unbuilt.h"

enum class EnumRankType : int32_t {
    MonthRank1 = 80000,
    MonthRank2,
    MonthRank3,
    AllianceDailyActiveRanking = 81000,
    AllianceWeeklyActiveRanking
};

class IDetailRanking : public Counted {};

class RankSystem : public KelBaseSystem {
public:
    using KelBaseSystem::KelBaseSystem;

    struct {
        // The player waits for it.
        void RequestDetailRanking(EnumRankType type, Callback<Ref<IDetailRanking>> callback) { Unbuilt(); }
    } RankDataProvider;

    void ShowRankView() { Unbuilt(); }
    void ShowRankListView(EnumRankType rankType) { Unbuilt(); }
};
