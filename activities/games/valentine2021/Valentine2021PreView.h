#pragma once
// The factory before a game: his team, and the open ones that he could join.

#include "activities/games/valentine2021/ActivityValentine2021.h"
#include "ui/core/UIObject.h"

class HeadSeats;

namespace Valentine2021 {

// Before a game: his team, and what he has earned so far.
class Valentine2021PreView : public UIItem {
public:
    Valentine2021PreView();

    void ClickTeam();  // shows the open teams

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void RefreshTitleView();
    void RefreshTeam();

    void OnClickStartGame();
    void OnClickDropOut();
    void OnClickHead();

    const Ref<ActivityValentine2021> mActivity;
    Ref<HeadSeats> mSeats;
    Ref<StyledText> mLeftText, mScore, mHint;
    std::vector<Ref<StyledText>> mChocolates;
    Ref<StyledButton> mStartButton, mLeaveButton;
};

}  // namespace Valentine2021
