/*
 * Shows one of the lord's two talent trees as a list of medals, with a tab for each tree and its
 * points. Taps on a medal's talents open the windows where a big talent is chosen or a small one
 * raised. Choices, upgrades, resets and changes of the lord's level all lead back to ShowTree,
 * which fills the rows afresh from LordTalents(). A talent that has just been raised waits in
 * mUpgradedTalent until its medal is drawn. When the view closes, it may start the next tutorial
 * section.
 */
#include "player/profession/talents/LordTalentMainView.h"

#include "app/specs/ResourceSpec.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "city/items/bag/BagItemMgr.h"
#include "city/resources/ResourceModel.h"
#include "player/models/PlayerModel.h"
#include "player/profession/talents/LordTalentAlerts.h"
#include "player/profession/talents/LordTalentEffectProvider.h"
#include "player/profession/talents/LordTalentMedalCell.h"
#include "progression/tutorial/GuideProvider.h"
#include "scene/core/SceneContext.h"
#include "ui/ViewParts.h"
#include "ui/alerts/GoldCheck.h"
#include "ui/alerts/ToastOf.h"

namespace {

// The index is that of the tab, so the order must agree with the titles given to InitTabs and with
// the two constants below.
constexpr EnumLordTalentType treeOfTab[] = {EnumLordTalentType::LordTalent_Expedition,
                                            EnumLordTalentType::LordTalent_Command};
constexpr int32_t expeditionTab = 0, commandTab = 1;

bool IsGuideAt(Section_Index_Enum section) {
    const Ptr<GuideSystem> guide = Systems().Guide();
    return guide->IsInGuideProcess(section);
}

// True means that the tap is dealt with: he has been told which level it takes, and the caller
// just returns.
bool TellIfLocked(const LordTalentMedal& medal) {
    if (medal.IsUnlock()) return false;
    ToastOf("Lord_level", medal.UlockLevel());
    return true;
}

}  // namespace

void LordTalentMainView::Open() {
    UIManager::CreateActionBarView<LordTalentMainView>(ViewLayer::ActionBarView, /*isFullScreen=*/true);
}

void LordTalentMainView::OnCreateProvider() {
    SetActionBar(EProviderType::TITLE_BACK_RESET_NORMALBG_MUTEX, Lang::GetString(164193));  // "Talents"
}

void LordTalentMainView::OnBind(Binder& node) {
    node("mTabView", mTabs)("Cost/Tab{0}/imgTabIcon{0}", mTabIcons, std::size(treeOfTab));
    node("Cost/Tab{0}/lblTabNum{0}", mTabPoints, std::size(treeOfTab));
    node("mLayerContent", mMedals);
}

void LordTalentMainView::OnInitializeComponent() {
    mTabs->InitTabs({Lang::GetString(164201), Lang::GetString(164200)});  // "Expedition", "Command"
    // Has to be added before the forced Select below: only OnTabChanged sets mShownTree and styles
    // the labels.
    mTabs->onTabChanged.AddListener({this, &LordTalentMainView::OnTabChanged});
    // A lesson that still waits to begin doesn't count here.
    const bool isForCommand = GuideProvider::IsInTutorial() && IsGuideAt(Section_Index_Enum::Section_Lord_Talent_Big);
    mTabs->Select(isForCommand ? commandTab : expeditionTab, /*force=*/true);
    for (size_t i = 0; i < std::size(treeOfTab); ++i) {
        const EnumWorldResourceType points = TalentPointsOf(treeOfTab[i]);
        mTabIcons[i]->SetSprite(SpriteCollectionManager::GetSprite(ResourceSpec::GetResourceIconByType(points)));
        // The label is captured by itself, not through i, which is gone when the amount changes.
        // Disposables() ends the subscription along with the view.
        Resources()
            .GetResPropertyByType(points)
            .Subscribe({this, [label = mTabPoints[i]](int64_t amount) { label->SetText(std::to_string(amount)); }})
            .AddTo(Disposables());
    }
    // Medals open with the lord's level, so one gained while the view is open must redraw them.
    Me().Level.ObserveChange().Subscribe({this, &LordTalentMainView::ShowTree}).AddTo(Disposables());
    // Asked now and kept, as the guide may stand at another section by the time OnUnloaded needs
    // the answer.
    mGoesOnWithTutorial = IsGuideAt(Section_Index_Enum::Section_Lord_Talent_Small);
}

void LordTalentMainView::OnTabChanged(int32_t index) {
    // Must come before ShowTree, which reads it. The index has to be one of treeOfTab.
    mShownTree = treeOfTab[index];
    for (int32_t tab = 0; tab < std::ssize(mTabPoints); ++tab)
        mTabPoints[tab]->SetStyle(tab == index ? TextStyleEnum::Tab_ON_Medium_ : TextStyleEnum::Tab_OFF_Medium_);
    ShowTree();
}

void LordTalentMainView::ShowTree() {
    const Ptr<LordTalentTree> tree = LordTalents().GetTalentTree(mShownTree);
    // Without a tree the list is just emptied. Rows stand in the order of TalentList, and
    // OnClickBigTalent relies on that to find one again.
    ShowRows<LordTalentMedalCell>(mMedals, tree ? tree->TalentList : RefList<LordTalentMedal>(),
                                  [this](LordTalentMedalCell& cell, const Ref<LordTalentMedal>& medal) {
                                      // Both callbacks must be set before ShowData, which copies
                                      // the one for small talents into each item it shows.
                                      cell.OnClickBigTalent = {this, &LordTalentMainView::OnClickBigTalent};
                                      cell.OnClickSmallTalent = {this, &LordTalentMainView::OnClickSmallTalent};
                                      cell.ShowData(medal, TakeRaisedTalent(*medal));
                                  });
}

// The lines from a talent that he has just raised light up only once.
Ref<SmallTalent> LordTalentMainView::TakeRaisedTalent(const LordTalentMedal& medal) {
    // Compares medals by address. Rows of other medals leave the talent where it is, so the order
    // in which rows are filled doesn't matter; the exchange below empties it, and a later redraw
    // lights nothing again.
    if (!mUpgradedTalent || &mUpgradedTalent->ParentTalentMedal != &medal) return nullptr;
    return std::exchange(mUpgradedTalent, nullptr);
}

// ---- talents ----

void LordTalentMainView::OnClickBigTalent(const Ref<LordTalentMedal>& medal) {
    if (TellIfLocked(*medal)) return;
    // Redraws first and only then plays the clip, so that it runs on a row that already shows the
    // chosen talent. The row may be missing, hence the check.
    const auto onChosen = [this, medal] {
        ShowTree();
        const auto& medals = LordTalents().GetTalentTree(mShownTree)->TalentList;
        // The place in the list is the row's index: the third medal is row 2.
        const auto place = std::ranges::find(medals, medal) - medals.begin();
        if (const auto cell = RowAt<LordTalentMedalCell>(mMedals, static_cast<int>(place)))
            cell->PlayChooseBigTalentAnimation();
    };
    LordTalentBigSelectView::Open(medal, {this, onChosen});
}

void LordTalentMainView::OnClickSmallTalent(const Ref<SmallTalent>& talent) {
    if (TellIfLocked(talent->ParentTalentMedal)) return;
    // While the window is open the redraw waits: ShowTree would use up mUpgradedTalent at once,
    // and the lines would light up behind the window.
    const auto onUpgraded = [this, talent](bool isOpen) {
        mUpgradedTalent = talent;
        if (!isOpen) ShowTree();  // else once the window closes
    };
    const auto body = LordTalentSmallUpgradeView::Open(mShownTree, talent, {this, onUpgraded});
    // Redraws even if nothing was raised; mUpgradedTalent is then empty and no line is animated.
    body->Alert()->OnViewClosed.AddListener({this, &LordTalentMainView::ShowTree});
}

// ---- a reset ----

void LordTalentMainView::OnCLickedResetItem() {
    constexpr int32_t itemId = LordTalentHandler::ITEM_RESET_LORD_SMALL_TALENT;
    // "You haven't learned a talent that could be reset."
    if (LordTalents().IsSmallTalentEmpty()) return void(UIManager::CreateConfirmAlert(Lang::GetString("LR0001")));
    const Ptr<ItemInfo> item = Bag().EnsureGetItemById(itemId);
    // An entry with a count of 0 is treated like none at all: he is asked to buy one.
    if (item && item->Count.Value() > 0) {
        // "Take back all points of your small talents?"
        UIManager::CreateCurrencyConfirmAlert(Lang::GetString(164396), Lang::GetString("confirm"),
                                              LordTalentHandler::ITEM_RESET_LORD_SMALL_TALENT_COUNT,
                                              {this, &LordTalentMainView::OnConfirmResetTalent}, item->Icon());
        return;
    }
    const int32_t price = item ? item->Config->Gold_Price : 0;
    // Once the item is bought the reset follows at once, with no second question.
    const auto onAnswer = [this, price](bool isBought) {
        if (isBought)
            OnConfirmResetTalent();
        else
            HasGoldOrOffersShop(price);  // of the reasons why he got none, only a lack of gold still has to be told
    };
    AskToBuyTalentItem(itemId, {this, onAnswer});
}

void LordTalentMainView::OnConfirmResetTalent() {
    // ShowTree takes no result, so the list is redrawn whether or not the reset went well.
    LordTalents().LordTalentHandler.DoResetAllSmallTalent({this, &LordTalentMainView::ShowTree});
}

// ---- the tutorial goes on ----

void LordTalentMainView::OnUnloaded() {
    UIActionBarBaseView::OnUnloaded();
    // Set only if the view was opened during the section on small talents; otherwise closing it
    // leaves the guide alone.
    if (!mGoesOnWithTutorial) return;
    UIManager::BackToUIMain();
    // The next lesson. At home it begins with the way to the map.
    constexpr auto hunt = Section_Index_Enum::Section_Worldmap_Monster_2;
    constexpr int32_t firstStepAtHome = 7260000, firstStepOnMap = 7260100;
    const SceneType scene = Scenes().CurrentSceneType();
    GuideExecutiveProperty& executive = Systems().Guide()->GuideExecutive;
    // The scene was read once, so at most one of the two calls is made; in any scene but these
    // two, neither is.
    if (scene == SceneType::Home) executive.StartSpecificSection(hunt, firstStepAtHome);
    if (scene == SceneType::BigMap) executive.StartSpecificSection(hunt, firstStepOnMap);
    // CurrentSection is touched only after the guide is confirmed to be at this section.
    if (IsGuideAt(hunt)) executive.CurrentSection->CheckViewType = scene;  // it may begin only in this scene
}
