#pragma once
// An alliance in a list of those that were found.

#include "ui/core/UIObject.h"

class AllianceModel;

class AllianceSearchItem : public UIItem {
public:
    void Binding(const Ref<AllianceModel>& alliance);

private:
    void OnBind(Binder& node) override;

    Ref<AllianceModel> mAlliance;
    Ref<AdvancedImage> mFlag;
    Ref<StyledText> mName, mLeader, mMembers, mPower, mLevel, mLanguage;
    Ref<Node> mAppliedMark, mLively;
};
