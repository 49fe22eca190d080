/*
 * Declares a paged view over a list of cards. It keeps the index of the shown card, starting at
 * the first, and the buttons beside the pages, which ShowButtonsOf handles for one index.
 */
#pragma once
// The month cards, a page for each.

#include "ui/core/UIObject.h"

class UICenterTableViewCtrl;
struct IAPCardInfo;

namespace Cards {

class ActivityMonthCard;
class CardButton;

class MonthCardListView : public UIItem {
public:
    MonthCardListView();

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void ShowButtonsOf(int32_t index);

    const Ref<ActivityMonthCard> mActivity;
    RefList<IAPCardInfo> mCards;
    int32_t mShownCard = 0;
    Ref<UICenterTableViewCtrl> mPages;
    Ref<Node> mLeftButton, mRightButton;
    Ref<CardButton> mBuyButton;
};

}  // namespace Cards
