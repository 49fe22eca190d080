/*
 * Shows the hammer event as three tabs, for prizes, points and ranking, and plays the strikes. The
 * page keeps no prizes or hammers of its own: it draws them from the activity's lists, and a tap
 * on a prize changes the aim there. A strike goes to the activity, which announces it through
 * Struck while the old aim still stands, so that the hammer falls on the right cell. Only then
 * does the activity move the aim and call RefreshView, which draws everything anew.
 */
#include "activities/draws/luckybeaten/LuckyBeatenView.h"

#include "activities/common/ActivityCommonTimeNode.h"
#include "activities/common/ranks/ActivityRankRewardPlayerView.h"
#include "activities/common/ranks/ActivityScoreRewardView.h"
#include "activities/framework/ActivitySkins.h"
#include "activities/framework/ActivitySystem.h"
#include "app/specs/GameHelpSpec.h"
#include "city/items/ItemModel.h"
#include "engine/anim/Tween.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/items/ItemCards.h"
#include "worldmap/core/WorldMapSystem.h"
#include "worldmap/kingdom/WorldMapCrossServerController.h"

namespace LuckyBeaten {

namespace {

// Unknown hammers look like the first one.
struct HammerLook {
    const char *Text, *Picture;
};
HammerLook LookOf(const std::string& hammerId) {
    if (hammerId == "2") return {"luckybeaten_11", "goods_213751"};  // "More luck,\n{0:N0} {0:point|points}"
    if (hammerId == "3") return {"luckybeaten_12", "goods_213752"};  // "Most luck,\n{0:N0}..."
    return {"luckybeaten_03", "goods_213750"};                       // "Some luck,\n{0:N0}..."
}

// ---- a prize, and a hammer ----

class LuckyBeatenRwdCell : public UIItem {
public:
    // A festival has frames of its own.
    void OnInitializeComponent() override {
        const SkinActivityInfoV2& info = GetActivity<ActivityLuckBeatenMain>()->Info;
        if (info.Skin != SkinActivityInfoV2::HasSkin) return;
        mBackground->SetSprite(info.GetSkinSprite("luckybeaten_commonbg"));
        mSelectedBackground->SetSprite(info.GetSkinSprite("luckybeaten_selectedbg"));
    }

    void Binding(const Ref<LuckyBeatenRwdModel>& model, bool isAim, Callback<> onAim) {
        // Set before the card's listener is replaced below. Both the card and the background call
        // whatever mOnAim holds at the time of the tap, so binding the cell again redirects both.
        mOnAim = std::move(onAim);
        mSelected->SetActive(isAim);
        constexpr float cardSide = 96;
        // A prize whose reward could not be made keeps its cell but hides the card, and can still
        // be aimed at through the background.
        mCard->SetActive(model->BeatenRwdData != nullptr);
        mCard->SetContextScaleSize({cardSide, cardSide});
        if (model->BeatenRwdData) mCard->SetContext(model->BeatenRwdData);
        mCard->Presenter()->SetClickListener({this, [this] { mOnAim(); }});
    }

private:
    void OnBind(Binder& node) override {
        // The background is bound twice, as a picture that a festival can replace and as a button.
        node("rwd_bg", mBackground)("rwd_bg", [this] { mOnAim(); })("rwd_node", mCard);
        node("rwd_selected_bg", mSelected)("rwd_selected_bg", mSelectedBackground);
    }

    Ref<Node> mSelected;
    Ref<AdvancedImage> mBackground, mSelectedBackground;
    Ref<ItemCardWithNumber> mCard;
    Callback<> mOnAim;
};

class LuckBeatenHammerCell : public UIItem {
public:
    void Binding(const Ref<LuckyBeatenHammerModel>& model, Callback<> onStrike) {
        mOnStrike = std::move(onStrike);
        mDescription->SetText(Lang::GetString(LookOf(model->HammerId).Text, model->GetScore));
        mStrikeButton->SetPrice(model->Cost);
        // Off by default, because a hammer whose cost names no known item gets no subscription
        // below that could change the dot.
        mRedDot->SetActive(false);
        // RefreshView binds after every strike. Without this, a cell would go on listening to the
        // item of the hammer it showed before, and old subscriptions would pile up.
        WhileBound().Clear();
        const auto showDot = [this, cost = model->Cost] { mRedDot->SetActive(cost.IsHeld()); };
        if (const Ptr<ItemInfo> hammer = model->Cost.Item())
            hammer->Count.Subscribe({this, showDot}).AddTo(WhileBound());
    }

private:
    void OnBind(Binder& node) override {
        node("mHammerDesLb", mDescription)("BeatenBtn/redPoint", mRedDot);
        node("BeatenBtn", mStrikeButton, [this] {
            // The price is checked at the tap, so no request goes out for a hammer that he can't
            // pay for.
            if (mStrikeButton->CheckPrice()) mOnStrike();
        });
    }

    Ref<StyledText> mDescription;
    Ref<ItemPriceButton> mStrikeButton;
    Ref<Node> mRedDot;
    Callback<> mOnStrike;
};

}  // namespace

// ---- the page ----

ActivityLuckyBeaten::ActivityLuckyBeaten() : mActivity(GetActivity<ActivityLuckBeatenMain>()) {}

void ActivityLuckyBeaten::OnBind(Binder& node) {
    node("mDraw/Field/beatenViewBg", mPoster)("mTimeNode", mTime)("FirstTab", mTabs)("mDraw", mDraw);
    node("mScores", mScores)("mRanks", mRanks);
    node("mScores/Viewport/Content", mStages)("mDraw/Field/mBeatenRwdNodes", mPrizes);
    node("mDraw/Field/mHammer", mHammer)("mDraw/Field/mHammer", mHammerImage)("mDraw/mHammerNode", mHammers);
}

void ActivityLuckyBeaten::OnInitializeComponent() {
    mTabs->InitTabs({Lang::GetString("luckybeaten_strike"), Lang::GetString("luckybeaten_points"),
                     Lang::GetString("luckybeaten_ranks")});
    // Returning false refuses the change of tab. Only the ranking is refused, and only while he is
    // in another kingdom.
    mTabs->PreToggleOnCheck = [](int32_t tab) {
        const bool isAway = tab == RankingTab && Systems().WorldMap()->CrossServerController().IsInCrossServerState();
        if (isAway) ToastOf("alien_defend25");  // "Return to your own kingdom first."
        return !isAway;
    };
    mTabs->onTabChanged.AddListener({this, &ActivityLuckyBeaten::ShowTab});
    mTime->SetGameActivity(mActivity);
    const SkinActivityInfoV2& info = mActivity->Info;
    if (info.Skin == info.HasSkin) ShowFestivalPoster(*mPoster, info);
    // The subscription ends with the page, so a strike that is answered later does not reach nodes
    // that are gone.
    mActivity->Struck.Subscribe({this, &ActivityLuckyBeaten::PlayStrike}).AddTo(Disposables());
    // The lists may still be empty here. RefreshView fills the prizes and hammers when the reply
    // arrives, while the tab below is shown at once.
    mActivity->GetLuckyBeatenPanelData({this, &ActivityLuckyBeaten::RefreshView});
    ShowTab(PrizesTab);
}

void ActivityLuckyBeaten::ShowTab(int32_t index) {
    mDraw->SetActive(index == PrizesTab);
    mScores->SetActive(index == PointsTab);
    mRanks->SetActive(index == RankingTab);
    // Points are requested at each opening of the tab, since strikes in between may have changed
    // them.
    if (index == PointsTab) mActivity->GetLuckyBeatenScorePanelData({this, &ActivityLuckyBeaten::OnScores});
    if (index != RankingTab) return;
    // The view is made at the first visit and kept, as a second one would be added beside it. The
    // ranks themselves are requested each time.
    if (!mRankView) mRankView = AddSubitemToNode<ActivityRankRewardPlayerView>(mRanks);
    mRankView->Look.CellScoreTitle = Lang::GetString(Lang::Score);
    mRankView->AskRanks(mActivity->Request("thumping.rank").Loading());
}

void ActivityLuckyBeaten::OnScores(const SFSObject& data) {
    RefList<RewardModel> stages;
    data.Take("score_info", stages);
    const int32_t score = data.EnsureGetInt("score");
    if (!mScoreView) mScoreView = AddSubitemToNode<ActivityScoreRewardView>(mStages);
    mScoreView->InitActivityScoreRewardView(stages, score);
    mScoreView->SetTitleAndScore(Lang::GetString(Lang::ScoreBefore), Format("{0:N0}", score),
                                 /*scoreVisible=*/true);
    // The text is put together when he presses the button, so it uses the hammers known by then.
    mScoreView->SetDetailButtonCallback(
        {this, [this] { GameHelpSpec::ShowHelpTips(mActivity->FormatScores("luckybeaten_09")); }});
}

// ---- the prizes ----

void ActivityLuckyBeaten::RefreshView() {
    const auto bind = [this](LuckBeatenHammerCell& cell, const Ref<LuckyBeatenHammerModel>& hammer) {
        // The callback holds its own Ref to the hammer, so the model outlives a new HammerList
        // that replaces this one while the cell is still shown.
        cell.Binding(hammer, {this, [this, hammer] { Strike(*hammer); }});
    };
    ShowPrizes();
    ShowItems<LuckBeatenHammerCell>(mHammers, mActivity->HammerList, bind);
}

void ActivityLuckyBeaten::ShowPrizes() {
    const auto bind = [this](LuckyBeatenRwdCell& cell, const Ref<LuckyBeatenRwdModel>& prize) {
        const int32_t index = prize->BeatenRwdIndex;
        cell.Binding(prize, index == mActivity->CurSelectBeatenRwdIndex, {this, [this, index] { AimAt(index); }});
    };
    // PlayStrike finds a cell by its prize's place in BeatenPoolList, so the cells must keep the
    // order of that list.
    ShowItems<LuckyBeatenRwdCell>(mPrizes, mActivity->BeatenPoolList, bind);
}

void ActivityLuckyBeaten::AimAt(int32_t prizeIndex) {
    // The aim is changed only here on the client. The server learns of it with the next strike,
    // which sends it as t_id.
    mActivity->CurSelectBeatenRwdIndex = prizeIndex;
    ShowPrizes();
}

void ActivityLuckyBeaten::Strike(const LuckyBeatenHammerModel& hammer) {
    // A tap is dropped while any request of this activity is running, so a quick double tap can't
    // pay for two strikes.
    if (mActivity->RequestsUnderWay.Value() > 0) return;
    mActivity->SendLuckyBeatenExecuteCommand(hammer, {this, &ActivityLuckyBeaten::RefreshView});
}

// The hammer comes down on the prize that he has aimed at.
void ActivityLuckyBeaten::PlayStrike(const LuckyRewardMessage& strike) {
    // A little longer than the 0.5 seconds that TakeStrike allows until the hit, so the hammer is
    // still swinging when the reward is due.
    constexpr double secondsOfAStrike = 0.65;
    constexpr float raisedDegrees = -60, swingDegrees = 90;
    const auto& prizes = mActivity->BeatenPoolList;
    const auto aim =
        std::ranges::find(prizes, mActivity->CurSelectBeatenRwdIndex, &LuckyBeatenRwdModel::BeatenRwdIndex);
    // The aim may match no prize, for example while the list is empty. Then there is no cell to
    // strike and nothing is played; the reward does not depend on it.
    if (aim == prizes.end()) return;
    const Ptr<Node> cell = mPrizes->Child(static_cast<size_t>(aim - prizes.begin()));
    mHammer->SetActive(true);
    mHammer->SetPosition(cell->Position());
    // The last swing left the hammer turned, so it is raised anew each time. From -60 degrees it
    // turns by 90 and ends at 30.
    mHammer->SetLocalRotation(Quaternion::Euler(0, 0, raisedDegrees));
    mHammerImage->SetHotImageId(LookOf(strike.HammerId).Picture);
    const auto whenDone = [this] { mHammer->SetActive(false); };
    Tween::TurnBy(mHammer, {0, 0, swingDegrees}, secondsOfAStrike)->SetEase(Ease::InQuad)->OnComplete({this, whenDone});
    // A big reward opens its own window over the prizes.
    if (strike.Type == LuckyRewardMessage::MesseageType::Normal)
        Tween::Shake(cell, secondsOfAStrike, /*strength=*/6, /*swingsASecond=*/10, /*randomness=*/90, /*fadeOut=*/true);
}

// ---- the big reward ----

void ActivityLuckyBeatenBigRewardView::OnBind(Binder& node) { node("mDesLb", mScoreText)("mRwdList", mRewards); }

// The nodes are filled right after the opening, which needs OpenAlert to have run OnBind by the
// time it returns.
void ActivityLuckyBeatenBigRewardView::Open(const ItemPresenterInfoList& rewards, int32_t score) {
    const auto view = OpenAlert<ActivityLuckyBeatenBigRewardView>();
    view->mScoreText->SetText(Lang::GetString("luckybeaten_07", score));  // "Besides, this strike brings {0:N0}..."
    view->mRewards->SetRewards(rewards, /*side=*/80);
}

}  // namespace LuckyBeaten
