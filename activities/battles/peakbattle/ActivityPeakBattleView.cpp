/*
 * Shows the peak battle and turns taps into requests. The page keeps no state of the event itself:
 * it reads the activity's Info, and each InfoChanged redraws it through RefreshView. Taps on a box
 * or on the challenge button first check Info, then either send a command through the activity or
 * open an alert; the replies come back as another InfoChanged. Until the first reply the main
 * parts stay hidden.
 */
#include "activities/battles/peakbattle/ActivityPeakBattleView.h"

#include "activities/battles/peakbattle/ActivityPeakBattleRankView.h"
#include "activities/battles/peakbattle/PeakBattleActivity.h"
#include "activities/common/ActivityCommonTimeNode.h"
#include "activities/common/AskForNext.h"
#include "activities/common/rewards/RewardBar.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/kingdom/history/ActivityHistoryController.h"
#include "app/specs/SmallSpecs.h"
#include "engine/time/Timer.h"
#include "player/models/PlayerModel.h"
#include "social/mail/MailSystem.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/alerts/UIYesNoAlert.h"
#include "ui/items/AllianceTaskBoxInfoView.h"
#include "ui/richtext/AsTyped.h"
#include "worldmap/core/WorldMapSystem.h"

namespace PeakBattle {

ActivityPeakBattleView::ActivityPeakBattleView() : mActivity(GetActivity<PeakBattleActivity>()) {}

void ActivityPeakBattleView::OnBind(Binder& node) {
    node("TimeNode", mTime)("mlblReadyDesc", mReadyHint)("TopView", mTopView)("TopView/RewardNode", mBoxes);
    node("TopView/HeadView/Head/PlayerHead", mPlayerHead);
    node("TopView/HeadView/Head/mParticle_liuguang", mWinnerGlow);
    node("TopView/HeadView/Texts/mlblNamAndServer", mWinner);
    node("TopView/HeadView/mBtnHistory", &ActivityPeakBattleView::OnHistory);
    node("CenterView", mCenterView)("CenterView/Ranks", mRankView)("BottomNode", mBottomView);
    node("BottomNode/mBtnTroops", &ActivityPeakBattleView::OnTeam);
    node("BottomNode/Challenge/mBtnChallenge", &ActivityPeakBattleView::OnChallenge);
    node("BottomNode/Challenge/mChallengeCoolTime", mTimeToChallenge);
    node("BottomNode/mBtnRecord", &ActivityPeakBattleView::OnReports);
    node("BottomNode/mBtnRecord/mRecordRedPoint", mReportRedDot);
}

void ActivityPeakBattleView::OnInitializeComponent() {
    mTime->SetGameActivity(mActivity);
    // Hidden until RefreshView has data to put in them.
    for (const Ref<Node>& part : {mTopView, mCenterView, mBottomView}) part->SetActive(false);
    CreateRemoteEffect(AssetBundleLocator::CreateWithFix("Effects_remote/res.assetbundle"),
                       "E_PeakBattleAttack_liuguang", mWinnerGlow);
    mTimeToChallenge->Write = &TimeSpec::SecondsToTimeString;
    // Must be in place before the request at the end of this method, as the parts hidden above
    // appear only when InfoChanged fires.
    mActivity->InfoChanged.Subscribe({this, &ActivityPeakBattleView::RefreshView}).AddTo(Disposables());
    mActivity->Info.ReportRedPoint.Subscribe({this, [this](bool on) { mReportRedDot->SetActive(on); }})
        .AddTo(Disposables());

    // Added to the start so that the second request isn't sent too early. A page opened 30 seconds
    // before the start asks again after 32.
    constexpr int64_t late = 2;  // the server's clock
    const int64_t now = TimeHelper::GetWorldTimestampInSec(), start = mActivity->Info.StartTime + late;
    if (now < start)  // once it has begun, the server sends more
        Timer::After(static_cast<double>(start - now), {mActivity, &PeakBattleActivity::SendInitCmd})
            .AddTo(Disposables());
    // A link may open the page of an event that has ended.
    const auto leaveWhenOver = [this] {
        if (!mActivity->CanShow()) UIManager::BackToUIMain();
    };
    Timer::After(1, {this, leaveWhenOver}).AddTo(Disposables());
    // The challenges are counted per day, so a page left open overnight needs a new panel.
    AskEachDay(*mActivity, {mActivity, &PeakBattleActivity::SendInitCmd}).AddTo(Disposables());
    mActivity->SendInitCmd();
}

// Leaving the page also counts as having seen the reports. The mark is kept in the activity's
// Info, which the page doesn't own, so it has to be reset by hand.
void ActivityPeakBattleView::OnDestroy() {
    mActivity->Info.ReportRedPoint.SetValue(false);
    UIItem::OnDestroy();
}

// ---- what it shows ----

void ActivityPeakBattleView::RefreshView() {
    const PeakBattleInfo& info = mActivity->Info;
    // Compares with the bare start time, without the two seconds added for the timer. A reply that
    // comes before the start shows only the top part and the hint.
    const bool isOpen = TimeHelper::GetWorldTimestampInSec() >= info.StartTime;
    mTopView->SetActive(true);
    mCenterView->SetActive(isOpen);
    mBottomView->SetActive(isOpen);
    mReadyHint->SetActive(!isOpen);
    ShowLastWinner();
    ShowBoxes();
    // The ranking and the waiting time lie in parts that are still hidden, so they aren't filled.
    if (!isOpen) return;
    mRankView->ShowView(info.RankModel.SelfModel, info.RankModel.FinalPlayerRewards);
    ShowCoolTime();
}

// An empty name means that there is no last winner: the glow goes off and a "none" text takes the
// place of "server#name".
void ActivityPeakBattleView::ShowLastWinner() {
    const PeakBattleInfo& info = mActivity->Info;
    mPlayerHead->SetPlayerInfo(info.LastUid, info.LastPicVer);
    mWinnerGlow->SetActive(!info.LastName.empty());
    mWinner->SetText(info.LastName.empty() ? Lang::GetString(Lang::NoneThere)
                                           : info.LastServer + "#" + AsTyped(info.LastName));
}

// Makes one mark per box, in the order of BoxInfos, because the position is also what OnBox and
// the claim request use. With 2 challenges done, a box that needs 1 reads "1/1" and one that needs
// 3 reads "2/3": the first number is capped at the goal.
void ActivityPeakBattleView::ShowBoxes() {
    constexpr int32_t pictureCount = 3;  // further boxes look like the last
    const PeakBattleInfo& info = mActivity->Info;
    std::vector<RewardBarMark> marks;
    for (const PeakBattleBoxInfo& box : info.BoxInfos) {
        // Taken before the push, so it is this box's own position from 0. Pictures count from 1:
        // position 0 gets picture 1, and position 4 gets min(5, 3) = 3.
        const int32_t index = static_cast<int32_t>(marks.size());
        marks.push_back({.Goal = box.Count,
                         .Icon = Format("peakbattle_box_{0}", std::min(index + 1, pictureCount)),
                         .IsClaimed = box.HasReward,
                         .OnClick = {this, [this, index] { OnBox(index); }},
                         .Text = Format("{0}/{1}", std::min(info.CurStageCount, box.Count), box.Count)});
    }
    mBoxes->ShowMarks(info.CurStageCount, marks);
}

// Covers both ways in which the wait can end. If it runs out while the page is open, the callback
// hides the label; if he ends it early, AttackTime becomes 0 and the next refresh hides it here.
void ActivityPeakBattleView::ShowCoolTime() {
    const auto hide = [this] { mTimeToChallenge->SetActive(false); };
    const int64_t until = mActivity->Info.AttackTime;
    mTimeToChallenge->SetActive(until > TimeHelper::GetWorldTimestampInSec());
    mTimeToChallenge->Until(until, {this, hide});
}

// ---- what he does ----

void ActivityPeakBattleView::OnBox(int32_t index) {
    const PeakBattleInfo& info = mActivity->Info;
    // The position was noted when the marks were drawn, so it is checked against the list as it is
    // now.
    if (index >= std::ssize(info.BoxInfos)) return;
    const PeakBattleBoxInfo& box = info.BoxInfos[index];
    if (info.CanClaim(box)) return mActivity->SendGetRewardCmd(index);
    AllianceTaskBoxInfoView::Open(Lang::GetString(Lang::RewardsInside), box.Rewards);
}

void ActivityPeakBattleView::OnTeam() { Systems().WorldMap()->ShowPeakBattleMarchView(); }
void ActivityPeakBattleView::OnHistory() {
    Systems().Activity()->ShowActivityHistoryView(static_cast<int32_t>(EnumActivityHistoryType::PeakBattleType));
}

// The dot goes off at once, but the mailbox opens only when the list has arrived.
void ActivityPeakBattleView::OnReports() {
    mActivity->Info.ReportRedPoint.SetValue(false);
    mActivity->Reports->SendMailListCommand(
        [] { Systems().Mail()->ShowMailListView(Mail::EnumMailChannelID::CHANNELID_PEAK_BATTLE); });
}

// The wait is checked before the team: while it lasts he is asked about ending it, even if he has
// no team. Without a team, confirming the alert leads to the team page instead of a fight.
void ActivityPeakBattleView::OnChallenge() {
    const PeakBattleInfo& info = mActivity->Info;
    if (TimeHelper::GetWorldTimestampInSec() < info.AttackTime) return AskToEndWait();
    if (info.mHasTroop) return mActivity->SendBattleCmd();
    UIManager::CreateConfirmAlert(Lang::GetString("ladder_unTroop"), {this, &ActivityPeakBattleView::OnTeam});
}

// Free times are used up first; a price is offered only when none are left.
void ActivityPeakBattleView::AskToEndWait() {
    const int32_t freeTimes = mActivity->Info.FreeResetCDTimes;
    if (freeTimes < 1) return AskToPayForEnd();
    // Holds the activity itself and not the page, since sending the command needs nothing else.
    const auto end = [activity = mActivity] { activity->SendClearCdCmd(PeakBattleActivity::ClearBy::Free); };
    // "End the wait for the next challenge? You can do so..."
    UIManager::CreateConfirmAlert(Lang::GetString("Dianfengzhizhan_26", freeTimes), end, Lang::GetString(Lang::Free))
        ->SetButtonStyle(ButtonStyleEnum::LargeButtonNormalYellow, ButtonStyleEnum::LargeButtonNormalRed);
}

// Gold is the currency whenever it has a price of at least 1, otherwise points are. With CostGolds
// 50 the alert asks for 50 gold, whatever CostPoints says.
void ActivityPeakBattleView::AskToPayForEnd() {
    using enum PeakBattleActivity::ClearBy;
    const PeakBattleInfo& info = mActivity->Info;
    const bool isGold = info.CostGolds >= 1;
    const int32_t price = isGold ? info.CostGolds : info.CostPoints;
    // The price and currency are copied, so he pays what the alert quoted. The balance is read
    // only when he confirms, as it may have changed while the alert was open.
    const auto pay = [=, this] {
        const int64_t held = (isGold ? Me().Gold : Me().ToyPoints).Value();
        // Nothing is deducted here. The activity does that in OnCleared, once the server has
        // replied.
        if (held >= price) return mActivity->SendClearCdCmd(isGold ? Gold : Points);
        ToastOf(isGold ? "E100001" : "peakbattle_few_points");  // "Not enough gold"
    };
    const std::string currency = isGold ? Lang::GetString(Lang::Gold) : Lang::GetString("prerecharge_my_coin");
    // "Pay {0:N0} {1} to end the wait for the next challenge?"
    UIManager::CreateCurrencyConfirmAlert(Lang::GetString("Dianfengzhizhan_3", price, currency),
                                          Lang::GetString("confirm"), price, {this, pay},
                                          IconSpriteName(isGold ? IconType::Gold : IconType::VoucherCoins));
}

}  // namespace PeakBattle
