/*
 * Declares the panel that shows one skin's level, experience and effects and takes the materials
 * that raise it; its owner passes the skin to ShowView before it calls DoUpdate.
 */
#pragma once
// The second tab of a city skin: materials are chosen and fed to it.

#include "player/decorations/PersonalDecoInfo.h"
#include "ui/core/UIObject.h"

class IndividuationLevelUpNode : public UIItem {
public:
    void ShowView(const Ref<PersonalDecoInfo>& skin);
    void DoUpdate();

private:
    void OnBind(Binder& node) override;
    void ShowLevel();
    void ShowEffectNode(int32_t addLevel);
    void ShowMaterials();
    void OnValueChanged(int32_t count, const Ref<IndividuationLevelUpNodeMaterialModel>& current);
    // Needs mSkin to be set. A level above Max_Level counts as the maximum too.
    bool IsAtMaxLevel() const { return mSkin->Level.Value() >= mSkin->Config->Max_Level; }

    Ref<PersonalDecoInfo> mSkin;
    DecoMaterials mMaterials;
    Ref<IndividuationLevelUpNodeMaterialModel> mSelected;

    Ref<StyledText> mLevel, mCaption, mExperience, mAddedExperience, mAddedLevels;
    Ref<Slider> mBar, mPreviewBar;
    Ref<Node> mEffects, mEmptyHint;
    Ref<TableView> mMaterialCards;
};
