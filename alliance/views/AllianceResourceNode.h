#pragma once
// An alliance's three stocks in a row: supplies, parts for its research, and honour.

#include "ui/core/UIObject.h"

class AllianceModel;
class ItemPresenterInfo;

class AllianceResourceNode : public UIItem {
public:
    void ShowView(const Ref<AllianceModel>& allianceModel);             // follows its changes
    Vector3 GetNodeWorldPosition(const ItemPresenterInfo& info) const;  // where such a reward flies to

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void ExplainScienceParts();

    Ref<AllianceModel> mAlliance;
    Ref<StyledText> mSupplies, mScienceParts, mHonor;
    Ref<Node> mSuppliesButton, mSciencePartsButton, mHonorButton;
};
