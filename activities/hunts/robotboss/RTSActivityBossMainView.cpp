/*
 * Draws the event's page and the contents of its tabs from the state in RTSActivityBossContainer;
 * the views keep no copy of that state. ShowTab draws the chosen tab and asks the server if the
 * boss's data are missing or stale. When RTSActivityBossRefresh arrives, RefreshView throws the
 * tab's content away and builds it anew, so the new views read the current values as they are
 * initialized. Clicks check the event and the boss again before they send a command, since both
 * can change while the page is open.
 */
#include "activities/hunts/robotboss/RTSActivityBossMainView.h"

#include "activities/common/ActivityCommonTimeNode.h"
#include "activities/common/ranks/ActivityRankRewardPlayerView.h"
#include "activities/common/ranks/ActivityScoreRewardView.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/framework/ActivityTypes.h"
#include "activities/hunts/robotboss/RTSActivityBossActivity.h"
#include "activities/hunts/robotboss/RTSActivityBossBattleRecordView.h"
#include "app/specs/GameHelpSpec.h"
#include "app/specs/RewardSpec.h"
#include "app/specs/SmallSpecs.h"
#include "battle/campaign/RTSZoneLayer.h"
#include "battle/flow/RTSBattleLayer.h"
#include "battle/flow/map/BattleMapPreparationData.h"
#include "battle/modes/RTSActivityBossContainer.h"
#include "battle/views/CrazyRobot3DView.h"
#include "config/types/GuideTarget.h"
#include "engine/reactive/MessageBroker.h"
#include "player/models/PlayerModel.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/items/ItemCards.h"
#include "ui/richtext/AsTyped.h"

namespace RobotBoss {

namespace {

// Looked up at each call instead of being kept. Both pointers are dereferenced without a check, so
// the campaign's layer and its container must exist while the page or one of its tabs is in use.
RTSActivityBossContainer& Boss() { return *RTSZoneLayer::Find()->ActivityBossContainer; }
// The second of EndTime itself already counts as ended.
bool HasEventEnded() {
    return TimeHelper::GetWorldTimestampInSec() >= GetActivity<RTSActivityBossActivity>()->Info.EndTime;
}

// What it costs to have the boss back sooner; 0: the server offers nothing.
struct SpeedPrice {
    int32_t Amount = 0;
    EnumRewardType Currency = EnumRewardType::R_GOLD;
};
// A price in points goes before one in gold: 50 points and 200 gold offer 50 points, 0 points and
// 200 gold offer 200 gold. If both are 0, Amount is 0 and ShowBottomButtons hides the terms.
SpeedPrice OfferedPrice() {
    return Boss().CostPointsSp != 0 ? SpeedPrice{Boss().CostPointsSp, EnumRewardType::R_PrerechargePoints}
                                    : SpeedPrice{Boss().CostGoldSp, EnumRewardType::R_GOLD};
}

}  // namespace

// ---- the page ----

void RTSActivityBossMainView::OnBind(Binder& node) {
    node("mNodeTime", mTime)("mTopTab", mTabs)("mNodeContent", mContent)("mNodeBottom", mBottom);
    node("mNodeBottom/m_lblActivityDesc", mSpeedUpTerms);
    node("mNodeBottom/mBtnBottom", mAttackButton, &RTSActivityBossMainView::OnClickAttack);
    node("mNodeBottom/mBtnSpeed", mSpeedUpButton, &RTSActivityBossMainView::OnClickSpeed);
}

void RTSActivityBossMainView::OnInitGuideObjIdentify() {
    mGuide.AddIdentify(mAttackButton->GetNode(), {Idientify_Index_Enum::Rtsactivitybossmainview_10037400});
}

void RTSActivityBossMainView::OnInitializeComponent() {
    mTime->SetGameActivity(GetActivity<RTSActivityBossActivity>());
    // The labels must stand in the order of the enum Tab, because RefreshView compares the
    // selected index with its values.
    mTabs->InitTabs(
        {Lang::GetString("robot_boss_tab"), Lang::GetString(Lang::Ranking), Lang::GetString("robot_boss_lucky")});
    // Has to be added before the tab is selected below: after the event's end the page is filled
    // only through this callback.
    mTabs->onTabChanged.AddListener({this, &RTSActivityBossMainView::ShowTab});
    // The message only redraws. ShowTab, which may also send a request, is left to the opening, a
    // change of tab and a click that comes too late.
    const auto refresh = [this](const RTSActivityBossRefresh&) { RefreshView(); };
    MessageBroker::Receive<RTSActivityBossRefresh>({this, refresh}).AddTo(Disposables());
    // The frame keeps the tab of an event that ends meanwhile. Then only the ranking still counts.
    if (!IsActivityOpen(EnumActivityEventType::kEventTypeRTS_World_Boss))
        return mTabs->SetSelectTab(RankTab, /*sendCallback=*/true);
    ShowTab();
}

void RTSActivityBossMainView::ShowTab() {
    RefreshView();
    // The campaign's data contain the boss, but after a login on the world map they haven't been requested yet. If he
    // has come back while nobody looked at his tab, they are those of the beaten one.
    const bool isKnown = Boss().HasBossData && (Boss().Hp > 0 || Boss().IsRefreshing());
    // Health of 0 without a pending return therefore leads to a request. While he is away none is
    // needed here, as the countdown in RTSActivityBossStageView asks when it runs out. After the
    // event's end nothing is requested.
    if (!isKnown && !HasEventEnded()) GetActivity<RTSActivityBossActivity>()->SendGetInfoCmd();
}

// Removes the old content first, or each refresh would add one more view to mContent. What a tab's
// view holds itself is lost with it, and the ranking and the lucky players are requested again.
// The ranking leaves early because its bottom part, with the buttons, is hidden.
void RTSActivityBossMainView::RefreshView() {
    const int32_t tab = mTabs->SelectedIndex();
    mBottom->SetActive(tab != RankTab);
    RemoveSubitemsFromNode(mContent);
    switch (tab) {
        case StageTab: AddSubitemToNode<RTSActivityBossStageView>(mContent); break;
        case LuckTab: AddSubitemToNode<RTSActivityBossLuckView>(mContent); break;
        default: return ShowRankView();
    }
    ShowBottomButtons();
}

// Attack and speed-up exclude each other: which button shows depends on whether the boss is away.
// The terms need an offer as well.
void RTSActivityBossMainView::ShowBottomButtons() {
    const bool isAway = Boss().IsRefreshing();
    const SpeedPrice offer = OfferedPrice();
    mAttackButton->SetActive(!isAway);
    mSpeedUpButton->SetActive(isAway);
    mSpeedUpTerms->SetActive(isAway && offer.Amount != 0);
    mSpeedUpButton->SetNumberText(std::to_string(offer.Amount));
    mSpeedUpButton->SetSpriteName(RewardSpec::GetPicByType(offer.Currency, -1));
    mSpeedUpTerms->SetText(Lang::GetString(163163, offer.Amount,  // "{0:N0} {1} bring him back {2} earlier."
                                           RewardSpec::GetNameByType(offer.Currency, -1),
                                           TimeSpec::SecondsToTimeString(Boss().ReduceCDSs)));
}

void RTSActivityBossMainView::ShowRankView() {
    const auto ranks = AddSubitemToNode<ActivityRankRewardPlayerView>(mContent);
    // "Who does the most damage stands on top. The..."
    ranks->ShowHelp(Lang::GetString(162863));
    ranks->Look.CellScoreTitle = Lang::GetString("newworldboss_mail_heroD") + ":";
    ranks->AskRanks(GetActivity<RTSActivityBossActivity>()->Request("rts.robot.boss.rank.list").Loading());
}

void RTSActivityBossMainView::OnClickAttack() {
    if (HasEventEnded()) return ToastOf("blog_event_end_text");
    // His health can be 0 before he is marked as away, and then the attack button is still there
    // to be clicked.
    if (Boss().Hp <= 0) return ToastOf("ChristmasAuction_MonsterEndDesc3");  // "He is beaten. The next one is on..."
    // First he sees the battlefield; the attack is sent from there.
    Boss().SendBossAttackCmd(std::to_string(RTSActivityBossContainer::RTS_BOSS_ID_SERVER),
                             EnumRTSClimbAttack_Type::Scout);
    RTSBattleLayer::Find()->PreparationData().AutoOpenActivityBoss = true;
}

// He pays with points if he has enough, and otherwise with gold.
void RTSActivityBossMainView::OnClickSpeed() {
    if (HasEventEnded()) return ToastOf("blog_event_end_text");
    // He may have come back since the button was drawn. Then there is nothing to pay for, and
    // ShowTab brings the attack button or asks for the new boss.
    if (!Boss().IsRefreshing()) return ShowTab();
    const CurrentPlayerModel& player = Me();
    const int32_t points = Boss().CostPointsSp, gold = Boss().CostGoldSp;
    // The price only appears in the question; SendBossSpeedCmd is told nothing but the currency.
    // The callback uses the container and isGold, and nothing of this page.
    const auto ask = [](int32_t price, const std::string& currency, bool isGold) {
        const Ref<RTSActivityBossContainer> boss = &Boss();
        UIManager::CreateConfirmAlert(Lang::GetString("rts_boss_confirm", price, currency),
                                      {boss, [boss = boss.Raw(), isGold] { boss->SendBossSpeedCmd(isGold); }});
    };
    // A price of 0 means that the currency isn't offered; without that test any balance would be
    // enough for it. With prices of 50 points and 200 gold, a player who has 30 points and 500
    // gold is asked for 200 gold, although the button shows the points. The question names the
    // price that applies.
    if (points != 0 && player.ToyPoints.Value() >= points)
        ask(points, Lang::GetString("prerecharge_my_coin"), /*isGold=*/false);
    else if (gold != 0 && player.Gold.Value() >= gold)
        ask(gold, Lang::GetString(Lang::Gold), /*isGold=*/true);
    else
        ToastOf("E100001");  // "Not enough gold"
}

// ---- the tab of the boss ----

void RTSActivityBossStageView::OnBind(Binder& node) {
    // Puts the common prefix before the path, so "mLevel" and the others are found below the Boss
    // node of the scrolled content.
    const auto part = [&node](const char* path, auto& field) {
        node(Format("m_scrollView/Viewport/Content/Boss/{0}", path), field);
    };
    node("m_scrollView", mScrollView)("m_scrollView/Viewport/Content/mStages", mStages);
    part("mLblDesc", mDescription);
    part("Row/Robot/CrazyRobot3D", mRobot);
    part("Row/Texts/mLblLevel", mLevel);
    part("Row/Texts/mHpProgress", mHpProgress);
    part("Row/Texts/mHpProgress/mLblHp", mHp);
    node("m_scrollView/Viewport/Content/Boss/Row/Texts/mBtnBattleRecord",
         [] { RTSActivityBossBattleRecordView::Open(EnumRTSGameType::RTS_WORLD_BOSS_ATTACK); });
    node("mReadyNode", mAwayPart)("mReadyNode/mLayerProgress", mReturnProgress);
    node("mReadyNode/mLayerProgress/mlblProgressValue", mReturnTimeLeft);
}

void RTSActivityBossStageView::OnInitializeComponent() {
    // Must exist before RefreshView below, since RefreshAttackView fills it.
    mScoreRewardView = AddSubitemToNode<ActivityScoreRewardView>(mStages);
    mScoreRewardView->ScoreVisible = false;
    // "Each attack counts, whether you win or not...."
    mScoreRewardView->SetDetailButtonCallback([] { GameHelpSpec::ShowHelpTips(Lang::GetString(163167)); });
    RefreshView();
}

// Runs once in the life of this view. When the boss leaves or returns, the page replaces the whole
// view, which then chooses again between the two parts.
void RTSActivityBossStageView::RefreshView() {
    const bool isAway = Boss().IsRefreshing();
    mScrollView->SetActive(!isAway);
    mAwayPart->SetActive(isAway);
    if (isAway)
        RefreshReadyView();
    else
        RefreshAttackView();
}

void RTSActivityBossStageView::RefreshAttackView() {
    constexpr const char* madRaider = "10300";
    constexpr double percent = 100;
    const RTSActivityBossContainer& boss = Boss();
    // A share from 0 to 1 for the slider; the label gets it times 100. Health of 750 out of 3000
    // gives 0.25 and "25.00". The cast keeps the fraction, a maximum of 0 gives an empty bar
    // instead of a division by zero, and health above the maximum is cut to a full one.
    const double left = boss.MaxHp > 0 ? std::min(static_cast<double>(boss.Hp) / boss.MaxHp, 1.0) : 0;
    mHpProgress->SetValue(left);
    mHp->SetText(Lang::GetString(Lang::Percent, Format("{0:#0.00}", left * percent)));
    mLevel->SetText(Format("Lv.{0}", boss.Lv));
    mDescription->SetText(Lang::GetString(163166));  // "Attack him as often as you can. Every attack..."
    mRobot->ShowRobot(madRaider);
    // The stages are reached by the number of attacks, not by the damage done.
    mScoreRewardView->InitActivityScoreRewardView(boss.StageModels, boss.AttackCount);
    // "Your attacks: "
    mScoreRewardView->SetTitleAndScore(Format("{0}{1}", Lang::GetString(163165), boss.AttackCount), "",
                                       /*scoreVisible=*/false);
}

// Shown until the next boss comes. Then the server is asked for it.
void RTSActivityBossStageView::RefreshReadyView() {
    mReturnTimeLeft->Write = &TimeSpec::SecondsToTimeString;
    // The bar empties as the time runs down: with 900 of 3600 seconds left it stands at 0.25. If
    // the total is unknown, that is 0, it stays full, and more time left than the total is cut to
    // 1.
    const auto showProgress = [this](int32_t left) {
        const auto total = static_cast<double>(Boss().RefreshBossCDTotalTime);
        mReturnProgress->SetValue(total > 0 ? std::min(left / total, 1.0) : 1);
    };
    // The format and the tick handler are set before AskAt is given the time, so that they are in
    // place for the first tick. At the end of the time SendGetInfoCmd asks for the next boss.
    mReturnTimeLeft->OnTick = {this, showProgress};
    mReturnTimeLeft->AskAt(Boss().RefreshBossCDTime,
                           {GetActivity<RTSActivityBossActivity>(), &RTSActivityBossActivity::SendGetInfoCmd});
}

// ---- the tab of the lucky players ----

namespace {

class RTSActivityBossLuckCell : public UIItem {
public:
    // Can be called again on the same cell for another player, so what depends on the rewards is
    // set in both cases: without rewards the place is hidden, together with a card from before.
    // The return also keeps front() from being called on an empty list.
    void Binding(const Ref<BossLuckModel>& data) {
        constexpr float cardSide = 88;
        mHead->SetPlayerInfo(data->Uid, data->PicVer);
        mName->SetText(AsTyped(data->Name));
        mDescription->SetText(data->Desc);
        mDescription->SetColor(data->ColorValue);
        mRewardPlace->SetActive(!data->Rewards.empty());
        if (data->Rewards.empty()) return;
        // Made at the first need and then reused; a new one at each call would pile up cards in
        // the same place. It shows the first reward only.
        if (!mCard) mCard = AddSubitemToNode<ItemCardWithNumber>(mRewardPlace);
        mCard->SetContextScaleSize({cardSide, cardSide});
        mCard->SetContext(data->Rewards.front());
    }

private:
    void OnBind(Binder& node) override {
        node("PlayerHead", mHead)("Texts/mlblName", mName)("Texts/mlblDesc", mDescription)("mRewardNode", mRewardPlace);
    }

    Ref<UIPlayerHead> mHead;
    Ref<StyledText> mName, mDescription;
    Ref<Node> mRewardPlace;
    Ref<ItemCardWithNumber> mCard;
};

}  // namespace

void RTSActivityBossLuckView::OnBind(Binder& node) { node("m_layerContent", mLuckyPlayers)("mLblEmpty", mEmptyHint); }

// Asks for the list whenever the tab is built. The hint stays hidden until the answer, because an
// empty list means nothing before that.
void RTSActivityBossLuckView::OnInitializeComponent() {
    const auto show = [this] {
        ShowRows<RTSActivityBossLuckCell>(mLuckyPlayers, Boss().ListLucks);
        mEmptyHint->SetActive(Boss().ListLucks.empty());
    };
    mEmptyHint->SetActive(false);
    Boss().SendLuckyListCmd({this, show});
}

}  // namespace RobotBoss
