/*
 * Builds the heroes' screen from two levels of tabs. The outer tabs switch between the hero page
 * and the profession's page, which is created when it is first shown; the inner ones switch
 * between own heroes, materials and handbook. Both levels work through onTabChanged, whose
 * listeners are added in OnInitializeComponent(). Own heroes and handbook share one HeroListView
 * and differ only in the style passed to it. Each OnResume() refreshes the hero page, whichever
 * tab is open.
 */
#include "heroes/views/screens/HeroViewContainerView.h"

#include "app/specs/GameHelpSpec.h"
#include "config/types/GuideTarget.h"
#include "heroes/core/HeroSources.h"
#include "heroes/core/stock/HeroMaterialMgr.h"
#include "heroes/core/stock/HeroPieceMgr.h"
#include "heroes/views/HeroMaterialCards.h"
#include "heroes/views/screens/HeroListView.h"
#include "player/profession/PlayerAgentEffectProvider.h"
#include "player/profession/gems/AgentGemControl.h"
#include "player/profession/views/PlayerAgentContainerView.h"
#include "progression/tutorial/core/ChapterStep.h"
#include "ui/ViewParts.h"
#include "ui/cells/EffectItems.h"
#include "ui/items/ItemCards.h"

namespace {

// A row of the materials table: the title of one kind and the cards of that kind.
class HeroMaterialCell : public UIItem {
public:
    void Binding(HeroMaterialConfig::EnumMaterialType type) {
        constexpr size_t maxCards = 6;  // of a line; no kind has more today
        RefList<AbsHeroMaterialCardInfo> materials = HeroSources::Heroes().HeroMaterialManager.GetMaterialList(type);
        // Shortens the local list only. The minimum matters, since resize() would otherwise fill a
        // shorter list with empty references: 4 materials stay 4, 8 become 6.
        materials.resize(std::min(materials.size(), maxCards));
        mTitle->SetText(HeroMaterialConfig::GetMaterialTitleName(type));
        ShowItems<ItemCardWithNumberCentered>(mItems, materials, &HeroMaterialCell::ShowMaterial);
    }

private:
    void OnBind(Binder& node) override { node("txt_title", mTitle)("ItemsContainer", mItems); }

    static void ShowMaterial(ItemCardWithNumberCentered& card, const Ref<AbsHeroMaterialCardInfo>& material) {
        const bool isGraded = material->Category == EnumItemPresenterCategory::HeroMaterialCard;
        card.SetContext(material, isGraded ? EnumPresenterStyle::NormalStyle : EnumPresenterStyle::RewardIconOnlyStyle);
        // Asked for after SetContext(), which decides what the card presents. Items that aren't
        // shown as a HeroMaterialCard give null here and get no compose mark. The flag is set
        // before CheckNodeTips(), so that the check finds it.
        if (const auto materialCard = card.Presenter()->GetItemView<HeroMaterialCard>()) {
            materialCard->CanComposeMaterial = true;
            materialCard->CheckNodeTips();
        }
    }

    Ref<StyledText> mTitle;
    Ref<Node> mItems;
};

}  // namespace

class HeroViewMaterialHandBook : public UIItem {
public:
    void Refresh() {
        mHeroes->Refresh();
        // Nothing else in this class sets the dot, so it changes when the page is refreshed and
        // not when a tab is switched.
        mComposeRedDot->SetActive(HeroSources::Heroes().HeroPieceManager.HasCanComposeHero());
    }

private:
    // The values are tab indexes: they must keep the order of the titles given to InitTabs(), and
    // Hero and HandBook must stay the first and the last for the clamp there.
    enum TabType { Hero, Material, HandBook };

    void OnBind(Binder& node) override {
        node("TypeTabLayout/mTypeTab", mTypeTabs)("TypeTabLayout/mTypeTab/mTabBtnHandBook", mHandbookTab);
        node("TypeTabLayout/mTypeTab/mTabBtnHandBook/mComposeRedPoint", mComposeRedDot);
        node("TypeTabLayout/mImgBtnRecruit", mRecruitButton, [] { HeroSources::Heroes().ShowHeroRecruitView(); });
        node("contentNode/Heroes", mHeroes)("contentNode/Materials", mMaterials);
    }

    void OnInitGuideObjIdentify() override {
        mGuide.AddIdentify(mHandbookTab, {Idientify_Index_Enum::Heroview_Gallerytab_10130400});
    }

    void OnInitializeComponent() override {
        AddSubitemToNode<Effect_BtnGlossyLight>(mRecruitButton);
        // "Materials"
        mTypeTabs->InitTabs({Lang::GetString(Lang::Heroes), Lang::GetString(119026), Lang::GetString("handbook_text")});
        mTypeTabs->onTabChanged.AddListener({this, &HeroViewMaterialHandBook::ShowTab});
        const ChapterStep guide("HeroListView");
        // The guide may ask for a tab; a number out of range goes to the nearest one, so -1 opens
        // Hero and 5 opens HandBook. The listener is already added, so this selection also fills
        // the first page through ShowTab().
        mTypeTabs->Select(std::clamp<int32_t>(guide.AreaNumber(), Hero, HandBook), /*force=*/true);
    }

    void ShowTab(int32_t index) {
        using enum HeroMaterialConfig::EnumMaterialType;
        // The rows appear in this order from top to bottom.
        static const std::vector lines{
            Type_SuperHeroExp, Type_ExclusiveHeroExp, Type_HeroExp, Type_HeroRankExp, Type_TongYong,
            Type_Diplomacy,    Type_Attack,           Type_Defense, Type_Affairs,     Type_Tech};
        // The list stays visible for two of the three tabs; only the materials replace it.
        mHeroes->Root()->SetActive(index != Material);
        mMaterials->SetActive(index == Material);
        if (index == Material)
            ShowRows<HeroMaterialCell>(mMaterials, lines);
        else
            mHeroes->ShowHeroList(index == HandBook ? EnumHeroListStyle::HandBook : EnumHeroListStyle::Normal);
    }

    Ref<StyledTabView> mTypeTabs;
    Ref<Node> mHandbookTab, mComposeRedDot, mRecruitButton;
    Ref<HeroListView> mHeroes;
    Ref<TableView> mMaterials;
};

Ptr<HeroViewContainerView> HeroViewContainerView::Open() {
    return UIManager::CreateActionBarView<HeroViewContainerView>();
}

void HeroViewContainerView::OnCreateProvider() {
    SetActionBar(EProviderType::TITLE_BACK_HELP_NORMALBG_MUTEX, Lang::GetString(Lang::Heroes));
}

void HeroViewContainerView::OnCLickedHelpItem() { GameHelpSpec::ShowFAQSection(45230); }

void HeroViewContainerView::OnBind(Binder& node) {
    node("TopTab", mTabs)("TopTab/DailyAgenter/mRedPoint", mAgentRedDot);
    node("contentNode", mContent)("contentNode/Heroes", mHeroPage);
}

void HeroViewContainerView::OnInitializeComponent() {
    mTabs->InitTabs({Lang::GetString(Lang::Heroes), Lang::GetString("agent_title")});
    mTabs->onTabChanged.AddListener({this, &HeroViewContainerView::ShowTab});
    // Returning false refuses the change of tab. Only the profession's tab can be refused, and the
    // player is then told which level unlocks it.
    mTabs->PreToggleOnCheck = [](int32_t tab) {
        if (tab != AgentTab || PlayerAgents().IsUnlockPlayAgent()) return true;
        PlayerAgents().TellUnlockLevel();
        return false;
    };
    // The subscription holds this view, so it is tied to Disposables() and ends with it.
    PlayerAgents()
        .AgentGemControl.IsUnEquipGem
        .Subscribe({this, [this](bool isUnEquipGem) { mAgentRedDot->SetActive(isUnEquipGem); }})
        .AddTo(Disposables());
}

void HeroViewContainerView::OnResume() {
    UIActionBarBaseView::OnResume();
    // Decided anew at each return, as the profession may have become available while another
    // screen was open.
    mTabs->SetActive(PlayerAgents().CanShowPlayerAgentEntrance());
    mHeroPage->Refresh();
}

void HeroViewContainerView::ShowTab(int32_t index) {
    if (index == AgentTab && !mAgentPage) {
        mAgentPage = AddSubitemToNode<PlayerAgentContainerView>(mContent);
        // Set before SetSafeBound() is called below, so that the page's first bound already
        // reaches the action bar.
        mAgentPage->SetParentSafeBound = {this,
                                          [this](EShowSafeBound bound) { ActionProvider->SetShowSafeBound(bound); }};
        mAgentPage->SetSafeBound();
    }
    mHeroPage->SetActive(index == HeroTab);
    // Null until the profession's tab is first chosen; the hero page can be shown without it.
    if (mAgentPage) mAgentPage->SetActive(index == AgentTab);
}

void HeroViewContainerView::SelectTabByIndex(int32_t index) {
    // The forced selection has to run ShowTab() at once, because that creates mAgentPage, which
    // the next step uses unchecked.
    mTabs->Select(AgentTab, /*force=*/true);
    // With the switch off the page still opens, but the index is ignored.
    if (HeroSources::Switches().AgentV2Swtich) mAgentPage->SelectTabByIndex(index);
}
