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

class HeroMaterialCell : public UIItem {
public:
    void Binding(HeroMaterialConfig::EnumMaterialType type) {
        constexpr size_t mostCards = 6;  // of a line; no kind has more today
        RefList<AbsHeroMaterialCardInfo> materials = HeroSources::Heroes().HeroMaterialManager.GetMaterialList(type);
        materials.resize(std::min(materials.size(), mostCards));
        mTitle->SetText(HeroMaterialConfig::GetMaterialTitleName(type));
        ShowItems<ItemCardWithNumberCentered>(mItemsContainer, materials, &HeroMaterialCell::ShowMaterial);
    }

private:
    void OnBind(Binder& node) override { node("txt_title", mTitle)("ItemsContainer", mItemsContainer); }

    static void ShowMaterial(ItemCardWithNumberCentered& card, const Ref<AbsHeroMaterialCardInfo>& material) {
        const bool isGraded = material->Category == EnumItemPresenterCategory::HeroMaterialCard;
        card.SetContext(material, isGraded ? EnumPresenterStyle::NormalStyle : EnumPresenterStyle::RewardIconOnlyStyle);
        if (const auto shown = card.Presenter()->GetItemView<HeroMaterialCard>()) {
            shown->CanComposeMaterial = true;
            shown->CheckNodeTips();
        }
    }

    Ref<StyledText> mTitle;
    Ref<Node> mItemsContainer;
};

}  // namespace

class HeroViewMaterialHandBook : public UIItem {
public:
    void Refresh() {
        mHeroListView->Refresh();
        mComposeRedPoint->SetActive(HeroSources::Heroes().HeroPieceManager.HasCanComposeHero());
    }

private:
    enum TabType { Hero, Material, HandBook };

    void OnBind(Binder& node) override {
        node("TypeTabLayout/mTypeTab", mTypeTab)("TypeTabLayout/mTypeTab/mTabBtnHandBook", mTabBtnHandBook);
        node("TypeTabLayout/mTypeTab/mTabBtnHandBook/mComposeRedPoint", mComposeRedPoint);
        node("TypeTabLayout/mImgBtnRecruit", mImgBtnRecruit, [] { HeroSources::Heroes().ShowHeroRecruitView(); });
        node("contentNode/Heroes", mHeroListView)("contentNode/Materials", mMaterials);
    }

    void OnInitGuideObjIdentify() override {
        mGuide.AddIdentify(mTabBtnHandBook, {Idientify_Index_Enum::Heroview_Gallerytab_10130400});
    }

    void OnInitializeComponent() override {
        AddSubitemToNode<Effect_BtnGlossyLight>(mImgBtnRecruit);
        // "Materials"
        mTypeTab->InitTabs({Lang::GetString(Lang::Heroes), Lang::GetString(119026), Lang::GetString("handbook_text")});
        mTypeTab->onTabChanged.AddListener({this, &HeroViewMaterialHandBook::ShowTab});
        const ChapterStep guide("HeroListView");
        mTypeTab->Select(std::clamp<int32_t>(guide.AreaNumber(), Hero, HandBook), /*force=*/true);
    }

    void ShowTab(int32_t index) {
        using enum HeroMaterialConfig::EnumMaterialType;
        static const std::vector lines{
            Type_SuperHeroExp, Type_ExclusiveHeroExp, Type_HeroExp, Type_HeroRankExp, Type_TongYong,
            Type_Diplomacy,    Type_Attack,           Type_Defense, Type_Affairs,     Type_Tech};
        mHeroListView->Root()->SetActive(index != Material);
        mMaterials->SetActive(index == Material);
        if (index == Material)
            ShowRows<HeroMaterialCell>(mMaterials, lines);
        else
            mHeroListView->ShowHeroList(index == HandBook ? EnumHeroListStyle::HandBook : EnumHeroListStyle::Normal);
    }

    Ref<StyledTabView> mTypeTab;
    Ref<Node> mTabBtnHandBook, mComposeRedPoint, mImgBtnRecruit;
    Ref<HeroListView> mHeroListView;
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
    node("TopTab", mTopTab)("TopTab/DailyAgenter/mRedPoint", mRedPoint);
    node("contentNode", mContentNode)("contentNode/Heroes", mHeroViewMaterialHandBook);
}

void HeroViewContainerView::OnInitializeComponent() {
    mTopTab->InitTabs({Lang::GetString(Lang::Heroes), Lang::GetString("agent_title")});
    mTopTab->onTabChanged.AddListener({this, &HeroViewContainerView::ShowTab});
    mTopTab->PreToggleOnCheck = [](int32_t tab) {
        if (tab != AgentTab || PlayerAgents().IsUnlockPlayAgent()) return true;
        PlayerAgents().TellUnlockLevel();
        return false;
    };
    PlayerAgents()
        .AgentGemControl.IsUnEquipGem
        .Subscribe({this, [this](bool isUnEquipGem) { mRedPoint->SetActive(isUnEquipGem); }})
        .AddTo(Disposables());
}

void HeroViewContainerView::OnResume() {
    UIActionBarBaseView::OnResume();
    mTopTab->SetActive(PlayerAgents().CanShowPlayerAgentEntrance());
    mHeroViewMaterialHandBook->Refresh();
}

void HeroViewContainerView::ShowTab(int32_t index) {
    if (index == AgentTab && !mPlayerAgentContainerView) {
        mPlayerAgentContainerView = AddSubitemToNode<PlayerAgentContainerView>(mContentNode);
        mPlayerAgentContainerView->SetParentSafeBound = {
            this, [this](EShowSafeBound bound) { ActionProvider->SetShowSafeBound(bound); }};
        mPlayerAgentContainerView->SetSafeBound();
    }
    mHeroViewMaterialHandBook->SetActive(index == HeroTab);
    if (mPlayerAgentContainerView) mPlayerAgentContainerView->SetActive(index == AgentTab);
}

void HeroViewContainerView::SelectTabByIndex(int32_t index) {
    mTopTab->Select(AgentTab, /*force=*/true);
    if (HeroSources::Switches().AgentV2Swtich) mPlayerAgentContainerView->SelectTabByIndex(index);
}
