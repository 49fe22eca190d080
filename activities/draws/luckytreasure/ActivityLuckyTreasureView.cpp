/*
 * Shows the draw event as two tabs, one for drawing and one for achievements, and holds the row
 * and the choice alert that the second tab uses. The page requests its data on start, and OnData
 * fills both tabs; a confirmed draw comes back to OnData too. A row's button leads to the drawing
 * tab, claims, or asks for a choice first, depending on the achievement's state. A choice or a
 * claim reaches the rows through the activity's subject, which makes the page bind the list again.
 */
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
    // Needs the nodes to be bound, so it is called on the opened alert. A choice made earlier gets
    // the frame again, but confirming it takes a new tap.
    void SetData(const Ref<AchivementModel>& data) {
        mAchievement = data;
        const auto chosen = std::ranges::find_if(data->SelectPool, [](const auto& each) { return each->IsSelect; });
        if (chosen != data->SelectPool.end()) mFramed = (*chosen)->Id;
        ShowChoices();
    }

private:
    using Choice = LuckyTreasureAchivementSelectRwdModel;

    void OnBind(Binder& node) override {
        node("mRwds", mRewards);
        node("mBtnConfirm", mConfirmButton, &ActivityLuckyTreasureSelecrRwdDlg::OnClickConfirm);
    }
    // Stays off until a card is tapped, so that OnClickConfirm doesn't send the -1 of mFramed.
    void OnInitializeComponent() override { mConfirmButton->SetInteractable(false); }

    void ShowChoices() {
        constexpr float cardSide = 104;
        const auto bind = [this](ItemCardWithNumber& card, const Ref<Choice>& each) {
            card.SetContextScaleSize({cardSide, cardSide});
            card.SetContext(each->Rwd);
            card.OnSelect = {this, [this, id = each->Id] { OnSelectItem(id); }};
            card.SetSelectCallback();
            // Both states are set, because ShowChoices runs again after each tap and the card that
            // lost the frame has to be reset.
            if (each->Id == mFramed)
                card.PresentAsSelected();
            else
                card.PresentAsUnselected();
        };
        ShowRows<ItemCardWithNumber>(mRewards, mAchievement->SelectPool, bind);
    }
    void OnSelectItem(int32_t id) {
        mFramed = id;
        mConfirmButton->SetInteractable(true);
        ShowChoices();
    }
    // The alert closes in SelectRwd's callback, which comes after the reply has been applied to
    // the achievement.
    void OnClickConfirm() {
        GetActivity<ActivityLuckyTreasure>()->SelectRwd(mAchievement->Id, mFramed,
                                                        {this, &ActivityLuckyTreasureSelecrRwdDlg::CloseAlert});
    }

    Ref<TableView> mRewards;
    Ref<StyledButton> mConfirmButton;
    Ref<AchivementModel> mAchievement;
    int32_t mFramed = -1;  // the choice with the frame; -1: none yet
};

class ActivityLuckyTreasureCell : public UIItem {
public:
    Callback<> OnGoToDraw;

    void Binding(const Ref<AchivementModel>& data) {
        mAchievement = data;
        // 10 of 10 shows green, 9 of 10 in the warning colour. The button goes by Status instead,
        // which is read from the server and changed by a claim.
        const bool isReached = data->Progress >= data->Target;
        mGoal->SetText(Lang::GetString("luckytreasure08", data->Target));  // "Search {0} {0:time|times}"
        mProgress->SetText(Format("{0:N0}/{1:N0}", data->Progress, data->Target));
        mProgress->SetColorOverride(isReached ? EnumTextStyleColorOverride::Green
                                              : EnumTextStyleColorOverride::Warning);
        RefreshBtn();
        RefreshRwd();
    }

private:
    void OnBind(Binder& node) override {
        node("Head/m_lblTip", mGoal)("Head/m_lblComplete", mProgress)("Rewards/reward_list", mRewards);
        node("Rewards/mSelected", mSelectedItem);
        node("Rewards/m_btnGet", mClaimButton, &ActivityLuckyTreasureCell::OnClickGetReward);
    }
    void OnInitializeComponent() override {
        // The listener reads mAchievement when tapped, so it stays right after the row is bound to
        // another achievement.
        mSelectedItem->Presenter()->SetClickListener({this, [this] { ChooseFor(mAchievement); }});
    }

    void RefreshBtn() {
        const bool canReceive = mAchievement->Status == AchivementModel::CanReceive;
        mClaimButton->SetStyle(canReceive ? ButtonStyleEnum::LargeButtonNormalYellow
                                          : ButtonStyleEnum::LargeButtonNormalBlue);
        mClaimButton->SetButtonText(Lang::GetString(canReceive ? Lang::Get : Lang::Go));
        // A claimed achievement first got the Go text above, which is replaced here; the button is
        // then disabled below.
        if (mAchievement->Status == AchivementModel::Received)
            mClaimButton->SetButtonText(Lang::GetString("L00005"));  // "Claimed"
        mClaimButton->SetInteractable(canReceive || mAchievement->Status == AchivementModel::Running);
    }

    // If there is no room for all, the list that a tap unfolds contains the chosen one, too.
    void RefreshRwd() {
        constexpr size_t places = 3;
        constexpr float cardSide = 84;
        ItemPresenterInfoList rewards = mAchievement->Rwd;
        const Ref<ItemPresenterInfo> chosen = mAchievement->GetSelectedRwd();
        // Four rewards exceed the three places, so a chosen one joins them as a fifth entry. With
        // three or fewer it shows only in its own slot.
        if (rewards.size() > places && chosen) rewards.push_back(chosen);
        mRewards->SetRewards(rewards, cardSide, places);
        mSelectedItem->SetContextScaleSize({cardSide, cardSide});
        if (chosen)
            mSelectedItem->SetContext(chosen, EnumPresenterStyle::NormalStyle);
        else
            mSelectedItem->Presenter()->SetPresenterStyle(EnumPresenterStyle::AddStyle);
        mSelectedItem->SetNumberVisible(chosen != nullptr);
        // The frame invites him to choose, until the rewards are claimed.
        if (mAchievement->Status == AchivementModel::Received)
            mSelectedItem->PresentAsUnselected();
        else
            mSelectedItem->PresentAsSelected();
    }

    void OnClickGetReward() {
        // A running achievement goes to the draws even if nothing is chosen yet. What gets past
        // this line is a claimable one, since the button is disabled once claimed.
        if (mAchievement->Status == AchivementModel::Running) return OnGoToDraw();
        if (mAchievement->GetSelectedRwd())
            return GetActivity<ActivityLuckyTreasure>()->GetAchivementRwd(mAchievement->Id);
        // The lambda holds the achievement itself, as the row may be bound to another one while
        // the alert is open.
        UIManager::CreateConfirmAlert(Lang::GetString("luckytreasure06"),  // "Choose one of the rewards first."
                                      {this, [achievement = mAchievement] { ChooseFor(achievement); }});
    }
    // A reward may be chosen while the achievement is still running, and the choice can be changed
    // until the claim.
    static void ChooseFor(const Ref<AchivementModel>& achievement) {
        if (achievement->Status != AchivementModel::Received)
            OpenAlert<ActivityLuckyTreasureSelecrRwdDlg>()->SetData(achievement);
    }

    Ref<StyledText> mGoal, mProgress;
    Ref<RewardCardRow> mRewards;
    Ref<ItemCardWithNumber> mSelectedItem;
    Ref<StyledButton> mClaimButton;
    Ref<AchivementModel> mAchievement;
};

}  // namespace

ActivityLuckyTreasureView::ActivityLuckyTreasureView() : mActivity(GetActivity<ActivityLuckyTreasure>()) {}

void ActivityLuckyTreasureView::OnBind(Binder& node) {
    node("mNodeTime", mTime)("mNodeTabBtn", mTabs)("mContent1", mSearchPage)("mContent2", mAchievementPage);
    node("mContent1/mRwds", mRewards)("mContent2/mTableView", mAchievements);
    // ViewModel is read at the tap, so the draw is the one from the latest panel reply.
    node("mContent1/Bottom/mBtnOnce", mOnceButton, [this] { OnClickDraw(mActivity->ViewModel.Once); });
    node("mContent1/Bottom/mBtnTen", mTenButton, [this] { OnClickDraw(mActivity->ViewModel.Ten); });
}

void ActivityLuckyTreasureView::OnInitializeComponent() {
    mTime->SetGameActivity(mActivity);
    mTabs->InitTabs({Lang::GetString("luckytreasure10"), Lang::GetString("luckytreasure_tasks")});  // "Search"
    mTabs->onTabChanged.AddListener({this, &ActivityLuckyTreasureView::ShowTab});
    mActivity->RefreshLuckyTreasureAchivementList.Subscribe({this, &ActivityLuckyTreasureView::ShowAchievements})
        .AddTo(Disposables());
    // Hides the second tab's page while the data is on its way.
    ShowTab(SearchTab);
    mActivity->GetViewData({this, &ActivityLuckyTreasureView::OnData});
}

// Runs after the first load and after each draw, because Lottery passes it on to GetViewData.
void ActivityLuckyTreasureView::OnData() {
    constexpr size_t places = 5;
    mRewards->SetRewards(mActivity->ViewModel.RwdPool, /*side=*/100, places);
    mOnceButton->SetPrice(mActivity->ViewModel.Once.Price);
    mTenButton->SetPrice(mActivity->ViewModel.Ten.Price);
    ShowAchievements();
    mTabs->Select(SearchTab, /*force=*/true);  // also sets the red dots
}

void ActivityLuckyTreasureView::ShowAchievements() {
    const auto bind = [this](ActivityLuckyTreasureCell& row, const Ref<AchivementModel>& achivement) {
        row.OnGoToDraw = {this, [this] { mTabs->Select(SearchTab); }};
        row.Binding(achivement);
    };
    ShowRows<ActivityLuckyTreasureCell>(mAchievements, mActivity->ViewModel.Achivements, bind);
}

// The open tab needs no red dot.
void ActivityLuckyTreasureView::ShowTab(int32_t tab) {
    mSearchPage->SetActive(tab == SearchTab);
    mAchievementPage->SetActive(tab == AchievementsTab);
    mTabs->SetRedPoint(SearchTab, tab != SearchTab && mActivity->CanLottery());
    mTabs->SetRedPoint(AchievementsTab, tab != AchievementsTab && mActivity->CanReceiveAchivement());
}

void ActivityLuckyTreasureView::OnClickDraw(const LuckyTreasureDraw& draw) {
    const Ptr<ItemInfo> cost = draw.Price.Item();
    // Without item data for the price there is no name to ask about, so the tap is ignored.
    if (!cost) return;
    if (!draw.Price.IsHeld())
        return void(UIManager::CreateConfirmAlert(Lang::GetString("luckytreasure05"),  // "You need more treasure..."
                                                  [] { PackOffers::Show(EnumIAPResType::TreasureMap); }));
    // The draw is captured by value, so a panel reply that arrives while the question is open
    // can't change what he agreed to.
    const auto lottery = [this, draw] { mActivity->Lottery(draw, {this, &ActivityLuckyTreasureView::OnData}); };
    // "Use {0} {1}{0:|s} to search?"
    UIManager::CreateConfirmAlert(Lang::GetString("luckytreasure11", draw.Price.Count, cost->Name()), {this, lottery});
}

}  // namespace LuckyTreasure
