#include "ui/cells/ResourceBar.h"

#include "app/KelSystemManager.h"
#include "app/localization/LocalizationService.h"
#include "app/specs/ResourceSpec.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "city/resources/ResourceSystem.h"
#include "engine/text/Format.h"
#include "ui/cells/EffectItems.h"
#include "ui/cells/FlyEffects.h"
#include "ui/effects/AdvancedImage.h"
#include "ui/style/StyledText.h"

namespace {

constexpr float usualX = -230, towerDefenceX = -310;

Ptr<ResourceSystem> Stock() { return HasSystems() ? Systems().Resource() : nullptr; }

}  // namespace

// ---- resources ----

GameUI_ResBarItem::GameUI_ResBarItem() {
    SetName("GameUI_ResBarItem");
    SetAsset("uiactionbarviews/prefab/gameui_resbaritem.assetbundle");
}

void GameUI_ResBarItem::OnBind(Binder& node) {
    node("NodeList", _NodeList);
    node("NodeList/m_woodBarNode/m_woodIcon", WoodIconRT);
    node("NodeList/m_woodBarNode/m_wood", mWoodStyledText);
    node("NodeList/m_foodBarNode/m_foodIcon", FoodIconRT);
    node("NodeList/m_foodBarNode/m_food", mFoodStyledText);
    node("NodeList/m_ironBarNode/m_ironIcon", IronIconRT);
    node("NodeList/m_ironBarNode/m_iron", mIronStyledText);
    node("NodeList/m_stoneBarNode/m_stoneIcon", StoneIconRT);
    node("NodeList/m_stoneBarNode/m_stone", mStoneStyledText);
}

void GameUI_ResBarItem::OnInitializeComponent() {
    UIItem::OnInitializeComponent();
    FlyEffect = AddSubitemToNode<::FlyResourceEffect>();
    Refresh();
}

void GameUI_ResBarItem::Refresh() {
    if (Ptr<ResourceSystem> system = Stock()) ShowStock(system->Model);
}

void GameUI_ResBarItem::ShowStock(ResourceInfoModel& stock) {
    Disposables().Clear();
    const std::pair<EnumWorldResourceType, Ref<StyledText>> amounts[] = {
        {EnumWorldResourceType::Wood, mWoodStyledText},
        {EnumWorldResourceType::Food, mFoodStyledText},
        {EnumWorldResourceType::Iron, mIronStyledText},
        {EnumWorldResourceType::Stone, mStoneStyledText}};
    for (const auto& [type, label] : amounts)
        stock.GetResPropertyByType(type)
            .Subscribe({label,
                        [label = label.Raw()](int64_t amount) {
                            label->SetText(
                                ResourcePresentSpec::GetFormattedResourceString(static_cast<double>(amount)));
                        }})
            .AddTo(Disposables());
}

void GameUI_ResBarItem::EnterTdPosition() { _NodeList->SetAnchoredPosition({towerDefenceX, 0}); }
void GameUI_ResBarItem::OutTdPosition() { _NodeList->SetAnchoredPosition({usualX, 0}); }

// ---- gold ----

GoldNewNode::GoldNewNode() {
    SetName("GoldNewNode");
    SetAsset("uiactionbarviews/prefab/goldnewnode.assetbundle");
}

void GoldNewNode::OnBind(Binder& node) {
    node("mBtnGold", mBtnGoldImage);
    node("GoldText", goldText);
    node("Glitter", _Glitter);
}

void GoldNewNode::OnInitializeComponent() {
    UIItem::OnInitializeComponent();
    AddSubitemToNode<E_UI_shangchenganniu>(_Glitter);
    SetGoldText(0);
}

void GoldNewNode::ShowStock(ResourceInfoModel& stock) {
    Disposables().Clear();
    stock.GetResPropertyByType(EnumWorldResourceType::Gold)
        .Subscribe({this, &GoldNewNode::SetGoldText})
        .AddTo(Disposables());
}

void GoldNewNode::OnShow() {
    UIItem::OnShow();
    mBtnGoldImage->SetSprite(SpriteCollectionManager::GetSprite(
        LocalizationService::Instance().IsChinese() ? "city_goldBG_zh" : "city_goldBG"));
    if (Ptr<ResourceSystem> system = Stock()) ShowStock(system->Model);  // a login may have replaced it
}

void GoldNewNode::SetGoldText(int64_t amount) { goldText->SetText(NumberText(amount, "N0")); }
