/*
 * Declares the page that an ActivityLinkRecruitActivity makes for itself and passes itself to, so
 * the page needs no lookup to find its event.
 */
#pragma once
// The poster's page.

#include "ui/core/UIObject.h"

class ActivityCommonTimeNode;

namespace LinkRecruit {

class ActivityLinkRecruitActivity;

class ActivityLinkRecruitView : public UIItem {
public:
    explicit ActivityLinkRecruitView(Ptr<ActivityLinkRecruitActivity> activity);

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnClickJump();

    // Set once by the constructor. The poster, the clock and the target of the jump all depend on
    // it.
    const Ref<ActivityLinkRecruitActivity> mActivity;
    Ref<ActivityCommonTimeNode> mTime;
    Ref<UIHotImage> mPoster;
};

}  // namespace LinkRecruit
