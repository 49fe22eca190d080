/*
 * Shows the tower as a column of passes, a ranking beside it, and a window for each pass. The page
 * redraws its cells whenever the activity announces a new panel. A tap on a cell asks for that
 * pass's details, and the window opens with the reply. Opening it already sets up the enemies for
 * that pass, and its button starts the battle unless the pass is locked. The texts come from the
 * event's own Info, so cells and windows need the activity to be there.
 */
#include "activities/battles/bricktower/RTSActivityBrickTowerView.h"

#include "activities/battles/bricktower/RTSActivityBrickTower.h"
#include "activities/common/ActivityCommonTimeNode.h"
#include "activities/common/ranks/ActivityRankRewardPlayerView.h"
#include "activities/framework/ActivitySystem.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "battle/modes/RTSEnemyBattleContainer.h"
#include "config/types/GuideTarget.h"
#include "heroes/core/HeroSystem.h"
#include "ui/ViewParts.h"
#include "ui/items/ItemCards.h"

namespace BrickTower {

namespace {

class RTSActivityBrickPassCell : public UIItem {
public:
    void Binding(const std::string& id, int32_t stars) {
        const RTSActivityBrickTowerActInfo& info = GetActivity<RTSActivityBrickTower>()->Info;
        // Open means 0 to 3 stars, as three are bound below. With 2, two stars are lit; with 0 all
        // are gray but there is no mask; with -1, which is Locked, the mask covers the cell. A
        // number above 3 counts as closed too and lights nothing.
        const bool isOpen = stars >= 0 && stars <= std::ssize(mStars);
        mId = id;
        mNumber->SetText(Format(info.GetLangString("brick_tower_6"), id));  // "Pass {0}"
        for (int32_t i = 0; i < std::ssize(mStars); ++i)
            mStars[i]->SetSprite(SpriteCollectionManager::GetSprite(isOpen && i < stars ? "hv_star" : "hv_star_gray"));
        // The lamp is for a perfect pass: 3 stars light it, 2 don't.
        mLamp->SetActive(stars == std::ssize(mStars));
        mMask->SetActive(!isOpen);
    }

private:
    void OnBind(Binder& node) override {
        node("mMask", mMask)("mLamp", mLamp)("Star/star{0}", mStars, 3)("mPass", mNumber);
        node("", &RTSActivityBrickPassCell::OpenPass);
    }
    // Locked passes are opened as well, so that he can see who waits there; the challenge is
    // refused later, in the window. Nothing opens until the reply has come.
    void OpenPass() {
        GetActivity<RTSActivityBrickTower>()->CmdPassData(mId, {this, &RTSActivityBrickTowerPassItem::Open});
    }
    void OnInitGuideObjIdentify() override {
        mGuide.AddIdentify(Root(), {Idientify_Index_Enum::Rtsactivitybrickpasscell_510201100});
    }

    // Kept from Binding, since the tap itself doesn't say which pass it meant.
    std::string mId;
    Ref<Node> mMask, mLamp;
    RefList<AdvancedImage> mStars;
    Ref<StyledText> mNumber;
};

// Fills the pass's text with the name of the favoured troops as {0} and the percentage as {1}, as
// in "With nothing but Vehicles: attack +20%".
std::string GetStrategyDesc(const RTSActivityBrickTower& event, const BrickTowerPassModel& pass) {
    // By the strategy's number, from 1 on: "Vehicles", "Commandos"
    static constexpr const char* troopNames[] = {nullptr, "103660", "unit_name_117100", "arms_special_forces",
                                                 "arms_artillery"};
    const auto strategy = static_cast<size_t>(pass.Strategy);
    // The table has five entries, of which the first is a null for number 0, so 1 to 4 are known.
    // Anything else gets an empty name and never reaches the table; a negative number becomes huge
    // in the cast to size_t and is refused by the upper bound.
    const bool isKnown = strategy > 0 && strategy < std::size(troopNames);
    return Format(event.Info.GetLangString(pass.StrategyDesc), isKnown ? Lang::GetString(troopNames[strategy]) : "",
                  pass.StrategyValue);
}

}  // namespace

// ---- the page ----

RTSActivityBrickTowerView::RTSActivityBrickTowerView() : mActivity(GetActivity<RTSActivityBrickTower>()) {}

void RTSActivityBrickTowerView::OnBind(Binder& node) {
    node("mTimeNode", mTime)("mTabs", mTabs)("BrickTower", mTowerPage)("Rank", mRankPage);
    node("BrickTower/mTotalTime", mTotalTime)("BrickTower/Scroll/Viewport/Content/mPositionNode", mPasses);
}

void RTSActivityBrickTowerView::OnInitializeComponent() {
    mTime->SetGameActivity(mActivity);
    // "The tower", "Ranking"
    mTabs->InitTabs({mActivity->Info.GetLangString("brick_tower_3"), mActivity->Info.GetLangString("brick_tower_7")});
    mTabs->onTabChanged.AddListener({this, &RTSActivityBrickTowerView::SelectTabs});
    // Subscribed before the request below, so that its reply finds a listener. The cells are drawn
    // by RefreshView alone, so there are none until then.
    mActivity->PanelChanged.Subscribe({this, &RTSActivityBrickTowerView::RefreshView}).AddTo(Disposables());
    mActivity->CmdPanelData();
}

// The ranking is asked for each time its tab is chosen, so it is up to date after a fight. The
// tower's page is merely shown again, as PanelChanged keeps it current.
void RTSActivityBrickTowerView::SelectTabs(int32_t index) {
    mTowerPage->SetActive(index == Tower);
    mRankPage->SetActive(index == Ranking);
    if (index == Ranking) AskRanking();
}

// Runs again for each panel that arrives. A TotalTime of 0 means that nothing is won and picks the
// text without a number; 75 gives "Your time so far: 75 seconds".
void RTSActivityBrickTowerView::RefreshView() {
    const BrickTowerPanelModel& panel = mActivity->PanelModel;
    // "You haven't won a pass yet.", "Your time so far: {0} {0:second|seconds}"
    const std::string time = mActivity->Info.GetLangString(panel.TotalTime == 0 ? "brick_tower_4" : "brick_tower_5");
    mTotalTime->SetText(Format(time, panel.TotalTime));
    ShowItems<RTSActivityBrickPassCell>(
        mPasses, panel.Stars.Keys(),
        [&](RTSActivityBrickPassCell& cell, const std::string& id) { cell.Binding(id, panel.Stars.Get(id)); });
}

void RTSActivityBrickTowerView::AskRanking() {
    // Made at the first visit to the tab and kept, so that later visits refill the same list and
    // don't stack a new one on it.
    if (!mRankView) mRankView = AddSubitemToNode<ActivityRankRewardPlayerView>(mRankPage);
    mRankView->Look.CellScoreDesc = mActivity->Info.GetLangString("brick_tower_9");        // "{0} {0:second|seconds}"
    mRankView->Look.CellScoreDesc_zero = mActivity->Info.GetLangString("brick_tower_10");  // "Not done yet"
    mRankView->Look.IsShowScoreIcon = false;
    mRankView->AskRanks(mActivity->Request("rts.new.year.tower.personal.rank").Loading());
}

// ---- a pass ----

RTSActivityBrickTowerPassItem::RTSActivityBrickTowerPassItem() : mActivity(GetActivity<RTSActivityBrickTower>()) {}

// Static, so that a cell can pass it to CmdPassData as the callback. The window gets its model
// right after it is opened, and the methods that use mModel rely on that.
void RTSActivityBrickTowerPassItem::Open(const Ref<BrickTowerPassModel>& model) {
    OpenAlert<RTSActivityBrickTowerPassItem>()->SetContext(model);
}

void RTSActivityBrickTowerPassItem::OnBind(Binder& node) {
    node("Title/txt_Title", mTitle)("mPassTime", mPassTime)("StrategyDesc", mStrategy)("mGridNode", mEnemies);
    node("RewardNode/Star{0}/Rewards", mStars, 3);
    node("mBtnConfirm", mChallengeButton, &RTSActivityBrickTowerPassItem::OnClickChallenge);
}

void RTSActivityBrickTowerPassItem::OnInitGuideObjIdentify() {
    mGuide.AddIdentify(mChallengeButton, {Idientify_Index_Enum::Rtsactivitybricktowerpassitem_510201300});
}

// Fills the window and also prepares the battle. Any Star below 1 reads as "not won yet", which
// covers both an open pass with 0 and a locked one with -1.
void RTSActivityBrickTowerPassItem::SetContext(const Ref<BrickTowerPassModel>& model) {
    constexpr float heroSide = 88, rewardSide = 80;
    mModel = model;
    const RTSActivityBrickTowerActInfo& info = mActivity->Info;
    mTitle->SetText(Format(info.GetLangString("brick_tower_6"), model->Pass));  // "Pass {0}"
    // "You haven't won this pass yet.", "Your best time: {0} {0:second|seconds}"
    mPassTime->SetText(
        Format(info.GetLangString(model->Star < 1 ? "brick_tower_22" : "brick_tower_11"), model->PassTime));
    mStrategy->SetText(GetStrategyDesc(*mActivity, *model));
    // The listener keeps its own reference to the hero, because it is called long after this loop
    // is over.
    ShowItems<ItemPresenter>(mEnemies, model->NPCs, [](ItemPresenter& card, const Ref<HeroCardInfo>& hero) {
        card.SetContext(hero);
        card.SetContextScaleSize({heroSide, heroSide});
        card.SetClickListener([hero] { Systems().Hero()->ShowHeroInfoViewByEnemy(hero); });
    });
    // The index starts at 0 and Star at 1: with Star 2, places 0 and 1 are marked as got and place
    // 2 isn't, and with Locked none is. The cast keeps the comparison signed, as -1 would
    // otherwise become the largest number and mark them all. If fewer rewards came than there are
    // places, the rest are marked without rewards being set.
    for (size_t star = 0; star < mStars.size(); ++star) {
        if (star < model->StarRewards.size()) mStars[star]->SetRewards(model->StarRewards[star], rewardSide);
        mStars[star]->SetGot(model->Star > static_cast<int32_t>(star));
    }
    // A look at the pass is enough to set the zone's enemies to it, even if he never presses the
    // button.
    RTSActivityBrickTower::PrepareBattle(*model);
}

// The lock is checked here and nowhere further on: StartBattle doesn't look at Star, so another
// caller would have to check it first.
void RTSActivityBrickTowerPassItem::OnClickChallenge() {
    // "Win the pass before this one first."
    if (mModel->Star == BrickTowerPanelModel::Locked)
        return void(UIManager::CreateConfirmAlert(mActivity->Info.GetLangString("brick_tower_21")));
    RTSActivityBrickTower::StartBattle(*mModel);
}

}  // namespace BrickTower
