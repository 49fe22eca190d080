#include "activities/common/tasks/ActivitySevenDayTrainDayItem.h"

#include "assets/sprites/SpriteCollectionManager.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/effects/ImageExtension.h"

void ActivitySevenDayTrainDayItem::OnBind(Binder& node) {
    node("m_btnDay1", m_btnDay1, &ActivitySevenDayTrainDayItem::OnItemClicked);
    node("m_sprDay1", m_sprDay1)("m_sprLock1", m_sprLock1)("m_sprSelect1", m_sprSelect1);
    node("m_lblDate1", m_lblDate1)("m_tipSpr1", m_tipSpr1);
}

void ActivitySevenDayTrainDayItem::InitDayItem(int32_t index, bool initDefaultSelected) {
    mItemIndex = index;
    m_sprDay1->SetSprite(SpriteCollectionManager::GetSprite(Format("Date_{0}", index + 1)));
    m_lblDate1->SetText(Lang::GetString(Lang::Day, index + 1));
    SetItemSelected(initDefaultSelected);
}

void ActivitySevenDayTrainDayItem::SetLocked(bool locked) {
    mIsLocked = locked;
    m_sprLock1->SetActive(locked);
    m_sprDay1->SetActive(!locked);
    ImageExtension::SetGrayForUI(m_btnDay1, locked);
}

void ActivitySevenDayTrainDayItem::SetHasReward(bool hasReward) { m_tipSpr1->SetHasDigital(hasReward); }

void ActivitySevenDayTrainDayItem::OnItemClicked() {
    if (mIsLocked) return ToastOf(162734, mItemIndex + 1);  // "Day {0} has not begun yet."
    OnClickDayItem(mItemIndex);
}
