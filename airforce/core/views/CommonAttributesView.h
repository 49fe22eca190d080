#pragma once
// An alert with a list of attributes, and the cells that draw their rows.

#include "airforce/core/views/CommonAttrData.h"
#include "ui/alerts/UIAlertBody.h"

// With an arrow and a button where the row has something for them to do.
class CommonTitleAttrCell : public UIItem {
public:
    CommonTitleAttrCell() { SetAsset("airplanesystem"); }
    void Binding(const Ref<CommonAttrTitleData>& row);

private:
    void OnBind(Binder& node) override;

    Ref<StyledText> mLblType;
    Ref<Node> mSprArrow, mBtnGoTo;
    Ref<CommonAttrTitleData> mInfo;
};

class CommonAttrStringCell : public UIItem {
public:
    CommonAttrStringCell() { SetAsset("airplanesystem"); }
    void Binding(const Ref<CommonAttrContentData>& row);

private:
    void OnBind(Binder& node) override;

    Ref<StyledText> mLblEffectName;
};

class CommonNormalEffectCell : public UIItem {
public:
    CommonNormalEffectCell() { SetAsset("airplanesystem"); }
    void Binding(const Ref<NormalEffectAttrData>& row);

private:
    void OnBind(Binder& node) override;

    Ref<StyledText> mLblEffectName, mLblEffectValue;
    Ref<AdvancedImage> mSprQuality;
};

RowList RowsOfAttributes(const AttrDataList& rows);

class CommonAttributesView : public UIAlertBody {
public:
    CommonAttributesView() { SetAsset("airplanesystem/prefab/commonattributesview.assetbundle"); }
    void SetTitle(const std::string& title);
    void UpdateTableView(const AttrDataList& rows);

private:
    void OnBind(Binder& node) override;

    Ref<StyledText> mTitleLabel;
    Ref<TableView> mTableView;
};
