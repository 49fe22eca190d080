#include "ui/windows/AlertTemplates.h"

#include "ui/effects/AdvancedImage.h"
#include "ui/style/StyledButton.h"

void AlertViewContentTemplate1::OnBind(Binder& node) {
    node("Title/txt_Title", mTitle);
    node("Title/btn_Close", mCloseButton);
    node("Content", _Content);
    node("Bottom", _Bottom);
}

void AlertViewContentTemplate2::OnBind(Binder& node) {
    node("Title/txt_Title", mTitle);
    node("Content", _Content);
}

void AlertViewContentTemplate3::OnBind(Binder& node) {
    node("Title/txt_Title", mTitle);
    node("Title/btn_Close", mCloseIcon);
    node("Title/btn_Favorite", mFavoriteIcon);
    node("Content", _Content);
}

void AlertViewContentTemplate4::OnBind(Binder& node) { node("txt_Content", mText); }

void AlertWindow::OnBind(Binder& node) {
    node("img_back_mask", mShade);
    node("text_alert_content", _text_alert_content);
    node("btn_positive", mYesButton);
    node("btn_negative", mNoButton);
    node("unlock_alert", _unlock_alert);
    node("unlock_alert/img_points", mPoints);
    node("unlock_alert/txt_1", _txt_1);
}
