/*
 * Two bodies for short information. One shows a message, and its button runs the caller's callback
 * before the window closes. The other explains a thing beside an icon: its text comes through
 * ShowView, and its icon is added afterwards to a place that its getter switches on.
 */
#include "ui/alerts/TipDialogs.h"

#include "city/items/ItemModel.h"
#include "city/items/ItemSpec.h"
#include "ui/core/UIManager.h"
#include "ui/items/SimpleCard.h"
#include "ui/style/StyledText.h"

// ---- ConfirmDialogSimple ----

void ConfirmDialogSimple::OnBind(Binder& node) {
    node("AlertViewContentTemplate1/Title/txt_Title", mTitle);
    // The cross closes the window without running the callback.
    node("AlertViewContentTemplate1/Title/btn_Close", &ConfirmDialogSimple::CloseContainer);
    node("AlertViewContentTemplate1/mLayerList/Text", mText);
    node("AlertViewContentTemplate1/Bottom/mConfirmButton", mConfirmButton, &ConfirmDialogSimple::OnConfirm);
}

void ConfirmDialogSimple::ShowView(const std::string& title, const std::string& content, const std::string& buttonText,
                                   Callback<> callback) {
    mTitle->SetText(title);
    mText->SetText(content);
    mConfirmButton->SetText(buttonText);
    mOnConfirmed = std::move(callback);
}

void ConfirmDialogSimple::OnConfirm() {
    mOnConfirmed();
    CloseContainer();
}

// ---- CommonObjectTipView ----

CommonObjectTipView::CommonObjectTipView() { SetAsset("commonobjecttipview/prefab/commonobjecttipview.assetbundle"); }

void CommonObjectTipView::ShowItemInfoSimpleAlert(const ItemInfo& info) {
    // The window is created with its texts first, and the icon then goes into the body that this
    // returns. Asking for IconNode also makes the place visible.
    Ref<CommonObjectTipView> body = UIManager::CreateSimpleCardAlert(info.Name(), info.Desc());
    body->AddSubitemToNode<QualityIconCell>(body->IconNode())
        ->SetData(info.Icon(), ItemSpec::GetItemQualityBg(info.Color()));
}

void CommonObjectTipView::OnBind(Binder& node) {
    node("AlertViewContentTemplate/Title/txt_Title", mTitle);
    // Two places for an icon. Each getter shows its own and leaves the other as it is, so ask only
    // for the one that will be filled.
    node("AlertViewContentTemplate/Content/mIconNode", mIconPlace);
    node("AlertViewContentTemplate/Content/mIconNodeStretch", mStretchedIconPlace);
    node("AlertViewContentTemplate/Content/m_desLabel", mDescription);
}

void CommonObjectTipView::ShowView(const std::string& title, const std::string& content) {
    mTitle->SetText(title);
    mDescription->SetText(content);
}
