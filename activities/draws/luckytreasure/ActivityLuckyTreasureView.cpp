#include "activities/draws/luckytreasure/ActivityLuckyTreasureView.h"

#include "activities/common/ActivityCommonTimeNode.h"
#include "activities/draws/luckytreasure/ActivityLuckyTreasure.h"
#include "activities/framework/ActivitySystem.h"
#include "city/items/ItemModel.h"
#include "ui/ViewParts.h"
#include "ui/alerts/UIAlertBody.h"
#include "ui/items/ItemCards.h"

namespace LuckyTreasure {

namespace {

using AchivementModel = LuckyTreasureAchivementModel;

// Where he chooses the reward of an achievement.
class ActivityLuckyTreasureSelecrRwdDlg : public UIAlertBody {
public:
    void SetData(const Ref<AchivementModel>& data) {
        mData = data;
        const auto chosen = std::ranges::find_if(data->SelectPool, [](const auto& each) { return each->IsSelect; });
        if (chosen != data->SelectPool.end()) mFramed = (*chosen)->Id;
        ShowChoices();
    }

private:
    using Choice = LuckyTreasureAchivementSelectRwdModel;

    void OnBind(Binder& node) override {
        node("mRwds", mRwds);
        node("mBtnConfirm", mBtnConfirm, &ActivityLuckyTreasureSelecrRwdDlg::OnClickConfirm);
    }
    void OnInitializeComponent() override { mBtnConfirm->SetInteractable(false); }

    void ShowChoices() {
        ShowRows<ItemCardWithNumber>(mRwds, mData->SelectPool,
                                     [this](ItemCardWithNumber& card, const Ref<Choice>& each) {
                                         card.SetContextScaleSize({104, 104});
                                         card.SetContext(each->Rwd);
                                         card.OnSelect = {this, [this, id = each->Id] { OnSelectItem(id); }};
                                         card.SetSelectCallback();
                                         each->Id == mFramed ? card.PresentAsSelected() : card.PresentAsUnselected();
                                     });
    }
    void OnSelectItem(int32_t id) {
        mFramed = id;
        mBtnConfirm->SetInteractable(true);
        ShowChoices();
    }
    void OnClickConfirm() {
        GetActivity<ActivityLuckyTreasure>()->SelectRwd(mData->Id, mFramed,
                                                        {this, &ActivityLuckyTreasureSelecrRwdDlg::CloseAlert});
    }

    Ref<TableView> mRwds;
    Ref<StyledButton> mBtnConfirm;
    Ref<AchivementModel> mData;
    int32_t mFramed = -1;
};

class ActivityLuckyTreasureCell : public UIItem {
public:
    Callback<> OnGoToDraw;

    void Binding(const Ref<AchivementModel>& data) {
        mData = data;
        const bool isReached = data->Progress >= data->Target;
        mLblTip->SetText(Lang::GetString("luckytreasure08", data->Target));  // "Searches: {0}"
        mLblComplete->SetText(Format("{0:N0}/{1:N0}", data->Progress, data->Target));
        mLblComplete->SetColorOverride(isReached ? EnumTextStyleColorOverride::Green
                                                 : EnumTextStyleColorOverride::Warning);
        RefreshBtn();
        RefreshRwd();
    }

private:
    void OnBind(Binder& node) override {
        node("Head/m_lblTip", mLblTip)("Head/m_lblComplete", mLblComplete)("Rewards/reward_list", mRwds);
        node("Rewards/mSelected", mSelectedItem);
        node("Rewards/m_btnGet", mBtnGet, &ActivityLuckyTreasureCell::OnClickGetReward);
    }
    void OnInitializeComponent() override {
        mSelectedItem->Presenter()->SetClickListener({this, &ActivityLuckyTreasureCell::OnClickSelect});
    }

    void RefreshBtn() {
        const bool canReceive = mData->Status == AchivementModel::CanReceive;
        mBtnGet->SetStyle(canReceive ? ButtonStyleEnum::LargeButtonNormalYellow
                                     : ButtonStyleEnum::LargeButtonNormalBlue);
        mBtnGet->SetButtonText(Lang::GetString(canReceive ? Lang::Get : Lang::Go));
        if (mData->Status == AchivementModel::Received) mBtnGet->SetButtonText(Lang::GetString("L00005"));  // "Claimed"
        mBtnGet->SetInteractable(canReceive || mData->Status == AchivementModel::Running);
    }

    // If there is no room for all, the list that a tap unfolds contains the chosen one, too.
    void RefreshRwd() {
        constexpr size_t places = 3;
        ItemPresenterInfoList rewards = mData->Rwd;
        const Ref<ItemPresenterInfo> chosen = mData->GetSelectedRwd();
        if (rewards.size() > places && chosen) rewards.push_back(chosen);
        mRwds->SetRewards(rewards, 84, places);
        mSelectedItem->SetContextScaleSize({84, 84});
        if (chosen)
            mSelectedItem->SetContext(chosen, EnumPresenterStyle::NormalStyle);
        else
            mSelectedItem->Presenter()->SetPresenterStyle(EnumPresenterStyle::AddStyle);
        mSelectedItem->SetNumberVisible(chosen != nullptr);
        // The frame invites him to choose, until the rewards are claimed.
        mData->Status == AchivementModel::Received ? mSelectedItem->PresentAsUnselected()
                                                   : mSelectedItem->PresentAsSelected();
    }

    void OnClickGetReward() {
        if (mData->Status == AchivementModel::Running) return OnGoToDraw();
        if (mData->GetSelectedRwd()) return GetActivity<ActivityLuckyTreasure>()->GetAchivementRwd(mData->Id);
        UIManager::CreateConfirmAlert(Lang::GetString("luckytreasure06"),  // "Choose one of the rewards first."
                                      {this, &ActivityLuckyTreasureCell::OnClickSelect});
    }
    void OnClickSelect() {
        if (mData->Status != AchivementModel::Received) OpenAlert<ActivityLuckyTreasureSelecrRwdDlg>()->SetData(mData);
    }

    Ref<StyledText> mLblTip, mLblComplete;
    Ref<RewardCardRow> mRwds;
    Ref<ItemCardWithNumber> mSelectedItem;
    Ref<StyledButton> mBtnGet;
    Ref<AchivementModel> mData;
};

}  // namespace

ActivityLuckyTreasureView::ActivityLuckyTreasureView() : mActivity(GetActivity<ActivityLuckyTreasure>()) {}

void ActivityLuckyTreasureView::OnBind(Binder& node) {
    node("mNodeTime", mNodeTime)("mNodeTabBtn", mBtnTab)("mContent1", mDraws)("mContent2", mAchievements);
    node("mContent1/mRwds", mRwds)("mContent2/mTableView", mTableView);
    node("mContent1/Bottom/mBtnOnce", mBtnOnce, [this] { OnClickDraw(mActivity->ViewModel.Once); });
    node("mContent1/Bottom/mBtnTen", mBtnTen, [this] { OnClickDraw(mActivity->ViewModel.Ten); });
}

void ActivityLuckyTreasureView::OnInitializeComponent() {
    mNodeTime->SetGameActivity(mActivity);
    mBtnTab->InitTabs({Lang::GetString("luckytreasure10"), Lang::GetString("luckytreasure_tasks")});  // "Search"
    mBtnTab->onTabChanged.AddListener({this, &ActivityLuckyTreasureView::OnTabChanged});
    mActivity->RefreshLuckyTreasureAchivementList.Subscribe({this, &ActivityLuckyTreasureView::ShowAchivements})
        .AddTo(Disposables());
    OnTabChanged(SearchTab);
    mActivity->GetViewData({this, &ActivityLuckyTreasureView::OnData});
}

void ActivityLuckyTreasureView::OnData() {
    constexpr size_t places = 5;
    mRwds->SetRewards(mActivity->ViewModel.RwdPool, 100, places);
    mBtnOnce->SetPrice(mActivity->ViewModel.Once.Price);
    mBtnTen->SetPrice(mActivity->ViewModel.Ten.Price);
    ShowAchivements();
    mBtnTab->Select(SearchTab, /*force=*/true);  // also sets the red dots
}

void ActivityLuckyTreasureView::ShowAchivements() {
    ShowRows<ActivityLuckyTreasureCell>(mTableView, mActivity->ViewModel.Achivements,
                                        [this](ActivityLuckyTreasureCell& row, const Ref<AchivementModel>& achivement) {
                                            row.OnGoToDraw = {this, [this] { mBtnTab->Select(SearchTab); }};
                                            row.Binding(achivement);
                                        });
}

// The open tab needs no red dot.
void ActivityLuckyTreasureView::OnTabChanged(int32_t tab) {
    mDraws->SetActive(tab == SearchTab);
    mAchievements->SetActive(tab == AchievementsTab);
    mBtnTab->SetRedPoint(SearchTab, tab != SearchTab && mActivity->CanLottery());
    mBtnTab->SetRedPoint(AchievementsTab, tab != AchievementsTab && mActivity->CanReceiveAchivement());
}

void ActivityLuckyTreasureView::OnClickDraw(const LuckyTreasureDraw& draw) {
    const Ptr<ItemInfo> cost = draw.Price.Item();
    if (!cost) return;
    if (!draw.Price.IsHeld())
        return void(UIManager::CreateConfirmAlert(Lang::GetString("luckytreasure05"),  // "You need more treasure..."
                                                  [] { PackOffers::Show(EnumIAPResType::TreasureMap); }));
    const auto lottery = [this, draw] {
        mActivity->Lottery(draw,
                           {this, [this] { mActivity->GetViewData({this, &ActivityLuckyTreasureView::OnData}); }});
    };
    // "Use {0} x {1} to search?"
    UIManager::CreateConfirmAlert(Lang::GetString("luckytreasure11", draw.Price.Count, cost->Name()), {this, lottery});
}

}  // namespace LuckyTreasure
