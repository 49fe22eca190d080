/*
 * Each OnBind ties the public fields of an alert frame to nodes of its prefab by path, and does no
 * more: texts, contents and reactions to presses are left to whoever holds the frame.
 */
#include "ui/windows/AlertTemplates.h"

#include "ui/effects/AdvancedImage.h"
#include "ui/style/StyledButton.h"

void AlertViewContentTemplate1::OnBind(Binder& node) {
    node("Title/txt_Title", mTxtTitleStyledText);
    node("Title/btn_Close", mBtnCloseStyledBtn);
    node("Content", _Content);
    node("Bottom", _Bottom);
}

void AlertViewContentTemplate2::OnBind(Binder& node) {
    node("Title/txt_Title", mTxtTitleStyledText);
    node("Content", _Content);
}

void AlertViewContentTemplate3::OnBind(Binder& node) {
    node("Title/txt_Title", mTxtTitleStyledText);
    // Bound as a plain image here, not as a StyledButton as in the first template.
    node("Title/btn_Close", mBtnCloseImage);
    node("Title/btn_Favorite", mBtnFavoriteImage);
    node("Content", _Content);
}

void AlertViewContentTemplate4::OnBind(Binder& node) { node("txt_Content", mTxtContentStyledText); }

void AlertWindow::OnBind(Binder& node) {
    node("img_back_mask", mImgbackmaskImage);
    node("text_alert_content", _text_alert_content);
    node("btn_positive", mBtnpositiveImage);
    node("btn_negative", mBtnnegativeImage);
    node("unlock_alert", _unlock_alert);
    // The next two paths lie below this node, so switching it off hides them too.
    node("unlock_alert/img_points", mImgpointsImage);
    node("unlock_alert/txt_1", _txt_1);
}
