#include "activities/common/tasks/ActivitySevenDayTrainDayItem.h"

#include "assets/sprites/SpriteCollectionManager.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/effects/ImageExtension.h"

void ActivitySevenDayTrainDayItem::OnBind(Binder& node) {
    node("m_btnDay1", mBtnDay1, &ActivitySevenDayTrainDayItem::OnItemClicked);
    node("m_sprDay1", mSprDay1)("m_sprLock1", mSprLock1)("m_sprSelect1", mSprSelect1);
    node("m_lblDate1", mLblDate1)("m_tipSpr1", mTipSpr1);
}

void ActivitySevenDayTrainDayItem::InitDayItem(int32_t index, bool initDefaultSelected) {
    mItemIndex = index;
    mSprDay1->SetSprite(SpriteCollectionManager::GetSprite(Format("Date_{0}", index + 1)));
    mLblDate1->SetText(Lang::GetString(Lang::Day, index + 1));
    SetItemSelected(initDefaultSelected);
}

void ActivitySevenDayTrainDayItem::SetLocked(bool locked) {
    mIsLocked = locked;
    mSprLock1->SetActive(locked);
    mSprDay1->SetActive(!locked);
    ImageExtension::SetGrayForUI(mBtnDay1, locked);
}

void ActivitySevenDayTrainDayItem::SetHasReward(bool hasReward) { mTipSpr1->SetHasDigital(hasReward); }

void ActivitySevenDayTrainDayItem::OnItemClicked() {
    if (mIsLocked) return ToastOf(162734, mItemIndex + 1);  // "Day {0} has not begun yet."
    OnClickDayItem(mItemIndex);
}
