#include "activities/common/rewards/ActivityCommonRewardView.h"

#include "engine/ui/layout/Layout.h"
#include "ui/ViewParts.h"
#include "ui/items/ItemPresenter.h"

namespace {

class ActivityCommonRewardItem : public UIItem {
public:
    struct Data {
        Ref<ItemPresenterInfo> Reward;
        bool IsGot = false, TakesClicks = false;
        std::string Attachment = "";
    };

    void Binding(const Data& data) {
        const int64_t count = data.Reward->Count.Value();
        mCard->SetContext(data.Reward, EnumPresenterStyle::NormalStyle);
        mCard->SetContextScaleSize({80, 80});
        mCard->SetClickActive(data.TakesClicks);
        mCard->SetGot(data.IsGot);
        mLblName->SetText(data.Attachment.empty() ? data.Reward->Name() : data.Attachment);
        mLblNumber->SetText(count == 0 ? "X" : Format("X{0}", count));
    }

private:
    void OnBind(Binder& node) override {
        node("mRewardNode", mRewardNode);
        node("mLblName", mLblName);
        node("mLblNumber", mLblNumber);
    }
    void OnInitializeComponent() override { mCard = AddSubitemToNode<ItemPresenter>(mRewardNode); }

    Ref<Node> mRewardNode;
    Ref<ItemPresenter> mCard;
    Ref<StyledText> mLblName, mLblNumber;
};

class ActivityCommonRewardTitleItem : public UIItem {
public:
    struct Data {
        std::string SubTitle, Worth;
    };

    void Binding(const Data& data) {
        mLblInfo->SetText(data.SubTitle);
        mLblScore->SetText(data.Worth);
        mGold->SetActive(!data.Worth.empty());
    }

private:
    void OnBind(Binder& node) override { node("mLblInfo", mLblInfo)("mGold", mGold)("mLblScore", mLblScore); }

    Ref<StyledText> mLblInfo, mLblScore;
    Ref<Node> mGold;
};

bool IsWorth(const Ref<ItemPresenterInfo>& reward) { return reward->RewardType == EnumRewardType::R_WORTH_GOLD; }

void AddRewardRow(RowList& rows, ActivityCommonRewardItem::Data data) {
    if (data.Reward) rows.Add<ActivityCommonRewardItem>(std::move(data));
}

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
    const View view = OpenAlert<ActivityCommonRewardView>();
    view->mLblTitle->SetText(title);
    view->mTableSize->SetPreferredSize(/*axis=*/1, size == EnumActivityRewardViewSize::Small ? 324 : 624);
    view->mLblNone->SetActive(rows.All.empty());
    view->ShowRows(view->mTable, std::move(rows));
    return view;
}

// ---- its parts ----

void ActivityCommonRewardView::OnBind(Binder& node) {
    node("Title/txt_Title", mLblTitle);
    node("mTable", mTable)("mTable", mTableSize)("mTable/mLblNone", mLblNone);
    node("mLblTips", mLblTips);
    node("mBtnBottom", mBtnBottom, [this] {
        mOnBottom();
        CloseAlert();
    });
}

void ActivityCommonRewardView::ShowBottomBtn(const std::string& btnText, Callback<> callBack) {
    mOnBottom = std::move(callBack);
    mBtnBottom->SetActive(true);
    mBtnBottom->SetButtonText(btnText);
}

void ActivityCommonRewardView::SetBottomBtnStyle(ButtonStyleEnum style) { mBtnBottom->SetStyle(style); }
void ActivityCommonRewardView::SetButtonEnable(bool enable) { mBtnBottom->SetInteractable(enable); }

void ActivityCommonRewardView::ShowTipsLbl(const std::string& tip, TextStyleEnum style) {
    if (tip.empty()) return;
    mLblTips->SetActive(true);
    mLblTips->SetStyle(style);
    mLblTips->SetText(tip);
}
