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

    const Ref<PlayerQianDaoActivity> Activity;
    Ref<UIHotImage> mHSPic;
    Ref<StyledText> m_titleLabel;
    Ref<ActivityTaskList> m_infoList;
};

}  // namespace PlayerQianDao
