/*
 * Draws a hero as a small icon with frame, badges and marks, in one of many styles. SetCardStyle
 * does the main work and expects mHero to be set: it switches the parts for the style, fills in
 * the hero, and finally applies the changes that must come on top. The setters for recommendation,
 * officer, lock and execution switch single marks on a drawn card, so they belong after
 * SetCardStyle. All switching runs through SwitchParts, which ties the bits of SmallCard::Part to
 * the nodes.
 */
#include "heroes/views/HeroCardSmall.h"

#include "app/specs/SmallSpecs.h"
#include "heroes/core/HeroSystem.h"
#include "heroes/core/posts/HeroOfficer.h"
#include "heroes/core/skills/HeroSkill.h"
#include "heroes/views/HeroCardHelper.h"
#include "heroes/views/HeroPhotoItem.h"
#include "ui/ViewParts.h"
#include "ui/effects/ImageExtension.h"

namespace {

namespace SmallCard {
// Separate bits, so that a style can combine parts with |. A part that is in neither list of a
// PartSwitches stays as it is.
enum Part : uint32_t {
    InnerFrame = 1 << 0,
    OuterFrame = 1 << 1,
    RankBadge = 1 << 2,
    LevelBadge = 1 << 3,
    Stars = 1 << 4,
    HelpMark = 1 << 5,
    ExecutionMark = 1 << 6,
    TopPart = 1 << 7,     // holds the five below
    RemoveMark = 1 << 8,  // no button: whoever shows the card takes the press
    Thumb = 1 << 9,
    TroopKind = 1 << 10,
    OfficerMark = 1 << 11,
    LockMark = 1 << 12,
};
}  // namespace SmallCard

// A style works in two steps, because some of its changes have to override what drawing the hero
// puts on the card.
struct StyleLook {
    HeroCardHelper::PartSwitches Drawn;  // set before the hero is drawn
    HeroCardHelper::PartSwitches State;  // set on the drawn card
    // Replaces the photo with the default picture, after the photo has been asked for.
    bool HidesFace = false;
};

StyleLook LookOf(EnumHeroSmallCardStyle style) {
    using enum SmallCard::Part;
    using enum EnumHeroSmallCardStyle;
    // Frame, badges and stars stay as the template has them: a list shows cards of one style only.
    constexpr HeroCardHelper::PartSwitches usual{.Shown = TopPart | TroopKind, .Hidden = RemoveMark | Thumb};
    switch (style) {
        case NormalStyle:
        case WatchTowerViewStyleLv3: return {.Drawn = usual};
        // Names the frame, badges and stars that the usual look leaves alone, so it also restores
        // a card that had them hidden.
        case HeroAddArmyStyle:
            return {.Drawn = {.Shown = OuterFrame | RankBadge | LevelBadge | Stars | TopPart | TroopKind,
                              .Hidden = RemoveMark | Thumb}};
        case BorderIconOnlyStyle:
            // With TopPart hidden, the marks inside it needn't be listed.
            return {.Drawn = {.Shown = OuterFrame | RankBadge | LevelBadge | Stars, .Hidden = TopPart}};
        case NoBorderIconOnlyStyle: return {.Drawn = {.Hidden = OuterFrame | RankBadge | LevelBadge | Stars | TopPart}};
        case BorderIconNoLvNoStar:
            return {.Drawn = {.Shown = OuterFrame, .Hidden = RankBadge | LevelBadge | Stars | TopPart}};
        case BorderIconOnlyRank:
            return {.Drawn = {.Shown = OuterFrame | RankBadge, .Hidden = LevelBadge | Stars | TopPart}};
        case ReplaceableStyle:
        case HeroMarchViewStyle:
            // The remove mark takes the place of thumb, troop kind and officer. TopPart is already
            // on from the usual look, or the mark would stay hidden.
            return {.Drawn = usual, .State = {.Shown = RemoveMark, .Hidden = Thumb | TroopKind | OfficerMark}};
        case WatchTowerViewStyleLv1:
            // The three watchtower levels reveal more and more: the first hides face, frames and
            // rank, the second only the rank, the third nothing.
            return {.Drawn = usual, .State = {.Hidden = InnerFrame | OuterFrame | RankBadge}, .HidesFace = true};
        case WatchTowerViewStyleLv2:
        case BorderIconNoRank: return {.Drawn = usual, .State = {.Hidden = RankBadge}};
    }
    // A style without a case is drawn like the normal one.
    return {.Drawn = usual};
}

}  // namespace

void HeroCardSmall::OnBind(Binder& node) {
    node("ActiveRoot", mActiveRoot)("ActiveRoot/m_buildBG", mInnerFrame)("ActiveRoot/m_HeroIcon", mHeroIcon);
    node("ActiveRoot/m_sprGradeBg", mOuterFrame)("ActiveRoot/mExecutionNode", mExecutionMark);
    node("ActiveRoot/m_sprRankBG", mRankBackground)("ActiveRoot/m_sprRankBG/m_sprRank", mRank);
    node("ActiveRoot/m_sprLevelBG", mLevelBackground)("ActiveRoot/m_sprLevelBG/m_lblLevel", mLevel);
    node("ActiveRoot/m_startRoot", mStars)("ActiveRoot/m_startRoot/m_sprStar{0}", mStarImages, 5);
    node("ActiveRoot/m_nodeHelp", mHelpMark)("ActiveRoot/m_nodeHelp/m_lblHelpTime", mHelpTimeLeft);
    node("TopPart", mTopPart)("TopPart/m_btnRemoveHero", mRemoveButton)("TopPart/mThumb", mThumb);
    node("TopPart/mArmyTypeSpr", mArmyType)("TopPart/mSprOfficer", mOfficerMark);
    node("TopPart/mSprLockByUser", mLockMark);
    // Only the head is wanted here, so SetCardStyle also passes GetHeadRect when it loads the
    // photo.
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
    // Ends the level subscription of the previous hero before ShowHeroLevel adds a new one below.
    ClearDisposable();
    SwitchParts(LookOf(style).Drawn);
    // The parts are already switched by now, but pictures and texts keep their old content.
    if (!mHero || mHero->IsEmpty()) return Log::Warning("A small card without a hero");
    HeroCardHelper::SetSpriteName(mInnerFrame, mHero->Config.GetHeadBgInnerImg());
    HeroCardHelper::SetSpriteName(mOuterFrame, mHero->Config.GetHeadBgOutlineImg());
    if (mHero->Config.IsUnknow)
        mPhotoItem->SetDefaultSprite();
    else
        mPhotoItem->Load(mHero->Icon(), /*isGray=*/false, mHero->Name(), mHero->GetHeadRect());
    HeroCardHelper::ShowHeroStar(mStarImages, *mHero);
    HeroCardHelper::ShowHeroRank(mRank, nullptr, mRankBackground, *mHero);
    HeroCardHelper::ShowHeroLevel(mLevel, mLevelBackground, *mHero, Disposables());
    if (mHero->Skill)
        HeroCardHelper::SetSpriteName(mArmyType,
                                      Format("heroArmyType_{0}", mHero->Skill->GetHeroRTSTroopTypeSpriteId()));
    ShowHelpHeroMark();
    // Each drawing takes the lock off, so SetShowLockIcon(true) has to be called after
    // SetCardStyle and not before.
    SetShowLockIcon(false);
    // Has to stay last: a style that hides the face replaces the photo loaded above, and loading
    // it afterwards would reveal the hero.
    SetHeroCardSmallState(style);
}

void HeroCardSmall::ShowHelpHeroMark() {
    SwitchPart(SmallCard::HelpMark, mHero->IsInHelpTime());
    mHelpTimeLeft->Write = &TimeSpec::SecondsToTimeString;
    // HelpEndTime is divided by 1000 for the label, so 5000 becomes 5. Without help the countdown
    // is stopped, since one started for an earlier hero could otherwise run on and call
    // HideHelpHeroTime.
    if (mHero->IsInHelpTime())
        mHelpTimeLeft->Until(mHero->HelpEndTime / 1000, {this, &HeroCardSmall::HideHelpHeroTime});
    else
        mHelpTimeLeft->Stop();
}

// Called by the label when the time is up, so the mark goes without the card being drawn again.
void HeroCardSmall::HideHelpHeroTime() { SwitchPart(SmallCard::HelpMark, false); }

void HeroCardSmall::SetHeroCardSmallState(EnumHeroSmallCardStyle style) {
    const StyleLook look = LookOf(style);
    if (look.HidesFace) mPhotoItem->SetDefaultSprite();
    SwitchParts(look.State);
}

void HeroCardSmall::SwitchParts(const HeroCardHelper::PartSwitches& switches) {
    using enum SmallCard::Part;
    // Each bit of SmallCard::Part needs its entry here. A bit without one could be named in a
    // style and would have no node to act on.
    HeroCardHelper::SwitchParts(switches, {{InnerFrame, mInnerFrame->GetNode()},
                                           {OuterFrame, mOuterFrame->GetNode()},
                                           {RankBadge, mRankBackground->GetNode()},
                                           {LevelBadge, mLevelBackground->GetNode()},
                                           {Stars, mStars},
                                           {HelpMark, mHelpMark},
                                           {ExecutionMark, mExecutionMark},
                                           {TopPart, mTopPart},
                                           {RemoveMark, mRemoveButton},
                                           {Thumb, mThumb},
                                           {TroopKind, mArmyType->GetNode()},
                                           {OfficerMark, mOfficerMark->GetNode()},
                                           {LockMark, mLockMark}});
}

void HeroCardSmall::SwitchPart(uint32_t part, bool isShown) {
    SwitchParts(isShown ? HeroCardHelper::PartSwitches{.Shown = part} : HeroCardHelper::PartSwitches{.Hidden = part});
}

// Without the thumb the whole top part is hidden, whatever is on in it.
void HeroCardSmall::SetRecommend(bool recommend) {
    using enum SmallCard::Part;
    // Marks keep their own switches while TopPart is hidden. After SetRecommend(false), whatever
    // shows TopPart again, such as SetShowLockIcon(true), brings back the remove mark and the
    // troop kind with it.
    if (recommend)
        SwitchParts({.Shown = Thumb | TopPart, .Hidden = RemoveMark | TroopKind});
    else
        SwitchParts({.Shown = RemoveMark | TroopKind, .Hidden = Thumb | TopPart});
}

void HeroCardSmall::SetOfficer(EnumOfficer officer) {
    using enum SmallCard::Part;
    // Takes off only the officer's mark; the marks that it displaced aren't put back.
    if (officer == EnumOfficer::IDLE) return SwitchParts({.Hidden = OfficerMark});
    // Doesn't show TopPart itself, so in styles that hide TopPart the officer's mark stays unseen.
    SwitchParts({.Shown = OfficerMark, .Hidden = TroopKind | RemoveMark | Thumb});
    HeroCardHelper::SetSpriteName(mOfficerMark, HeroOfficerSpec::GetOfficerIcon(officer));
}

void HeroCardSmall::SetShowLockIcon(bool visible) {
    using enum SmallCard::Part;
    // The lock lies in TopPart, which some styles hide. Asking for the lock shows TopPart even if
    // this hero turns out not to be locked; asking for none leaves it alone.
    if (visible) SwitchParts({.Shown = TopPart});
    SwitchPart(LockMark, visible && mHero && mHero->IsLockedByUser && mHero->IsMyHero());
}

void HeroCardSmall::CheckExecution() {
    // No style touches this mark and SetCardStyle doesn't call this, so a card that is given
    // another hero keeps the old mark until this runs again.
    SwitchPart(SmallCard::ExecutionMark, mHero && mHero->HeroDataSource == EnumHeroDataSource::Others &&
                                             mHero->Status == EnumHeroStatus::Captured_Can_Death);
}

void HeroCardSmall::SetGray(bool gray) {
    mPhotoItem->SetGray(gray);  // also a photo that is still to come
    // Reaches frames, badges and stars. TopPart lies beside mActiveRoot and not in it, so its
    // marks keep their colours.
    ImageExtension::SetGrayForChildren(mActiveRoot, gray);
}

void HeroCardSmall::OnDefaultClickedHandler() {
    // A hero who is still unknown isn't opened, as that would tell more than the card does.
    if (mHero && !mHero->Config.IsUnknow) Systems().Hero()->ShowHeroInfoView(mHero);
}
