/*
 * Fills the windows of the pass and draws its progress on a level bar. The preview and the
 * purchase window read the pass once, as they open, and show just their poster and texts while
 * there is none. The third window plays its rise as a single sequence: PlayRise appends movements
 * of the bar, pauses and callbacks, and closing the window is the last step. SkipToEnd replaces
 * that sequence with a short one that ends in the same way.
 */
#include "activities/tasks/battlefieldpass/BattlefieldPassAlerts.h"

#include "activities/common/rewards/BattlefieldPassRewardItem.h"
#include "activities/common/rewards/LevelScoreBar.h"
#include "activities/common/stores/PackButton.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/tasks/battlefieldpass/BattlefieldPassActivity.h"
#include "engine/anim/Tween.h"
#include "ui/ViewParts.h"
#include "ui/controls/BarFill.h"

namespace BattlefieldPass {

namespace {

constexpr double secondsOpenAfterRise = 1.1, secondsOpenAfterSkip = 0.25;

std::string Italic(const std::string& text) { return Format("<i>{0}</i>", text); }

// Gives the progress within a level on the scale that SetBar takes, where 0 is an empty bar and 1
// a full one.
double FillOf(const PassProgress& progress) {
    return BarFill::Share(static_cast<double>(progress.Score), progress.LvUpNeedScore);
}

}  // namespace

void ShowProgress(LevelScoreBar& bar, const BattlefieldPassInfoModel& pass) {
    bar.ShowLevel(pass.Progress.Level);
    // There is no next level to measure the score against. A pass without a list of levels ends up
    // here too, as MaxLevel() is then 0.
    if (pass.IsAtTop()) return bar.ShowHighest();
    bar.ShowScore(pass.Progress.Score, pass.Progress.LvUpNeedScore);
}

// ---- its best rewards ----

BattlefieldPassGrandPrizePreview::BattlefieldPassGrandPrizePreview()
    : mActivity(GetActivity<BattlefieldPassActivity>()) {}

void BattlefieldPassGrandPrizePreview::OnBind(Binder& node) {
    node("Content/Poster/mSprPoster", mPoster);
    node("Content/mLblReward1", mOrdinaryTitle)("Content/mNodeRewardItem1", mOrdinaryRewards);
    node("Content/mLblReward2", mAdvancedTitle)("Content/mNodeRewardItem2", mAdvancedRewards);
    node("Bottom/mBtnBuyPass", mBuyPassButton, [this] {
        BuyBattlefieldPassView::Open();
        CloseAlert();
    });
}

void BattlefieldPassGrandPrizePreview::OnInitializeComponent() {
    const BattlefieldPassActivityCom& info = mActivity->Info;
    mPoster->SetHotImageId(info.GetString("battlefield_pass_buy_bg"));
    mOrdinaryTitle->SetText(Italic(info.GetLangString("battlefield_pass_1")));  // "Standard rewards"
    mAdvancedTitle->SetText(Italic(info.GetLangString("battlefield_pass_2")));  // "Elite Pass"
    mBuyPassButton->SetButtonText(info.GetLangString("battlefield_pass_9"));    // "Get the Elite Pass"
    const Ptr<BattlefieldPassInfoModel> pass = mActivity->BattlefieldPassInfoModel;
    if (!pass) return;
    // Whoever has bought the pass can still look at the prizes, but gets no way to the packs.
    mBuyPassButton->SetActive(!pass->AdcancedRewardEnable());
    const auto show = [](BattlefieldPassRewardItem& item, const Ref<ItemPresenterInfo>& reward) {
        item.DisplayItemOnly(reward);
    };
    ShowItems<BattlefieldPassRewardItem>(mOrdinaryRewards, pass->Ra1, show);
    ShowItems<BattlefieldPassRewardItem>(mAdvancedRewards, pass->Ra2, show);
}

// ---- the packs that sell it ----

BuyBattlefieldPassView::BuyBattlefieldPassView() : mActivity(GetActivity<BattlefieldPassActivity>()) {}

void BuyBattlefieldPassView::OnBind(Binder& node) {
    node("Content/Poster/mSprPoster", mPoster);
    node("Content/Node1/mLblTitle1", mPassTitle)("Content/Node1/mBtnBuyPass1", mPassButton);
    node("Content/Node2/mLblTitle2", mPassPlusTitle)("Content/Node2/mBtnBuyPass2", mPassPlusButton);
}

void BuyBattlefieldPassView::OnInitializeComponent() {
    const BattlefieldPassActivityCom& info = mActivity->Info;
    mPoster->SetHotImageId(info.GetString("battlefield_pass_buy_bg2"));
    mPassTitle->SetText(Italic(info.GetLangString("battlefield_pass_2")));       // "Elite Pass"
    mPassPlusTitle->SetText(Italic(info.GetLangString("battlefield_pass_28")));  // "Elite Pass Plus"
    const Ptr<BattlefieldPassInfoModel> pass = mActivity->BattlefieldPassInfoModel;
    if (!pass) return;
    // The callback belongs to the activity and not to this window, which closes right after the
    // call. Once the flag is set, a push for tasks makes the activity ask for the tasks and the
    // pass again, until a reply shows that the pass is paid for.
    const auto buy = [this](const PackOffer& offer) {
        offer.Buy({mActivity, &BattlefieldPassActivity::SetFlagBuyingPass});
        CloseAlert();
    };
    const auto offer = [this, buy](PackButton& button, const auto& packId) {
        button.SetUp(*mActivity, {this, buy});
        button.Show({.PackId = packId});
    };
    offer(*mPassButton, pass->OrdinaryExchangeId);
    offer(*mPassPlusButton, pass->AdcancedExchangeId);
}

// ---- its rise after a gain of score ----

void BattlefieldPassLevelUpDialogView::Open(const PassProgress& before, const PassProgress& now) {
    const Ref<BattlefieldPassLevelUpDialogView> dialog = OpenAlert<BattlefieldPassLevelUpDialogView>();
    // A tap beside the window must not close it, but leads to SkipToEnd. That needs mAnimation,
    // which PlayRise creates before this method returns.
    dialog->Alert()->SetClickBGClose(false);
    dialog->Alert()->SetClickBGAction({dialog, &BattlefieldPassLevelUpDialogView::SkipToEnd});
    dialog->PlayRise(before, now);
}

void BattlefieldPassLevelUpDialogView::OnBind(Binder& node) {
    node("mTitle", mTitle)("mLevel", mLevel)("mLevel/mSprProgress/blingImage", mGlow);
    node("mLevel/mSprProgress/mProgressSlider", mBarEnd);
}

void BattlefieldPassLevelUpDialogView::PlayRise(const PassProgress& before, const PassProgress& now) {
    constexpr double pauseAtLevel = 0.7;
    constexpr int32_t maxShown = 100;
    // Going from level 3 with a fill of 0.4 to level 5 with a fill of 0.25, the bar moves from 0.4
    // to 1, from 0 to 1 and from 0 to 0.25. That takes 1.2 + 2 + 0.5 seconds, with two pauses of
    // 0.7 and a rest of 1.1: 6.2 seconds in all.
    mNow = now;
    if (now.Level > before.Level) mTitle->SetText(Lang::GetString("battlefield_pass_new_level"));
    // The text shows the new score from the start, while the level and the bar begin at the old
    // state. SetBar comes afterwards, so the old fill is what the bar starts from.
    mLevel->ShowScore(now.Score, now.LvUpNeedScore);
    mLevel->ShowLevel(before.Level);
    mAnimation = Tween::Sequence();
    double from = FillOf(before);
    SetBar(from);
    // At most the last 100 levels are played: from level 0 to 250, the first one shown is 151.
    // Without a new level the loop doesn't run, and the bar moves just once.
    for (int32_t level = std::max(before.Level, now.Level - maxShown) + 1; level <= now.Level; ++level) {
        AppendBar(from, 1);
        // The level is captured by value, because the callback runs long after the loop has moved
        // on.
        mAnimation->AppendCallback({this, [this, level] { ShowLevelReached(level); }});
        mAnimation->AppendInterval(pauseAtLevel);
        mAnimation->AppendCallback({this, [this] { mGlow->SetActive(false); }});
        from = 0;
    }
    AppendBar(from, FillOf(now));
    AppendClosing(secondsOpenAfterRise);
}

// The bar arrives after half of the time, and then rests.
void BattlefieldPassLevelUpDialogView::AppendBar(double from, double to) {
    // The time grows with the distance: from 0.4 to 1 takes 1.2 seconds. A quarter of the way
    // through, the bar is at 0.7, and from the middle on it stays at 1. The absolute value keeps
    // the time from being negative if the fill goes down.
    constexpr double secondsForAll = 2;
    const auto show = [this, from, to](double share) { SetBar(from + (to - from) * std::min(share * 2, 1.0)); };
    mAnimation->Append(Tween::Value<double>(this, 0, 1, std::abs(to - from) * secondsForAll, {this, show}));
}

void BattlefieldPassLevelUpDialogView::AppendClosing(double rest) {
    mAnimation->AppendInterval(rest)->AppendCallback({this, &BattlefieldPassLevelUpDialogView::CloseAlert});
}

void BattlefieldPassLevelUpDialogView::SetBar(double fill) {
    const float width = mBarEnd->Parent()->Size().x;
    mLevel->SetFill(fill);
    mBarEnd->SetActive(true);
    // The position counts from the middle of the parent: at a width of 400, a fill of 0.25 gives
    // -100 and a full bar 200.
    mBarEnd->SetAnchoredPosition({static_cast<float>(fill - 0.5) * width, 0});
}

void BattlefieldPassLevelUpDialogView::ShowLevelReached(int32_t level) {
    mLevel->ShowLevel(level);
    // The end of the bar is hidden during the glow. The next SetBar shows it again.
    mBarEnd->SetActive(false);
    mGlow->SetActive(true);
}

void BattlefieldPassLevelUpDialogView::SkipToEnd() {
    // Further taps do nothing, or else each would start the closing rest anew.
    if (std::exchange(mIsSkipped, true)) return;
    // The old sequence has to stop first, as it would go on moving the bar. It may have been
    // stopped during a pause, so the glow is switched off here as well.
    mAnimation->Kill();
    mGlow->SetActive(false);
    mLevel->ShowLevel(mNow.Level);
    SetBar(FillOf(mNow));
    mAnimation = Tween::Sequence();
    AppendClosing(secondsOpenAfterSkip);
}

}  // namespace BattlefieldPass
