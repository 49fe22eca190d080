#pragma once
// The contents of the final box. The window closes when the box can be claimed.

#include "ui/alerts/UIAlertBody.h"

class ItemCardWithNumber;
class ItemPresenterInfo;
class ItemPresenter;

namespace SevenDayTrain {

class SevenDayTrainActivity;

class ActivitySevenDayTrainBoxDetail : public UIAlertBody {
public:
    ActivitySevenDayTrainBoxDetail();
    static void Open();

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void ShowBox();
    void ShowBadge();
    void ShowHero();
    void OnClickGoBtn();

    const Ref<SevenDayTrainActivity> mActivity;
    Ref<CountdownLabel> mTimeLeft;
    Ref<StyledText> mTitle, mBoxCount, mBoxDescription, mBadgeName, mBadgeDescription, mHeroName, mHeroDescription;
    Ref<ItemCardWithNumber> mBox, mBadge, mHero;
    Ref<Node> mGoButton;
};

}  // namespace SevenDayTrain
