#pragma once
// Which alliances have the most batteries, the best engines and the most luck.

#include "ui/bars/UIActionBarBaseView.h"

class RankListTableView;

namespace BoatRace {

class ActivityBoatRaceRank : public UIActionBarBaseView {
public:
    static void Open();

private:
    void OnCreateProvider() override;
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnTabChanged(int32_t tab);

    Ref<StyledTabView> mTabs;
    Ref<RankListTableView> mRanks;
};

}  // namespace BoatRace
