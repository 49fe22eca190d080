#pragma once
// Freezes the last picture of the screen while the client moves to another game server, with the bar of the login's
// progress on it.

#include "ui/core/UIView.h"

class Image;
class Slider;
enum class SystemStatus;

class UISnapshotView : public UIView {
public:
    UISnapshotView();
    void CaptureAndShow(Callback<> onComplete);  // at the end of this frame, once

protected:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;

private:
    void Capture();
    void ShowChineseLogo();
    void CloseWhenEntered(SystemStatus status);

    Ref<Image> mPicture, mLogo;
    Ref<Slider> mProgress;
    Callback<> mOnShown;
    bool mIsCapturing = false;
};
