/*
 * Shows the machines as rows and plays a draw as a light running over a board of lamps. A press on
 * a machine's button goes through its callback to AskToDraw, and after the confirmation the
 * activity sends the request. OnDrawn then swaps the rows for the board and starts two things of
 * the same length: the tween that moves the light, and TellWhenPlayed, which leads to ShowResult.
 * The id and number of the last draw are kept from the question on, for the result and for drawing
 * again.
 */
#include "activities/draws/fighterlottery/FighterLotteryView.h"

#include "activities/common/ActivityCommonTimeNode.h"
#include "activities/common/rewards/ActivityCommonRewardView.h"
#include "activities/common/rewards/TellWhenPlayed.h"
#include "activities/draws/fighterlottery/FighterLottery.h"
#include "activities/framework/ActivitySystem.h"
#include "ui/ViewParts.h"
#include "ui/items/ItemCards.h"

namespace FighterLottery {

namespace {

// The way of the light over the lamps, which stand in four rows of five.
constexpr int32_t runningOrder[] = {0, 1, 2, 3, 4, 9, 14, 19, 18, 13, 8, 7, 6, 5, 10, 15, 16, 11, 12, 17};
// The order holds each place from 0 to 19 once, so its length is also the number of lamps. The run
// ends at place 17 whatever was won.
constexpr size_t MaxDisplayRwdCount = std::size(runningOrder);

constexpr float rewardSide = 80;

// No more than there are lamps.
ItemPresenterInfoList ThoseWithLamps(ItemPresenterInfoList rewards) {
    // Only shortens: a smaller list stays as it is and isn't filled up with empty entries.
    if (rewards.size() > MaxDisplayRwdCount) rewards.resize(MaxDisplayRwdCount);
    return rewards;
}

// A machine.
class FighterLotteryCell : public UIItem {
public:
    Callback<std::string, int32_t> LotteryCallback;

    void Binding(const Ref<FighterLotteryModel>& model) {
        mModel = model;
        mPoster->SetHotImageId("FighterLottery_Post" + model->LotteryId);
        // "Supplies for every day.", "Rarer prizes."
        mDescription->SetText(Lang::GetString(model->LotteryId == "1" ? "toy_arcade_14" : "toy_arcade_15"));
        ShowBigReward();
        // A kind that the server didn't offer has a price without an item, and its button is
        // hidden. The indexes match because OnBind asks for KindCount buttons.
        for (size_t i = 0; i < mDrawButtons.size(); ++i) {
            mDrawButtons[i]->SetActive(model->Kinds[i].Price.Item() != nullptr);
            mDrawButtons[i]->SetPrice(model->Kinds[i].Price);
        }
    }

private:
    void OnBind(Binder& node) override {
        node("Top/mSprRecruitBG", mPoster)("Top/Texts/m_labelActivityDescrible", mDescription);
        node("Top/Texts/BigRwdRoot", mBigPrizePart)("Top/Texts/BigRwdRoot/mLblBigRwd", mDrawCount);
        // The handlers read mModel at the click, not when they are bound, so they work on the
        // model that Binding set last.
        node("Btns/mBtnHeroPool", [this] {
            ActivityCommonRewardView::Open(Lang::GetString("activity_event_rewards_title"), "",
                                           EnumActivityRewardViewSize::Small, mModel->RwdPool);
        });
        node("Btns/mBtn{0}", mDrawButtons, FighterLotteryModel::KindCount, [this](int kind) {
            if (mDrawButtons[kind]->CheckPrice()) LotteryCallback(mModel->LotteryId, mModel->Kinds[kind].LotteryTimes);
        });
    }

    void ShowBigReward() {
        const int32_t drawn = mModel->CurrentLotteryTimes, needed = mModel->TargetLotteryTimes;
        // Both are needed: a target without a reward would leave front() below with an empty list.
        const bool hasBigReward = needed > 0 && !mModel->BigRwd.empty();
        mBigPrizePart->SetActive(hasBigReward);
        if (!hasBigReward) return;
        // "Times so far", "Reward after {0} {0:draw|draws}: {1}"
        mDrawCount->SetText(Lang::Labelled(Lang::GetString(163893), Format("{0}/{1}\n", drawn, needed)) +
                            Lang::GetString("toy_arcade_13", needed, mModel->BigRwd.front()->Name()));
    }

    Ref<UIHotImage> mPoster;
    Ref<StyledText> mDescription, mDrawCount;
    Ref<Node> mBigPrizePart;
    RefList<ItemPriceButton> mDrawButtons;
    Ref<FighterLotteryModel> mModel;
};

}  // namespace

FighterLotteryView::FighterLotteryView() : mActivity(GetActivity<FighterLottery>()) {}

void FighterLotteryView::OnBind(Binder& node) {
    node("mNodeTime", mTime)("mLottery", mLotteries)("mRwdAni", mDrawPage)("mRwdAni/Board/RwdItems", mPool);
    node("mRwdAni/Board/RwdSelects/RwdSelect{0}/Light", mLamps, MaxDisplayRwdCount);
    node("mRwdAni/RwdConfirm", mResultPart)("mRwdAni/RwdConfirm/RwdDisplay", mResult);
    node("mRwdAni/RwdConfirm/Btns/mBtnLottery", mAgainButton, [this] {
        // Drawing again takes the same way as a press on a machine, price check and question
        // included.
        if (mAgainButton->CheckPrice()) AskToDraw(mLastLotteryId, mLastLotteryTimes);
    });
    node("mRwdAni/RwdConfirm/Btns/mBtnConfirm", [this] { ShowBoard(false); });
}

void FighterLotteryView::OnInitializeComponent() {
    mTime->SetGameActivity(mActivity);
    ShowBoard(false);
    mActivity->GetViewData({this, &FighterLotteryView::RefreshView});
}

void FighterLotteryView::ShowBoard(bool isShown) {
    // The rows and the board exclude each other, so both are switched together.
    mLotteries->SetActive(!isShown);
    mDrawPage->SetActive(isShown);
}

void FighterLotteryView::RefreshView() {
    const auto bind = [this](FighterLotteryCell& cell, const Ref<FighterLotteryModel>& model) {
        // Set anew with every refresh, next to the model, so each row that is shown reports to
        // this page.
        cell.LotteryCallback = {this, &FighterLotteryView::AskToDraw};
        cell.Binding(model);
    };
    ShowRows<FighterLotteryCell>(mLotteries, mActivity->Models, bind);
}

// ---- a draw ----

void FighterLotteryView::AskToDraw(const std::string& lotteryId, int32_t times) {
    const Ptr<FighterLotteryModel> model = mActivity->GetModelById(lotteryId);
    if (!model) return;
    // From the again button, lotteryId is a reference to mLastLotteryId itself; assigning a string
    // to itself leaves it unchanged.
    mLastLotteryId = lotteryId;
    mLastLotteryTimes = times;
    UIManager::CreateConfirmAlert(
        model->GetConfirmTip(times),
        {this, [=, this] { mActivity->Lottery(lotteryId, times, {this, &FighterLotteryView::OnDrawn}); }});
}

void FighterLotteryView::OnDrawn(const ItemPresenterInfoList& rwds) {
    constexpr float secondsOfTheRun = 4.325f;  // with the blinking of the last lamp
    // Brings the rows behind the board up to date with the draws that the activity has just
    // counted.
    RefreshView();
    const Ptr<FighterLotteryModel> model = mActivity->GetModelById(mLastLotteryId);
    if (!model) return;
    // The board shows what the machine displays, not what was won; the prizes themselves appear in
    // ShowResult.
    mPool->SetRewards(ThoseWithLamps(model->DisplayRwds), rewardSide);
    for (const auto& card : mPool->Cards()) card->SetNumberVisible(false);
    ShowBoard(true);
    mResultPart->SetActive(false);
    // Puts out the last lamp of the former run before the tween moves: at 0 seconds the lamp index
    // is floor(-0.05 / 0.15) = -1, which matches no lamp.
    ShowLight(0);
    // The value runs from 0 to the duration within that same duration, so with linear easing it is
    // the time passed in seconds. Another easing would make the lamps uneven.
    mLight = Tween::Value<float>(this, 0, secondsOfTheRun, secondsOfTheRun, {this, &FighterLotteryView::ShowLight});
    mLight->SetEase(Ease::Linear);
    // The activity has already booked the rewards, so this only times their showing. The length
    // must match the tween's, or the result would cover a running light or come late.
    TellWhenPlayed(*mActivity, secondsOfTheRun, rwds, {this, [this, rwds] { ShowResult(rwds); }});
}

// One lamp after the other; the last one blinks and stays lit.
void FighterLotteryView::ShowLight(float seconds) {
    constexpr float secondsBefore = 0.05f, secondsOfALamp = 0.15f, secondsOfABlink = 0.225f;
    constexpr int32_t lastLamp = std::size(runningOrder) - 1;
    // The first lamp burns from 0.05 to 0.2 seconds and the last from 2.9 to 3.05; from there on
    // this is no longer negative and the blinking begins.
    const float sinceLast = seconds - secondsBefore - secondsOfALamp * (lastLamp + 1);
    const auto lamp = static_cast<int32_t>(std::floor((seconds - secondsBefore) / secondsOfALamp));
    // Even blink phases are dark and odd ones lit. The run ends 1.275 seconds after the last
    // lamp's turn, and 1.275 / 0.225 is 5.67, so it stops in phase 5 with the lamp lit. Whoever
    // changes one of these times must keep the last phase odd.
    const bool isLit = sinceLast < 0 || static_cast<int32_t>(sinceLast / secondsOfABlink) % 2 == 1;
    // The lamp index goes on growing while the last lamp blinks, so it is capped at 19. At most
    // one lamp is lit at a time.
    for (int32_t i = 0; i <= lastLamp; ++i) mLamps[runningOrder[i]]->SetActive(isLit && i == std::min(lamp, lastLamp));
}

void FighterLotteryView::ShowResult(const ItemPresenterInfoList& rwds) {
    mResultPart->SetActive(true);
    // The cut concerns the display alone, as all rewards were booked when the reply came.
    mResult->SetRewards(ThoseWithLamps(rwds), rewardSide);
    const Ptr<FighterLotteryModel> model = mActivity->GetModelById(mLastLotteryId);
    if (!model) return;
    // The same test as in KindOf, so the label and the price of the button belong to the same
    // kind.
    const bool isFirstKind = mLastLotteryTimes == model->Kinds[0].LotteryTimes;
    mAgainButton->SetPrice(model->KindOf(mLastLotteryTimes).Price);
    // "Once more", "Ten more"
    mAgainButton->Button()->SetButtonLabelString(Lang::GetString(isFirstKind ? "toy_arcade_9" : "toy_arcade_10"));
}

}  // namespace FighterLottery
