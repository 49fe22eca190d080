/*
 * Keeps the countdowns, buttons and points of the research screens current through subscriptions.
 * A view hands in a refresh callback and the group that holds its subscriptions. The strip pairs
 * each running queue with its research and makes one item per pair; each item then follows its own
 * queue and redraws through the shared time and button functions.
 */
#include "city/research/views/ScienceViewParts.h"

#include "app/specs/ResourceSpec.h"
#include "city/queues/QueueModel.h"
#include "engine/time/Timer.h"

void ScienceViews::Follow(const Callback<>& refresh, DisposableGroup& group) {
    Science().ScienceCollectionDataObserver.Subscribe(refresh).AddTo(group);
    Science().ScienceModelChangedObserver.Subscribe([refresh] { refresh(); }).AddTo(group);
    // Draws the present state without waiting for a change.
    refresh();
}

// Makes no direct call as Follow does, so the first refresh rests on the properties reporting
// their value when subscribed to. Each of the three can trigger it, so refresh must bear being run
// several times in a row.
void ScienceViews::FollowQueue(const QueueInfo& queue, const Callback<>& refresh, DisposableGroup& group) {
    const auto call = [refresh] { refresh(); };
    queue.LeftTimeSeconds.Subscribe(call).AddTo(group);
    queue.CanHelp.Subscribe(call).AddTo(group);
    queue.State.OBState.Subscribe(call).AddTo(group);
}

void ScienceViews::ShowTimeLeft(const QueueInfo& queue, Slider& bar, StyledText& time) {
    const int64_t duration = (queue.FinishTimeMillSeconds - queue.StartTimeMillSeconds) / 1000;
    const int64_t left = queue.LeftTimeSeconds.Value();
    // With 50 of 200 seconds left the bar stands at 1 - 50 / 200 = 0.75. A queue shorter than a
    // second has a duration of 0 here, which the max raises to 1 to avoid dividing by zero.
    bar.SetValue(1 - static_cast<double>(left) / static_cast<double>(std::max<int64_t>(duration, 1)));
    // The milliseconds decide, so the text goes only when no time at all is left, whatever the
    // seconds say.
    const bool isOver = queue.LeftTimeMillSeconds.Value() <= 0;
    time.SetText(isOver ? "" : TimeHelper::GetFullTimeStringBySeconds(static_cast<int32_t>(left)));
}

void ScienceViews::ShowSpeedUpButton(const QueueInfo& queue, StyledButton& button, const char* useItems) {
    const auto show = [&button](ButtonStyleEnum style, const char* text) {
        button.SetStyle(style);
        button.SetButtonText(Lang::GetString(text));
    };
    // The order sets the priority: a queue that can be both finished free and helped gets the free
    // button.
    if (queue.CanFreeSpeedup()) return show(ButtonStyleEnum::LargeButtonNormalYellow, "115062");  // "Free"
    if (queue.CanHelp.Value()) return show(ButtonStyleEnum::LargeButtonNormalBlue, "115078");     // "Help"
    show(ButtonStyleEnum::LargeButtonNormalGreen, useItems);
}

// ---- points ----

EnumWorldResourceType ScienceViews::PointsOfClass(int32_t classType) {
    constexpr int32_t typesOfFirstKind[] = {1, 4, 6};
    // Type 4 is in the list and gives SciencePoint1; 2 isn't and gives SciencePoint2, as does any
    // unknown type.
    return std::ranges::count(typesOfFirstKind, classType) ? EnumWorldResourceType::SciencePoint1
                                                           : EnumWorldResourceType::SciencePoint2;
}

void SciencePointsItem::OnBind(Binder& node) {
    node("sciencepoint_icon", mIcon);
    node("sciencepoint_value", mValue);
}

void SciencePointsItem::ShowPoints(EnumWorldResourceType kind) {
    mIcon->SetSprite(SpriteCollectionManager::GetSprite(ResourceSpec::GetResourceIconByType(kind)));
    const auto show = [this](int64_t points) { mValue->SetText(NumberText(points, "N0")); };
    // Drops the subscription to the kind shown before. Otherwise changes of both kinds would write
    // into the same label.
    ClearDisposable();
    Resources().GetResPropertyByType(kind).Subscribe({this, show}).AddTo(Disposables());
}

// ---- what runs ----

namespace {

class ScienceResearchPrograssItem : public UIItem {
public:
    void Binding(const std::pair<Ref<ScienceModel>, Ref<QueueInfo>>& research) {
        const auto& [model, queue] = research;
        // The button's handler is bound once and reads this id at the click, so it acts on the
        // research shown at that time.
        mScienceId = model->ItemId;
        mIcon->SetHotImageId(std::string(model->Config->Icon));
        mName->SetText(Format("{0} Lv {1}", model->GetName(), model->Level));
        // Captures the queue by value, because the pair belongs to the caller and may be gone when
        // a later change calls this.
        const auto showQueue = [this, queue = queue] {
            ScienceViews::ShowTimeLeft(*queue, *mBar, *mTime);
            ScienceViews::ShowSpeedUpButton(*queue, *mButton);
        };
        ScienceViews::FollowQueue(*queue, {this, showQueue}, WhileBound());
    }

private:
    void OnBind(Binder& node) override {
        node("science_icon", mIcon);
        node("Texts/science_name", mName);
        node("Texts/time", mBar);
        node("Texts/time/time_value", mTime);
        node("speed_btn", mButton, [this] { ScienceController::DoScienceResearchSpeedUp(mScienceId); });
    }

    Ref<UIHotImage> mIcon;
    Ref<StyledText> mName, mTime;
    Ref<Slider> mBar;
    Ref<StyledButton> mButton;
    int32_t mScienceId = 0;
};

}  // namespace

void ScienceQueueStrip::OnBind(Binder& node) {
    node("Items", mItems);
    node.Optional("mLblTip", mHint);
}

void ScienceQueueStrip::OnInitializeComponent() {
    const Callback<> refresh(this, &ScienceQueueStrip::ShowRunning);
    Timer::Every(1, refresh).AddTo(Disposables());  // for a slot that is rented later, which isn't watched below
    // Queues that exist now report a change of state at once, without waiting for the next tick of
    // the timer.
    for (const Ref<QueueInfo>& queue : CommonScienceDataProvider::GetScienceResearchQueueList())
        queue->State.OBState.ObserveChange().Subscribe([refresh] { refresh(); }).AddTo(Disposables());
    ScienceViews::Follow(refresh, Disposables());
}

void ScienceQueueStrip::ShowRunning() {
    std::vector<std::pair<Ref<ScienceModel>, Ref<QueueInfo>>> running;
    for (const Ref<QueueInfo>& queue : CommonScienceDataProvider::GetScienceResearchQueueList()) {
        Ptr<ScienceModel> model =
            ScienceViews::Science().ScienceCollectionData.Find(CommonScienceDataProvider::ScienceIn(*queue));
        // Binding uses the model and its Config without checks, so queues lacking either are left
        // out here.
        if (queue->IsRunning() && model && model->Config) running.emplace_back(model, queue);
    }
    ShowItems<ScienceResearchPrograssItem>(mItems, running);
    if (mHint) mHint->SetActive(running.empty());
}
