/*
 * Fills the page with a row for each day and turns taps into choices and claims. The model holds
 * all state: a tap on a reward or on the arrow changes the day's data, then calls back to
 * ShowDays, which builds the rows anew from it. The same happens when the activity announces a new
 * reply. A claim first goes through a question that shows the chosen goods, and their ids are sent
 * once he confirms.
 */
#include "activities/tasks/stagingpost/ActivityStagingPostView.h"

#include "activities/common/ActivityCommonTimeNode.h"
#include "activities/common/AskForNext.h"
#include "activities/common/rewards/ActivityCommonRewardView.h"
#include "activities/framework/ActivitySkins.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/tasks/stagingpost/StagingPostActivity.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/items/ItemCards.h"

namespace StagingPost {

namespace {

using Day = StagingPostItemDataModel;

// The row of one day. Apart from mDay it keeps no data, so another Binding is enough to show a
// changed day or a different one. Choices are written straight into the day that it shares with
// the model.
class ActivityStagingPostCell : public UIItem {
public:
    Callback<Day&> OnClickGet;
    Callback<> OnRefreshList;  // called when the row opens, or when he chooses

    void Binding(const Ref<Day>& data) {
        const bool canClaim = data->Status == Day::CanReceive;
        // Must come before ButtonText and SetRewardItem, which read mDay and not the parameter.
        mDay = data;
        mTitle->SetText(Lang::GetString(Lang::Day, data->Day));
        mChosenCount->SetText(Format("{0}/{1}", data->GetSelectCount(), data->TotalSelectCount));
        mClaimButton->SetStyle(canClaim ? ButtonStyleEnum::SmallTextButtonYellow
                                        : ButtonStyleEnum::SmallTextButtonBlue);
        mClaimButton->SetButtonText(ButtonText());
        // A locked day keeps its button usable, because OnClickGet answers that tap with a toast.
        // Only a claimed day turns it off.
        mClaimButton->SetInteractable(data->Status != Day::HasReceive);
        mArrow->SetLocalRotation(Quaternion::Euler(0, 0, data->IsExpand ? -90 : 0));
        mOpenPart->SetActive(data->IsExpand);
        SetRewardItem();
    }

private:
    void OnBind(Binder& node) override {
        node("top_part/m_titleLabel", mTitle)("top_part/m_rwdLabel", mChosenCount);
        // Reads mDay at the time of the tap, so the button acts on the day that was bound last.
        node("top_part/m_btnGet", mClaimButton, [this] { OnClickGet(*mDay); });
        node("top_part/m_jiantouSpr", mArrow, &ActivityStagingPostCell::OnClickArrow);
        node("bot_part", mOpenPart)("bot_part/content", mRewards);
    }

    // Only the day that SetExpand has marked as the next one promises tomorrow. The days behind it
    // are just locked.
    std::string ButtonText() const {
        switch (mDay->Status) {
            case Day::CanReceive: return Lang::GetString(Lang::Get);
            case Day::HasReceive: return Lang::GetString("L00005");                           // "Claimed"
            default: return Lang::GetString(mDay->IsNextReceiveDay ? 163213 : Lang::Locked);  // "Tomorrow"
        }
    }

    void SetRewardItem() {
        constexpr float cardSide = 100;
        ItemPresenterInfoList rewards;
        // Null infos are kept in the list, so that index i means the same reward here, in
        // RewardDataList and in the cards. Leaving one out would make a tap choose its neighbour.
        for (const auto& reward : mDay->RewardDataList) rewards.push_back(reward->Info);
        mRewards->SetRewards(rewards, cardSide);
        for (size_t i = 0; i < rewards.size(); ++i) {
            const bool isSelected = mDay->RewardDataList[i]->IsSelected;
            const Ptr<ItemPresenter> card = mRewards->Cards()[i]->Presenter();
            card->SetSelectAble(isSelected);
            // Goods he passed over turn grey only after the claim. Before it they can still be
            // chosen.
            card->SetGray(!isSelected && mDay->Status == Day::HasReceive);
            card->SetClickListener({this, [this, i](Ptr<ItemPresenter>) { OnClickRewardItem(i); }});
        }
    }

    void OnClickRewardItem(size_t index) {
        // After the claim the choice is fixed. A locked day passes, so he can choose ahead of
        // time.
        if (mDay->Status == Day::HasReceive) return;
        mDay->Toggle(*mDay->RewardDataList[index]);
        // Toggle may have dropped another reward too, and the count above changes, so redrawing
        // this one card would not be enough.
        OnRefreshList();
    }

    void OnClickArrow() {
        mDay->IsExpand = !mDay->IsExpand;
        OnRefreshList();
    }

    Ref<StyledText> mTitle, mChosenCount;
    Ref<StyledButton> mClaimButton;
    Ref<Node> mArrow, mOpenPart;
    Ref<RewardCardRow> mRewards;
    Ref<Day> mDay;
};

}  // namespace

ActivityStagingPostView::ActivityStagingPostView() : mActivity(GetActivity<StagingPostActivity>()) {}

void ActivityStagingPostView::OnBind(Binder& node) {
    node("mNodeTime", mTime)("top_part/mPoster", mPoster)("m_infoList", mDays);
}

void ActivityStagingPostView::OnInitializeComponent() {
    mTime->SetGameActivity(mActivity);
    ShowFestivalPoster(*mPoster, mActivity->Info);
    // Subscribed before the request below, so that its reply finds the page listening. ShowDays
    // reads Model, which is null until the first reply, and so it isn't called directly here.
    mActivity->RefreshModel.Subscribe({this, &ActivityStagingPostView::ShowDays}).AddTo(Disposables());
    AskEachDay(*mActivity, {mActivity, &StagingPostActivity::SendStagingPostGetViewInfoCommand}).AddTo(Disposables());
    mActivity->SendStagingPostGetViewInfoCommand();
}

void ActivityStagingPostView::ShowDays() {
    constexpr float closed = 88, lineHeight = 112;
    constexpr size_t cardsInALine = 5;
    RowList rows;
    for (const Ref<Day>& day : mActivity->Model->ShownDays()) {
        // Holds its own Ref to the day, so the day stays alive for this row even after a reply has
        // replaced the whole model.
        const auto bind = [this, day](ActivityStagingPostCell& cell) {
            cell.OnClickGet = {this, &ActivityStagingPostView::OnClickGet};
            cell.OnRefreshList = {this, &ActivityStagingPostView::ShowDays};
            cell.Binding(day);
        };
        // Rounds up to full lines: 7 rewards give (7 + 4) / 5 = 2 lines, and a height of 88 + 2 *
        // 112 = 312. A closed row has no lines and stays at 88.
        const size_t lines = day->IsExpand ? (day->RewardDataList.size() + cardsInALine - 1) / cardsInALine : 0;
        rows.Add<ActivityStagingPostCell>(bind).Height(closed + lineHeight * static_cast<float>(lines));
    }
    ShowRows(mDays, rows);
}

void ActivityStagingPostView::OnClickGet(Day& day) {
    // "Come back tomorrow for more."
    if (day.Status == Day::CantReceive)
        return ToastOf(day.IsNextReceiveDay ? "continuousrecharge_btn2" : "staging_post_locked");
    if (day.Status != Day::CanReceive) return;
    // One chosen reward is enough to go on, even if he may take more. The question then shows what
    // he is about to get.
    if (day.GetSelectCount() > 0) return AskToClaim(day);
    day.IsExpand = true;  // what he may choose from is in sight
    ShowDays();
    // "First tap what you want: {0} of this day's goods."
    UIManager::CreateConfirmAlert(Lang::GetString(163133, day.TotalSelectCount));
}

void ActivityStagingPostView::AskToClaim(const Day& day) {
    ItemPresenterInfoList rewards;
    std::vector<int32_t> ids;
    for (const auto& reward : day.Selected()) {
        // A reward of an unknown kind has no card to show, but its id is still claimed with the
        // others.
        if (reward->Info) rewards.push_back(reward->Info);
        ids.push_back(reward->RewardID);
    }
    // Keeps a copy of the ids and not the day: the answer comes after this method has returned,
    // and a new reply may have replaced the day by then.
    const auto claim = [activity = mActivity.Raw(), ids] { activity->SendStagingPostGetRwdCommand(ids); };
    const auto question = ActivityCommonRewardView::Open(Lang::GetString(163134), "",  // "Take these?"
                                                         EnumActivityRewardViewSize::Small, rewards);
    question->SetBottomBtnStyle(ButtonStyleEnum::LargeButtonNormalBlue);
    question->ShowBottomBtn(Lang::GetString(Lang::Get), {mActivity, claim});
}

}  // namespace StagingPost
