#pragma once
// The button of a day, for events whose tasks are grouped by days:
//
//   mDays = ShowItems<ActivitySevenDayTrainDayItem>(mDayContent, std::vector<int32_t>{0, 1, 2, 3, 4});
//   mDays[2]->OnClickDayItem = {this, &MyView::OnClickDayItem};

#include "ui/core/UIObject.h"

class UIRedPointDigital;

class ActivitySevenDayTrainDayItem : public UIItem {
public:
    static constexpr int32_t Default_Day_Head = 5;  // days that a page has; only tests read it

    Callback<int32_t> OnClickDayItem;  // with its place, from 0. A locked one only says so

    void Binding(int32_t index) { InitDayItem(index, index == 0); }
    void InitDayItem(int32_t index, bool initDefaultSelected);
    void SetItemSelected(bool selected) { mSelected->SetActive(selected); }
    void SetLocked(bool locked);
    void SetHasReward(bool hasReward);

private:
    void OnBind(Binder& node) override;
    void OnClickItem();

    int32_t mDayIndex = 0;
    bool mIsLocked = false;
    Ref<AdvancedImage> mButton, mDatePicture;
    Ref<Node> mLock, mSelected;
    Ref<StyledText> mDay;
    Ref<UIRedPointDigital> mRedDot;
};
