/*
 * Declares a page with a title, a countdown and a table of cards. ShowCards and ShowTitle redraw
 * their parts independently of each other.
 */
#pragma once
// The week cards.

#include "ui/core/UIObject.h"

namespace Cards {

class ActivityWeekCard;

class WeekCardView : public UIItem {
public:
    WeekCardView();

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void ShowCards();
    void ShowTitle();

    const Ref<ActivityWeekCard> mActivity;
    Ref<StyledText> mPageTitle;
    Ref<CountdownLabel> mFirstWeekTimeLeft;
    Ref<TableView> mCards;
};

}  // namespace Cards
