/*
 * Lists rewards in an alert. Each opener turns its own input into rows, headings and rewards, and
 * ends in OpenRows, which opens the window, sets its title and height and shows the rows, or a
 * hint if there are none. The openers differ in whether cards take clicks, are marked as got or
 * carry another text than their name. A button or a tip is added afterwards, on the view that they
 * return.
 */
#include "activities/common/rewards/ActivityCommonRewardView.h"

#include "engine/ui/layout/Layout.h"
#include "ui/ViewParts.h"
#include "ui/items/ItemPresenter.h"

namespace {

// The row of one reward. Its card is created below mCardParent, so that node has to be bound
// before OnInitializeComponent runs.
class ActivityCommonRewardItem : public UIItem {
public:
    // OpenForLottery fills the first two fields by position, so Reward and IsGot must stay first
    // and in this order.
    struct Data {
        Ref<ItemPresenterInfo> Reward;
        bool IsGot = false, TakesClicks = false;
        // Shown in place of the reward's name, unless it is empty.
        std::string Attachment = "";
    };

    void Binding(const Data& data) {
        constexpr float cardSide = 80;
        // Reward is used unchecked here: AddRewardRow lets no row without one into the list.
        const int64_t count = data.Reward->Count.Value();
        mCard->SetContext(data.Reward, EnumPresenterStyle::NormalStyle);
        mCard->SetContextScaleSize({cardSide, cardSide});
        mCard->SetClickActive(data.TakesClicks);
        mCard->SetGot(data.IsGot);
        mName->SetText(data.Attachment.empty() ? data.Reward->Name() : data.Attachment);
        // A count of 5 reads "X5"; a count of 0 leaves a bare "X".
        mCount->SetText(count == 0 ? "X" : Format("X{0}", count));
    }

private:
    void OnBind(Binder& node) override {
        node("mRewardNode", mCardParent);
        node("mLblName", mName);
        node("mLblNumber", mCount);
    }
    void OnInitializeComponent() override { mCard = AddSubitemToNode<ItemPresenter>(mCardParent); }

    Ref<Node> mCardParent;
    Ref<ItemPresenter> mCard;
    Ref<StyledText> mName, mCount;
};

class ActivityCommonRewardTitleItem : public UIItem {
public:
    struct Data {
        std::string SubTitle, Worth;
    };

    void Binding(const Data& data) {
        mSubtitle->SetText(data.SubTitle);
        mWorth->SetText(data.Worth);
        // The icon belongs to the worth, so a heading without one hides it.
        mGoldIcon->SetActive(!data.Worth.empty());
    }

private:
    void OnBind(Binder& node) override { node("mLblInfo", mSubtitle)("mGold", mGoldIcon)("mLblScore", mWorth); }

    Ref<StyledText> mSubtitle, mWorth;
    Ref<Node> mGoldIcon;
};

// Such an entry is no reward to list: its count is the gold value of the others, which Open puts
// into the heading.
bool IsWorth(const Ref<ItemPresenterInfo>& reward) { return reward->RewardType == EnumRewardType::R_WORTH_GOLD; }

void AddRewardRow(RowList& rows, ActivityCommonRewardItem::Data data) {
    if (data.Reward) rows.Add<ActivityCommonRewardItem>(std::move(data));
}

// Leaves out the worth entry. Openers that call AddRewardRow directly do not filter it.
void AddRewardRows(RowList& rows, const ItemPresenterInfoList& rewards, bool takeClicks = false) {
    for (const Ref<ItemPresenterInfo>& reward : rewards)
        if (reward && !IsWorth(reward)) AddRewardRow(rows, {.Reward = reward, .TakesClicks = takeClicks});
}

}  // namespace

// ---- opening ----

auto ActivityCommonRewardView::Open(const std::string& title, const std::string& subTitle,
                                    EnumActivityRewardViewSize size, const ItemPresenterInfoList& rewards) -> View {
    RowList rows;
    if (!subTitle.empty()) {
        ActivityCommonRewardTitleItem::Data heading{subTitle, ""};
        // If there are several worth entries, the last one counts. Without a subtitle none is
        // shown, as AddRewardRows skips them too.
        for (const Ref<ItemPresenterInfo>& reward : rewards)
            if (reward && IsWorth(reward)) heading.Worth = Lang::GetString("reward_worth", reward->Count.Value());
        rows.Add<ActivityCommonRewardTitleItem>(heading);
    }
    AddRewardRows(rows, rewards);
    return OpenRows(title, size, std::move(rows));
}

auto ActivityCommonRewardView::OpenForArcadeGame(const RefList<PlayerRankRewardModel>& brackets) -> View {
    RowList rows;
    for (const Ref<PlayerRankRewardModel>& bracket : brackets) {
        std::string ranks = std::to_string(bracket->RankMin);
        // A bracket from 4 to 10 reads "4~10", one from 3 to 3 just "3".
        if (bracket->RankMax > bracket->RankMin) ranks += Format("~{0}", bracket->RankMax);
        rows.Add<ActivityCommonRewardTitleItem>(
            ActivityCommonRewardTitleItem::Data{Lang::GetString("activity_rewards_of_rank", ranks), ""});
        AddRewardRows(rows, bracket->Rewards);
    }
    return OpenRows(Lang::GetString(Lang::Rewards), EnumActivityRewardViewSize::Large, std::move(rows));
}

auto ActivityCommonRewardView::OpenForBuildBoat(const std::vector<PoolEntry>& pool) -> View {
    RowList rows;
    for (const PoolEntry& entry : pool) {
        // With 3 of 10 drawn this is "7/10". The total is widened first, so that the subtraction
        // is done in 64 bits.
        const std::string left = Format("{0}/{1}", int64_t{entry.Total} - entry.Got, entry.Total);
        AddRewardRow(rows,
                     {.Reward = entry.Reward, .TakesClicks = true, .Attachment = Lang::GetString(Lang::Left, left)});
    }
    // "Prize pool"
    return OpenRows(Lang::GetString("buildboat_42"), EnumActivityRewardViewSize::Large, std::move(rows));
}

auto ActivityCommonRewardView::OpenForCultivateDrag(const std::string& title, const ItemPresenterInfoList& rewards)
    -> View {
    RowList rows;
    for (const Ref<ItemPresenterInfo>& reward : rewards) AddRewardRow(rows, {reward});
    return OpenRows(title, EnumActivityRewardViewSize::Small, std::move(rows));
}

auto ActivityCommonRewardView::OpenForLottery(const std::string& title, const ItemPresenterInfoList& rewards,
                                              const std::vector<int32_t>& history) -> View {
    RowList rows;
    // Reward and history belong together by index, and the shorter list ends the loop. A history
    // of 2 marks the reward as got, 0 does not. A null reward is skipped without shifting the
    // pairs after it.
    for (size_t i = 0; i < std::min(rewards.size(), history.size()); ++i)
        AddRewardRow(rows, {rewards[i], history[i] > 0});
    return OpenRows(title, EnumActivityRewardViewSize::Large, std::move(rows));
}

auto ActivityCommonRewardView::OpenForTDShop(const std::string& title, const ItemPresenterInfoList& rewards) -> View {
    RowList rows;
    AddRewardRows(rows, rewards, /*takeClicks=*/true);
    return OpenRows(title, EnumActivityRewardViewSize::Large, std::move(rows));
}

auto ActivityCommonRewardView::OpenRows(const std::string& title, EnumActivityRewardViewSize size, RowList rows)
    -> View {
    constexpr float smallListHeight = 324, largeListHeight = 624;
    const View view = OpenAlert<ActivityCommonRewardView>();
    view->mTitle->SetText(title);
    view->mRewardsSize->SetPreferredSize(
        /*axis=*/1, size == EnumActivityRewardViewSize::Small ? smallListHeight : largeListHeight);
    // Must be asked before the rows are moved away in the next line.
    view->mEmptyHint->SetActive(rows.All.empty());
    view->ShowRows(view->mRewards, std::move(rows));
    return view;
}

// ---- its parts ----

void ActivityCommonRewardView::OnBind(Binder& node) {
    node("Title/txt_Title", mTitle);
    // The same node is bound twice: as the table that gets the rows, and as the layout element
    // whose height OpenRows sets.
    node("mTable", mRewards)("mTable", mRewardsSize)("mTable/mLblNone", mEmptyHint);
    node("mLblTips", mTip);
    // The callback runs first, while the window is still open.
    node("mBtnBottom", mBottomButton, [this] {
        mOnBottom();
        CloseAlert();
    });
}

void ActivityCommonRewardView::ShowBottomBtn(const std::string& btnText, Callback<> callBack) {
    mOnBottom = std::move(callBack);
    mBottomButton->SetActive(true);
    mBottomButton->SetButtonText(btnText);
}

void ActivityCommonRewardView::SetBottomBtnStyle(ButtonStyleEnum style) { mBottomButton->SetStyle(style); }
void ActivityCommonRewardView::SetButtonEnable(bool enable) { mBottomButton->SetInteractable(enable); }

void ActivityCommonRewardView::ShowTipsLbl(const std::string& tip, TextStyleEnum style) {
    // An empty tip changes nothing: one that is already shown stays.
    if (tip.empty()) return;
    mTip->SetActive(true);
    mTip->SetStyle(style);
    mTip->SetText(tip);
}
