/*
 * Draws the ring and plays each throw as a walk of the piece. A press on the start button asks for
 * a throw, and the activity's Moved signal starts the walk. Walk moves the piece to its next stop,
 * OnStop shows the gain of that stop and then starts the next leg or ends the walk, and EndWalk
 * sets piece, mask and cards to what the model says. mWalk is set from the first step until
 * EndWalk. A new board or hiding the view ends the walk early, and callbacks that come later see
 * this from mWalk.
 */
#include "activities/games/ghostrichman/ActivityGhostRichmanGameView.h"

#include "activities/common/rewards/TellWhenPlayed.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/games/ghostrichman/ActivityGhostRichman.h"
#include "activities/games/ghostrichman/ActivityGhostRichmanDialogs.h"
#include "activities/games/ghostrichman/ActivityGhostRichmanExchangeView.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "engine/anim/Tween.h"
#include "engine/time/Timer.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/effects/ImageExtension.h"
#include "ui/items/ItemCards.h"
#include "ui/windows/RewardLists.h"

namespace GhostRichman {

namespace {
constexpr int32_t cellCount = ActivityGhostRichmanGameModel::CellCount;
}  // namespace

// ---- the board ----

ActivityGhostRichmanGameView::ActivityGhostRichmanGameView() : mActivity(GetActivity<ActivityGhostRichman>()) {}

void ActivityGhostRichmanGameView::OnBind(Binder& node) {
    node("mCountNode/mCountDesc", mThrowsLeft)("mCountNode/mTaskBtn", &ActivityGhostRichmanTaskView::Open);
    node("mCountNode/mTaskBtn/mTaskTips", mTaskRedDot);
    // Sized before the loop, which hands out references to single elements; adding them one at a
    // time could move those already bound.
    mPositions.resize(cellCount);
    mItems.resize(cellCount);
    for (int32_t i = 0; i < cellCount; ++i) {
        node(Format("mGameNode/Cell{0}", i), mPositions[i]);
        node(Format("mGameNode/Cell{0}/Card", i), mItems[i]);
    }
    node("mGameNode/mPlayerNode", mPiece)("mGameNode/Middle/mDice", mDice)("mGameNode/Middle/mGameTips", mGameTips);
    node("mGameNode/Middle/mStartBtn", mStartButton, &ActivityGhostRichmanGameView::OnClickStart);
    node("mGameNode/Middle/mStartBtn/mStartRedpoint", mStartRedDot);
    node("mGameNode/mStepTipsNode", mStepsPart)("mGameNode/mStepTipsNode/mStepTips", mSteps);
    node("mBottomNode/Materials/mRecordBtn", &ActivityGhostRichmanRecordView::Open);
    node("mBottomNode/Materials/mMaterialNode", mMaterials);
    node("mBottomNode/Materials/mExchangeBtn", &ActivityGhostRichmanGameView::OnClickExchange);
    node("mMask", mMask);
}

void ActivityGhostRichmanGameView::OnInitializeComponent() {
    const auto follow = [this](ReactiveProperty<bool>& tip, const Ref<Node>& dot) {
        tip.Subscribe({this, [dot](bool on) { dot->SetActive(on); }}).AddTo(Disposables());
    };
    follow(mActivity->TaskTip, mTaskRedDot);
    follow(mActivity->MoveTip, mStartRedDot);
    const auto showThrows = [this](int32_t count) {
        mThrowsLeft->SetText(Lang::GetString("jika_4", count));       // "Throws left: {0}"
        ImageExtension::SetGrayForUI(mStartButton->BG(), count < 1);  // a press leads to more
    };
    mActivity->GameModel.MoveCount.Subscribe({this, showThrows}).AddTo(Disposables());
    ShowMaterials();
    mActivity->BoardChanged.Subscribe({this, &ActivityGhostRichmanGameView::RefreshView}).AddTo(Disposables());
    mActivity->Moved.Subscribe({this, &ActivityGhostRichmanGameView::OnMoved}).AddTo(Disposables());
}

void ActivityGhostRichmanGameView::OnShow() { mActivity->CmdGetPanel(); }

void ActivityGhostRichmanGameView::OnHide() {
    // mWalk is also set while a reward list is open between two legs, so leaving at that moment
    // still tells the remaining gains. EndWalk then clears it, so OnDestroy won't tell them again.
    if (!mWalk) return;
    TellGains();
    EndWalk();
}

void ActivityGhostRichmanGameView::OnDestroy() {
    UIItem::OnDestroy();
    // Covers a view that is destroyed during a walk without having been hidden first.
    if (mWalk) TellGains();
}

// He leaves during a walk, and also gets the gains that his piece hasn't reached yet.
void ActivityGhostRichmanGameView::TellGains() {
    ItemPresenterInfoList gains;
    while (const Ref<ItemPresenterInfo> gain = mActivity->TakeGain()) gains.push_back(gain);
    TellWhenPlayed(*mActivity, 0, gains);
}

// Runs once. Each card then follows the count of its own material, so a new count needs no new
// cards. This holds only as long as the list keeps the same material objects.
void ActivityGhostRichmanGameView::ShowMaterials() {
    constexpr float cardSide = 74;
    const auto bind = [this](ItemCardWithNumber& card, const Ref<ActivityGhostRichmanMaterial>& material) {
        card.SetContextScaleSize({cardSide, cardSide});
        card.SetContext(material);
        // The parameter is a plain reference, so the callback takes a counted one to keep the card
        // for later calls. The number stays visible at 0, when the card turns gray.
        const auto show = [card = Ref(&card)](int64_t count) {
            card->SetCommonNumber(count);
            card->SetNumberVisible(true);
            card->SetGray(count == 0);
        };
        material->Count.Subscribe({this, show}).AddTo(Disposables());
    };
    ShowItems<ItemCardWithNumber>(mMaterials, mActivity->GameModel.MaterialList, bind);
}

void ActivityGhostRichmanGameView::RefreshView() {
    constexpr float cardSide = 72;
    const ActivityGhostRichmanGameModel& game = mActivity->GameModel;
    // "A throw takes you {0} to {1} steps."
    mGameTips->SetText(Lang::GetString("jika_24", game.MinStep, game.MaxStep));
    // The start cell has no item, so a full board has 18 items for 19 cells: cell 1 shows Items[0]
    // and cell 18 shows Items[17]. With any other number, as before the first answer, the cards
    // keep what they have.
    if (game.Items.size() == cellCount - 1)
        for (int32_t i = 1; i < cellCount; ++i) {
            mItems[i]->SetContextScaleSize({cardSide, cardSide});
            mItems[i]->SetContext(game.Items[i - 1], EnumPresenterStyle::NoBorderIconOnlyStyle);
        }
    // A new board outranks a walk that is still playing: the piece jumps to its cell. Without a
    // walk, this just places the piece and the cards.
    EndWalk();
}

// Hides the cards that he has reached in this lap. He may have begun the lap on another device.
void ActivityGhostRichmanGameView::ShowCards() {
    // Integer division finds the first step of this lap. With 45 steps in total, 45 / 19 is 2 and
    // the lap began at 38, so the card of cell 7 is hidden if the record has 45. Cells that he
    // only passed keep their cards, and the start cell never shows one.
    const int32_t lapStart = mActivity->GameModel.TotalStep / cellCount * cellCount;
    for (int32_t i = 0; i < cellCount; ++i)
        mItems[i]->SetActive(i > 0 && std::ranges::count(mActivity->MoveRecord, lapStart + i) == 0);
}

void ActivityGhostRichmanGameView::OnClickStart() {
    if (mActivity->GameModel.MoveCount.Value() > 0) return mActivity->CmdJump();
    // "You have no throw left. Tasks bring more."
    UIManager::CreateConfirmAlert(Lang::GetString("jika_42"), &ActivityGhostRichmanTaskView::Open,
                                  Lang::GetString("rts_name_995237"));  // "Quests"
}

void ActivityGhostRichmanGameView::OnClickExchange() {
    if (ActivityGhostRichmanExchangeView::CheckAlliance()) OpenAlert<ActivityGhostRichmanGroundingView>();
}

// ---- the walk: from stop to stop, which are the start cell and the last one ----

void ActivityGhostRichmanGameView::OnMoved(int32_t from, int32_t to) {
    constexpr double secondsOfTheTip = 2;
    // A hidden view has no walk to play, and from == to would give a sequence without a single
    // move.
    if (!IsVisible() || from == to) return;
    mSteps->SetText(Lang::GetString("jika_6", to - from));  // "{0} {0:step|steps}!"
    mStepsPart->SetActive(true);
    mStepTimer = Timer::After(secondsOfTheTip, {this, [this] { mStepsPart->SetActive(false); }});
    RollTo(to - from);
    Walk(from, to);
}

// Live servers may let him go further than a die has dots: then both dice are shown, as before the first throw.
void ActivityGhostRichmanGameView::RollTo(int32_t steps) {
    constexpr int32_t sides = 6;
    constexpr double secondsOfARoll = 0.4;
    // 4 steps give "ghost_richman_dice_4"; 0 or 7 steps give the name without a suffix.
    const std::string side = steps > 0 && steps <= sides ? Format("_{0}", steps) : "";
    mDice->SetSprite(SpriteCollectionManager::GetSprite("ghost_richman_dice" + side));
    // A full turn ends at the angle where it began, so the die stands straight after each throw.
    Tween::TurnBy(mDice->GetNode(), {0, 0, -360}, secondsOfARoll)->SetEase(Ease::OutQuad);
}

void ActivityGhostRichmanGameView::Walk(int32_t from, int32_t to) {
    constexpr double secondsOfAStep = 0.5;
    // A leg ends at the target or at the next start cell, whichever comes first. From 17 to 22,
    // the next lap begins at (17 / 19 + 1) * 19 = 19, so the piece goes through cell 18 to cell 0
    // and stops. The second leg begins at 19, its lap ends at 38, and it stops at 22, which is
    // cell 3.
    const int32_t stop = std::min(to, (from / cellCount + 1) * cellCount);
    // Stays on between the legs and while a reward list is open; only EndWalk takes it off.
    mMask->SetActive(true);
    mWalk = Tween::Sequence();
    for (int32_t step = from + 1; step <= stop; ++step)
        mWalk->Append(Tween::MoveLocal(mPiece, mPositions[step % cellCount]->LocalPosition(), secondsOfAStep));
    mWalk->OnComplete({this, [this, stop, to] { OnStop(stop, to); }});
}

void ActivityGhostRichmanGameView::OnStop(int32_t reached, int32_t to) {
    // Multiples of 19 are the start cell. All cards come back here at once, and the ones reached
    // in the new lap are hidden when EndWalk calls ShowCards.
    if (reached % cellCount == 0) {
        for (int32_t i = 1; i < cellCount; ++i) mItems[i]->SetActive(true);
        ToastOf("jika_36");  // "A new lap! The board is full again."
    }
    // Runs at once if the stop has no gain, else when the reward list is closed. By then the walk
    // may have ended or another may have begun. Each leg has a sequence of its own, so comparing
    // it with mWalk keeps an old leg from moving the piece again.
    const auto goOn = [this, reached, to, walk = mWalk] {
        if (mWalk != walk) return;  // a new board has come
        if (reached < to)
            Walk(reached, to);
        else
            EndWalk();
    };
    // Called once for each stop, so a throw from 17 to 22 takes two gains, at 19 and at 22.
    const Ref<ItemPresenterInfo> gain = mActivity->TakeGain();
    if (!gain) return goOn();
    UIManager::CreateGetRewardListAlert({gain})->OnDestroyListen = {this, goOn};
}

void ActivityGhostRichmanGameView::EndWalk() {
    // mWalk is cleared before the sequence is killed, so a callback that runs during Kill already
    // finds no walk under way.
    if (const Ref<TweenSequence> walk = std::exchange(mWalk, nullptr)) walk->Kill();
    // The place comes from the model and not from the animation, so a walk that was cut short also
    // ends at the right cell: 45 steps are cell 7.
    mPiece->SetLocalPosition(mPositions[mActivity->GameModel.TotalStep % cellCount]->LocalPosition());
    mMask->SetActive(false);
    ShowCards();
}

}  // namespace GhostRichman
