#pragma once
// How to pay for a pack, where there is more than one way.

#include "progression/purchases/payment/PurchaseRecords.h"
#include "ui/alerts/UIAlertBody.h"

class RewardCardRow;

class PaymentChooseView : public UIAlertBody {
public:
    static Ref<PaymentChooseView> Open(const RefList<PaymentInfo>& ways, Callback<Ref<PaymentInfo>> onPaymentConfirm,
                                       int32_t multiple = 0);

private:
    void OnBind(Binder& node) override;
    void ShowWays(const RefList<PaymentInfo>& ways);
    void Select(const Ref<PaymentInfo>& payment);
    void OnClickOk();

    Callback<Ref<PaymentInfo>> mOnPaymentConfirm;
    int32_t mMultiple = 0;
    RefList<PaymentInfo> mWays;
    Ref<PaymentInfo> mSelected;
    Ref<StyledText> mTitle, mPackName;
    Ref<RewardCardRow> mContents;
    Ref<TableView> mWayRows;
    Ref<StyledButton> mOkButton;
};
