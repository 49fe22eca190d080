/*
 * Shows the wheel with its prizes and two draw buttons, and plays the draws. A tap goes to Draw(),
 * which checks the price and sends the request. The reply comes to OnDrawn(), which turns the
 * wheel for a single prize and goes straight to the result window otherwise. Both ways end in
 * ShowPrizes(), whose window can call Draw() again. mIsSpinning and the activity's count of
 * requests under way together keep a second draw from starting before the first is shown.
 */
#include "activities/draws/goldlottery/ActivityGoldLotteryView.h"

#include "activities/common/ActivityCommonTimeNode.h"
#include "activities/common/rewards/TellWhenPlayed.h"
#include "activities/draws/goldlottery/GoldLotteryActivity.h"
#include "activities/framework/ActivitySystem.h"
#include "city/items/ItemSpec.h"
#include "engine/anim/ClipPlayer.h"
#include "engine/anim/Tween.h"
#include "engine/core/Random.h"
#include "engine/time/Timer.h"
#include "ui/ViewParts.h"
#include "ui/alerts/UIAlertBody.h"
#include "ui/items/ItemCards.h"

namespace GoldLottery {

namespace {

constexpr int32_t manyDraws = 10;  // at once
constexpr int32_t placesOnWheel = 12;
constexpr float degreesOfAPlace = 360.0f / placesOnWheel;

// A price that he lacks is red by itself.
void MakeGreenIfHeld(const ItemPriceButton& button) {
    button.Button()->SetNumberTextColorOverride(EnumTextStyleColorOverride::Green);
}

// A prize on the wheel, at the top and then turned to its place.
class GoldLotteryPrize : public UIItem {
public:
    // Place 0 stays at the top and place 3 is turned by -90 degrees. Spin() relies on the same
    // step and sign to bring a prize back to the top.
    void Binding(const Ref<ItemPresenterInfo>& prize, int index) {
        mCard->SetContext(prize);
        mQuality->SetColor(ItemSpec::GetItemQualityColor(prize->Color()));
        Root()->SetLocalRotation(Quaternion::Euler(0, 0, -degreesOfAPlace * static_cast<float>(index)));
    }

private:
    void OnBind(Binder& node) override { node("mCard", mCard)("mSprQuality", mQuality); }

    Ref<ItemCardWithNumber> mCard;
    Ref<Image> mQuality;
};

// The result of a draw, and the offer to draw again.
class ActivityGoldLotteryRewardView : public UIAlertBody {
public:
    void ShowView(const ItemPresenterInfoList& prizes, ItemPrice price, Callback<> drawAgain) {
        // One prize stands for a single draw. ShowPrizes() picks the price by the same rule, so
        // label and price agree.
        const bool wasOneDraw = prizes.size() == 1;
        mPrizes->SetRewards(prizes, /*side=*/96);
        price.Pattern = "{1}";  // without what he has
        mAgainButton->SetPrice(std::move(price));
        MakeGreenIfHeld(*mAgainButton);
        // "Draw once", "Draw ten times"
        mAgainButton->Button()->SetButtonLabelString(Lang::GetString(wasOneDraw ? 163919 : 163920));
        mDrawAgain = std::move(drawAgain);
    }

private:
    void OnBind(Binder& node) override {
        node("mStackPanel", mPrizes)("Bottom/mBtnConfirm", &ActivityGoldLotteryRewardView::CloseAlert);
        node("Bottom/mBtnAgain", mAgainButton, [this] {
            // Copied first, so that nothing of this window is needed once it has closed.
            const Callback<> drawAgain = mDrawAgain;
            CloseAlert();
            drawAgain();
        });
    }

    Ref<RewardCardRow> mPrizes;
    Ref<ItemPriceButton> mAgainButton;
    Callback<> mDrawAgain;
};

// Where a prize stands on the wheel; the first place for one that isn't on it.
int32_t PlaceOf(const ItemPresenterInfo& won, const ItemPresenterInfoList& wheel) {
    // Prizes with the same id but different counts have different places, so all three values must
    // match. Of equal prizes the first one wins.
    const auto isWon = [&won](const Ref<ItemPresenterInfo>& prize) {
        return prize->Count.Value() == won.Count.Value() && prize->RewardType == won.RewardType && prize->Id == won.Id;
    };
    const auto place = static_cast<int32_t>(std::ranges::find_if(wheel, isWon) - wheel.begin());
    // Without a match, place equals the wheel's size and fails this test. A match past the twelfth
    // place has no card on the wheel and gives 0 too.
    return place < std::min(placesOnWheel, static_cast<int32_t>(wheel.size())) ? place : 0;
}

}  // namespace

ActivityGoldLotteryView::ActivityGoldLotteryView() : mActivity(GetActivity<GoldLotteryActivity>()) {}

void ActivityGoldLotteryView::OnBind(Binder& node) {
    node("mNodeTime", mTime)("mNodeTable/mNodeTrunTable", mTurntable);
    node("mNodeTable/mNodeTrunTable/mNodeList", mPrizeRing);
    node("Buttons/m_btnRollOnce", mOnceButton, [this] { Draw(1); });
    node("Buttons/m_btnRollTen", mTenButton, [this] { Draw(manyDraws); });
}

void ActivityGoldLotteryView::OnInitializeComponent() {
    mTime->SetGameActivity(mActivity);
    for (const auto& button : {mOnceButton, mTenButton}) {
        MakeGreenIfHeld(*button);
        // The prices come with the reply to the info command; RefreshView() then shows the buttons
        // that have one.
        button->Hide();
    }
    mActivity->RequestsUnderWay.Subscribe({this, &ActivityGoldLotteryView::EnableButtons}).AddTo(Disposables());
    mActivity->SendGoldLotteryInfoCommand({this, &ActivityGoldLotteryView::RefreshView});
}

void ActivityGoldLotteryView::RefreshView() {
    ItemPresenterInfoList prizes = mActivity->Prizes;
    // Cuts only this copy. The activity's list stays whole, which is why PlaceOf() has a limit of
    // its own.
    if (prizes.size() > placesOnWheel) prizes.resize(placesOnWheel);
    ShowItems<GoldLotteryPrize>(mPrizeRing, prizes);
    const auto offer = [this](ItemPriceButton& button, int32_t times) {
        const ItemPrice price = mActivity->PriceOf(times);
        button.SetActive(price.Gold != 0 || price.Count != 0);
        button.SetPrice(price);
    };
    offer(*mOnceButton, 1);
    offer(*mTenButton, manyDraws);
}

void ActivityGoldLotteryView::EnableButtons() {
    const bool canDraw = !mIsSpinning && mActivity->RequestsUnderWay.Value() == 0;
    for (const auto& button : {mOnceButton, mTenButton}) button->Button()->SetInteractable(canDraw);
}

// ---- a draw ----

void ActivityGoldLotteryView::Draw(int32_t times) {
    // Needed although EnableButtons() locks the page's buttons, because the result window's button
    // comes here directly.
    if (mIsSpinning || mActivity->RequestsUnderWay.Value() > 0) return;
    if ((times == 1 ? mOnceButton : mTenButton)->CheckPrice())
        mActivity->SendGoldLotteryStartCommand(times, {this, &ActivityGoldLotteryView::OnDrawn});
}

void ActivityGoldLotteryView::OnDrawn(const ItemPresenterInfoList& prizes) {
    // Several prizes have no single place to stop at. An empty list skips the wheel too, and
    // ShowPrizes() then only frees the buttons.
    if (prizes.size() == 1)
        Spin(PlaceOf(*prizes.front(), mActivity->Prizes), prizes);
    else
        ShowPrizes(prizes);
}

void ActivityGoldLotteryView::Spin(int32_t index, const ItemPresenterInfoList& prizes) {
    constexpr double placesASecond = 6, secondsOfASpin = 3.3;
    // Prize 3 stands at -90 degrees; 12 - 3 = 9 places turn the ring by another -270, which makes
    // a full -360 and puts it at the top. Index 0 gives a whole round.
    const auto placesToTurn = static_cast<float>(placesOnWheel - index);
    mIsSpinning = true;
    mTurntable->Play(Format("ActivityGoldLotteryView_type0{0}", Random::Range(1, 4)));  // swings below the prizes
    mPrizeRing->SetLocalRotation({});
    // The longest turn, 12 places at 6 a second, takes 2 seconds and so ends before secondsOfASpin
    // is over.
    Tween::TurnLocal(mPrizeRing, {0, 0, -degreesOfAPlace * placesToTurn}, placesToTurn / placesASecond);
    TellWhenPlayed(*mActivity, secondsOfASpin, prizes, {this, [this, prizes] { ShowPrizes(prizes); }});
}

void ActivityGoldLotteryView::ShowPrizes(const ItemPresenterInfoList& prizes) {
    constexpr double secondsUntilCovered = 0.1;
    // Set before EnableButtons(), which reads it, and before the check for an empty list, so that
    // a draw without prizes doesn't leave the page locked.
    mIsSpinning = false;
    EnableButtons();
    if (prizes.empty()) return;
    const int32_t times = prizes.size() == 1 ? 1 : manyDraws;
    OpenAlert<ActivityGoldLotteryRewardView>()->ShowView(prizes, mActivity->PriceOf(times),
                                                         {this, [this, times] { Draw(times); }});
    // Behind the window, so that the wheel doesn't jump when the next draw begins.
    Timer::After(secondsUntilCovered, {this, [this] { mPrizeRing->SetLocalRotation({}); }}).AddTo(Disposables());
}

}  // namespace GoldLottery
