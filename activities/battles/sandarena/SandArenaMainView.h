#pragma once
// The sand arena's page: the rankings of players and alliances, and the exchange.

#include "ui/core/UIObject.h"

class ActivityRankRewardAllianceView;
class ActivityRankRewardPlayerView;
class ItemPresenterWithPrice;

namespace SandArena {

class SandArenaActivity;
struct SandArenaExchangeModel;

// The store for the arena's coins. It is also a tab of the window with all stores.
class SandArenaExchangeView : public UIItem {
public:
    SandArenaExchangeView();

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnShow() override;
    void ShowStore();
    bool IsSeason() const;
    void ShowOffer(ItemPresenterWithPrice& cell, const Ref<SandArenaExchangeModel>& offer);
    void ShowOffers(const Ref<Node>& parent, const RefList<SandArenaExchangeModel>& offers);

    const Ref<SandArenaActivity> mActivity;
    Ref<StyledText> mLastSeasonRank, mCoinCount;
    Ref<Node> mBuildingOffers, mExchangeOffers;
};

class SandArenaMainView : public UIItem {
public:
    SandArenaMainView();

private:
    enum Tab { PlayerTab, AllianceTab, ExchangeTab };

    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnShow() override;
    void ShowPhase();
    void ShowRanks();
    void ShowAllianceRanks();
    void ShowTab(int32_t index);
    void OnBtnRulesClicked();

    const Ref<SandArenaActivity> mActivity;
    Ref<Node> mContent, mBusyIndicator;
    Ref<CountdownLabel> mTimeLeft;
    Ref<StyledTabView> mTabs;
    Ref<ActivityRankRewardPlayerView> mPlayerRankView;
    Ref<ActivityRankRewardAllianceView> mAllianceRankView;
    Ref<SandArenaExchangeView> mExchangeView;
};

}  // namespace SandArena
