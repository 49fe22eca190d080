/*
 * Shows the boss, the rewards for damage, the rankings and the store on one page with two rows of
 * tabs. Opening the page subscribes to DataChanged and requests the details; when they arrive,
 * RefreshView sets mIsLoaded and ShowTab draws what the selected tabs ask for. Until then ShowTab
 * returns at once, so a tab may be chosen early. The data stays in the activity's DetailModel and
 * StoreModel, and the page reads it from there whenever it draws.
 */
#include "activities/hunts/worldboss/ActivityWorldBossView.h"

#include "activities/common/ranks/ActivityRankRewardAllianceView.h"
#include "activities/common/ranks/ActivityRankRewardPlayerView.h"
#include "activities/common/ranks/ActivityScoreRewardView.h"
#include "activities/common/stores/ActivityWorldBossStoreView.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/hunts/worldboss/WorldBossActivity.h"
#include "activities/kingdom/history/ActivityHistoryController.h"
#include "app/specs/GameHelpSpec.h"
#include "engine/math/Round.h"
#include "progression/quests/jumps/QuestJumpers.h"
#include "ui/ViewParts.h"
#include "ui/bars/UIActionBarBaseView.h"

namespace WorldBosses {

// The boss's card. It keeps its own copy of the model, because the buttons need the position long
// after SetData has returned.
class ActivityWorldBossInfoView : public UIItem {
public:
    void SetData(const ActivityWorldBossInfoModel& boss) {
        mBoss = boss;
        constexpr double percent = 100;
        // BossHp is a percentage: 62.5 sets the bar to 0.625, while the text shows 62.5 with one
        // decimal.
        mHpBar->SetValue(boss.BossHp / percent);
        mLevel->SetText(Format("Lv.{0}", boss.Level));
        mHp->SetText(Lang::GetString(Lang::Percent, Format("{0:F1}", boss.BossHp)));
        mPlace->SetText(Lang::GetString(162732,  // "He stands at {0}"
                                        Format("<color=#73FFF3>({0},{1})</color>", boss.BossPos.x, boss.BossPos.y)));
    }

private:
    void OnBind(Binder& node) override {
        node("Texts/mSpr9Bar", mHpBar)("Texts/mSpr9Bar/mLblHp", mHp)("Texts/mLblLevel", mLevel);
        node("Texts/mBossPosBtn/mLblBossPos", mPlace);
        node("Texts/mBossPosBtn", &ActivityWorldBossInfoView::MoveToBoss);
        node("Texts/mBtnAttack", &ActivityWorldBossInfoView::MoveToBoss);
    }
    void MoveToBoss() {
        // Taken into a local before the windows are left, so that the jump needs nothing more from
        // this item.
        const int64_t place = mBoss.LocationId();
        UIManager::BackToUIMain();
        PresentKingdomJumper(place).Goto();
    }

    Ref<Slider> mHpBar;
    Ref<StyledText> mLevel, mHp, mPlace;
    ActivityWorldBossInfoModel mBoss;
};

ActivityWorldBossView::ActivityWorldBossView()
    : ScoreActivityPage(GetActivity<WorldBossActivity>(), EnumActivityHistoryType::WorldBossLord),
      mActivity(GetActivity<WorldBossActivity>()) {}

void ActivityWorldBossView::OnInitializeComponent() {
    ScoreActivityPage::OnInitializeComponent();
    mFirstTab->InitTabs(
        {Lang::GetString("activity_my_points"), Lang::GetString(Lang::Rank), Lang::GetString("event_store")});
    mSecondTab->InitTabs({Lang::GetString(Lang::Personal), Lang::GetString("shelves_alliance")});
    mFirstTab->onTabChanged.AddListener({this, &ActivityWorldBossView::OnFirstTabChanged});
    mSecondTab->onTabChanged.AddListener({this, &ActivityWorldBossView::ShowTab});
    ShowWaiting();
    // Subscribed before the request below goes out, so that its reply can't be missed.
    mActivity->DataChanged.Subscribe({this, &ActivityWorldBossView::RefreshView}).AddTo(Disposables());
    mActivity->SendGetActivityDetailCommand();
}

void ActivityWorldBossView::ShowViewInCentralizedShop() {
    // This makes HasFirstTab false. The callback of the next line reaches ShowTab, which does
    // nothing before the details are there; RefreshView then finds Store selected and draws it.
    mIsInShop = true;
    mFirstTab->SetSelectTab(Store, /*sendCallback=*/true);
    mFirstTab->SetActive(false);
}

void ActivityWorldBossView::RefreshView() {
    mIsLoaded = true;
    ShowTab();
    EverySecond({this, [this] { ShowTimeTo(/*start=*/0, Truncate64(mActivity->DetailModel.EndTime)); }});
}

void ActivityWorldBossView::OnFirstTabChanged() {
    // Returns to Personal without a callback; with one, ShowTab would run twice for one tap.
    mSecondTab->SetSelectTab(Personal, /*sendCallback=*/false);
    ShowTab();
}

bool ActivityWorldBossView::HasSecondTab() const { return mFirstTab->SelectedIndex() == Rank; }

void ActivityWorldBossView::ShowTab() {
    if (!mIsLoaded) return;
    switch (mFirstTab->SelectedIndex()) {
        case Rank: return ShowRanks();
        case Store: return ShowStore();
        default: ShowPoints();
    }
}

void ActivityWorldBossView::ShowPoints() {
    const ActivityWorldBossDataModel& detail = mActivity->DetailModel;
    ShowScrolling();
    ShowPart(mInfoView, mScrollContent).SetData(detail.ActivityInfo);
    // Without stages the page consists of the boss's card alone.
    if (detail.PointsRewardModels.empty()) return;
    ActivityScoreRewardView& ladder = ShowPart(mScoreRewardView, mScrollContent);
    ladder.InitActivityScoreRewardView(detail.PointsRewardModels, detail.Score);
    // "Each stage that your damage reaches brings its rewards when the..."
    ladder.SetDetailButtonCallback([] { GameHelpSpec::ShowHelpTips(Lang::GetString(2000350)); });
}

void ActivityWorldBossView::ShowRanks() {
    const ActivityWorldBossDataModel& detail = mActivity->DetailModel;
    // Generic, because the two rankings have views and models of different types that offer the
    // same calls.
    const auto show = [](auto& view, const auto& ranks) {
        // "Who does the most damage stands on top. The..."
        view.ShowHelp(Lang::GetString(162863));
        view.ShowView(ranks.SelfModel, ranks.FinalRankRewards);
    };
    const bool isOfAlliances = mSecondTab->SelectedIndex() == Alliance;
    // Follows the second tab, so the kind of history matches the ranking on display.
    mHistoryType = isOfAlliances ? EnumActivityHistoryType::WorldBossAlliance : EnumActivityHistoryType::WorldBossLord;
    if (isOfAlliances)
        show(ShowRanking(mAllianceRankView), detail.AlRanks);
    else
        show(ShowRanking(mPlayerRankView), detail.LordRanks);
}

void ActivityWorldBossView::ShowStore() {
    // The view gets the model before the request is sent. The reply is parsed into this same
    // object, so no new one has to be handed over. Every showing of the tab asks again.
    ShowRanking(mStoreView, /*withHistory=*/false)
        .SetData(mActivity->StoreModel, {mActivity, &WorldBossActivity::SendGetStoreInfoCommand});
    mActivity->SetSafeBound(EShowSafeBound::enUpSafeBound);
    mActivity->SendGetStoreInfoCommand();
}

}  // namespace WorldBosses
