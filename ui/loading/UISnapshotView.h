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
    void CaptureAndShow(const Callback<>& onComplete);  // once

protected:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;

private:
    void ShowChineseLogo();
    void CloseWhenEntered(SystemStatus status);

    Ref<Image> mPicture, mLogo;
    Ref<Slider> mProgress;
    bool mHasCaptured = false;
};
