/*
 * Open is the way in, and it returns the alert so that its caller can ask PackId which pack it is
 * about.
 */
#pragma once
// How to pay for a pack, where there is more than one way.

#include "progression/purchases/payment/PurchaseRecords.h"
#include "ui/alerts/UIAlertBody.h"

class RewardCardRow;

class PaymentChooseView : public UIAlertBody {
public:
    // The list of ways must not be empty. The callback runs after the alert is told to close.
    static Ref<PaymentChooseView> Open(const PackPurchase& purchase, const RefList<PaymentInfo>& ways,
                                       Callback<Ref<PaymentInfo>> onPaymentConfirm);
    const std::string& PackId() const;

private:
    void OnBind(Binder& node) override;
    void ShowWays(const RefList<PaymentInfo>& ways);
    void Select(const Ref<PaymentInfo>& payment);
    void OnClickOk();

    PackPurchase mPurchase;
    Callback<Ref<PaymentInfo>> mOnPaymentConfirm;
    RefList<PaymentInfo> mWays;
    // One of mWays, and what the OK button confirms.
    Ref<PaymentInfo> mSelected;
    Ref<StyledText> mTitle, mPackName;
    Ref<RewardCardRow> mContents;
    Ref<TableView> mWayRows;
    Ref<StyledButton> mOkButton;
};
