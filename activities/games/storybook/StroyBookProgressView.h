#pragma once
// The rewards for his progress through the story book.

#include "ui/alerts/UIAlertBody.h"

namespace StoryBook {

class StoryBookActivity;

class StroyBookProgressView : public UIAlertBody {
public:
    StroyBookProgressView();
    static void Open() { OpenAlert<StroyBookProgressView>(); }

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void RefreshView();

    const Ref<StoryBookActivity> mActivity;
    Ref<TableView> mRewards;
    Ref<StyledButton> mClaimAllButton, mPayButton;
};

}  // namespace StoryBook
