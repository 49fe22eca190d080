/*
 * Shows one of several everyday-task events on a shared page, with poster, tip and help chosen by
 * the event's type from a small table. The page subscribes to the activity and asks for data; each
 * reply makes a new model, which redraws the tasks, the stage and the countdown. The poster
 * depends on the event's own settings and not on the model, so it is set once, before the first
 * reply.
 */
#include "activities/tasks/dailywelfare/ActivityEveryDayWelfareView.h"

#include "activities/common/AskForNext.h"
#include "activities/framework/ActivitySkins.h"
#include "activities/framework/ActivityTypes.h"
#include "activities/tasks/dailywelfare/EveryDayWelfareActivity.h"
#include "app/specs/GameHelpSpec.h"
#include "config/general/EventTables.h"
#include "ui/ViewParts.h"

namespace DailyWelfare {

namespace {

struct WelfareLook {
    EnumActivityEventType type;
    const char *poster, *tip, *help;
};

using enum EnumActivityEventType;

// clang-format off
constexpr WelfareLook welfareLooks[] = {
    {kEventTypeEveryDayWelfare_1, "EveryDayWelfareBg_3_2", "163941", "163943"},  // "Three days...", "Finish a task..."
    {kEventTypeEveryDayWelfare_2, "EveryDayWelfareBg_7_1", "163945", "163946"},  // "Seven days...", "The tasks..."
    {kEventTypeEveryDayWelfare_3, "EveryDayWelfareBg_5_2", "163948", "163949"},  // "Five days...", "Claim each..."
    {kEventTypeEveryDayWelfare_4, "EveryDayWelfareBg_7_2", "163951", "163952"},  // "Train...", "The tasks reset..."
    {kEventTypeEveryDayWelfare_5, "EveryDayWelfareBg",     "",       "cellar_collocation_des"},  // "Gather, hunt..."
};
// clang-format on

const WelfareLook& LookOf(EnumActivityEventType type) {
    const auto look = std::ranges::find(welfareLooks, type, &WelfareLook::type);
    // A type without a row gets the look of the first event, so callers needn't check for a
    // missing one.
    return look == std::end(welfareLooks) ? welfareLooks[0] : *look;
}

}  // namespace

ActivityEveryDayWelfareView::ActivityEveryDayWelfareView(Ptr<EveryDayWelfareActivity> activity) : mActivity(activity) {}

void ActivityEveryDayWelfareView::OnBind(Binder& node) {
    node("Time/m_lblTime", mTimeLeft)("Time/m_stageTips", mStageTips)("Time/mBtnTip", [this] {
        GameHelpSpec::ShowHelpTips(Lang::GetString(LookOf(mActivity->ActivityType()).help));
    });
    node("CCNode/m_hotBg", mPoster)("CCNode/m_lblTip", mTip);
    node("CCNode/m_lblStage", mStage);
    node("m_tableNode", mTasks);
}

void ActivityEveryDayWelfareView::OnInitializeComponent() {
    ShowPoster();
    mTimeLeft->Pattern = Lang::GetString("challenge_attack_time");
    mTasks->SetUp(*mActivity,
                  ClaimOrGo<ActivityEveryDayWelfareRewardItemData>({mActivity, &EveryDayWelfareActivity::SendReward}));
    // The subscription comes before the request, so the reply finds a listener. ShowModel reads
    // the model without a null check, which holds because the activity sets the model before it
    // raises ModelChanged.
    mActivity->ModelChanged.Subscribe({this, &ActivityEveryDayWelfareView::ShowModel}).AddTo(Disposables());
    mActivity->SendGetData();
}

void ActivityEveryDayWelfareView::ShowPoster() {
    const EnumActivityEventType type = mActivity->ActivityType();
    const WelfareLook& look = LookOf(type);
    const auto skin = ActivitySkinController::GetActivitySkinConfig(type);
    const Ptr<SkinActivityInfoV2> festival = Cast<SkinActivityInfoV2>(Ref<ActivityInfo>(&mActivity->GetInfo()));
    // The pictures are ranked: the table's poster is the fallback, the skin's configured one
    // replaces it, and a festival's own poster beats both.
    std::string poster = skin && !skin->Poster.empty() ? std::string(skin->Poster) : look.poster;
    // Only the first of these events has festivals, each with its own version of that poster.
    if (festival && festival->Skin == SkinActivityInfoV2::HasSkin && !festival->DisplayPoster.empty())
        poster = festival->DisplayPoster;
    mPoster->SetHotImageId(poster);
    // An empty tip in the table means that the event has no such line, so the label is cleared
    // instead of looking up an empty key.
    mTip->SetText(*look.tip ? Lang::GetString(look.tip) : "");
}

void ActivityEveryDayWelfareView::ShowModel() {
    const ActivityEveryDayWelfareModel& model = *mActivity->Model;
    mTasks->ShowTasks(model.ShownTasks());
    // With stages it reads like "Phase 2/7". A MaxStage below 1 means none, and then both the text
    // and the stage's tips disappear.
    mStage->SetText(model.MaxStage < 1 ? "" : Lang::GetString(Lang::Phase, model.CurStage, model.MaxStage));
    mStageTips->SetActive(model.MaxStage >= 1);
    ShowTimeLeft();
}

// A stage ends at midnight; then other tasks come.
void ActivityEveryDayWelfareView::ShowTimeLeft() {
    // Without stages there is no daily change to wait for, and 0 stands for that. If AskForNext
    // doesn't take the label over, it counts to the end of the event.
    const int64_t next = mActivity->Model->MaxStage >= 1 ? EndOfToldDay() : 0;
    if (!AskForNext(*mTimeLeft, next, *mActivity, {mActivity, &EveryDayWelfareActivity::SendGetData}))
        mTimeLeft->Until(mActivity->GetInfo().EndTime);
}

}  // namespace DailyWelfare
