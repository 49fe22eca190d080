#include "airforce/core/views/CommonAttributesView.h"

#include "airforce/core/AirforceSpec.h"
#include "ui/ViewParts.h"

void CommonTitleAttrCell::OnBind(Binder& node) {
    node("mBtnOpen/mLblType", mLblType)("mBtnOpen/mSprArrow", mSprArrow);
    node("mBtnOpen", [this] { Ref(mInfo)->OnClickArrowAction(); });
    node("mBtnGoTo", mBtnGoTo, [this] { Ref(mInfo)->OnCLickGoBtnAction(); });
}

void CommonTitleAttrCell::Binding(const Ref<CommonAttrTitleData>& row) {
    mInfo = row;
    mLblType->SetText(row->TitleName);
    mSprArrow->SetActive(bool(row->OnClickArrowAction));
    mSprArrow->SetLocalRotation(Quaternion::Euler(0, 0, row->InitArrow ? -90 : 0));
    mBtnGoTo->SetActive(bool(row->OnCLickGoBtnAction));
}

void CommonAttrStringCell::OnBind(Binder& node) { node("mLblEffectName", mLblEffectName); }

void CommonAttrStringCell::Binding(const Ref<CommonAttrContentData>& row) {
    mLblEffectName->SetStyle(row->TextStyle);
    mLblEffectName->SetAnchor(row->TextAnchorType);
    mLblEffectName->SetText(row->ContentText);
}

void CommonNormalEffectCell::OnBind(Binder& node) {
    node("mSprQuality", mSprQuality)("mLblEffectName", mLblEffectName)("mLblEffectValue", mLblEffectValue);
}

void CommonNormalEffectCell::Binding(const Ref<NormalEffectAttrData>& row) {
    mLblEffectName->SetText(row->EffectName);
    mLblEffectValue->SetText(row->EffectValue);
    const auto rolled = Cast<AfEquipIdentifyAttrData>(row);
    mSprQuality->GetNode()->SetActive(rolled.WasSet());
    if (rolled) mSprQuality->SetColor(AirforceSpec::GetEquipQualityColor(rolled->ColorValue));
}

RowList RowsOfAttributes(const AttrDataList& rows) {
    RowList list;
    for (const Ref<ICommonAttrData>& row : rows) {
        if (const Ref title = Cast<CommonAttrTitleData>(row)) list.Add<CommonTitleAttrCell>(title);
        if (const Ref text = Cast<CommonAttrContentData>(row)) list.Add<CommonAttrStringCell>(text);
        if (const Ref effect = Cast<NormalEffectAttrData>(row)) list.Add<CommonNormalEffectCell>(effect);
    }
    return list;
}

void CommonAttributesView::OnBind(Binder& node) {
    node("TopNode/Title/txt_Title", mTitleLabel)("TopNode/AttribuateTable", mTableView);
}

void CommonAttributesView::SetTitle(const std::string& title) { mTitleLabel->SetText(title); }
void CommonAttributesView::UpdateTableView(const AttrDataList& rows) { ShowRows(mTableView, RowsOfAttributes(rows)); }
