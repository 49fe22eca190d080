/*
 * Shows the city's work queues as a column of thin bars or as a list of cells with buttons, and
 * slides from one to the other. A bar and a cell each hang on a QueueSlot. UpdateItems makes them
 * look up the slot's queue again, and between updates the queue's remaining time redraws them. A
 * cell derives its state from the queue, and the state picks its looks, its badge and what a press
 * does. Whether the list is open is kept in the layer's data, and mShowsBars holds the opposite.
 */
#include "ui/main/entries/BuildQueueBtnNew.h"

#include "activities/framework/ActivitySystem.h"
#include "activities/framework/ActivityTypes.h"
#include "app/specs/SmallSpecs.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "city/buildings/BuildingLogic.h"
#include "city/buildings/BuildingSystem.h"
#include "city/queues/QueueSystem.h"
#include "city/troops/TroopsSystem.h"
#include "engine/anim/Tween.h"
#include "engine/time/Timer.h"
#include "player/config/DataConfigModel.h"
#include "progression/quests/jumps/QuestGoSpec.h"
#include "progression/vip/VipSystem.h"
#include "scene/core/SceneSystem.h"
#include "scene/layers/UIViewLayer.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/main/entries/QueueSlot.h"

// ---- the bar and the cell of a queue ----

namespace {

// The share of the time still to go: 30 seconds left of 120 give 0.25. A duration of 0 is taken as
// 1, so nothing is divided by zero.
double ShareLeft(const QueueInfo& queue) {
    return static_cast<double>(queue.LeftTimeSeconds.Value()) /
           static_cast<double>(std::max<int64_t>(queue.Duration, 1));
}

// The common base of a bar and a cell: they follow the queue of their slot, and hide without one.
class QueueSlotItem : public UIItem {
public:
    // Not owned. It has to be set before the first Update and to point to a slot that outlives the
    // item.
    const QueueSlot* Slot = nullptr;

    void Update() {
        // Asked anew on each update, since a slot may come to show another queue, or none.
        mQueue = Slot->ShownQueue();
        SetActive(bool(mQueue));
        // Assigning ends the subscription to the former queue, and the empty Disposable does just
        // that when there is no queue. So ShowQueue is called only while mQueue is set and needn't
        // test it.
        mLeftTime = mQueue ? mQueue->LeftTimeSeconds.Subscribe({this, [this] { ShowQueue(); }}) : Disposable();
    }

protected:
    virtual void ShowQueue() = 0;

    Ref<QueueInfo> mQueue;

private:
    SerialDisposable mLeftTime;
};

}  // namespace

class QueueSimplifyProgressBar : public QueueSlotItem {
    void OnBind(Binder& node) override {
        node("SprQueueBar", mProgressBar);
        node("SprQueueBar/Area/SprBarFullImage", mFill);
    }

    void ShowQueue() override {
        constexpr double leastFill = 0.04;  // the bar of a running queue is never quite empty
        const bool hasTimeLeft = mQueue->LeftTimeSeconds.Value() > 0;
        // With 90 of 120 seconds left the bar stands at 0.25. Just after the start 1 - 1 = 0 is
        // raised to 0.04, but once no time is left the bar drops to a true 0.
        mProgressBar->SetValue(hasTimeLeft ? std::max(1 - ShareLeft(*mQueue), leastFill) : 0);
        const bool isFree = mQueue->IsRunning() && mQueue->CanFreeSpeedup();
        mFill->SetSprite(SpriteCollectionManager::GetSprite(isFree ? "queue_new_time_bar_s2" : "queue_new_time_bar_s"));
    }

    Ref<Slider> mProgressBar;
    Ref<Image> mFill;
};

class BuildQueueCellNew : public QueueSlotItem {
public:
    Callback<> OnClickBtnCallBack, OnResetTipCallBack;

    // Whether it needs the player's attention; traps never do.
    bool GetTipsActive() const {
        // The queue has to be tested, because mState keeps its last value when the queue goes.
        if (!mQueue || Slot->Is(EnumQuestType2::BUILD_TRAP)) return false;
        constexpr int32_t smallCity = 6;  // up to this level it needs no troops yet
        // Training counts only when idle, never for a free finish. At base level 6 an idle
        // training queue stays quiet; at 7 it calls for attention.
        if (Slot->Is(EnumQuestType2::TRAIN)) return mState == IDLE && BaseLevel() > smallCity;
        return mState == IDLE || mState == FREE;
    }

private:
    // The values index the table of looks in ShowQueue, so both have to keep the same order.
    enum ECellState { IDLE, FREE, UPING, LOCK };

    void OnBind(Binder& node) override {
        node("Icon", mIcon);
        node("ProgressBar/SprTimeBG", mBarBack);
        node("ProgressBar/SprTimeBar", mBar);
        node("ProgressBar/NoteLabel", mNoteText);
        node("ProgressBar/EndNoteLabel", mEndNoteText);
        node("ProgressBar/EndTimeLabel", mEndTimeText);
        node("BtnConfirm", mButton, &BuildQueueCellNew::OnClickBtn);
        node("RedPointDigital", mBadge);
    }

    // Short states between two jobs keep the last one.
    ECellState StateOfQueue() const {
        switch (mQueue->State.CurState()) {
            // Work that waits to be collected counts as idle, so a press then leads to the
            // building.
            case EnumQueueState::Idle:
            case EnumQueueState::CanCollect: return IDLE;
            case EnumQueueState::Working: return mQueue->CanFreeSpeedup() ? FREE : UPING;
            case EnumQueueState::Invalid: return LOCK;
            default: return mState;
        }
    }

    void ShowQueue() override {
        static constexpr struct {  // by state
            const char *Back, *Button;
            ButtonStyleEnum Style;
        } looks[] = {
            {"queue_new_bg_avaliable", "newsolidermanual_goto", ButtonStyleEnum::SmallTextButtonBlue},
            {"queue_new_bg_time_bg", "115062", ButtonStyleEnum::SmallTextButtonYellow},  // "Free"
            {"queue_new_bg_time_bg", "108558", ButtonStyleEnum::SmallTextButtonBlue},    // "Speed up"
            {"queue_new_bg_lock", "161043", ButtonStyleEnum::SmallTextButtonGreen},      // "Unlock"
        };
        // Has to come first: the looks, the note and the badge below all depend on the new state.
        mState = StateOfQueue();
        mIcon->SetSprite(SpriteCollectionManager::GetSprite(Slot->Icon));
        mBarBack->SetSprite(SpriteCollectionManager::GetSprite(looks[mState].Back));
        mBar->SetActive(mState == FREE || mState == UPING);
        constexpr double leastFill = 0.03;
        // Squeezes the progress into the range from 0.03 to 1, where the thin bar cuts it off
        // below. With a quarter of the time left it is 0.03 + 0.97 * 0.75 = 0.7575.
        mBar->SetValue(leastFill + (1 - leastFill) * (1 - ShareLeft(*mQueue)));
        mButton->SetStyle(looks[mState].Style);
        mButton->SetButtonText(Lang::GetString(looks[mState].Button));
        ShowNote();
        mBadge->SetHasDigital(GetTipsActive());
        // The badge on the column sums up all cells, so it is worked out again with each change
        // here. The callback has to be set before the first Update.
        OnResetTipCallBack();
    }

    std::string Note() const {
        if (mState == IDLE) return Lang::GetString(161044);  // "Idle"
        // Both running states show the time left; what remains after this line is the locked
        // queue.
        if (mState != LOCK) return TimeSpec::SecondsToTimeString(static_cast<int32_t>(mQueue->LeftTimeSeconds.Value()));
        // "Second builder"
        return Slot->Is(EnumQuestType2::STUDY) ? Lang::GetString("science_queue_second") : Lang::GetString(161042);
    }

    // A rented queue that is idle tells how long he has it.
    void ShowNote() {
        // Two places share the note. With an end time to show, it moves to the second label and
        // the first is emptied; otherwise the other way round.
        const bool showsEnd = Slot->IsRented() && mState == IDLE;
        mNoteText->SetText(showsEnd ? "" : Note());
        mNoteText->SetColorOverride(mState == IDLE ? EnumTextStyleColorOverride::Green
                                                   : EnumTextStyleColorOverride::None);
        mEndNoteText->SetText(showsEnd ? Note() : "");
        mEndTimeText->SetActive(showsEnd);
        // The label may still be counting from an earlier idle spell, so it is stopped and not
        // just hidden.
        if (!showsEnd) return mEndTimeText->Stop();
        mEndTimeText->Pattern = Lang::Labelled(Lang::GetString(164622), "{0}");  // "Ends"
        mEndTimeText->Write = &TimeSpec::SecondsToTimeString;
        mEndTimeText->UntilMs(mQueue->ExpireTimeMillSeconds);
    }

    void OnClickBtn() {
        if (!mQueue) return;
        // May be null. FREE and UPING then do nothing, but the callback at the end runs all the
        // same.
        const Ptr<BuildingLogic> building = City().GetUpingBuildingLogic(mQueue);
        switch (mState) {
            case IDLE: GoToWork(); break;
            case FREE:
                if (building) FinishForFree(*building);
                break;
            case UPING:
                if (building) SpecificBuildJumper(building, EnumQuestType2::SpeedUp).Goto();
                break;
            case LOCK: OfferSecondQueue(); break;
        }
        OnClickBtnCallBack();
    }

    void GoToWork() const {
        // A slot without a list of buildings leaves the choice of target to QuestGoSpec. Otherwise
        // the jump goes to the building he owns, or to the first of the list if he owns none.
        if (Slot->Buildings.empty()) return QuestGoSpec::GetRecommendBuildJumper(Slot->Purpose).Goto();
        BuildJumper(Slot->OwnedBuilding().value_or(Slot->Buildings.front()), Slot->Purpose).Goto();
    }

    void FinishForFree(BuildingLogic& building) {
        // Held in a member because the focus has to last beyond this call; a later one takes its
        // place.
        mFocus = building.DoCameraFocus(CameraFocusType::Middle, /*tweenAnim=*/true, /*needReverse=*/false);
        Queues().SpeedUpFree(mQueue->Uuid);
    }

    void OfferSecondQueue() const {
        constexpr int32_t neededVip = 4;  // the first with both second queues in VipnewConfig
        // The VIP page goes before the monthly card, which is offered only if that switch is off
        // and its activity is open. With neither, a press brings up nothing.
        if (Tuning().Switch.ItemSwitch.VipNewSwitch) {
            // "VIP {0} brings a second researcher.", "VIP {0} brings a second builder."
            ToastOf(Slot->Is(EnumQuestType2::STUDY) ? "vip_new_4" : "vip_new_3", neededVip);
            if (Ptr<VipSystem> vip = Systems().Vip()) vip->ShowVIPMainView(neededVip);
        } else if (IsActivityOpen(EnumActivityEventType::kEventTypeMonthCard)) {
            Systems().Activity()->ShowActivityView(EnumActivityEventType::kEventTypeMonthCard);
            // It names the page that opens. "The monthly card's page"; it has no key for translations.
            UIManager::CreateToast("月卡购买页面 ");
        }
    }

    Ref<Image> mIcon, mBarBack;
    Ref<Slider> mBar;
    Ref<StyledText> mNoteText, mEndNoteText;
    Ref<CountdownLabel> mEndTimeText;
    Ref<StyledButton> mButton;
    Ref<UIRedPointDigital> mBadge;
    SerialDisposable mFocus;
    ECellState mState = IDLE;
};

// ---- all of them ----

namespace {

constexpr float hiddenCellX = -400, hiddenColumnX = -100;
constexpr float swing = 10;                                         // of the column, before it moves
constexpr double shortSlide = 0.1, longSlide = 0.2, allSlid = 0.5;  // seconds

ReactiveProperty<bool> ShowsList() {
    return LayerFinderProperty<UIViewLayer>::TryFindLayer()->DataManager.ShowBuildQueueCellList;
}

}  // namespace

BuildQueueBtnNew::BuildQueueBtnNew() : IMainUIProperty(AtHome()) {}

void BuildQueueBtnNew::OnBind(Binder& node) {
    node("ProgressBarQueues", mBarsPart, &BuildQueueBtnNew::ShowCellList);
    node("ProgressBarQueues/NodeQueues", mBarsPlace);
    node("ProgressBarQueues/RedPointDigital", mBadge);
    node("CellQueues", mCellsPart);
}

void BuildQueueBtnNew::OnInitializeComponent() {
    const bool hidesSecond = Tuning().Switch.ItemSwitch.TowerDefence_HideSecondBuildingQueueSwitch;
    for (const QueueSlot& slot : QueueSlot::All()) {
        // A slot left out here gets neither a bar nor a cell.
        if (slot.IsRented() && hidesSecond) continue;
        if (slot.HasBar) mBars.emplace_back(AddSubitemToNode<QueueSimplifyProgressBar>(mBarsPlace))->Slot = &slot;
        // Counts the cells made so far, not the slots, so a skipped slot leaves no gap. The
        // template needs a child for each cell.
        const Ptr<Node> place = mCellsPart->Child(mCells.size());
        BuildQueueCellNew& cell = *mCells.emplace_back(AddSubitemToNode<BuildQueueCellNew>(place));
        cell.Slot = &slot;
        cell.OnClickBtnCallBack = {this, &BuildQueueBtnNew::ShowNodeQueue};
        cell.OnResetTipCallBack = {this, &BuildQueueBtnNew::UpdateBadge};
        // Starts outside on the left, where SlideCells also sends it when the list closes.
        cell.SetPosition({hiddenCellX, 0});
    }
    const auto update = [this] { UpdateItems(); };
    const auto watch = [this] { WatchQueues(); };
    BuildingDataProvider& city = City();
    Systems().Queue()->BuildQueueReset.Subscribe({this, watch}).AddTo(Disposables());
    // A new queue has to be watched too, so this calls for WatchQueues and not just for an update.
    Queues().AllQueue.ObserveAdd().Subscribe({this, watch}).AddTo(Disposables());
    Systems().Troops()->Wounded().TotalWoundedCount.Subscribe({this, update}).AddTo(Disposables());
    city.BaseLevel.Subscribe({this, update}).AddTo(Disposables());
    for (const QueueSlot& slot : QueueSlot::All())
        for (EnumBuildingType type : slot.Buildings)
            if (!slot.IsRented())  // a second queue needs no other building
                city.GetValidBuildingNumberProperty(type).Subscribe({this, update}).AddTo(Disposables());

    ShowsList().SetValue(false);  // the value outlives the screen
    // True means that the list is open, while Slide wants to know whether the bars show, hence the
    // negation.
    ShowsList().Subscribe({this, [this](bool show) { Slide(!show); }}).AddTo(Disposables());
}

void BuildQueueBtnNew::WatchQueues() {
    // Dropped before subscribing again; otherwise each reset would add a second handler to the
    // queues that stay.
    mStateSubscriptions.Clear();
    for (const Ref<QueueInfo>& queue : Queues().AllQueueCollection())
        queue->State.OBState.Subscribe({this, [this] { UpdateItems(); }}).AddTo(mStateSubscriptions);
    // The set of queues itself may have changed, which no state of a single queue reports.
    UpdateItems();
}

void BuildQueueBtnNew::UpdateItems() {
    constexpr float barHeight = 16, margins = 20;
    constexpr ptrdiff_t leastBars = 3;
    for (const Ref<QueueSimplifyProgressBar>& bar : mBars) bar->Update();
    for (const Ref<BuildQueueCellNew>& cell : mCells) {
        cell->Update();
        cell->Root()->Parent()->SetActive(cell->IsVisible());
    }
    // Counted after the updates, as they decide which bars are visible.
    const ptrdiff_t bars = std::ranges::count_if(mBars, [](const auto& bar) { return bar->IsVisible(); });
    // Keeps room for three bars at least. One visible bar gives 3 * 16 + 20 = 68, five give 5 * 16
    // + 20 = 100.
    Root()->SetHeight(static_cast<float>(std::max(bars, leastBars)) * barHeight + margins);
    // The cells' own calls during the loop saw the old state of those after them, and a cell that
    // has lost its queue makes no call. So the badge is settled here.
    UpdateBadge();
}

void BuildQueueBtnNew::UpdateBadge() {
    mBadge->SetHasDigital(std::ranges::any_of(mCells, [](const auto& cell) { return cell->GetTipsActive(); }));
}

void BuildQueueBtnNew::Slide(bool showsBars) {
    // Also ends the loop that the next line could start: setting the property calls Slide again,
    // with a value that is then already stored.
    if (std::exchange(mShowsBars, showsBars) == showsBars) return;
    ShowsList().SetValue(!showsBars);
    SlideColumn();
    // Both sides are active while they move, and the timer hides the one that has left. Its 0.5
    // seconds cover the slowest exit, a delay of 0.3 and a slide of 0.2. It reads mShowsBars when
    // it fires, so after a quick change of mind it hides the side that is unwanted by then.
    mBarsPart->SetActive(true);
    mCellsPart->SetActive(true);
    mSlideEnd = Timer::After(allSlid, {this, [this] { (mShowsBars ? mCellsPart : mBarsPart)->SetActive(false); }});
    SlideCells();
}

void BuildQueueBtnNew::SlideColumn() {
    // Leaving, the column swings to 10 in 0.1 seconds and then runs to -100 in 0.2. Coming back it
    // plays the reverse: to 10 in 0.2, then to rest at 0 in 0.1.
    const double swingTime = mShowsBars ? longSlide : shortSlide;
    const double moveTime = mShowsBars ? shortSlide : longSlide;
    // A slide still under way would fight over the same position.
    Tween::KillAll(mBarsPart);
    Tween::Sequence()
        ->Append(Tween::MoveAnchoredAxis(mBarsPart, 0, swing, swingTime))
        ->Append(Tween::MoveAnchoredAxis(mBarsPart, 0, mShowsBars ? 0 : hiddenColumnX, moveTime))
        ->EndWith(this);
}

// They appear in order, and disappear in reverse order.
void BuildQueueBtnNew::SlideCells() {
    constexpr double interval = 0.05, lastDelay = 0.3;  // seconds
    // Opening, three visible cells wait 0.05, 0.1 and 0.15 seconds. Closing, they wait 0.3, 0.25
    // and 0.2, so the last leaves first. With many cells the closing delay would fall below zero,
    // which is why it is clamped.
    double delay = mShowsBars ? lastDelay : interval;
    for (const Ref<BuildQueueCellNew>& cell : mCells) {
        Tween::KillAll(cell->Root());
        Tween::MoveAnchoredAxis(cell->Root(), 0, mShowsBars ? hiddenCellX : 0, longSlide)
            ->SetDelay(std::max(delay, 0.0));
        // A hidden cell is moved as well, to be in place if it gets a queue later, but it takes no
        // turn, so the rhythm of the visible ones has no gap.
        if (cell->IsVisible()) delay += mShowsBars ? -interval : interval;
    }
}
