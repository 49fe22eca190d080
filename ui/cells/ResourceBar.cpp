/*
 * Shows the player's resources and gold in the top bar, and keeps them current through
 * subscriptions to the models. The resource bar subscribes in Refresh, to the amounts and to the
 * main level that unlocks two of its parts; the gold button does so in each OnShow, for the amount
 * and its red dot. Both clear their Disposables before they subscribe, so repeated calls don't
 * leave two handlers on one label. Systems are looked up when needed and may be absent, and then
 * the part that depends on them is skipped.
 */
#include "ui/cells/ResourceBar.h"

#include "app/KelSystemManager.h"
#include "app/localization/LocalizationService.h"
#include "app/specs/ResourceSpec.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "city/buildings/BuildingSystem.h"
#include "city/items/ItemSystem.h"
#include "city/items/views/ItemView.h"
#include "city/resources/ResourceSystem.h"
#include "engine/text/Format.h"
#include "player/PlayerSystem.h"
#include "player/config/DataConfigModel.h"
#include "player/models/PlayerModel.h"
#include "progression/purchases/IAPDataProvider.h"
#include "progression/purchases/IAPSystem.h"
#include "progression/purchases/PackOffers.h"
#include "progression/tutorial/QuestJumperController.h"
#include "ui/cells/EffectItems.h"
#include "ui/cells/FlyEffects.h"
#include "ui/cells/GuideHand.h"
#include "ui/controls/PrefabContent.h"
#include "ui/effects/AdvancedImage.h"
#include "ui/style/StyledText.h"

namespace {

// Positions of the list, not offsets: the tower defence has it 80 units farther left.
constexpr float usualX = -230, towerDefenceX = -310;

}  // namespace

// ---- resources ----

void GameUI_ResBarItem::OnBind(Binder& node) {
    node("NodeList", mResources);
    node("NodeList/m_woodBarNode/m_woodIcon", WoodIconRT);
    node("NodeList/m_woodBarNode/m_wood", mWood);
    node("NodeList/m_foodBarNode/m_foodIcon", FoodIconRT);
    node("NodeList/m_foodBarNode/m_food", mFood);
    node("NodeList/m_ironBarNode", mIronPart);
    node("NodeList/m_ironBarNode/m_ironIcon", IronIconRT);
    node("NodeList/m_ironBarNode/m_iron", mIron);
    node("NodeList/m_stoneBarNode", mStonePart);
    node("NodeList/m_stoneBarNode/m_stoneIcon", StoneIconRT);
    node("NodeList/m_stoneBarNode/m_stone", mStone);
    // Each part opens the tool view for its own resource. A further resource needs an entry here,
    // its nodes above and a pair in ShowStock.
    const std::pair<const char*, EnumResItemType> bars[] = {
        {"NodeList/m_woodBarNode", EnumResItemType::ResItem_Wood},
        {"NodeList/m_foodBarNode", EnumResItemType::ResItem_Food},
        {"NodeList/m_ironBarNode", EnumResItemType::ResItem_Iron},
        {"NodeList/m_stoneBarNode", EnumResItemType::ResItem_Stone}};
    for (const auto& [path, type] : bars)
        node(path, [type] {
            // The type is captured by value, as the loop variable is gone by the time of a click.
            if (Ptr<ItemSystem> items = Systems().Item()) items->ShowUseResToolView(type);
            if (type == EnumResItemType::ResItem_Food)  // the only one that a guide hand points at
                QuestJumperController::Report(QuestJumperPlayerEvent::UIMain_ResFood);
        });
}

void GameUI_ResBarItem::OnInitializeComponent() {
    FlyEffect = AddSubitemToNode<FlyResourceEffect>();
    FlyEffect->Root()->SetSiblingIndex(0);  // arriving icons disappear behind the amounts
    Refresh();
}

// Can be called again when the systems have been replaced, to move the bar over to the new models.
void GameUI_ResBarItem::Refresh() {
    // Comes before the check, so that the old subscriptions end even if there is nothing new to
    // subscribe to. It drops all of this item's Disposables, so a subscription added elsewhere has
    // to be renewed here too.
    Disposables().Clear();
    if (!HasSystems()) return;
    if (Ptr<ResourceSystem> system = Systems().Resource()) ShowStock(system->Model);
    if (Ptr<BuildingSystem> buildings = Systems().Building())
        buildings->DataProvider()
            .BaseLevel.Subscribe({this, &GameUI_ResBarItem::ShowUnlockedParts})
            .AddTo(Disposables());
}

// A small city has neither iron nor stone yet.
void GameUI_ResBarItem::ShowUnlockedParts(int32_t mainLv) {
    // Looked up at each change of level. Without a player the thresholds are unknown, and both
    // parts stay as they are.
    Ptr<PlayerSystem> player = Systems().Player();
    if (!player) return;
    // The threshold itself counts: if it is 5, level 4 hides the part and level 5 shows it.
    mIronPart->SetActive(mainLv >= player->DataConfig.BuildingBase.K3);
    mStonePart->SetActive(mainLv >= player->DataConfig.BuildingBase.K4);
}

void GameUI_ResBarItem::ShowStock(ResourceInfoModel& stock) {
    // Pairs each resource with its label, so that one loop can subscribe all four.
    const std::pair<EnumWorldResourceType, Ref<StyledText>> amounts[] = {{EnumWorldResourceType::Wood, mWood},
                                                                         {EnumWorldResourceType::Food, mFood},
                                                                         {EnumWorldResourceType::Iron, mIron},
                                                                         {EnumWorldResourceType::Stone, mStone}};
    for (const auto& [type, label] : amounts) {
        // Holds a plain pointer, so the lambda itself doesn't keep the label alive.
        const auto showAmount = [label = label.Raw()](int64_t amount) {
            // The formatter takes a double, which holds whole numbers exactly up to 2^53; the
            // label is only for display, and the model keeps the exact amount.
            label->SetText(ResourcePresentSpec::GetFormattedResourceString(static_cast<double>(amount)));
        };
        stock.GetResPropertyByType(type).Subscribe({label, showAmount}).AddTo(Disposables());
    }
}

// Sets a fixed x and keeps the height, so a second call moves nothing further. OutTdPosition is
// its counterpart and needs no stored position.
void GameUI_ResBarItem::EnterTdPosition() {
    mResources->SetAnchoredPosition({towerDefenceX, mResources->AnchoredPosition().y});
}
void GameUI_ResBarItem::OutTdPosition() { mResources->SetAnchoredPosition({usualX, mResources->AnchoredPosition().y}); }

void GameUI_ResBarItem::AddGuideHand(QuestJumperPlayerEvent evt) {
    // Other events have no part here to point at, so they are an error of the caller and not
    // ignored.
    if (evt != QuestJumperPlayerEvent::UIMain_ResFood) throw std::out_of_range("evt");
    // The hand sits on the food icon and waits for an event of the group of evt, which a tap on
    // the food part reports. It closes at once during the tutorial or when no quest jumper is
    // current.
    AddSubitemToNode<GuideHand>(FoodIconRT)->ShowWithJumperEvent(evt);
}

// ---- gold ----

void GoldNewNode::OnBind(Binder& node) {
    // Captures nothing and asks for the item system at each click, so it can't hold on to one that
    // has been replaced.
    node("mBtnGold", mGoldButton, [] {
        if (Ptr<ItemSystem> items = Systems().Item()) items->ShowItemView(ItemView::StoreTab);
    });
    node("GoldText", mGold);
    node("Glitter", mGlitter);
    node("mRedTips", mRedDot);
}

void GoldNewNode::OnInitializeComponent() {
    AddSubitemToNode<E_UI_shangchenganniu>(mGlitter);
    // Stands there until OnShow subscribes to the player's gold.
    SetGoldText(0);
}

void GoldNewNode::OnShow() {
    UIItem::OnShow();
    // Chinese players have a picture of their own, which still looks the same.
    mGoldButton->SetSprite(SpriteCollectionManager::GetSprite(
        LocalizationService::Instance().IsChinese() ? "city_goldBG_zh" : "city_goldBG"));
    // Each show starts afresh, so this has to come before the three subscriptions below and not
    // after them.
    Disposables().Clear();
    if (Ptr<PlayerSystem> player = HasSystems() ? Systems().Player() : nullptr)  // a login may have replaced it
        player->PlayerInfo.Gold.Subscribe({this, &GoldNewNode::SetGoldText}).AddTo(Disposables());
    // The handlers ignore the value they get and work the dot out anew, since it depends on
    // several sources at once.
    if (Ptr<IAPSystem> shop = HasSystems() ? Systems().IAP() : nullptr)
        shop->DataProvider.OnDataChanagedListener.Subscribe({this, [this](bool) { UpdateRedDot(); }})
            .AddTo(Disposables());
    if (Ptr<BuildingSystem> buildings = HasSystems() ? Systems().Building() : nullptr)  // some are free from a level on
        buildings->DataProvider().BaseLevel.Subscribe({this, [this](int32_t) { UpdateRedDot(); }}).AddTo(Disposables());
    // Called directly as well, so that the dot is right without waiting for a change, and goes out
    // when there is no shop.
    UpdateRedDot();
}

// Shown if something is free. If one store has all packs, only the limited ones count.
void GoldNewNode::UpdateRedDot() {
    Ptr<IAPSystem> shop = HasSystems() ? Systems().IAP() : nullptr;
    if (!shop) return mRedDot->SetHasDigital(false);
    const IAPDataProvider& packs = shop->DataProvider;
    // A free limited gift is enough by itself. With only a free recommended one, the dot follows
    // PackOffers::AreOffered.
    mRedDot->SetHasDigital(packs.HasFreeNewIapLimitGift() ||
                           (PackOffers::AreOffered() && packs.HasFreeRecommendGift()));
}

// N0 asks for grouped digits without decimals, so 1234567 reads like 1,234,567.
void GoldNewNode::SetGoldText(int64_t amount) { mGold->SetText(NumberText(amount, "N0")); }
