#pragma once
// An alert with a list of attributes. Other lists show the same rows: ShowRows(mTable, RowsOfAttributes(rows)).

#include "ui/alerts/UIAlertBody.h"
#include "ui/windows/CommonAttrData.h"

RowList RowsOfAttributes(const AttrDataList& rows);
void PlayRise(Ptr<Node> number, float from);  // the number shrinks from `from` times its size

// The name and the value of an effect.
class CommonNormalEffectCell : public UIItem {
public:
    void Binding(const Ref<NormalEffectAttrData>& row);
    void SetLableStyle(TextStyleEnum style);  // of both texts; nobody calls it

protected:
    void OnBind(Binder& node) override;

    Ref<StyledText> mEffectName, mEffectValue;
};

class CommonAttributesView : public UIAlertBody {
public:
    CommonAttributesView() { SetAsset("airplanesystem/prefab/commonattributesview.assetbundle"); }
    void SetTitle(const std::string& title);
    void UpdateTableView(const AttrDataList& rows);

private:
    void OnBind(Binder& node) override;

    Ref<StyledText> mAlertTitle;
    Ref<TableView> mRows;
};
