#pragma once
// The first picture after the program's start, with the notices that the law or the store of this build demands. It
// stands for two seconds; then the game begins. Despite its names there is no video.

#include "ui/core/UIView.h"

class SplashVideoDelgate : public UIView {
public:
    SplashVideoDelgate();

    Callback<> OnEnd;        // the game takes the screen; the splash goes after it
    void VideoReachedEnd();  // ends the page that is shown; only the first page's timer calls it

protected:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;

private:
    void EnterGame();

    Ref<Node> mChineseNotice, mHuaweiNotice, mChineseNoticeText, mSpendingNotice, mBiLiLogo;
    bool mShowsBiLiLogo = false;  // the second page is showing
    Disposable mPageTimer;
};
