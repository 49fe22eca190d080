/*
 * Shows the packs as a row of cards, with the rewards, cost and exchange button of the middle one
 * below. mShownPack says which pack that is, and the cards and the lower part both follow it. The
 * arrows only move the row; its callback, OnPackChosen, then changes the index and redraws. New
 * models from the activity redraw everything through RefreshView. Choosing a reward marks it in
 * the pack's model, where OnExchange finds it.
 */
#include "activities/returning/backflowexchange/ActivityBackflowExchangeView.h"

#include "activities/common/ActivityCommonTimeNode.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/framework/ActivityTypes.h"
#include "activities/framework/views/SelectItemDialog.h"
#include "activities/returning/backflowexchange/ActivityBackflowExchange.h"
#include "city/items/views/ItemViewParts.h"
#include "engine/anim/Tween.h"
#include "progression/quests/jumps/QuestJumpers.h"
#include "ui/ViewParts.h"
#include "ui/items/ItemCards.h"
#include "ui/lists/CenterOnChildTableView.h"

namespace BackflowExchange {

namespace {

// A pack: the one in the middle is larger and shines, the others are smaller.
class ActivityBackflowExchangeItem : public UIItem {
public:
    void Binding(const Ref<ActivityBackflowExchangeRewardModel>& pack, bool isInMiddle) {
        mPicture->SetHotImageId(pack->GetSpriteName());
        mName->SetText(Lang::GetString(pack->GetNameKey()));
        // mEffect also records whether the card is in the middle. Acting only on a change keeps a
        // mere refresh from starting the animation again.
        if (isInMiddle != bool(mEffect)) PutInMiddle(isInMiddle);
    }

private:
    void OnBind(Binder& node) override {
        node("Card", mCard)("Card/mSprite", mPicture)("Card/mName", mName)("Card/mGlow", mGlow);
    }
    void OnInitializeComponent() override {
        constexpr float aroundPicture = 1.9f;
        mGlow->SetLocalScale({aroundPicture, aroundPicture, 1});
        // A new card starts at the back. Binding relies on this: with mEffect still null, it does
        // nothing for a card outside the middle.
        StandAt(0);
    }

    void PutInMiddle(bool isInMiddle) {
        constexpr double stepSeconds = 0.5;
        // A step that is still running would go on calling StandAt and spoil the new position, so
        // it is stopped first.
        if (const Ref<Tween> step = std::exchange(mStep, nullptr)) step->Kill();
        if (!isInMiddle) {
            RemoveStandaloneEffect(std::exchange(mEffect, nullptr));
            // The way back is immediate; only the way into the middle is animated.
            return StandAt(0);
        }
        mEffect = CreateStandaloneEffect(
            AssetBundleLocator::CreateWithFix("UIEffects/Prefab/E_ActivityDailySpecialCell_lizi"), "", mGlow);
        mStep = Tween::Value<float>(this, 0, 1, stepSeconds, {this, &ActivityBackflowExchangeItem::StandAt});
    }

    // `place` is from 0 (at the back) to 1 (in the middle).
    void StandAt(float place) {
        // Halfway, at 0.5, the card has a scale of 0.9 and a light of 0.7.
        const float scale = std::lerp(0.8f, 1.0f, place), light = std::lerp(0.4f, 1.0f, place);
        mPicture->SetColor({light, light, light, 1});
        mCard->SetLocalScale({scale, scale, 1});
    }

    Ref<Tween> mStep;
    Ref<UIEffectProperty> mEffect;
    Ref<Node> mCard, mGlow;
    Ref<UIHotImage> mPicture;
    Ref<StyledText> mName;
};

}  // namespace

ActivityBackflowExchangeView::ActivityBackflowExchangeView() : mActivity(GetActivity<ActivityBackflowExchange>()) {}

void ActivityBackflowExchangeView::OnBind(Binder& node) {
    node("mTimerNode", mTime)("mItemNode/mItemImg", mStarIcon)("mItemNode/mItemDesc", mStars);
    node("mItemNode/mItemAdd", &ActivityBackflowExchangeView::OnDailyTasks);
    node("Center/mThemeNode", mPacks);
    node("Center/mLeftArrow", mLeftButton, [this] { TurnPages(-1); });
    node("Center/mRightArrow", mRightButton, [this] { TurnPages(1); });
    node("mRewardNode/mSelectItem", mChosenItem)("mRewardNode/mFixedItems", mFixedItems)("mDesc", mExchangesLeft);
    node("mBottomNode/mBtnExchange", mExchangeButton, &ActivityBackflowExchangeView::OnExchange);
    node("mBottomNode/mBtnExchange/mBtnRedpoint", mRedDot);
}

void ActivityBackflowExchangeView::OnInitializeComponent() {
    const Ref<ItemInfo> star = Bag().EnsureGetItemById(ActivityBackflowExchange::CurrencyId);
    const auto showStars = [this, star](int64_t count) { mStars->SetText(Format("{0}: {1}", star->Name(), count)); };
    mTime->SetGameActivity(mActivity);
    mStarIcon->SetHotImageId(star->Icon());
    star->Count.Subscribe({this, showStars}).AddTo(Disposables());
    mPacks->AddCurIndexChangeActionOut({this, &ActivityBackflowExchangeView::OnPackChosen});
    mActivity->ModelsChanged.Subscribe({this, &ActivityBackflowExchangeView::RefreshView}).AddTo(Disposables());
    // Shows the packs that the activity already has, until the reply to the request below brings
    // new ones. The subscription must come before that request for the reply to redraw the page.
    RefreshView();
    mActivity->CmdGetPanel();
}

Ref<ActivityBackflowExchangeRewardModel> ActivityBackflowExchangeView::ShownPack() const {
    // Null if there is no pack at this index, as before the first reply. Only the upper end is
    // tested here, because OnPackChosen raises negative indexes to 0.
    return mShownPack < std::ssize(mActivity->Models) ? mActivity->Models[mShownPack] : nullptr;
}

// The pack that he has exchanged stays in the middle.
void ActivityBackflowExchangeView::RefreshView() {
    ShowRows<ActivityBackflowExchangeItem>(
        mPacks, mActivity->Models,
        [this](ActivityBackflowExchangeItem& card, const Ref<ActivityBackflowExchangeRewardModel>& pack, int index) {
            card.Binding(pack, index == mShownPack);
        });
    mPacks->Settle();
    mPacks->ResetTargetPos();  // the first one belongs in the middle, too
    RefreshBottom();
}

void ActivityBackflowExchangeView::OnPackChosen(int32_t index) {
    // The index must change before the redraw, since the cards compare their own index with it to
    // see which is in the middle.
    mShownPack = std::max(index, 0);
    mPacks->RefreshDisplay();
    RefreshBottom();
}

// One pack at a time, however fast he presses.
void ActivityBackflowExchangeView::TurnPages(int32_t step) {
    constexpr double turnSeconds = 0.5;
    // Reads the flag and lowers it in one step: the first press passes, and further ones end here
    // until the timer raises the flag again.
    if (!std::exchange(mCanTurn, false)) return;
    Timer::After(turnSeconds, {this, [this] { mCanTurn = true; }}).AddTo(Disposables());
    // mShownPack itself is left to the row's callback. RefreshBottom hides the arrow at either end
    // of the list, which keeps the target within it.
    mPacks->SetCurIndex(mShownPack + step);
}

void ActivityBackflowExchangeView::RefreshBottom() {
    const Ref<ActivityBackflowExchangeRewardModel> pack = ShownPack();
    mLeftButton->SetActive(mShownPack > 0);
    mRightButton->SetActive(mShownPack + 1 < std::ssize(mActivity->Models));
    mRedDot->SetActive(pack && pack->CanExchange());
    // The button needs only an exchange left, while the red dot above also needs the cost to be
    // held. A player with too few stars can thus press it, and OnExchange tells him why it fails.
    mExchangeButton->Button()->SetInteractable(pack && pack->Left() > 0);
    // The arrows, dot and button are set before this return, so that they are right for an empty
    // list, too.
    if (!pack) return;
    // "Exchanges left:"
    mExchangesLeft->SetText(Format("{0} {1}/{2}", Lang::GetString(165730), pack->Left(), pack->TotalExchangeCount));
    mExchangesLeft->SetColorOverride(pack->Left() > 0 ? EnumTextStyleColorOverride::Green
                                                      : EnumTextStyleColorOverride::Warning);
    mExchangeButton->SetPrice(pack->Cost);
    ShowContents(*pack);
}

void ActivityBackflowExchangeView::ShowContents(const ActivityBackflowExchangeRewardModel& pack) {
    constexpr float cardSide = 90;
    constexpr size_t maxCards = 3;
    const Ptr<ActivityBackflowExchangeSingleRewardModel> chosen = pack.GetSelectedReward();
    ItemPresenterInfoList rewards = pack.FixedReward;
    // With 4 fixed rewards and 3 cards, the chosen one is added as the fifth entry. With 3 or
    // fewer, each has its own card, and the chosen one appears only in mChosenItem.
    if (chosen && rewards.size() > maxCards) rewards.push_back(chosen->Info);  // the last card lists all that he gets
    mFixedItems->SetRewards(rewards, cardSide, maxCards);
    mChosenItem->SetContextScaleSize({cardSide, cardSide});
    // Without a choice the slot is empty and has the style for adding something.
    mChosenItem->SetContext(chosen ? chosen->Info : nullptr,
                            chosen ? EnumPresenterStyle::NormalStyle : EnumPresenterStyle::AddStyle);
    mChosenItem->SetNumberVisible(bool(chosen));
    mChosenItem->ItemPresenter()->SetSelectAble(pack.Left() > 0);
    mChosenItem->ItemPresenter()->SetClickListener({this, [this](Ptr<ItemPresenter>) { OnChooseReward(); }});
}

void ActivityBackflowExchangeView::OnChooseReward() {
    const Ref<ActivityBackflowExchangeRewardModel> pack = ShownPack();
    if (!pack || pack->Left() == 0) return;
    SelectItemDialog::Choices choices;
    for (const Ref<ActivityBackflowExchangeSingleRewardModel>& each : pack->Selects)
        choices.emplace_back(each->SelectId, each->Info);
    SelectItemDialog::Keys chosen;
    // The present choice is handed to the dialog along with the options.
    if (const Ptr<ActivityBackflowExchangeSingleRewardModel> reward = pack->GetSelectedReward())
        chosen.push_back(reward->SelectId);
    // Holds on to the pack and not to mShownPack, so the choice goes to the pack for which the
    // dialog was opened, whichever is in the middle by then.
    const auto choose = [this, pack](const SelectItemDialog::Keys& keys) {
        // An empty answer leaves the earlier choice as it was.
        if (keys.empty()) return;
        pack->SetSelected(keys.front());
        RefreshBottom();
    };
    SelectItemDialog::Open(choices, {this, choose}, chosen);
}

void ActivityBackflowExchangeView::OnExchange() {
    const Ref<ActivityBackflowExchangeRewardModel> pack = ShownPack();
    if (!pack) return;
    const Ptr<ActivityBackflowExchangeSingleRewardModel> chosen = pack->GetSelectedReward();
    // "Choose one of the rewards first."
    if (!chosen) return (void)UIManager::CreateConfirmAlert(Lang::GetString("luckytreasure06"));
    // Covers both a lack of stars and a pack without exchanges left, as CanExchange needs both.
    if (!pack->CanExchange()) return (void)UIManager::CreateConfirmAlert(Lang::GetString(Lang::TooFewOfThisItem));
    const Ptr<ItemInfo> cost = pack->Cost.Item();
    UIManager::CreateConfirmAlert(
        Lang::GetString(165729, cost ? cost->Name() : "", pack->Cost.Count),  // "Do you want to exchange..."
        {mActivity, [event = mActivity.Raw(), pack, id = chosen->SelectId] { event->CmdReward(*pack, id); }});
}

void ActivityBackflowExchangeView::OnDailyTasks() {
    constexpr auto dailyTasks = EnumActivityEventType::kEventTypeBackEveryDayWelfare;
    // If they aren't open, the jumper only says so, and this page stays.
    if (IsActivityOpen(dailyTasks)) UIManager::BackToUIMain();
    // The jump comes after the return to the main screen, which would otherwise close the page
    // that it opens.
    ActivityJumper(dailyTasks).Goto();
}

}  // namespace BackflowExchange
