/*
 * Draws the calendar's button and its page. The page ticks once a second in OnSecond, which moves
 * the line of the current time and, when a new day begins, has the activity request the events;
 * EventsChanged then redraws the selected tab. A tab takes its entries from EventsOf, pads them
 * with empty rows and binds them to the table, and a row gets its bars from the activity's day or
 * week calculation. Bars and lines are placed by anchors that are fractions of their parent's
 * width, so no pixel widths are needed. A press on a row or bar ends in ShowDetail.
 */
#include "activities/kingdom/eventschedule/ActivityEventScheduleViews.h"

#include "activities/framework/ActivitySystem.h"
#include "activities/kingdom/eventschedule/ActivityEventSchedule.h"
#include "activities/kingdom/eventschedule/ActivityEventScheduleDetailView.h"
#include "app/specs/GameHelpSpec.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "engine/time/Timer.h"
#include "engine/ui/layout/Layout.h"
#include "ui/ViewParts.h"

namespace EventSchedule {

namespace {

using Bar = ActivityEventSchedule::Bar;

// The result becomes part of a sprite's name, so a color that is not listed here still has to give
// a name with a picture: blue.
const char* ColorName(EventScheduleColor color) {
    switch (color) {
        case EventScheduleColor::Yellow: return "yellow";
        case EventScheduleColor::Green: return "green";
        default: return "blue";
    }
}

// Indexed by DayOfWeek with Sunday as 0, which is why the last key, 17, stands first and Monday's
// 11 second.
std::string Weekday(DateTime day) {
    // "Sun", "Mon", "Tue", "Wed"
    constexpr const char* names[] = {"Eventschdule17", "Eventschdule11", "Eventschdule12", "Eventschdule13",
                                     "Eventschdule14", "Eventschdule15", "Eventschdule16"};  // "Thu", "Fri", "Sat"
    return Lang::GetString(names[day.DayOfWeek()]);
}

// From 0 at midnight to just below 1: 18:00 gives 0.75.
float PartOfDay(DateTime time) { return static_cast<float>(time.ms - time.Midnight().ms) / DateTime::Day; }

// ---- the rows ----

class ActivityEventScheduleBar : public UIItem {
public:
    // Set anew at each binding of the row and called without a test, so a bar must get it before
    // it can be pressed.
    Callback<> OnClick;

    void Binding(const Bar& bar, const std::string& sprite) {
        // A bar from 0.25 to 0.75 takes the middle half of its parent, at full height.
        Root()->SetAnchors({static_cast<float>(bar.From), 0}, {static_cast<float>(bar.To), 1});
        mFill->SetSprite(SpriteCollectionManager::GetSprite(sprite));
    }

private:
    void OnBind(Binder& node) override {
        // Looks OnClick up at the moment of the press; a copy taken here would be the one from
        // before any binding.
        node("mFill", mFill, [this] { OnClick(); });
    }

    Ref<AdvancedImage> mFill;
};

// A row of either tab; an empty one only fills the page.
class ActivityEventScheduleItem : public UIItem {
public:
    void Binding(const Ref<EventScheduleModel>& event) {
        // Must be set before BarsOf runs, as the day's row reads it there to show the time left.
        // It is also set to null for an empty row, which the timer callbacks test.
        mEvent = event;
        mContent->SetActive(bool(event));
        if (!event) return;
        mIcon->SetHotImageId(event->Icon());
        mName->SetText(event->Name());
        ShowItems<ActivityEventScheduleBar>(
            mBars, BarsOf(*event), [this](ActivityEventScheduleBar& item, const Bar& bar) {
                // The time is captured by value, since the bar is a passing reference. A bar of
                // the week opens its own time; one of the day passes null, and the window picks
                // the present time itself.
                item.OnClick = {this, [this, at = bar.At] { ShowDetail(mEvent, IsWeek() ? at : nullptr); }};
                item.Binding(bar,
                             Format("ActivitySchedule_{0}_{1}", IsWeek() ? "week" : "day", ColorName(mEvent->Color)));
            });
        // Tied to this binding, as the row is reused for other events. Nothing else in the row
        // draws the clock.
        event->Appointment.Subscribe({this, &ActivityEventScheduleItem::ChangeAppoint}).AddTo(WhileBound());
    }

protected:
    virtual bool IsWeek() const = 0;
    virtual std::vector<Bar> BarsOf(const EventScheduleModel& event) = 0;  // also shows what only that tab has

    void OnBind(Binder& node) override {
        // The background can be pressed in an empty row too; mEvent is null then and ShowDetail
        // ignores it.
        node("BG", [this] { ShowDetail(mEvent, nullptr); });
        node("mContent", mContent)("mContent/mBars", mBars)("mContent/mIcon", mIcon)("mContent/mName", mName);
        node("mContent/mClockIcon", mClockIcon);
    }

    Ref<EventScheduleModel> mEvent;

private:
    void ChangeAppoint(bool isAppoint) {
        // Shown for running events as well as coming ones; one that is over has nothing left to be
        // reminded of.
        mClockIcon->SetActive(mEvent->GetStatus(Now().ms).Status != EventScheduleStatus::None);
        mClockIcon->SetSprite(ClockPicture(isAppoint));
    }

    Ref<Node> mContent, mBars;
    Ref<UIHotImage> mIcon;
    Ref<StyledText> mName;
    Ref<AdvancedImage> mClockIcon;
};

// A row of the day's tab adds the times as text, a countdown and the line of the current time to
// what the common row shows. These are started in BarsOf, which Binding calls once for an event.
class ActivityEventScheduleDayItem : public ActivityEventScheduleItem {
    bool IsWeek() const override { return false; }
    std::vector<Bar> BarsOf(const EventScheduleModel& event) override {
        const ActivityEventSchedule::Day day = ActivityEventSchedule::GetDaySchedules(event);
        mTime->SetText(day.Desc);
        ShowTimeLeft();
        // Placed at once, so that the line doesn't wait for the timer's first tick.
        ShowNow();
        Timer::Every(1, {this, &ActivityEventScheduleDayItem::ShowNow}).AddTo(WhileBound());
        return day.Bars;
    }
    void OnBind(Binder& node) override {
        // The common nodes are bound by the base; without this call, Binding would meet null
        // nodes.
        ActivityEventScheduleItem::OnBind(node);
        node("mContent/mTime", mTime)("mContent/mTimeLeft", mTimeLeft)("mContent/NowPlace/mNow", mNow);
    }

    // Most run all day: this tells them apart.
    void ShowTimeLeft() {
        // Widened before multiplying: 100 days are 8,640,000,000 ms, more than 32 bits hold.
        constexpr int64_t longestMs = 100 * int64_t{DateTime::Day};  // what runs longer has no end that matters
        if (!mEvent) return;                                         // the row has become an empty one
        const EventScheduleModel::Present present = mEvent->GetStatus(Now().ms);
        if (present.Status == EventScheduleStatus::None) return mTimeLeft->SetText("");
        const bool isRunning = present.Status == EventScheduleStatus::Ing;
        // A running event counts down to its end, a coming one to its start. At is set here, since
        // status None has already returned.
        const int64_t time = isRunning ? present.At->EndTime : present.At->StartTime;
        if (time - Now().ms > longestMs) return mTimeLeft->SetText("");
        // "Time left: {0}", "Starts in {0}"
        mTimeLeft->Pattern = Lang::GetString(isRunning ? "challenge_attack_time" : "challenge_ready_time");
        // When the countdown runs out, this method runs again and picks the next state: "Starts
        // in" turns into "Time left", and that into the next start or an empty text.
        mTimeLeft->UntilMs(time, {this, &ActivityEventScheduleDayItem::ShowTimeLeft});
    }

    // The line of the current time covers only the bars: it would hide a letter of the texts above them.
    void ShowNow() {
        const float part = PartOfDay(Now());
        mNow->SetAnchors({part, 0}, {part, 1});
    }

    Ref<StyledText> mTime;
    Ref<CountdownLabel> mTimeLeft;
    Ref<Node> mNow;
};

class ActivityEventScheduleWeekItem : public ActivityEventScheduleItem {
    bool IsWeek() const override { return true; }
    std::vector<Bar> BarsOf(const EventScheduleModel& event) override {
        return ActivityEventSchedule::GetWeekSchedules(event);
    }
};

class ActivityEventScheduleWeekday : public UIItem {
public:
    void Binding(DateTime day) {
        // An exact comparison, so the day passed in must be a midnight, as RefreshWeekView's are.
        const bool isToday = day == Now().Midnight();
        const TextStyleEnum style =
            isToday ? TextStyleEnum::KEL_Black_R1_Normal_ : TextStyleEnum::KEL_Yellow_W2_Normal_;
        mBackground->SetSprite(
            SpriteCollectionManager::GetSprite(isToday ? "ActivitySchedule_week_today" : "ActivitySchedule_week_day"));
        mDate->SetText(day.Text("MM/dd"));
        mWeekday->SetText(Weekday(day));
        mDate->SetStyle(style);
        mWeekday->SetStyle(style);
    }

private:
    void OnBind(Binder& node) override { node("mBack", mBackground)("mBack/Week", mDate)("mBack/Day", mWeekday); }

    Ref<AdvancedImage> mBackground;
    Ref<StyledText> mDate, mWeekday;
};

// Adds empty rows down to the end of the page.
RefList<EventScheduleModel> FullView(const TableView& table, RefList<EventScheduleModel> events) {
    constexpr float rowHeight = 88;
    // A viewport 700 high gives 700 / 88 = 7.95, rounded to 8 rows. The lower limit matters
    // because a negative height would turn into a huge size_t.
    const auto rows = static_cast<size_t>(std::max(std::lround(table.getViewportSize().y / rowHeight), 0l));
    // The added entries are null, which Binding takes as an empty row. A longer list is left as it
    // is and scrolls.
    if (events.size() < rows) events.resize(rows);
    return events;
}

}  // namespace

// ---- the button ----

void ActivityEventScheduleEntry::OnBind(Binder& node) {
    node("mBG", &ActivityEventScheduleView::Open)("mRedTips", mRedDot);
}

void ActivityEventScheduleEntry::OnInitializeComponent() {
    const auto showDot = [this](bool bulb) { mRedDot->SetActive(bulb); };
    // The dot follows the value, so new data, a new day and OpenCalendar need not know of the
    // button.
    GetActivity<ActivityEventSchedule>()->Info.Bulb.Subscribe({this, showDot}).AddTo(Disposables());
}

// ---- the page ----

ActivityEventScheduleView::ActivityEventScheduleView() : mActivity(GetActivity<ActivityEventSchedule>()) {}

void ActivityEventScheduleView::Open() {
    UIManager::CreateActionBarView<ActivityEventScheduleView>(ViewLayer::ActionBarView,
                                                              /*isFullScreen=*/true);
}

void ActivityEventScheduleView::OnCreateProvider() {
    SetActionBar(EProviderType::TITLE_BACK_HELP_NORMALBG_MUTEX, Lang::GetString("Eventschdule1"));  // "Event Calendar"
}

void ActivityEventScheduleView::OnCLickedHelpItem() { GameHelpSpec::ShowHelpTips(mActivity->GetTipStr()); }

void ActivityEventScheduleView::OnBind(Binder& node) {
    node("mTabs", mTabs)("mDayNode", mDayPart)("mWeekNode", mWeekPart);
    node("mDayNode/mDayTopDesc", mDayTitle)("mDayNode/Center/mDayEventNode", mDayEvents);
    node("mDayNode/Center/mCurTimeNode", mNowLine)("mDayNode/Center/mCurTimeNode/mCurTimeBg", mNowLabel);
    node("mDayNode/Center/mCurTimeNode/mCurTimeBg/mCurTime", mNowText);
    node("mWeekNode/mWeekTop", mWeekTop)("mWeekNode/mWeekEventNode", mWeekEvents);
}

void ActivityEventScheduleView::OnInitializeComponent() {
    mTabs->InitTabs({Lang::GetString("Eventschdule2"), Lang::GetString("Eventschdule3")});  // "Today", "This week"
    mTabs->onTabChanged.AddListener({this, &ActivityEventScheduleView::ShowTab});
    const auto refresh = [this] { ShowTab(mTabs->SelectedIndex()); };
    // Subscribed before OnSecond sends the first request, so that its reply can't be missed.
    mActivity->EventsChanged.Subscribe({this, refresh}).AddTo(Disposables());
    // Draws what an earlier request has left, while the new one is under way.
    ShowTab(Today);
    Timer::Every(1, {this, &ActivityEventScheduleView::OnSecond}).AddTo(Disposables());
    OnSecond();
}

// Asks for the events as the page opens, and at each midnight, as the bars are those of one day or week.
void ActivityEventScheduleView::OnSecond() {
    constexpr int64_t late = 2 * DateTime::Second;  // the server may begin its day a moment later
    // At 00:00:01 this is still yesterday's midnight, and from 00:00:02 on today's. As mToday
    // begins at 0, the first call counts as a new day and sends the first request.
    const int64_t today = Now().Add(-late).Midnight().ms;
    const bool isNewDay = today != mToday;
    // Kept whatever the reply brings, so that the request goes out once a day and not every
    // second.
    mToday = today;
    ShowDayTime();
    if (isNewDay) mActivity->OpenCalendar();
}

void ActivityEventScheduleView::ShowTab(int32_t index) {
    // The order matters: show the part, rebuild the layout, then fill it, because FullView counts
    // its rows by the table's height. EventsChanged comes through here as well.
    mDayPart->SetActive(index == Today);
    mWeekPart->SetActive(index == ThisWeek);
    Layout::Rebuild(Root());  // a list that has just been shown has no height yet
    if (index == Today)
        RefreshDayView();
    else
        RefreshWeekView();
}

void ActivityEventScheduleView::RefreshDayView() {
    ShowDayTime();
    ShowRows<ActivityEventScheduleDayItem>(mDayEvents,
                                           FullView(*mDayEvents, mActivity->EventsOf(EventScheduleType::Day)));
}

// The label is to the left of the current time's line, or to its right early in the day.
void ActivityEventScheduleView::ShowDayTime() {
    constexpr int earlyHours = 4;
    const DateTime now = Now();
    const float part = PartOfDay(now);
    // Pivot 1 puts the label's right edge on the line, pivot 0 its left edge. The change comes at
    // 04:00, when the line stands at a sixth of the width.
    const float side = now.GetHour() >= earlyHours ? 1 : 0;
    mDayTitle->SetText(now.Text("yyyy/MM/dd") + " " + Weekday(now));
    mNowText->SetText(now.Text("HH:mm"));
    mNowLine->SetAnchors({part, 1}, {part, 1});
    mNowLabel->SetPivot({side, 1});
}

void ActivityEventScheduleView::RefreshWeekView() {
    // Seven midnights from the same Sunday from which GetWeekSchedules measures, so a heading and
    // the bars below it mean the same day.
    std::vector<DateTime> days;
    for (int64_t day = 0; day < ActivityEventSchedule::DaysOfWeek; ++day)
        days.push_back(ActivityEventSchedule::WeekStartTime().Add(day * DateTime::Day));
    ShowItems<ActivityEventScheduleWeekday>(mWeekTop, days);
    ShowRows<ActivityEventScheduleWeekItem>(mWeekEvents,
                                            FullView(*mWeekEvents, mActivity->EventsOf(EventScheduleType::Week)));
}

}  // namespace EventSchedule
