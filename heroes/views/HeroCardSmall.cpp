#include "heroes/views/HeroCardSmall.h"

#include "app/specs/SmallSpecs.h"
#include "heroes/core/HeroSystem.h"
#include "heroes/core/skills/HeroSkill.h"
#include "heroes/views/HeroCardHelper.h"
#include "heroes/views/HeroPhotoItem.h"
#include "ui/ViewParts.h"
#include "ui/effects/ImageExtension.h"

namespace {

// What a style shows (+), hides (-) or leaves: outer frame, rank, level, stars, top part, mark for removing him, thumb,
// kind of troops. The mark is no button: whoever shows the card takes the press.
std::string_view PartsOf(EnumHeroSmallCardStyle style) {
    switch (style) {
        case EnumHeroSmallCardStyle::HeroAddArmyStyle: return "+++++--+";
        case EnumHeroSmallCardStyle::BorderIconOnlyStyle: return "++++-";
        case EnumHeroSmallCardStyle::NoBorderIconOnlyStyle: return "-----";
        case EnumHeroSmallCardStyle::BorderIconNoLvNoStar: return "+----";
        case EnumHeroSmallCardStyle::BorderIconOnlyRank: return "++---";
        default: return "....+--+";  // the first four are the template's: its lists show cards of one style only
    }
}

}  // namespace

void HeroCardSmall::OnBind(Binder& node) {
    node("ActiveRoot", mActiveRoot)("ActiveRoot/m_buildBG", mBuildBG)("ActiveRoot/m_HeroIcon", mHeroIcon);
    node("ActiveRoot/m_sprGradeBg", mSprGradeBg)("ActiveRoot/mExecutionNode", mExecutionNode);
    node("ActiveRoot/m_sprRankBG", mSprRankBG)("ActiveRoot/m_sprRankBG/m_sprRank", mSprRank);
    node("ActiveRoot/m_sprLevelBG", mSprLevelBG)("ActiveRoot/m_sprLevelBG/m_lblLevel", mLblLevel);
    node("ActiveRoot/m_startRoot", mStartRoot)("ActiveRoot/m_startRoot/m_sprStar{0}", mStarImages, 5);
    node("ActiveRoot/m_nodeHelp", mNodeHelp)("ActiveRoot/m_nodeHelp/m_lblHelpTime", mLblHelpTime);
    node("TopPart", mTopPart)("TopPart/m_btnRemoveHero", mBtnRemoveHero)("TopPart/mThumb", mThumb);
    node("TopPart/mArmyTypeSpr", mArmyTypeSpr)("TopPart/mSprOfficer", mSprOfficer);
    node("TopPart/mSprLockByUser", mSprLockByUser);
    mPhotoItem = Make<HeroPhotoItem>(mHeroIcon, /*isFull=*/false);
}

void HeroCardSmall::OnDestroy() {
    if (mPhotoItem) mPhotoItem->Dispose();
    UIItem::OnDestroy();
}

void HeroCardSmall::TakePresenterStyle(EnumPresenterStyle style) {
    // Without any style the card wouldn't be drawn.
    const bool isForItems = style == EnumPresenterStyle::BorderIconWithBgStyle;
    ConvertCardStyle<EnumHeroSmallCardStyle>(*this, isForItems ? EnumPresenterStyle::BorderIconOnlyStyle : style);
}

void HeroCardSmall::SetCardStyle(EnumHeroSmallCardStyle style) {
    ClearDisposable();
    HeroCardHelper::SwitchNodes({mSprGradeBg->GetNode(), mSprRankBG->GetNode(), mSprLevelBG->GetNode(), mStartRoot,
                                 mTopPart, mBtnRemoveHero, mThumb, mArmyTypeSpr->GetNode()},
                                PartsOf(style));
    if (!mHero || mHero->IsEmpty()) return Log::Warning("A small card without a hero");
    HeroCardHelper::SetSpriteName(mBuildBG, mHero->Config.GetHeadBgInnerImg());
    HeroCardHelper::SetSpriteName(mSprGradeBg, mHero->Config.GetHeadBgOutlineImg());
    if (mHero->Config.IsUnknow)
        mPhotoItem->SetDefaultSprite();
    else
        mPhotoItem->Load(mHero->Icon(), /*isGray=*/false, mHero->Name(), mHero->GetHeadRect());
    HeroCardHelper::ShowHeroStar(mStarImages, *mHero);
    HeroCardHelper::ShowHeroRank(mSprRank, nullptr, mSprRankBG, *mHero);
    HeroCardHelper::ShowHeroLevel(mLblLevel, mSprLevelBG, *mHero, Disposables());
    if (mHero->Skill)
        HeroCardHelper::SetSpriteName(mArmyTypeSpr,
                                      Format("heroArmyType_{0}", mHero->Skill->GetHeroRTSTroopTypeSpriteId()));
    ShowHelpHeroMark();
    SetShowLockIcon(false);
    SetHeroCardSmallState(style);
}

void HeroCardSmall::ShowHelpHeroMark() {
    mNodeHelp->SetActive(mHero->IsInHelpTime());
    mLblHelpTime->Write = &TimeSpec::SecondsToTimeString;
    if (mHero->IsInHelpTime())
        mLblHelpTime->Until(mHero->HelpEndTime / 1000, {this, &HeroCardSmall::HideHelpHeroTime});
    else
        mLblHelpTime->Stop();
}

void HeroCardSmall::SetHeroCardSmallState(EnumHeroSmallCardStyle style) {
    using enum EnumHeroSmallCardStyle;
    if (style == ReplaceableStyle || style == HeroMarchViewStyle)
        HeroCardHelper::SwitchNodes({mArmyTypeSpr->GetNode(), mBtnRemoveHero, mThumb, mSprOfficer->GetNode()}, "-+--");
    if (style == WatchTowerViewStyleLv1) {
        mPhotoItem->SetDefaultSprite();
        HeroCardHelper::SwitchNodes({mBuildBG->GetNode(), mSprGradeBg->GetNode()}, "--");
    }
    if (style == WatchTowerViewStyleLv1 || style == WatchTowerViewStyleLv2 || style == BorderIconNoRank)
        mSprRankBG->SetActive(false);
}

// Without the thumb the whole top part is hidden, whatever is on in it.
void HeroCardSmall::SetRecommend(bool recommend) {
    HeroCardHelper::SwitchNodes({mBtnRemoveHero, mArmyTypeSpr->GetNode(), mThumb, mTopPart},
                                recommend ? "--++" : "++--");
}

void HeroCardSmall::SetOfficer(EnumOfficer officer) {
    mSprOfficer->SetActive(officer != EnumOfficer::IDLE);
    if (officer == EnumOfficer::IDLE) return;
    HeroCardHelper::SwitchNodes({mArmyTypeSpr->GetNode(), mBtnRemoveHero, mThumb}, "---");
    HeroCardHelper::SetSpriteName(mSprOfficer, Format("icon_office{0}", static_cast<int32_t>(officer)));
}

void HeroCardSmall::SetShowLockIcon(bool visible) {
    if (visible) mTopPart->SetActive(true);
    mSprLockByUser->SetActive(visible && mHero && mHero->IsLockedByUser && mHero->IsMyHero());
}

void HeroCardSmall::CheckExecution() {
    mExecutionNode->SetActive(mHero && mHero->HeroDataSource == EnumHeroDataSource::Others &&
                              mHero->Status == EnumHeroStatus::Captured_Can_Death);
}

void HeroCardSmall::SetGray(bool gray) {
    mPhotoItem->SetGray(gray);  // also a photo that is still to come
    ImageExtension::SetGrayForChildren(mActiveRoot, gray);
}

void HeroCardSmall::OnDefaultClickedHandler() {
    if (mHero && !mHero->Config.IsUnknow) Systems().Hero()->ShowHeroInfoView(mHero);
}
