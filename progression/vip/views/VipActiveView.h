#pragma once
// The page of a VIP level: what it grants beyond the level below, the points that are missing, and its gift.

#include "progression/vip/VipSpec.h"
#include "ui/core/UIObject.h"

class RewardCardRow;
class VipBoxInfo;

// The levels that the player sees: all, except that the old table hides the super levels from players without super
// VIP.
std::vector<const VipConfigPackLine*> VipDetailRows();

bool CheckVipActive();  // if it isn't, an alert tells him so

class VipActiveView : public UIItem {
public:
    VipActiveView();
    Callback<> OnCloseAction;  // of the window whose page it is
    void SetData(int32_t levelIndex);

private:
    void OnBind(Binder& node) override;
    void ShowGiftOrMissing();
    void ShowMissingPoints();
    void ShowGift(const Ref<VipBoxInfo>& box);
    void ShowGiftButton(bool isTaken);
    void OnClickGift();
    void OnClickMorePoints();

    const bool mIsNew;  // the new table holds, whose page looks otherwise
    int32_t mLevelIndex = 0;
    bool mIsLocked = false;
    Ref<StyledText> mTitle, mGiftTitle, mMissingAtGift, mMissing;
    Ref<TableView> mPrivileges;
    Ref<Node> mGiftPart, mMissingPart;
    Ref<RewardCardRow> mGift;
    Ref<StyledButton> mGiftButton;
};
