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
    Ref<CountdownLabel> m_lblTime;
    Ref<StyledText> txt_Title, m_lblBoxNum, m_lblBoxDesc, m_lblToolName, m_lblTicketDesc, m_lblHeroName, m_lblHeroDesc;
    Ref<ItemCardWithNumber> m_nodeBox, m_nodeExchange, m_nodeHero;
    Ref<Node> m_btnGo;
};

}  // namespace SevenDayTrain
