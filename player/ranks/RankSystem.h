#pragma once
// The rankings.

#include "app/KelBaseSystem.h"
#include "engine/core/Unbuilt.h"

enum class EnumRankType : int32_t { MonthRank1 = 80000, MonthRank2, MonthRank3 };

class RankSystem : public KelBaseSystem {
public:
    using KelBaseSystem::KelBaseSystem;

    void ShowRankView() { Unbuilt(); }
    void ShowRankListView(EnumRankType rankType) { Unbuilt(); }
};
