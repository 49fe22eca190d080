#pragma once
// Where a big talent is chosen, and a small one raised.

#include "player/profession/talents/LordTalentTree.h"
#include "player/profession/views/LordUpgradeView.h"

class LordTalentSmallItem;

// He lacks the item that a talent or a reset costs: he may buy one for gold.
void AskToBuyTalentItem(int32_t itemId, Callback<bool> onBought);

class LordTalentBigSelectView : public UIAlertBody {
public:
    static void Open(const Ref<LordTalentMedal>& medal, Callback<> onChosen);

private:
    void OnBind(Binder& node) override;
    void ShowTalents();
    void Select(const Ref<BigTalent>& talent);
    void OnClickConfirm();
    void DoChoose();

    Ref<TableView> mTalents;
    Ref<Node> mFreeHint;
    Ref<StyledButton> mFreeButton;
    Ref<IconNumberButton> mConfirmButton;
    Ref<LordTalentMedal> mMedal;
    Ref<BigTalent> mSelectedTalent;
    Callback<> mOnChosen;
};

class LordTalentSmallUpgradeView : public LordUpgradeView {
public:
    // The callback is told whether the window is still open.
    static Ref<LordTalentSmallUpgradeView> Open(EnumLordTalentType tree, const Ref<SmallTalent>& talent,
                                                Callback<bool> onUpgraded);

private:
    void OnBind(Binder& node) override;
    void OnInitGuideObjIdentify() override;
    void RefreshView();
    void UpdateButtonStatus(int64_t points);
    void DoUpgrade(bool isUp2Top);

    Ref<LordTalentSmallItem> mSmallItem;
    Ref<StyledText> mPointsName, mPoints, mPrice;
    Ref<AdvancedImage> mPointsIcon;
    Ref<Node> mUpgradeButtons, mWayToPoints;
    Ref<StyledButton> mUpgradeAllButton, mConfirmButton;
    EnumLordTalentType mTree{};
    Ref<SmallTalent> mTalent;
    Callback<bool> mOnUpgraded;
};
