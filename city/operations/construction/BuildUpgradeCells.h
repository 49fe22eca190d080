#pragma once
// What the next level of a building brings: higher values and unlocks.

#include "ui/core/UIObject.h"

class IBuildDisplayModel;
struct BuildUpgradeEffectParams;
enum class BuildLevelEffect : int32_t;

struct BuildUpgradeEffect {
    std::string EffectName, EffectValue, EffectAddValue;

    static BuildUpgradeEffect Of(const BuildUpgradeEffectParams& params);                     // one of its own values
    static BuildUpgradeEffect Of(const IBuildDisplayModel& building, BuildLevelEffect type);  // what its levels grant
    static std::string GetStringByValue(const BuildUpgradeEffectParams& params, int32_t value);
};

class BuildUpgradeEffectCellItem : public UIItem {
public:
    void Binding(const BuildUpgradeEffect& effect);

private:
    void OnBind(Binder& node) override;

    Ref<StyledText> mEffectName, mEffectValue, mEffectGain;
};

// An unlocked thing. A tap describes it.
class BuildUnlockCellItem : public UIItem {
public:
    // `key`: the id of what it unlocks at that level: a building, an item, troops ...; for flags the level itself.
    void setType(const IBuildDisplayModel& building, int32_t configLevel, int32_t key);

private:
    void OnBind(Binder& node) override;
    void OnUnlockClick();

    Ref<Node> mPictureArea, mNewTip, mLock, mExpansionMark;
    Ref<UIHotImage> mPicture, mGround;
    Ref<StyledText> mName, mUnlockLevel;
    std::string mTitle, mDescription;
};
