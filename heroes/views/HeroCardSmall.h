#pragma once
// A hero's head in the frame of the quality, with rank, level, stars and marks: the card for an item presenter.

#include "heroes/core/HeroCardInfo.h"
#include "ui/items/ItemPresenter.h"

class HeroPhotoItem;
class Image;
namespace HeroCardHelper {
struct PartSwitches;
}

enum class EnumHeroSmallCardStyle {
    NormalStyle,
    HeroAddArmyStyle,
    BorderIconOnlyStyle,
    NoBorderIconOnlyStyle,
    ReplaceableStyle,
    HeroMarchViewStyle,
    WatchTowerViewStyleLv1,
    WatchTowerViewStyleLv2,
    WatchTowerViewStyleLv3,
    BorderIconNoLvNoStar,
    BorderIconNoRank,
    BorderIconOnlyRank
};

class HeroCardSmall : public UIItem, public IPresenterContextView {
public:
    static inline const Vector2 CardSize{124, 124};

    void SetContext(const Ref<ItemPresenterInfo>& info) override { mHero = Cast<HeroCardInfo>(info); }
    void SetCardStyle(EnumHeroSmallCardStyle style);  // draws it, in the state of that style
    void TakePresenterStyle(EnumPresenterStyle style) override;

    // ---- marks on the drawn card; each touches only the parts that it names, and a later one wins ----
    void SetHeroCardSmallState(EnumHeroSmallCardStyle style);
    void SetRecommend(bool recommend);
    void SetOfficer(EnumOfficer officer);
    void SetShowLockIcon(bool visible);  // true shows the whole top part, and the icon only if the hero is locked
    void HideHelpHeroTime();
    void CheckExecution();  // shows the mark of execution on a captive whom the player can execute, else hides it
    void SetGray(bool gray) override;

    void OnDefaultClickedHandler() override;
    void OnDefaultLongPressedHandler() override { OnDefaultClickedHandler(); }

private:
    void OnBind(Binder& node) override;
    void OnDestroy() override;
    void ShowHelpHeroMark();
    void SwitchParts(const HeroCardHelper::PartSwitches& switches);
    void SwitchPart(uint32_t part, bool isShown);

    Ref<HeroCardInfo> mHero;
    Ref<HeroPhotoItem> mPhotoItem;
    Ref<Node> mActiveRoot, mStars, mExecutionMark, mHelpMark, mTopPart, mRemoveButton, mThumb, mLockMark;
    Ref<Image> mInnerFrame, mHeroIcon, mOuterFrame, mRankBackground, mRank, mLevelBackground, mArmyType, mOfficerMark;
    RefList<Image> mStarImages;
    Ref<StyledText> mLevel;
    Ref<CountdownLabel> mHelpTimeLeft;
};
