#include "ui/alerts/UIYesNoAlert.h"

#include "engine/ui/Selectable.h"
#include "engine/ui/Text.h"
#include "ui/alerts/UIAlertView.h"

UIYesNoAlert::UIYesNoAlert() {
    SetName("UIYesNoAlert");
    SetAsset("uialertviewitems/prefab/uiyesnoalert.assetbundle");
}

void UIYesNoAlert::OnBind(Binder& node) {
    node("OffSetNode/Content", _Content);
    node("OffSetNode/Content/ContentText", contentText);
    node("OffSetNode/Content/TipText", tipText);
    node("OffSetNode/Content/mCheckbox", mCheckbox);
    node("OffSetNode/Content/mCheckbox/mCheckBoxText", mCheckBoxText);
    node("OffSetNode/Btns", _Btns);
    node("OffSetNode/Btns/ConfirmBtn", _ConfirmBtn, &UIYesNoAlert::OnConfirm);
    node("OffSetNode/Btns/CancleBtn", _CancleBtn, &UIYesNoAlert::OnCancel);
    node("OffSetNode/Btns/ConfirmBtnRedTip", _ConfirmBtnRedTip);
    node("OffSetNode/Btns/ConfirmBtnRedTip/PrefabContent/ImgBg/TxtDigital", redTipText);
}

Ptr<UIAlertView> UIYesNoAlert::GetView() const { return Cast<UIAlertView>(Container()); }

void UIYesNoAlert::Close() {
    if (Ref<UIContainer> window = Container()) window->Close();
}

void UIYesNoAlert::OnDestroy() {
    UIItem::OnDestroy();
    DestoryCallBack();
}

void UIYesNoAlert::OnClicked(AlertButton button) {
    m_clickedEvent(button);
    Close();
}

// ---- content ----

void UIYesNoAlert::SetContentText(const std::string& str) {
    _Content->SetActive(!str.empty());
    if (!str.empty()) contentText->SetText(str);
}

void UIYesNoAlert::SetConentAlignment(TextAnchor alignment) { contentText->SetAnchor(alignment); }

void UIYesNoAlert::SetWarnningTip(const std::string& tip) {
    tipText->GetNode()->SetActive(!tip.empty());
    tipText->SetText(tip);
}

// ---- buttons ----

Ptr<Node> UIYesNoAlert::ButtonNode(AlertButton type) const {
    return type == AlertButton::Positive ? _ConfirmBtn : type == AlertButton::Nagetive ? _CancleBtn : Ref<Node>();
}

Ptr<Text> UIYesNoAlert::ButtonLabel(AlertButton type) const {
    Ptr<Node> button = ButtonNode(type);
    return button.WasSet() ? button->GetBelow<Text>(true) : nullptr;
}

void UIYesNoAlert::SetButtonEnable(AlertButton button, bool enable) {
    if (Ptr<Node> one = ButtonNode(button); one.WasSet()) {
        one->SetActive(enable);
    } else {
        _ConfirmBtn->SetActive(false);
        _CancleBtn->SetActive(false);
    }
    _Btns->SetActive(_ConfirmBtn->IsActive() || _CancleBtn->IsActive());
}

void UIYesNoAlert::SetButtonText(AlertButton type, const std::string& sName) {
    if (Ptr<Text> label = ButtonLabel(type)) label->SetText(sName);
}

void UIYesNoAlert::SetButtonSupportRichText(AlertButton type, bool support) {
    if (Ptr<Text> label = ButtonLabel(type)) label->SetMarkup(support);
}

void UIYesNoAlert::SetConfirmBtnRedTipValue(int32_t count) {
    redTipText->SetText(std::to_string(count));
    _ConfirmBtnRedTip->SetActive(true);
}

// ---- the box ----

void UIYesNoAlert::SetCheckbox(bool isShow, bool value) {
    if (!mCheckbox) return;
    mCheckbox->GetNode()->SetActive(isShow);
    if (isShow) mCheckbox->SetChecked(value);
}

void UIYesNoAlert::SetCheckBoxDesc(const std::string& str) { mCheckBoxText->SetText(str); }
bool UIYesNoAlert::GetCheckBoxValue() const { return mCheckbox && mCheckbox->IsChecked(); }
