#pragma once
// The page of the new player's sign-in.

#include "ui/core/UIObject.h"

class ActivityTaskList;

namespace PlayerQianDao {

class PlayerQianDaoActivity;

class ActivityPlayerQianDaoView : public UIItem {
public:
    ActivityPlayerQianDaoView();

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void SetView();

    const Ref<PlayerQianDaoActivity> mActivity;
    Ref<UIHotImage> mPoster;
    Ref<StyledText> mLblDaysClaimed;
    Ref<ActivityTaskList> mDays;
};

}  // namespace PlayerQianDao
