#pragma once
// The window that lists rewards: those of a stage, a rank, a box or a lottery's pool.
//
//   auto view = ActivityCommonRewardView::Open(Lang::GetString(Lang::Rewards), "", EnumActivityRewardViewSize::Small, rewards);
//   view->ShowBottomBtn(Lang::GetString(Lang::Get), {mActivity, &MyActivity::SendOpenBox});

#include "activities/framework/RankRewardModels.h"
#include "ui/alerts/UIAlertBody.h"
#include "ui/style/StyleIds.h"

class LayoutElement;

enum class EnumActivityRewardViewSize : int32_t { Large = 0, Small = 1 };

class ActivityCommonRewardView : public UIAlertBody {
public:
    using View = Ref<ActivityCommonRewardView>;
    struct PoolEntry {
        Ref<ItemPresenterInfo> Reward;
        int32_t Got = 0, Total = 0;
    };

    // The rewards' value in gold is shown beside the subtitle, if there is one.
    static View Open(const std::string& title, const std::string& subTitle, EnumActivityRewardViewSize size,
                     const ItemPresenterInfoList& rewards);
    static View OpenForArcadeGame(const RefList<PlayerRankRewardModel>& brackets);
    static View OpenForBuildBoat(const std::vector<PoolEntry>& pool);
    static View OpenForCultivateDrag(const std::string& title, const ItemPresenterInfoList& rewards);
    static View OpenForLottery(const std::string& title, const ItemPresenterInfoList& rewards,
                               const std::vector<int32_t>& history);  // how often each was drawn
    static View OpenForTDShop(const std::string& title, const ItemPresenterInfoList& rewards);

    void ShowBottomBtn(const std::string& btnText, Callback<> callBack = nullptr);  // it closes the window, too
    void SetBottomBtnStyle(ButtonStyleEnum style);
    void SetButtonEnable(bool enable);
    void ShowTipsLbl(const std::string& tip, TextStyleEnum style);

private:
    static View OpenRows(const std::string& title, EnumActivityRewardViewSize size, RowList rows);
    void OnBind(Binder& node) override;

    Ref<StyledText> mTitle, mTip;
    Ref<TableView> mRewards;
    Ref<LayoutElement> mRewardsSize;
    Ref<Node> mEmptyHint;
    Ref<StyledButton> mBottomButton;
    Callback<> mOnBottom;
};
