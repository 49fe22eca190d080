#pragma once
// The page of the Christmas boss, with tabs for the boss, the exchange of his coins and the achievements. The rankings
// are a window.

#include "ui/bars/UIActionBarBaseView.h"

class ActivityCommonTimeNode;
class ActivityRankRewardAllianceView;
class ActivityRankRewardPlayerView;
class ExchangeRow;

namespace ChristmasPve {

class ActivityChristmasPVECallMonster;
class ChristmasPveActivity;
struct GiftsModel;

class ActivityChristmasPVEView : public UIItem {
public:
    ActivityChristmasPVEView();
    void ShowViewInCentralizedShop();  // shows only the exchange

private:
    enum Tab { BossInfo, Recharge, Achievement };  // Recharge: the exchange

    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void ShowTab(int32_t tab);
    void ShowGifts();
    void ShowGift(ExchangeRow& row, const Ref<GiftsModel>& gift);
    void AskHowMany(const GiftsModel& gift, Vector3 place);
    void ShowAchievements();
    void ShowRedPoints();
    void OnClickAchievementBox();

    const Ref<ChristmasPveActivity> mActivity;
    Ref<ActivityCommonTimeNode> mTime;
    Ref<StyledTabView> mTabs;
    Ref<ActivityChristmasPVECallMonster> mBoss;
    Ref<Node> mBossPart, mFinalPart;
    Ref<TableView> mGifts, mAchievements;
    Ref<Slider> mFinalProgress;
    Ref<StyledText> mFinalProgressText;
};

class ActivityChristmasPVERankView : public UIActionBarBaseView {
public:
    ActivityChristmasPVERankView();
    static void Open();

private:
    enum Tab { OfAlliances, OfPlayers };

    void OnCreateProvider() override;
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void RefreshView();

    const Ref<ChristmasPveActivity> mActivity;
    Ref<StyledTabView> mRankTabs;
    Ref<StyledText> mTitle;
    Ref<Node> mAllianceRank, mDamageRank;
    Ref<ActivityRankRewardAllianceView> mAllianceRankView;
    Ref<ActivityRankRewardPlayerView> mDamageRankView;
};

}  // namespace ChristmasPve
