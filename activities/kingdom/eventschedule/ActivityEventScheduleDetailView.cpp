/*
 * Shows one event in a window with its text, its rewards and a button either for a reminder or for
 * the way to the event. ShowDetail is the way in: it lets CheckActivity turn an entry away, gives
 * a notice for an event that is over, and otherwise opens the window and fills it through SetData.
 * The buttons work on the event stored there and leave the change itself to ActivityEventSchedule;
 * the calendar's rows learn of it through the event's Appointment value.
 */
#include "activities/kingdom/eventschedule/ActivityEventScheduleDetailView.h"

#include "activities/framework/ActivitySystem.h"
#include "app/specs/GameHelpSpec.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "ui/ViewParts.h"
#include "ui/alerts/UIAlertBody.h"
#include "ui/items/ItemCards.h"

namespace EventSchedule {

Ref<Sprite> ClockPicture(bool isSet) {
    return SpriteCollectionManager::GetSprite(isSet ? "ActivitySchedule_day_clockOn" : "ActivitySchedule_day_clockOff");
}

namespace {

class ActivityEventScheduleDetailView : public UIAlertBody {
public:
    ActivityEventScheduleDetailView() : mActivity(GetActivity<ActivityEventSchedule>()) {}

    void SetData(const Ref<EventScheduleModel>& event, const Ref<Schedule>& schedule) {
        constexpr float cardSide = 88;
        constexpr size_t maxCards = 5;
        // Without a given time, this is the one that runs now or else the first; it is null if the
        // event has no times, hence the tests below.
        const Ref<Schedule> shownSchedule = schedule ? schedule : event->GetSchedule(Now().ms);
        // The status is that of the whole event, not of the pressed bar. With times on Monday and
        // Friday, a press on Monday's bar on Wednesday shows Monday's rewards, but the reminder
        // button is for Friday.
        const bool isToCome = event->GetStatus(Now().ms).Status == EventScheduleStatus::Start;
        const bool isAppointed = mActivity->Appointments.IsPush(event->Name());
        mEvent = event;
        mTitle->SetText(event->Name());
        mIcon->SetHotImageId(event->Icon());
        mDescription->SetText(shownSchedule && !shownSchedule->Desc.empty() ? Lang::GetString(shownSchedule->Desc)
                                                                            : "");
        mRewardPart->SetActive(shownSchedule && !shownSchedule->Rewards.empty());
        if (shownSchedule) mRewards->SetRewards(shownSchedule->Rewards, cardSide, maxCards);
        mAppointButton->SetActive(isToCome);
        mJumpButton->SetActive(!isToCome);
        mAppointIcon->SetSprite(ClockPicture(isAppointed));
        // "Reminder set", "Remind me"
        mAppointText->SetText(Lang::GetString(isAppointed ? "Eventschdule20" : "Eventschdule19"));
    }

private:
    void OnBind(Binder& node) override {
        node("Title/txt_Title", mTitle)("DescNode/mIcon", mIcon)("DescNode/mDesc", mDescription);
        node("mRewardNode", mRewardPart)("mRewardNode/mReward", mRewards);
        // "Some of the rewards that the event brings."
        node("mRewardNode/Top/mRewardTip", [] { GameHelpSpec::ShowHelpTips(Lang::GetString("Eventschdule18")); });
        node("Buttons/mBtnConfirm", &ActivityEventScheduleDetailView::CloseAlert);
        node("Buttons/mBtnLeft", mAppointButton, &ActivityEventScheduleDetailView::OnClickAppoint);
        node("Buttons/mBtnLeft/mLeftIcon", mAppointIcon)("Buttons/mBtnLeft/mLeftDesc", mAppointText);
        node("Buttons/mBtnJump", mJumpButton, &ActivityEventScheduleDetailView::OnClickJump);
    }

    void OnClickAppoint() {
        if (!mActivity->CheckActivity(*mEvent)) return;
        // Read before the question is asked, so that a yes does what the question said.
        const bool isAppointed = mActivity->Appointments.IsPush(mEvent->Name());
        const auto change = [this, isAppointed] {
            if (isAppointed)
                mActivity->CancelAppointment(*mEvent);
            else
                mActivity->Appoint(*mEvent);
            CloseAlert();
        };
        // "Cancel the reminder of {0}?", "Remind you a few minutes before {0} begins?"
        UIManager::CreateConfirmAndCancelAlert(
            Lang::GetString(isAppointed ? "Eventschdule7" : "Eventschdule5", mEvent->Name()), {this, change});
    }

    void OnClickJump() {
        const Ref<ActivityEventScheduleDetailView> self = this;  // most jumps close all windows
        // If nothing could be opened, this window stays and the notice offers the main screen.
        if (mActivity->JumpToActivity(*mEvent)) return self->CloseAlert();
        // "This event cannot be opened now. Go back to the main screen?"
        UIManager::CreateConfirmAlert(Lang::GetString("Eventschdule22"), [] { UIManager::BackToUIMain(); });
    }

    const Ref<ActivityEventSchedule> mActivity;
    // Null until SetData has run; both button handlers dereference it.
    Ref<EventScheduleModel> mEvent;
    Ref<StyledText> mTitle, mDescription, mAppointText;
    Ref<UIHotImage> mIcon;
    Ref<AdvancedImage> mAppointIcon;
    Ref<Node> mRewardPart, mAppointButton, mJumpButton;
    Ref<RewardCardRow> mRewards;
};

}  // namespace

void ShowDetail(const Ref<EventScheduleModel>& event, const Ref<Schedule>& schedule) {
    // Empty rows pass a null event, so that test comes first. When CheckActivity says no, it has
    // shown its own notice.
    if (!event || !GetActivity<ActivityEventSchedule>()->CheckActivity(*event)) return;
    // An event without times has this status too, as GetStatus then finds neither a running nor a
    // coming one.
    if (event->GetStatus(Now().ms).Status == EventScheduleStatus::None) {
        UIManager::CreateConfirmAlert(Lang::GetString("blog_event_end_text"));
        return;
    }
    const auto detail = OpenAlert<ActivityEventScheduleDetailView>();
    detail->Alert()->SetClickBGClose(true);
    // Comes after opening, as SetData writes to the nodes that are bound with the window.
    detail->SetData(event, schedule);
}

}  // namespace EventSchedule
