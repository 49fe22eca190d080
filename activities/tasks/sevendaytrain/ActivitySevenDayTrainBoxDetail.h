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
    void SetBoxInfo();
    void SetExchangeInfo();
    void SetHeroInfo();
    void OnClickGoBtn();

    const Ref<SevenDayTrainActivity> mActivity;
    Ref<CountdownLabel> mLblTime;
    Ref<StyledText> mTxtTitle, mLblBoxNum, mLblBoxDesc, mLblToolName, mLblTicketDesc, mLblHeroName, mLblHeroDesc;
    Ref<ItemCardWithNumber> mNodeBox, mNodeExchange, mNodeHero;
    Ref<Node> mBtnGo;
};

}  // namespace SevenDayTrain
