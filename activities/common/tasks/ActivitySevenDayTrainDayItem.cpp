#include "activities/common/tasks/ActivitySevenDayTrainDayItem.h"

#include "assets/sprites/SpriteCollectionManager.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/effects/ImageExtension.h"

void ActivitySevenDayTrainDayItem::OnBind(Binder& node) {
    node("m_btnDay1", mBtnDay, &ActivitySevenDayTrainDayItem::OnClickItem);
    node("m_sprDay1", mSprDay)("m_sprLock1", mSprLock)("m_sprSelect1", mSprSelect);
    node("m_lblDate1", mLblDate)("m_tipSpr1", mTipSpr);
}

void ActivitySevenDayTrainDayItem::InitDayItem(int32_t index, bool initDefaultSelected) {
    mItemIndex = index;
    mSprDay->SetSprite(SpriteCollectionManager::GetSprite(Format("Date_{0}", index + 1)));
    mLblDate->SetText(Lang::GetString(Lang::Day, index + 1));
    SetItemSelected(initDefaultSelected);
}

void ActivitySevenDayTrainDayItem::SetLocked(bool locked) {
    mIsLocked = locked;
    mSprLock->SetActive(locked);
    mSprDay->SetActive(!locked);
    ImageExtension::SetGrayForUI(mBtnDay, locked);
}

void ActivitySevenDayTrainDayItem::SetHasReward(bool hasReward) { mTipSpr->SetHasDigital(hasReward); }

void ActivitySevenDayTrainDayItem::OnClickItem() {
    if (mIsLocked) return ToastOf(162734, mItemIndex + 1);  // "Day {0} has not begun yet."
    OnClickDayItem(mItemIndex);
}
