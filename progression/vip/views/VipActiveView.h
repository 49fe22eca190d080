#pragma once
// The page of a VIP level: what it grants beyond the level below, the points that are missing, and its gift.

#include "progression/vip/VipSpec.h"
#include "ui/core/UIObject.h"

class RewardCardRow;
class VipBoxInfo;

// The levels that the player sees: all, except that the old table hides the super levels from players without super
// VIP.
std::vector<const VipConfigPackLine*> VipDetailRows();

class VipActiveView : public UIItem {
public:
    VipActiveView();
    Callback<> OnCloseAction;  // of the window whose page it is
    void SetData(int32_t levelIndex);

private:
    void OnBind(Binder& node) override;
    void ShowLock();
    void ShowMissingPoints();
    void ShowSuper(const Ref<VipBoxInfo>& box);
    void ShowSuperButton(bool isTaken);
    void OnSuperConfirm();
    void OnMorePoints();

    const bool mIsNew;
    int32_t mLevelIndex = 0;
    bool mIsLock = false;
    Ref<StyledText> mLbTitleName, mSuperVipState, mSuperMoreLabel, mMoreLabel;
    Ref<TableView> mEffectScroll;
    Ref<Node> mNodeSuper, mNodeBottom;
    Ref<RewardCardRow> mSuperReward;
    Ref<StyledButton> mSuperBtnConfirm;
};
