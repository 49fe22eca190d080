/*
 * Open() creates the page, which binds its nodes, fills the poster once and then follows the
 * activity's countdown.
 */
#pragma once
// The sale's poster, which leads to the shop.

#include "ui/bars/UIActionBarBaseView.h"

namespace BlackFriday {

class BlackFridayActivity;

class BlackFridayView : public UIActionBarBaseView {
public:
    BlackFridayView();
    static void Open();

private:
    void OnCreateProvider() override;
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void ShowPoster();
    void ShowDates(bool isLastSale);
    void ShowTimeLeft();

    // Fetched in the constructor, because OnCreateProvider already needs the activity for the
    // title.
    const Ref<BlackFridayActivity> mActivity;
    Ref<UIHotImage> mPoster;
    Ref<StyledText> mTitle, mDescription, mDates, mLastSaleDates, mState, mTimeToStart;
    Ref<StyledButton> mGoButton;
};

}  // namespace BlackFriday
