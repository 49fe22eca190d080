/*
 * Runs two windows that spend speed-up items, one on a queue and one on a march. The queue window
 * follows observables: the time left redraws clock, note and gold price, and any state but Working
 * closes it. Pressing an item there leads from OnUse through Suggest and, where more than one
 * could help, a number dialog to UseItems, which sends the command. The march window polls the end
 * time with a timer instead, and its item buttons check for arrival before they request anything.
 */
#include "city/items/usetool/SpeedUpViews.h"

#include "activities/payments/recharges/RechargeOffer.h"
#include "activities/tasks/rewardad/RewardAds.h"
#include "alliance/core/AllianceSystem.h"
#include "app/specs/SmallSpecs.h"
#include "city/items/MarchSpeedupAdapter.h"
#include "city/items/usetool/UseToolTops.h"
#include "city/items/views/ItemViewParts.h"
#include "city/queues/QueueHandler.h"
#include "city/queues/QueueSystem.h"
#include "config/guide/GuideTables.h"
#include "engine/time/Timer.h"
#include "player/PlayerSystem.h"
#include "player/models/PlayerModel.h"
#include "progression/purchases/IAPSystem.h"
#include "progression/purchases/PackOffers.h"
#include "progression/tutorial/GuideProvider.h"
#include "scene/core/SceneSystem.h"
#include "ui/alerts/GoldCheck.h"
#include "worldmap/core/WorldMapSystem.h"
#include "worldmap/marches/control/WorldMapUseItemController.h"

namespace {

constexpr Section_Index_Enum firstUpgradeLesson = Section_Index_Enum::Section_Maincity_2_3,
                             secondUpgradeLesson = Section_Index_Enum::Section_Maincity_3_4;
// Their steps that point at this window (CitySteps.cpp).
constexpr int32_t useItemStep = 5000400, finishStep = 5000610, useItemStepOfSecond = 30150500;

bool IsInLesson(Section_Index_Enum section) { return Systems().Guide()->IsInGuideProcess(section); }

// Moves the guide on only if it stands at exactly this step of this lesson, so a call at another
// time, or a second call, does nothing.
void PassLessonStep(Section_Index_Enum section, int32_t step) {
    if (IsInLesson(section) && Systems().Guide()->GetCurrentStepId() == step) Systems().Guide()->ForceGoNextStep();
}

// A type without a case here, such as SCIENCE, gets an empty title.
std::string SpeedUpTitle(EnumQueueType type) {
    using enum EnumQueueType;
    switch (type) {
        case BUILDING: return Lang::GetString(102352);  // "Construction"
        case SOLDIER:
        case RIDE_SOLDIER:
        case BOW_SOLDIER:
        case CAR_SOLDIER: return Lang::GetString(102356);      // "Training"
        case HOSPITAL: return Lang::GetString(102354);         // "Healing"
        case SOLDIER_UPGRADE: return Lang::GetString(165218);  // "Promotion"
        default: return "";
    }
}

// The share of the job that is done: 30 left of 120 gives 0.75. The cast keeps the division from
// being a whole-number one, and a duration of 0 gives 0 instead of dividing by it.
float ProgressOf(int64_t left, int64_t duration) { return duration == 0 ? 0 : 1 - static_cast<float>(left) / duration; }

// The scene is looked up when he confirms, not when the question opens. From a scene that is
// neither the map nor home, this only brings him home.
void GoGetSpeedUps() {
    auto go = [] {
        switch (Scenes().CurrentSceneType()) {
            case SceneType::BigMap: return UIManager::BackToUIMain();  // he is there
            case SceneType::Home: return Systems().WorldMap()->EnterWorldWithCheck();
            default: Systems().Scene()->TrySwitchScene(SceneType::Home);
        }
    };
    UIManager::CreateConfirmAlert(Lang::GetString("goto_world_get_spd_card"), go, Lang::GetString(Lang::GoThere));
}

}  // namespace

// ---- a queue ----

void UseSpeedCardToolQueue::SetData(SpeedUpUsingGroup type, const std::string& queueUuid) {
    // The group and the queue are stored first because ListItems reads both. A queue that exists
    // but isn't running still gets its items and buttons, but no clock, so mTopView stays unset.
    mUsingGroup = type;
    mQueue = Queues().GetQueue(queueUuid);
    if (!mQueue) return Close();
    ActionProvider->SetTitle(SpeedUpTitle(mQueue->Type));
    ListItems();
    ShowBottomButtons();
    if (mQueue->IsRunning()) ShowTop();
}

void UseSpeedCardToolQueue::ShowTop() {
    // The top view has to exist before the subscriptions below, since ShowTimeLeft writes to it.
    mTopView = AddTopView<UseToolTopTime>();
    mTopView->OnFinish = {this, &UseSpeedCardToolQueue::OnFinishForGold};
    // The lesson step is passed before the window closes, whichever way the job left the Working
    // state.
    auto onState = [this](EnumQueueState state) {
        if (state == EnumQueueState::Working) return;
        PassLessonStep(firstUpgradeLesson, finishStep);
        Close();
    };
    mQueue->LeftTimeSeconds.Subscribe({this, &UseSpeedCardToolQueue::ShowTimeLeft}).AddTo(Disposables());
    mQueue->State.OBState.Subscribe({this, onState}).AddTo(Disposables());
    if (!HasFreeTime()) return;  // the lessons are about an upgrade
    PassLessonStep(firstUpgradeLesson, useItemStep);
    PassLessonStep(secondUpgradeLesson, useItemStepOfSecond);
}

bool UseSpeedCardToolQueue::HasFreeTime() const {
    return mQueue->Type == EnumQueueType::BUILDING || mQueue->Type == EnumQueueType::SCIENCE;
}

void UseSpeedCardToolQueue::ShowTimeLeft(int64_t leftTime) {
    mTopView->ShowTime(TimeSpec::SecondsToTimeString(leftTime), ProgressOf(leftTime, mQueue->Duration));
    // The clock shows all the time left, but the note and the price depend on the part that must
    // be paid for. Once that is under a second, the note is emptied and the finish button gets no
    // price.
    const int64_t toPay = SecondsToPay(*mQueue);
    if (HasFreeTime())
        mTopView->ShowNote(toPay < 1 ? ""
                                     : Lang::GetString("vipfree_time") + ": " + TimeSpec::SecondsToTimeString(toPay));
    mTopView->ShowFinish(toPay < 1 ? std::nullopt : std::optional(GoldToFinish(*mQueue, /*isInstant=*/true)));
}

// The price keeps falling while he decides.
void UseSpeedCardToolQueue::OnFinishForGold() {
    // With less than a second to pay for there is no price to confirm, so the free command goes
    // out at once.
    if (SecondsToPay(*mQueue) < 1) return Queues().SpeedUpFree(mQueue->Uuid);
    const auto pay = [this] {
        // The price is worked out again on confirming, and the same number is used for the gold
        // check and the command. If the check fails, no command is sent.
        const int32_t price = GoldToFinish(*mQueue, /*isInstant=*/true);
        if (HasGoldOrOffersShop(price)) Queues().SpeedUp(mQueue->Uuid, price);
    };
    UIManager::CreateCurrencyCTConfirmAlert(Lang::GetString(Lang::FinishForGold), Lang::GetString(Lang::SpeedUp),
                                            mQueue, {this, pay});
}

// Builds the whole list anew, so it also serves as the refresh when an item has run out. The
// special rows of a building queue come before the items from the bag.
void UseSpeedCardToolQueue::ListItems() {
    RefList<ItemInfo> rows;
    if (mQueue->Type == EnumQueueType::BUILDING) {
        auto join = [](Ptr<HandItemInfo>) { Systems().Alliance()->ShowAllianceSearchView(); };
        const bool isTaught = IsInLesson(firstUpgradeLesson) || IsInLesson(secondUpgradeLesson);
        if (!isTaught && !Me().IsInAlliance()) rows.push_back(HandItemInfo::CreateJoinAllianceInfo(join));
        if (RewardAds::ShowEntrance(RewardAds::EnumAdType::BUILD_UPGRADE_QUEUE))
            rows.push_back(ItemInfo::CreateEmpty());  // UseToolCell shows it as the offer of a video
    }
    for (const Ref<ItemInfo>& item : Bag().GetBagItemsByGroup(mUsingGroup)) rows.push_back(item);
    const auto use = [this](const Ref<ItemInfo>& item, const auto&) { OnUse(item); };
    const auto buyAndUse = [this](const Ref<ItemInfo>& item) {
        Queues().SpeedUpWithBuyAndUseItem(mQueue->Uuid, item->Id);
    };
    SetItems(rows, {.Use = {this, use}, .BuyAndUse = {this, buyAndUse}, .QueueUid = mQueue->Uuid});
}

// Count is the number to propose and Max the number that covers all the time. For 1000 seconds and
// items of 300, three fit and 100 seconds remain, too few to justify a fourth: Count 3, Max 4. For
// 1150 seconds the rest is 250, at least four fifths of 300, so both are 4. Owning only 3 caps
// both at 3. Count can be 0, as with 200 seconds left, where Max is 1.
auto UseSpeedCardToolQueue::Suggest(int64_t remaining, int32_t secondsEach, int64_t owned, bool roundUp) -> Suggestion {
    if (secondsEach <= 0 || remaining <= 0) return {1, 1};
    const int64_t withoutWaste = remaining / secondsEach, rest = remaining % secondsEach;
    const int64_t enough = rest > 0 ? withoutWaste + 1 : withoutWaste;
    // The test for an hour also keeps the 32-bit product secondsEach * 4 small.
    const bool wastesLittle = secondsEach < 3600 && rest * 5 >= secondsEach * 4;
    const int64_t suggested = roundUp || wastesLittle ? enough : withoutWaste;
    return {static_cast<int32_t>(std::min(suggested, owned)), static_cast<int32_t>(std::min(enough, owned))};
}

void UseSpeedCardToolQueue::OnUse(const Ref<ItemInfo>& info) {
    constexpr int32_t toleratedWasteInSeconds = 600;
    // The row can outlive its last item; then the list is rebuilt and nothing is sent.
    if (info->Count.Value() < 1) return ListItems();
    const int32_t seconds = info->GetTimeDisplayWithSpeedUp();
    const Callback<> useOne(this, [this, info] { UseItems(info, 1); });
    const int64_t secondsToSave = SecondsToPay(*mQueue);
    // The waste is measured against the time to pay for. With 200 seconds left, an item of 900
    // exceeds 200 + 600 and needs a confirmation; with 300 left it doesn't. Confirming uses a
    // single item.
    if (seconds > secondsToSave + toleratedWasteInSeconds) {
        UIManager::CreateConfirmAlert(Lang::GetString(101036), useOne);  // "This item saves far more time than is..."
        return;
    }
    // In the second lesson the suggested number finishes the upgrade, whatever is wasted.
    const Suggestion suggested = Suggest(secondsToSave, seconds, info->Count.Value(), IsInLesson(secondUpgradeLesson));
    // Max decides, not Count, which may be 0 here. If one item is enough, or only one is owned,
    // there is no number to ask for.
    if (suggested.Max <= 1) return useOne();
    auto use = [this, info](int32_t count) { UseItems(info, count); };
    ItemViews::Items().ShowToolNumSelectItem(info, {this, use}, suggested.Count, suggested.Max);
}

void UseSpeedCardToolQueue::UseItems(const Ref<ItemInfo>& info, int32_t count) {
    auto dropWhenUsedUp = [this](int64_t left) {
        if (left == 0) ListItems();
    };
    // The count is watched before the command goes out, so that its fall to zero isn't missed.
    // Only then does the list change; a partly used stack keeps its row.
    mUsedItemCount = info->Count.Subscribe({this, dropWhenUsedUp}).AddTo(Disposables());
    Queues().SpeedUpWithItem(mQueue->Uuid, info->UUID, count);
}

void UseSpeedCardToolQueue::ShowBottomButtons() {
    std::vector<UseToolButton> buttons{{Lang::GetString(162676), &GoGetSpeedUps}};  // "Find more"
    if (PackOffers::AreOffered()) buttons.push_back({Lang::GetString("buy_more_text"), &GoToRecommendedPacks});
    SetButtons(std::move(buttons));
}

// ---- a march ----

void UseSpeedCardToolMarch::OnCreateProvider() {
    SetActionBar(EProviderType::TITLE_BACK_SHOP_NORMALBG_MUTEX, Lang::GetString(Lang::SpeedUp));
}

void UseSpeedCardToolMarch::InitView(SpeedUpUsingGroup group, const Ref<IMarchSpeedupToolViewDataAdapter>& data) {
    mMarch = data;
    // HasArrived compares with this state, so it must be set before the first ShowTimeLeft.
    mStateAtOpening = data->MarchState();
    mTopView = AddTopView<UseToolTopTime>();
    mTopView->ShowNote(Lang::GetString("march_time_left"));
    auto use = [this](const Ref<ItemInfo>& item, Callback<EnumCommandState> listener) {
        // Checked at the press as well, since the march can arrive or turn back between two ticks
        // of the timer.
        if (HasArrived()) return Close();
        WorldMapUseItemController::RequestUseMarchSpeedUp(mMarch->Uuid(), item, listener);
    };
    auto buyAndUse = [this](const Ref<ItemInfo>& item) {
        if (HasArrived()) return Close();
        WorldMapUseItemController::RequestUseMarchSpeedUpWithBuyAndUse(mMarch->Uuid(), item->Id);
    };
    SetItems(Bag().GetBagItemsByGroup(group), {.Use = {this, use}, .BuyAndUse = {this, buyAndUse}});

    constexpr double secondsBetweenUpdates = 0.1;  // so that he sees what an item saved before he presses again
    mCountdown = Timer::Every(secondsBetweenUpdates, {this, &UseSpeedCardToolMarch::ShowTimeLeft});
    // Fills in the clock without waiting for a tick. It must follow the start of the timer: if the
    // march has already arrived, OnArrival puts its closing timer into mCountdown, and starting
    // the repeating one afterwards would replace it.
    ShowTimeLeft();
}

// He speeds up only the way that the march was on when this opened, not its way home.
bool UseSpeedCardToolMarch::HasArrived() const {
    return mMarch->MarchState() != mStateAtOpening || mStateAtOpening == EnumMarchState::StateOccupy ||
           SecondsLeft() < 1;
}

int32_t UseSpeedCardToolMarch::SecondsLeft() const {
    const int64_t left = mMarch->EndTimeInMilliSec() - TimeHelper::GetWorldTimestampInMilliSec();
    // Rounds up, so 2500 ms count as 3 seconds and 1 ms as 1; zero is reached only at the end time
    // itself. A time in the past is clamped to 0, and the upper limit applies before the value is
    // narrowed to 32 bits.
    return static_cast<int32_t>(std::clamp<int64_t>((left + 999) / 1000, 0, INT32_MAX));
}

void UseSpeedCardToolMarch::ShowTimeLeft() {
    if (HasArrived()) return OnArrival();
    mTopView->ShowTime(TimeHelper::GetHourTimeStringBySeconds(SecondsLeft()),
                       ProgressOf(SecondsLeft(), mMarch->EndTime() - mMarch->StartTime()));
}

// He sees it arrive, for a second. There is nothing left to shorten.
void UseSpeedCardToolMarch::OnArrival() {
    mTopView->ShowTime(TimeHelper::GetHourTimeStringBySeconds(0), 1);
    ShowTips(Lang::GetString("115144"));  // "Arrived"
    // Takes the place of the repeating timer, so the arrival is announced once and not at each
    // tick.
    mCountdown = Timer::After(1, {this, &UseSpeedCardToolMarch::Close});
}
