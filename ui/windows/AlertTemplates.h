#pragma once
// Frames of alerts, for the caller to fill. Nobody uses them yet: feature views have the same frames inside their own
// templates, and bind the parts there.

#include "ui/core/UIView.h"

class AdvancedImage;
class StyledButton;
class StyledText;

class AlertViewContentTemplate1 : public UIItem {
public:
    Ref<StyledText> mTxtTitleStyledText;
    Ref<StyledButton> mBtnCloseStyledBtn;
    Ref<Node> _Content, _Bottom;

protected:
    void OnBind(Binder& node) override;
};

class AlertViewContentTemplate2 : public UIItem {
public:
    Ref<StyledText> mTxtTitleStyledText;
    Ref<Node> _Content;

protected:
    void OnBind(Binder& node) override;
};

class AlertViewContentTemplate3 : public UIItem {
public:
    Ref<StyledText> mTxtTitleStyledText;
    Ref<AdvancedImage> mBtnCloseImage, mBtnFavoriteImage;
    Ref<Node> _Content;

protected:
    void OnBind(Binder& node) override;
};

class AlertViewContentTemplate4 : public UIItem {
public:
    Ref<StyledText> mTxtContentStyledText;

protected:
    void OnBind(Binder& node) override;
};

// A window of its own with a question, two buttons and a notice of what was unlocked.
class AlertWindow : public UIView {
public:
    Ref<StyledText> _text_alert_content, _txt_1;
    Ref<AdvancedImage> mImgbackmaskImage, mBtnpositiveImage, mBtnnegativeImage, mImgpointsImage;
    Ref<Node> _unlock_alert;

protected:
    void OnBind(Binder& node) override;
};
