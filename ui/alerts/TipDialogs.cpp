#include "ui/alerts/TipDialogs.h"

#include "city/items/ItemModel.h"
#include "city/items/ItemSpec.h"
#include "ui/core/UIManager.h"
#include "ui/items/SimpleCard.h"
#include "ui/style/StyledText.h"

// ---- ConfirmDialogSimple ----

void ConfirmDialogSimple::OnBind(Binder& node) {
    node("AlertViewContentTemplate1/Title/txt_Title", mTxtTitleStyledText);
    node("AlertViewContentTemplate1/Title/btn_Close", &ConfirmDialogSimple::CloseContainer);
    node("AlertViewContentTemplate1/mLayerList/Text", mTextStyledText);
    node("AlertViewContentTemplate1/Bottom/mConfirmButton", mConfirmButton, &ConfirmDialogSimple::OnConfirm);
}

void ConfirmDialogSimple::ShowView(const std::string& title, const std::string& content, const std::string& buttonText,
                                   Callback<> callback) {
    mTxtTitleStyledText->SetText(title);
    mTextStyledText->SetText(content);
    mConfirmButton->SetText(buttonText);
    mCallback = std::move(callback);
}

void ConfirmDialogSimple::OnConfirm() {
    mCallback();
    CloseContainer();
}

// ---- CommonObjectTipView ----

CommonObjectTipView::CommonObjectTipView() { SetAsset("commonobjecttipview/prefab/commonobjecttipview.assetbundle"); }

void CommonObjectTipView::ShowItemInfoSimpleAlert(const ItemInfo& info) {
    Ref<CommonObjectTipView> body = UIManager::CreateSimpleCardAlert(info.Name(), info.Desc());
    body->AddSubitemToNode<QualityIconCell>(body->IconNode())
        ->SetData(info.Icon(), ItemSpec::GetItemQualityBg(info.Color()));
}

void CommonObjectTipView::OnBind(Binder& node) {
    node("AlertViewContentTemplate/Title/txt_Title", mTxtTitleStyledText);
    node("AlertViewContentTemplate/Content/mIconNode", mIconNode);
    node("AlertViewContentTemplate/Content/mIconNodeStretch", mIconNodeStretch);
    node("AlertViewContentTemplate/Content/m_desLabel", mDesLabelStyledText);
}

void CommonObjectTipView::ShowView(const std::string& title, const std::string& content) {
    mTxtTitleStyledText->SetText(title);
    mDesLabelStyledText->SetText(content);
}
