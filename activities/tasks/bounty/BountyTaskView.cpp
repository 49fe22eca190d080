/*
 * Runs the bounties' page, with a tab for the tasks and their box and one for the ranking. Presses
 * go to BountyTaskActivity as requests; its replies change Model or Ranking and raise a subject,
 * and the Show methods redraw from that state. The page keeps no copy of the data. The ranking is
 * requested when its tab opens and there is none, which is so at first and again after a claim.
 */
#include "activities/tasks/bounty/BountyTaskView.h"

#include "activities/common/ActivityCommonTimeNode.h"
#include "activities/common/rewards/ActivityCommonRewardView.h"
#include "activities/framework/ActivitySkins.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/tasks/bounty/BountyTaskActivity.h"
#include "activities/tasks/bounty/BountyTaskBuffView.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "ui/ViewParts.h"
#include "ui/controls/BarFill.h"

namespace Bounty {

namespace {
constexpr const char* scoreIcon = "bounty_score.png";
}

BountyTaskView::BountyTaskView() : mActivity(GetActivity<BountyTaskActivity>()) {}

void BountyTaskView::OnBind(Binder& node) {
    node("mNodeTime", mTime);
    node("mTabBtns", mTabs);
    node("mNodeTab1Content", mTasksTab);
    node("mNodeTab1Content/Poster/mSprPost", mPoster);
    node("mNodeTab1Content/Poster/mBoxSection", mBoxSection);
    node("mNodeTab1Content/Poster/mBoxSection/Texts/m_progress", mProgress);
    node("mNodeTab1Content/Poster/mBoxSection/Texts/m_progress/mLblProgress", mProgressText);
    node("mNodeTab1Content/Poster/mBoxSection/Texts/mLblProgress1", mBoxLimit);
    node("mNodeTab1Content/Poster/mBoxSection/mNodeBox", mBoxPlace);
    node("mNodeTab1Content/Poster/mBoxSection/mNodeBox/mSprBox", mBox, &BountyTaskView::OnClickBox);
    node("mNodeTab1Content/Poster/mLblProgress2", mNoMoreBoxes);
    node("mNodeTab1Content/mTableView", mTasks);
    node("mNodeTab1Content/mNodeBtns/mBtnBuff", &BountyTaskView::OnClickBuffs);
    node("mNodeTab1Content/mNodeBtns/mBtnBuff/mSprBuffTips", mBuffRedDot);
    // Both refresh buttons share a handler, which tells free from paid by the model's price.
    node("mNodeTab1Content/mNodeBtns/mBtnRefresh", mFreeRefreshButton, &BountyTaskView::OnClickRefresh);
    node("mNodeTab1Content/mNodeBtns/mBtnRefresh2", mPaidRefreshButton, &BountyTaskView::OnClickRefresh);
    node("mNodeTab2Content", mRanksTab);
}

void BountyTaskView::OnInitializeComponent() {
    ShowFestivalPictures();
    mTime->SetGameActivity(mActivity);
    // The order must match the Tab enum, whose values OnTabChanged compares with the index.
    mTabs->InitTabs({Lang::GetString("consume_name1"), Lang::GetString(Lang::Ranking)});  // "Tasks"
    mTabs->onTabChanged.AddListener({this, &BountyTaskView::OnTabChanged});
    mFreeRefreshButton->SetButtonText(Lang::GetString("consume_button") + "\n" + Lang::GetString(Lang::Free));
    mTasks->IconName = scoreIcon;
    mTasks->AfterBinding = [](ActivityRewardItem& row, const auto&) {
        row.SetLblLvColor(EnumTextStyleColorOverride::Green);
    };
    mTasks->SetUp(*mActivity, ClaimOrGo<BountyTaskTaskModel>({mActivity, &BountyTaskActivity::SendGetReward}));

    mActivity->ModelChanged.Subscribe({this, &BountyTaskView::ShowModel}).AddTo(Disposables());
    mActivity->RankingChanged.Subscribe({this, &BountyTaskView::ShowRanking}).AddTo(Disposables());
    // The dot stays on until he opens the list of bonuses.
    mActivity->BuffGained.Subscribe({this, [this] { mBuffRedDot->SetActive(true); }}).AddTo(Disposables());
    ShowRedDots();
    // Comes after the subscriptions, so that the reply finds ShowModel listening. It also clears
    // the old Model, so presses on the box and on refresh do nothing until that reply.
    mActivity->SendGetData();
}

// ---- what it shows ----

void BountyTaskView::ShowFestivalPictures() {
    const BountyTaskDataCom& info = mActivity->Info;
    // Otherwise the page keeps the pictures that it came with.
    if (info.Skin != info.HasSkin || !info.HasLocalSkinConfig()) return;
    ShowFestivalPoster(*mPoster, info);
    mBox->SetSprite(SpriteCollectionManager::GetSprite("bounty_box" + info.Festival));
}

// Called through ModelChanged, which the activity raises with Model in place, so there is no null
// check here.
void BountyTaskView::ShowModel() {
    const BountyTaskInfoModel& model = *mActivity->Model;
    mTasks->ShowTasks(model.Tasks);
    mFreeRefreshButton->SetActive(model.IsRefreshFree());
    mPaidRefreshButton->SetActive(!model.IsRefreshFree());
    mPaidRefreshButton->SetSpriteName("icon_gold");
    mPaidRefreshButton->SetNumberText(std::to_string(model.Gn));
    ShowBox();
    ShowRedDots();
}

void BountyTaskView::ShowBox() {
    const BountyTaskInfoModel& model = *mActivity->Model;
    mBoxSection->SetActive(model.HasBoxesLeft());
    mNoMoreBoxes->SetActive(!model.HasBoxesLeft());
    mProgressText->SetText(Format("{0} {1}/{2}", Lang::GetString("consume_progress"), model.Co, model.Al));
    mBoxLimit->SetText(Lang::GetString("consume_progress1", model.Mn));  // "A full bar opens a box, {0}..."
    mProgress->SetValue(BarFill::Share(model.Co, model.Al));
    RemoveStandaloneEffect(std::exchange(mBoxFlash, nullptr));
    // IsBoxFull also holds for 0 of 0, before the goal is known, so Al is checked too: 5 of 5
    // flashes, 0 of 0 doesn't.
    if (model.IsBoxFull() && model.Al != 0) mBoxFlash = CreateFlash(*this, mBoxPlace);
}

void BountyTaskView::ShowRedDots() {
    // After a reply Bulb stands for a reward alone, so the free refresh is added here: the tab can
    // have a dot while Bulb is off.
    mTabs->SetRedPoint(Tasks, mActivity->Info.Bulb.Value() || mActivity->Info.RefreshBulb());
}

void BountyTaskView::ShowRanking() {
    // The reply may come after he has gone back to the tasks. Ranking is kept then, and
    // OnTabChanged shows it on his return.
    if (!mRanksTab->IsActive()) return;
    if (!mRankView) mRankView = AddSubitemToNode<ActivityRankRewardPlayerMergeView>(mRanksTab);
    mRankView->InitView(mActivity->Ranking->Own, mActivity->Ranking->Brackets, scoreIcon);
}

// ---- presses ----

void BountyTaskView::OnTabChanged(int32_t index) {
    // The nodes switch before ShowRanking is called, as it does nothing while its tab is inactive.
    mTasksTab->SetActive(index == Tasks);
    mRanksTab->SetActive(index == Ranks);
    if (index != Ranks) return;
    if (!mActivity->Ranking) return mActivity->SendGetRank();
    ShowRanking();
}

void BountyTaskView::OnClickBox() {
    const Ptr<BountyTaskInfoModel> model = mActivity->Model;
    // A press during a request is dropped, so that he can't ask for the box twice while the first
    // reply is on its way.
    if (!model || mActivity->RequestsUnderWay.Value() > 0) return;
    if (model->IsBoxFull()) return mActivity->SendGetExtraReward();
    ActivityCommonRewardView::Open(Lang::GetString(Lang::Rewards), "", EnumActivityRewardViewSize::Small,
                                   model->ConRwds);
}

void BountyTaskView::OnClickRefresh() {
    const Ptr<BountyTaskInfoModel> model = mActivity->Model;
    if (!model) return;
    const std::string question = Lang::GetString("consume_refresh");
    // SendRefresh reads the model again when he confirms, and does nothing if it is gone by then.
    const Callback<> refresh(mActivity, &BountyTaskActivity::SendRefresh);
    if (model->IsRefreshFree())
        UIManager::CreateConfirmAlert(question, refresh);
    else
        UIManager::CreateCurrencyConfirmAlert(question, Lang::GetString("confirm"), model->Gn, refresh);
}

void BountyTaskView::OnClickBuffs() {
    mBuffRedDot->SetActive(false);
    BountyTaskBuffView::Open();
}

}  // namespace Bounty
