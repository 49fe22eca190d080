#include "ui/windows/AlertTemplates.h"

#include "ui/effects/AdvancedImage.h"
#include "ui/style/StyledButton.h"

AlertViewContentTemplate1::AlertViewContentTemplate1() { SetAsset("viewtemplates"); }

void AlertViewContentTemplate1::OnBind(Binder& node) {
    node("Title/txt_Title", mTxtTitleStyledText);
    node("Title/btn_Close", mBtnCloseStyledBtn);
    node("Content", _Content);
    node("Bottom", _Bottom);
}

AlertViewContentTemplate2::AlertViewContentTemplate2() { SetAsset("viewtemplates"); }

void AlertViewContentTemplate2::OnBind(Binder& node) {
    node("Title/txt_Title", mTxtTitleStyledText);
    node("Content", _Content);
}

AlertViewContentTemplate3::AlertViewContentTemplate3() { SetAsset("viewtemplates"); }

void AlertViewContentTemplate3::OnBind(Binder& node) {
    node("Title/txt_Title", mTxtTitleStyledText);
    node("Title/btn_Close", mBtnCloseImage);
    node("Title/btn_Favorite", mBtnFavoriteImage);
    node("Content", _Content);
}

AlertViewContentTemplate4::AlertViewContentTemplate4() { SetAsset("viewtemplates"); }

void AlertViewContentTemplate4::OnBind(Binder& node) { node("txt_Content", mTxtContentStyledText); }

AlertWindow::AlertWindow() { SetAsset("alertwindow"); }

void AlertWindow::OnBind(Binder& node) {
    node("img_back_mask", mImgbackmaskImage);
    node("text_alert_content", _text_alert_content);
    node("btn_positive", mBtnpositiveImage);
    node("btn_negative", mBtnnegativeImage);
    node("unlock_alert", _unlock_alert);
    node("unlock_alert/img_points", mImgpointsImage);
    node("unlock_alert/txt_1", _txt_1);
}
