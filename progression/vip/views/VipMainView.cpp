/*
 * Runs the main VIP window: the player's level, points and time at the top, and below them what
 * the levels have. With the new table one level at a time is shown, as a page with its box, and
 * JumpPage turns it; with the old one ShowLevels fills a grid of levels and a row of boxes.
 * OnInitializeComponent subscribes to the VIP data, and from then on changes there drive the Show
 * methods. ShowLevel is the widest of them, since a new level also changes the goal of the points,
 * the daily packs and the part below.
 */
#include "progression/vip/views/VipMainView.h"

#include "app/specs/GameHelpSpec.h"
#include "app/specs/SmallSpecs.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "city/items/ItemTypes.h"
#include "config/general/PresentationTables.h"
#include "foundation/utils/preferences/UserDefaultSecured.h"
#include "progression/purchases/GoldExchangeItem.h"
#include "progression/purchases/IAPDataProvider.h"
#include "progression/purchases/IAPSystem.h"
#include "progression/vip/VipBoxInfo.h"
#include "progression/vip/VipSpec.h"
#include "progression/vip/VipSystem.h"
#include "progression/vip/views/VipActiveView.h"
#include "progression/vip/views/VipBoxCell.h"
#include "ui/ViewParts.h"
#include "ui/effects/ImageExtension.h"

namespace {

constexpr const char* SVipDailyRedpointKey = "VipMainSVipDailyRedpoint";

bool HasDailyPacks() { return !Systems().IAP()->DataProvider.GetIapList(EnumIAPResType::SVipDaily).empty(); }

std::string LevelText(int32_t level) { return Lang::GetString(Lang::Vip, level); }

// A level in the grid of the old form. It's gray while the player hasn't reached it, but a click
// opens its details all the same.
class VipLevelCell : public UIItem {
public:
    void Binding(const VipConfigPackLine*, int32_t index) {
        // The row itself isn't needed: the rows begin at level 1 without gaps, so the position
        // gives the level.
        mLevel = index + 1;
        mIcon->SetSprite(SpriteCollectionManager::GetSprite(std::string(
            Icon_CnConfig::GetSpriteName(mLevel >= VipData().SVipBeginLevel() ? "icon_newSuperVIP" : "icon_newVIP1"))));
        mLevelText->SetText(std::to_string(mLevel));
        const bool isLocked = VipData().VipLevel.Value() < mLevel;
        for (const Ref<AdvancedImage>& part : {mBackground, mIcon}) ImageExtension::SetGrayForUI(part, isLocked);
        ImageExtension::SetGrayForUI(mLevelText, isLocked);
    }

private:
    void OnBind(Binder& node) override {
        // mLevel is read at the click, so a cell that was bound again opens the level it shows
        // now.
        node("SprBG", mBackground, [this] { Systems().Vip()->ShowVIPDetailView(mLevel); });
        node("SprBG/SprVip", mIcon)("SprBG/LbVip", mLevelText);
    }

    int32_t mLevel = 1;
    Ref<AdvancedImage> mBackground, mIcon;
    Ref<StyledText> mLevelText;
};

}  // namespace

// Decided once for the life of the window: the prefab, the nodes bound in OnBind and the later
// branches must all belong to the same form.
VipMainView::VipMainView() : mHasPages(VipConfigPack::IsNew()) {
    SetAsset(mHasPages ? "vipsystem/prefab/vipmainv2.assetbundle" : "vipsystem/prefab/vipmain.assetbundle");
}

Ref<VipMainView> VipMainView::Open() { return UIManager::CreateActionBarView<VipMainView>(); }

void VipMainView::OnCreateProvider() {
    SetActionBar(EProviderType::TITLE_BACK_HELP_NORMALBG_MUTEX, Lang::GetString(105002));  // "VIP"
}

void VipMainView::OnCLickedHelpItem() {
    if (mHasPages) return GameHelpSpec::ShowHelpTips(Lang::GetString("vip_new_1"));  // "VIP points raise your VIP..."
    std::string help = Lang::GetString(103031);  // "VIP points raise your VIP level. A level that..."
    help += "\n\n" + Lang::GetString(103032);    // "What a level grants works only while VIP is..."
    // The part about super levels is left out for players who don't get to see them.
    if (VipData().ShowsSVip())
        help += "\n\n" + Lang::GetString("Supervip_2");  // "Super VIP levels bring a gift each..."
    GameHelpSpec::ShowHelpTips(help);
}

void VipMainView::OnBind(Binder& node) {
    const std::string time = "NodeTop/NodeVIPActiveTime/", points = "NodeTop/NodeNextVIPPoint/";
    node(time + "NodeCurVIP/SprCurVIPBG", mLevelBackground)(time + "NodeCurVIP/SprCurVIP", mLevelIcon);
    node(time + "NodeCurVIP/LbCurVIP", mLevelOnIcon)(time + "NodeCurVIP/EffectNode", mSuperShine);
    node(time + "mSprTitle", mTimeBar)(time + "mSprTitle/LbVipLeftTime", mTimeLeft);
    node(time + "mSprTitle/Arrow", mActivateArrow);
    node(time + "mWelfareNode", mDailyPart)(time + "mWelfareNode/mWelfareEffect", mDailyShine);
    node(time + "mWelfareNode/mDailyWelfare", mDailyButton, &VipMainView::OnClickDailyPacks);
    node(time + "mWelfareNode/mWelfareRedPoint", mDailyDot);
    node(points + "LbCurVipLv", mCurrentLevel)(points + "LbNextVipLv", mNextLevel);
    node(points + "VipPointSliderBar", mPointsBar)(points + "VipPointSliderBar/LbPointValue", mPointsText);
    node("NodeTop/LbLoginDay", mLoginNote)("NodeTop/Buttons/BtnUpgrade/RedTip", mPointItemsDot);
    node("NodeTop/Buttons/BtnActive", [] { Systems().Vip()->ShowUseToolView(EnumResItemType::ResItem_VipActive); });
    node("NodeTop/Buttons/BtnUpgrade",
         [] { Systems().Vip()->ShowUseToolView(EnumResItemType::ResItem_VipUpgradePoint); });
    // The top is the same in both forms, the rest isn't. mLevels and mBoxes are bound only here;
    // mLevelPage, mLevelBox and the two arrows only below. Code that uses them must look at
    // mHasPages first.
    if (!mHasPages) {
        node("NodeCenter/VIPScroll", mLevels)("NodeBottom/VIPBoxScroll", mBoxes);
        return;
    }
    node("NodeCenter/CurPage", mLevelPage)("NodeBottom", mLevelBox);
    // The target is clamped, so on page 0 the arrow only shows page 0 again. The other arrow stops
    // at the last row: with 24 levels at page 23.
    node("NodeCenter/PrePage", mPreviousButton, [this] { JumpPage(std::max(mPage - 1, 0)); });
    node("NodeCenter/NextPage", mNextButton,
         [this] { JumpPage(std::min<int32_t>(mPage + 1, VipConfigPack::DataList().size() - 1)); });
}

void VipMainView::OnInitializeComponent() {
    mLevelIcon->SetSprite(SpriteCollectionManager::GetSprite(std::string(Icon_CnConfig::GetSpriteName("vip_vipIcon"))));
    // "Tomorrow's login brings {0:N0} VIP points.", "Come every day: each login counts."
    mLoginNote->SetText(Lang::GetString(103045, VipData().NextDayLoginVipReward) + "\n" + Lang::GetString(103044));
    // These subscriptions last as long as the window, not as long as one page or level, so they go
    // to Disposables().
    VipData().VipLevel.Subscribe({this, &VipMainView::ShowLevel}).AddTo(Disposables());
    VipData().VipPoints.Subscribe({this, &VipMainView::ShowPoints}).AddTo(Disposables());
    VipData().VipLeftTimeSeconds.Subscribe({this, &VipMainView::ShowTimeLeft}).AddTo(Disposables());
    VipData()
        .IsVipPointItemExist.Subscribe({this, [this](bool exists) { mPointItemsDot->SetHasDigital(exists); }})
        .AddTo(Disposables());
    // Buying a pack changes this list, so the button, its shine and its dot are worked out again.
    Systems()
        .IAP()
        ->DataProvider.OnDataChanagedListener.Subscribe({this, &VipMainView::ShowDailyPacks})
        .AddTo(Disposables());
}

// ---- his level ----

namespace {

// The level whose points the bar shows.
int32_t NextLevel() { return VipData().ReachableLevel(VipSpec::GetVipNextLevel(VipData().VipLevel.Value())); }

}  // namespace

// Called with the level as it stands after each change. It refreshes the parts that depend on the
// level but have no subscription of their own to it.
void VipMainView::ShowLevel(int32_t level) {
    const bool isSuper = level >= VipData().SVipBeginLevel();
    mLevelOnIcon->SetText(LevelText(level));
    mCurrentLevel->SetText(LevelText(level));
    // At the highest level he can reach there is no next one, and the text stays empty.
    mNextLevel->SetText(level < NextLevel() ? LevelText(NextLevel()) : "");
    mLevelBackground->SetSprite(SpriteCollectionManager::GetSprite(isSuper ? "vip_label_bg_super" : "vip_label_bg"));
    mSuperShine->SetActive(isSuper);
    ShowDailyPacks();
    // The goal of the bar hangs on the level, so it's drawn again with the points he has, even if
    // their number didn't change.
    ShowPoints(VipData().VipPoints.Value());
    // A level-up also turns the pages to the new level, away from the one he was looking at.
    if (mHasPages)
        JumpPage(level - 1);
    else
        ShowLevels();
}

// With 3,200 points and a goal of 4,000 the text is "3,200/4,000" and the bar stands at 0.8. At
// the top only the points are shown and the bar is full, without the division.
void VipMainView::ShowPoints(int64_t points) {
    const int64_t needed = VipSpec::GetVipLevelPoints(NextLevel());
    const bool isTop = VipData().VipLevel.Value() >= NextLevel();
    mPointsText->SetText(NumberText(points, "N0") + (isTop ? "" : "/" + NumberText(needed, "N0")));
    // Both sides become float first; as whole numbers the division would give 0 for each
    // unfinished level.
    mPointsBar->SetValue(isTop ? 1 : static_cast<float>(points) / static_cast<float>(needed));
}

// Whether VIP is active is asked of the data; leftTime, in seconds, only supplies the text.
// Without VIP the level is shown in gray, since it grants nothing then.
void VipMainView::ShowTimeLeft(int64_t leftTime) {
    const bool isActive = VipData().IsVipActive();
    mTimeBar->SetSprite(SpriteCollectionManager::GetSprite(isActive ? "W_area_common_yellow" : "W_area_common_blue"));
    // The arrow that points to activating belongs to the form with pages; in the other it stays
    // hidden.
    mActivateArrow->SetActive(mHasPages && !isActive);
    for (const Ref<AdvancedImage>& part : {mLevelBackground, mLevelIcon}) ImageExtension::SetGrayForUI(part, !isActive);
    ImageExtension::SetGrayForUI(mLevelOnIcon, !isActive);
    mTimeLeft->SetStyle(isActive ? TextStyleEnum::KEL_Black_R2_Medium_ : TextStyleEnum::KEL_White_Medium_);
    mTimeLeft->SetText(isActive ? TimeSpec::SecondsToTimeString(static_cast<int32_t>(leftTime))
                                : Lang::GetString(103011));  // "VIP isn't active"
}

// ---- what the levels have ----

void VipMainView::JumpPage(int32_t page) {
    // VipSystem asks for a page without knowing which form is open, and the grid has none to turn
    // to.
    if (!mHasPages) return;
    const int32_t pages = VipConfigPack::DataList().size();
    mPage = page;
    // The arrows turn gray at the ends: the first at page 0, the second at the last row of the
    // table.
    ImageExtension::SetGrayForUI(mPreviousButton, page < 1);
    ImageExtension::SetGrayForUI(mNextButton, page >= pages - 1);
    // The page and the box are checked apart, because the list of boxes can have another length
    // than the table. Where there is no box, the cell isn't bound anew.
    if (page >= 0 && page < pages) mLevelPage->SetData(page);
    if (page >= 0 && page < std::ssize(VipData().VipBoxInfoList()))
        mLevelBox->Binding(VipData().VipBoxInfoList()[page]);
}

void VipMainView::ShowLevels() {
    // Runs again after each change of level, since the cells work out their gray only when they
    // are bound.
    ShowRows<VipLevelCell>(mLevels, VipDetailRows());
    RefList<VipBoxInfo> boxes = VipData().VipBoxInfoList();
    // The same cut as in VipDetailRows, so the grid and the row of boxes end at the same level.
    // It's made on a local list, and the min keeps resize from adding empty boxes.
    if (!VipData().ShowsSVip()) boxes.resize(std::min<size_t>(boxes.size(), VipData().SVipBeginLevel() - 1));
    ShowRows<VipBoxCell>(mBoxes, boxes);
}

// ---- the day's packs for super levels ----

void VipMainView::ShowDailyPacks() {
    // If nothing is stored yet the answer is true: for a player who never clicked, the packs are
    // unseen.
    const bool isUnseen = UserDefaultSecured::GetBoolForKeyWithUserId(SVipDailyRedpointKey, true);
    const bool hasPacks = HasDailyPacks();
    mDailyPart->SetActive(VipData().ShowsSVip());
    mDailyShine->SetActive(hasPacks);
    // The dot asks for more than the shine does: there must be packs, he mustn't have clicked yet,
    // and his level must let him buy them.
    mDailyDot->SetActive(hasPacks && isUnseen && VipData().VipLevel.Value() >= VipData().SVipBeginLevel());
    ImageExtension::SetGrayForUI(mDailyButton, !hasPacks);
}

void VipMainView::OnClickDailyPacks() {
    // Without active VIP the alert is all that happens: the packs stay unseen and the dot remains.
    if (!CheckVipActive()) return;
    const auto getPoints = [] { Systems().Vip()->ShowUseToolView(EnumResItemType::ResItem_VipUpgradePoint); };
    // "These packs are for super VIP levels. Get more VIP points?"
    if (VipData().VipLevel.Value() < VipData().SVipBeginLevel())
        UIManager::CreateCustomConfirmAlert(Lang::GetString("Supervip_11"), getPoints, Lang::GetString(Lang::GetMore));
    else if (!HasDailyPacks())
        UIManager::CreateCustomConfirmAlert(Lang::GetString("Supervip_12"));  // "You have bought all of today's..."
    else
        Systems().IAP()->ShowPackageListView(EnumIAPResType::SVipDaily);
    // Each of the three outcomes above counts as seen, also the two that only show an alert. The
    // mark must be stored before ShowDailyPacks, which reads it again to take the dot away.
    UserDefaultSecured::SetBoolForKeyWithUserId(SVipDailyRedpointKey, false);
    UserDefaultSecured::Flush();
    ShowDailyPacks();
}
