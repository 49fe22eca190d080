#pragma once
// For developers and testers: every attribute, and the sources that make up the value of one.

#include "config/types/AttributeType.h"
#include "ui/alerts/UIAlertBody.h"

struct AbsBuffParam;

class DebugBuffView : public UIAlertBody {
public:
    void GoDetailView(AttributeType type, const AbsBuffParam* buffParam);  // an unknown one changes nothing
    void BackToList() { ShowState(/*isDetail=*/false); }

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void ShowState(bool isDetail);

    Ref<StyledText> mTitle, mInfoText, mFormulaText;
    Ref<TableView> mAttributeTable, mSources;
    Ref<Node> mBackButton, mDetailPart;
    std::vector<AttributeType> mAttributes;
};
