#pragma once
// The decoration window: categories, a preview, the category's decorations, what the selected one grants, and one
// button for whatever can be done with it.

#include "player/decorations/PersonalDecoInfo.h"
#include "ui/bars/UIActionBarBaseView.h"

class DecoPicture;
class HQSkin3DView;
class IndividuationLevelUpNode;
class ModelImage;

class IndividuationView : public UIActionBarBaseView {
public:
    // With that decoration selected; without one, with the one that he wears.
    static void Open(EnumPersonalCategory category, Ptr<PersonalDecoInfo> info = nullptr);
    void OnClickCategorySpr(EnumPersonalCategory category, Ptr<PersonalDecoInfo> info);  // the same in the open window

private:
    void OnCreateProvider() override;
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnResume() override;
    void OnClickDecomposeItem() override;

    // ---- selecting ----
    void OnClickDecoration(const Ref<PersonalDecoInfo>& info);
    void Select(Ptr<PersonalDecoInfo> info);
    void SelectColor(int32_t colorId);
    bool CheckTab(int32_t index);  // whether it can be selected; else he is told
    bool IsOnUpgradeTab() const;

    // ---- showing ----
    void ShowSelected();
    void ShowList();
    void ShowColorButtons();
    void ShowPreview();
    void ShowCity();
    void ShowChat();
    Ptr<PersonalDecoInfo> SelectedOrWorn(EnumPersonalCategory category) const;
    void ShowDetails();
    void ShowEffects(Ptr<Node> section, const PersonalDecoInfo::Pairs& effects, int32_t level);
    void ShowButton();

    // ---- the button ----
    void OnClickActivate();
    void ChangeWorn();
    void Obtain();
    void Combine();
    bool WantsOtherColor() const;
    bool CheckLevelForColor() const;  // else he is told
    bool CanCombine() const;
    Callback<bool> ThenRefresh();

    EnumPersonalCategory mCategory = EnumPersonalCategory::None;
    Ref<PersonalDecoInfo> mSelected;
    int32_t mSelectedColorId = 0;

    Ref<TableView> mCategories, mDecorations;
    Ref<HQSkin3DView> mCity;
    Ref<ModelImage> mBadge, mTrain;
    Ref<DecoPicture> mNamePlate, mBubble;
    Ref<UIPlayerHead> mPlayerHead;
    Ref<AdvancedImage> mHeadFrame;
    Ref<UIHotImage> mHome;
    Ref<StyledText> mPlateName, mChatName, mChatText;
    Ref<Node> mChatPart, mColors, mPlayerPanel, mNeedsPart, mNeededItems, mOwnedEffects, mEffects, mUpgradePart;
    Ref<Node> mEffectsTipButton;
    Ref<StyledTabView> mTabs;
    Ref<StyledButton> mActionButton;
    Ref<IndividuationLevelUpNode> mLevelUp;
    SerialDisposable mScrolling;
};
