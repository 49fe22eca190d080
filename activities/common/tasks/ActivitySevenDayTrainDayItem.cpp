/*
 * Shows one day as a button that is open or locked, selected or not, and passes a press on to its
 * page with the day's index, which counts from 0 while pictures and texts count from 1.
 */
#include "activities/common/tasks/ActivitySevenDayTrainDayItem.h"

#include "assets/sprites/SpriteCollectionManager.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/effects/ImageExtension.h"

void ActivitySevenDayTrainDayItem::OnBind(Binder& node) {
    node("m_btnDay1", mButton, &ActivitySevenDayTrainDayItem::OnClickItem);
    node("m_sprDay1", mDatePicture)("m_sprLock1", mLock)("m_sprSelect1", mSelected);
    node("m_lblDate1", mDay)("m_tipSpr1", mRedDot);
}

// Index 0 gives "Date_1" and day 1. Selecting this day doesn't deselect another; that is up to the
// page.
void ActivitySevenDayTrainDayItem::InitDayItem(int32_t index, bool initDefaultSelected) {
    mDayIndex = index;
    mDatePicture->SetSprite(SpriteCollectionManager::GetSprite(Format("Date_{0}", index + 1)));
    mDay->SetText(Lang::GetString(Lang::Day, index + 1));
    SetItemSelected(initDefaultSelected);
}

// The lock takes the place of the date's picture. The grayed button still reacts, so that
// OnClickItem can say why.
void ActivitySevenDayTrainDayItem::SetLocked(bool locked) {
    mIsLocked = locked;
    mLock->SetActive(locked);
    mDatePicture->SetActive(!locked);
    ImageExtension::SetGrayForUI(mButton, locked);
}

void ActivitySevenDayTrainDayItem::SetHasReward(bool hasReward) { mRedDot->SetHasDigital(hasReward); }

void ActivitySevenDayTrainDayItem::OnClickItem() {
    if (mIsLocked) return ToastOf(162734, mDayIndex + 1);  // "Day {0} has not begun yet."
    OnClickDayItem(mDayIndex);
}
