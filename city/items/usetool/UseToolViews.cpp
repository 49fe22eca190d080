/*
 * Sets up windows that differ in which items they list and what stands above and below them. Each
 * picks its items from the bag, by group, id or filter, and hands them to SetItems; some add a top
 * part or buttons, and the recall window replaces what its row does. Amounts at the top are
 * subscriptions that end with the window or the top part. The methods that fill a window use nodes
 * from OnBind, so they must run after it.
 */
#include "city/items/usetool/UseToolViews.h"

#include "app/specs/ResourceSpec.h"
#include "city/buildings/BuildingDataProvider.h"
#include "city/buildings/BuildingUtils.h"
#include "city/items/ItemSpec.h"
#include "city/items/usetool/UseToolTops.h"
#include "city/items/views/ItemViewParts.h"
#include "city/resources/ResourceModel.h"
#include "config/types/ItemIds.h"
#include "effects/BuffComputationSystem.h"
#include "effects/GameEffectSpec.h"
#include "engine/time/Timer.h"
#include "login/session/AwayRefusals.h"
#include "player/PlayerSystem.h"
#include "player/models/WorldInfoDataProvider.h"
#include "progression/purchases/IAPSystem.h"
#include "progression/purchases/PackOffers.h"
#include "progression/quests/jumps/QuestJumpers.h"
#include "ui/alerts/ToastOf.h"
#include "worldmap/MarchMethodType.h"
#include "worldmap/TileType.h"
#include "worldmap/core/WorldMapSystem.h"
#include "worldmap/marches/control/WorldMapMarchController.h"

namespace {

ItemList ItemsAddingTo(EnumResItemType group) { return Bag().GetBagItemsByGroup(group, BaseLevel()); }

// The position in this table is the tab number, used by InitTabs, InitUseResToolView and
// OnTabChanged alike. Whoever moves an entry must also adapt the constants below and the order of
// tabs in the prefab.
constexpr struct ResTab {
    EnumResItemType group;
    const char* buyText;
    bool isGathered;  // on the map
} resTabs[] = {
    {EnumResItemType::ResItem_Wood, "buy_res_wood", true},
    {EnumResItemType::ResItem_Food, "buy_res_food", false},
    {EnumResItemType::ResItem_Iron, "buy_res_iron", true},
    {EnumResItemType::ResItem_Stone, "buy_res_silver", true},
    {EnumResItemType::ResItem_Copper, "buy_res_copper", false},
};
constexpr int32_t ironTab = 2, stoneTab = 3, copperTab = 4;  // their places in resTabs

class UseToolTopTabs : public UIItem {
public:
    Ref<StyledTabView> Tabs;

private:
    void OnBind(Binder& node) override { node("", Tabs); }
};

}  // namespace

// ---- under an amount ----

UseItemTopTextData::UseItemTopTextData(E_UseToolTopIconTextType type) {
    using enum E_UseToolTopIconTextType;
    // The loop below takes the one line that matches the type. A type without a line leaves the
    // title and caption empty, which is why items have the other constructor.
    ResourceInfoModel& stock = Resources();
    const struct {
        E_UseToolTopIconTextType type;
        const char *title, *label;
        ReactiveProperty<int64_t>& value;
    } lines[] = {
        {SciencePoint1, "packgifdes159", nullptr, stock.GetResPropertyByType(EnumWorldResourceType::SciencePoint1)},
        {SciencePoint2, "packgifdes160", nullptr, stock.GetResPropertyByType(EnumWorldResourceType::SciencePoint2)},
        {Bullet, "bullet_text", nullptr, stock.BulletCount},
        {Glory, "gongxun", "honor_nums", stock.Glory},
        {Scroll, "104983", "104984", stock.Scroll},  // "Promotion Books", "Books owned: "
    };
    EType = type;
    for (const auto& line : lines) {
        if (line.type != type) continue;
        TitleName = Lang::GetString(line.title);
        // Without a label of its own, the line uses the title as its caption.
        mCaption = line.label ? Lang::GetString(line.label) : Lang::Labelled(TitleName);
        if (type == Glory) mCaption = Lang::Labelled(mCaption);  // the label of scrolls has one
        mValue = line.value;
    }
}

UseItemTopTextData::UseItemTopTextData(E_UseToolTopIconTextType type, const Ref<ItemPresenterInfo>& item)
    : mCaption(Lang::Labelled(item->Name())), mNumberFormat(""), mValue(item->Count) {
    EType = type;
    TitleName = item->Name();
}

// Sends the caption and amount together at each change, such as "Books owned: 12" for 12 scrolls.
// The subscription belongs to `ui` and ends with it.
void UseItemTopTextData::RegiestUI(UIContainer& ui, Callback<std::string> onText) {
    mValue.Subscribe({this, [this, onText](int64_t amount) { onText(mCaption + NumberText(amount, mNumberFormat)); }})
        .AddTo(ui.Disposables());
}

void UseToolViewIconText::InitView(const RefList<ItemInfo>& itemList, const Ref<IUseToolTopIconTextData>& data) {
    InitCommonInfo(data);
    SetItems(itemList);
}

// Passes on the bag's own collection, so the rows follow it, unlike the overload above, which
// shows a fixed list.
void UseToolViewIconText::InitView(EnumResItemType group, const Ref<IUseToolTopIconTextData>& data) {
    InitCommonInfo(data);
    SetItems(ItemsAddingTo(group));
    if (group != EnumResItemType::ResItem_VipUpgradePoint) return;
    // Live servers may give this effect.
    constexpr GameEffect effect = GameEffect::ADD_VIP_POINT_BY_ITEM;
    // The line about the effect appears only for a bonus above 0.
    if (const float bonus = Systems().BuffComputation()->SumAllGameEffect(effect).FloatValue(); bonus > 0)
        SetBuffEffect(Lang::GetString(GameEffectSpec::GetNameWithValueByEffect(effect), bonus));
}

void UseToolViewIconText::InitCommonInfo(const Ref<IUseToolTopIconTextData>& data) {
    // Kept by the window because the subscription made in RegiestUI calls back into this object
    // for its caption.
    mTopLine = data;
    ActionProvider->SetTitle(data->TitleName);
    Ref<UseToolTopIconText> top = AddTopView<UseToolTopIconText>();
    top->SetIcon(data->IconStr);
    data->RegiestUI(*top, {top, &UseToolTopIconText::OnValueChange});

    auto showVipPack = [] {
        // "VIP Points Pack"
        Systems().IAP()->ShowPackageListViewOfName(Lang::GetString(101375));
    };
    std::vector<UseToolButton> buttons;
    if (PackOffers::AreOffered() && data->EType == E_UseToolTopIconTextType::Glory)
        buttons.push_back({Lang::GetString(Lang::Packs), [] { PackOffers::Show(EnumIAPResType::HeroHonor); }});
    if (PackOffers::AreOffered() && data->EType == E_UseToolTopIconTextType::VipUpgrade)
        buttons.push_back({Lang::GetString(162561), showVipPack});  // "Get VIP points"
    // Must come before SetButtons, which takes the contents of `buttons` by move; afterwards the
    // check for empty would no longer tell anything.
    ActionProvider->SetShowSafeBound(buttons.empty() ? EShowSafeBound::enUpSafeBound
                                                     : EShowSafeBound::enDoubleSafeBound);
    SetButtons(std::move(buttons));
}

// ---- without a top ----

void UseToolViewCommon::ShowView(EnumResItemType resItemType, const std::string& title) {
    // The group and title are stored before anything is subscribed, since RefreshView and OnGet
    // read them.
    mItemGroup = resItemType;
    mTitle = title;
    ActionProvider->SetTitle(title);
    Bag().ItemCountChangedObserver.Subscribe({this, &UseToolViewCommon::RefreshView}).AddTo(Disposables());
    // The packs to which the button leads bring the first ones.
    const auto onNewItem = [this] {
        // Hidden rows mean that the tip is showing, so the first new item replaces it with a list.
        // While rows are visible, additions don't refresh them here.
        if (!mItems->GetNode()->IsActive()) RefreshView();
    };
    ItemsAddingTo(resItemType).ObserveAdd().Subscribe({this, onNewItem}).AddTo(Disposables());
    RefreshView();
}

// Runs at opening and after each reported change of a count. With items it lists them; without, it
// shows a tip and the button that leads to the packs.
void UseToolViewCommon::RefreshView() {
    // Copied, as each change refreshes all rows.
    if (const ItemList items = ItemsAddingTo(mItemGroup); !items.IsEmpty()) return SetItems(items.Items());
    ShowTips(mItemGroup == EnumResItemType::ResItem_ArmyCrystal ? Lang::GetString("soldier_armycrystal_tip")
                                                                : Lang::GetString("usetool_none"));
    SetButtons({{Lang::GetString("iap_equip_store"), {this, &UseToolViewCommon::OnGet}}});
}

void UseToolViewCommon::OnGet() {
    if (!PackOffers::AreOffered()) return ToastOf(Lang::CantBeHad);
    std::vector<int32_t> ids;
    // The button appears when he has none of these items, so the search must ignore the count, or
    // there would be no ids by which to find packs.
    for (const Ref<ItemInfo>& item : Bag().GetBagItemsByGroupWithIgnoreCount(mItemGroup, BaseLevel()))
        ids.push_back(item->Id);
    PackOffers::Show(EnumIAPItemType::TriggerIapType10, ids, mTitle);
}

// ---- resources ----

void UseResToolView::OnCreateProvider() {
    SetActionBar(EProviderType::TITLE_BACK_SHOP_NORMALBG_MUTEX, Lang::GetString(Lang::Resources));
}

void UseResToolView::InitTabs() {
    mTabs = AddTopView<UseToolTopTabs>()->Tabs;
    // The first four tabs start blank because their amounts are filled in by the subscriptions
    // below. Copper shows a fixed name instead.
    mTabs->InitTabs({"", "", "", "", Lang::GetString("res_tab_copper")});
    for (int32_t tab = 0; tab <= copperTab; ++tab)
        mTabs->GetTabTextComponent(tab)->GetNode()->SetOffsets({38, 8}, {-4, -4});  // beside its icon
    for (int32_t tab = 0; tab < copperTab; ++tab) {
        auto show = [this, tab](int64_t amount) {
            mTabs->SetTab(tab, ResourcePresentSpec::GetFormattedResourceString(amount));
        };
        // The cast relies on wood, food, iron and stone having the same numbers in both
        // enumerations.
        const auto type = static_cast<EnumWorldResourceType>(resTabs[tab].group);
        Resources().GetResPropertyByType(type).Subscribe({this, show}).AddTo(Disposables());
    }
    // Follows the level while the window is open. If iron unlocked at level 10, its tab would be
    // hidden at 9 and appear on reaching 10.
    auto onMainCityLv = [this](int32_t level) {
        mTabs->SetTabActive(ironTab, level >= BuildingUtils::UnlockLevelOf(EnumWorldResourceType::Iron));
        mTabs->SetTabActive(stoneTab, level >= BuildingUtils::UnlockLevelOf(EnumWorldResourceType::Stone));
    };
    City().BaseLevel.Subscribe({this, onMainCityLv}).AddTo(Disposables());
    // Ignores the count, so the tab can be there even if he owns no such item. This is decided
    // once, at opening.
    const ItemList copperItems = Bag().GetBagItemsByGroupWithIgnoreCount(EnumResItemType::ResItem_Copper, BaseLevel());
    mTabs->SetTabActive(copperTab, !copperItems.IsEmpty());
    mTabs->onTabChanged.AddListener({this, &UseResToolView::OnTabChanged});
}

// Opens on wood if the kind has no tab.
void UseResToolView::InitUseResToolView(EnumResItemType type) {
    InitTabs();
    const ResTab* tab = std::ranges::find(resTabs, type, &ResTab::group);
    // The distance from the start of the table is the tab, so stone gives 3. InitTabs must have
    // run, as it adds the listener, and OnTabChanged is what lists the first rows.
    mTabs->Select(tab == std::end(resTabs) ? 0 : static_cast<int32_t>(tab - resTabs), /*force=*/true);
}

// Stores the group first, because both buttons read it when pressed. With both switches off and
// packs on offer, wood gets two buttons, while copper, which isn't gathered, gets only the one for
// packs.
void UseResToolView::OnTabChanged(int32_t tab) {
    mShownGroup = resTabs[tab].group;
    SetItems(ItemsAddingTo(mShownGroup));

    // The buttons are shown only if other windows don't already tell where to get things.
    const DataConfigModel& config = Tuning();
    std::vector<UseToolButton> buttons;
    if (!config.PlannerTarget.ApproachOfAchievingSwitch && !config.Switch.ClientSwitches.HeroCultivationJump) {
        if (resTabs[tab].isGathered)
            buttons.push_back({Lang::GetString("goto_get_text"), {this, &UseResToolView::OnGetMore}});
        if (PackOffers::AreOffered())
            buttons.push_back({Lang::GetString(resTabs[tab].buyText), {this, &UseResToolView::OnBuyMore}});
    }
    SetButtons(std::move(buttons));
}

// Asks before leaving for the map, and doesn't even ask if single PVP refuses it. The window
// closes only after he agrees and the jump has begun.
void UseResToolView::OnGetMore() {
    auto go = [this] {
        WorldMapFindTargetJumper(EnumTileType::Resource, FindLevelType::Zero, mShownGroup).Goto();
        Close();
    };
    if (!IsRefusedInSinglePVP()) UIManager::CreateConfirmAlert(Lang::GetString("goto_world_get_res"), {this, go});
}

// Copper has no packs of its own, so those of stone are offered. The others have the same numbers in both enumerations.
void UseResToolView::OnBuyMore() {
    const bool isCopper = mShownGroup == EnumResItemType::ResItem_Copper;
    PackOffers::Show(static_cast<EnumIAPResType>(isCopper ? EnumResItemType::ResItem_Stone : mShownGroup));
}

// ---- stamina ----

void UsePowerToolView::OnCreateProvider() {
    SetActionBar(EProviderType::TITLE_BACK_SHOP_NORMALBG_MUTEX, Lang::GetString(Lang::Resources));
}

void UsePowerToolView::OnInitializeComponent() {
    Ref<UseToolTopIconText> top = AddTopView<UseToolTopIconText>();
    top->SetIcon(IconSpriteName(IconType::Can));
    // The maximum is read at each change of stamina rather than once, giving for example "40/100".
    auto show = [top = top.Raw()](int32_t stamina) {
        top->OnValueChange(Format("{0}/{1}", stamina, Systems().Player()->WorldInfoDataProvider.GetStaminaMax()));
    };
    Systems().Player()->WorldInfoDataProvider.WorldInfo.Stamina.Subscribe({top, show}).AddTo(Disposables());
    SetItems(ItemsAddingTo(EnumResItemType::ResItem_Power));
}

// ---- a recall ----

void UseToolMarchCancelView::OnCreateProvider() {
    SetActionBar(EProviderType::TITLE_BACK_SHOP_NORMALBG_MUTEX, Lang::GetString(104039));  // "Recall March"
}

// Lists a single item, which differs for a rally. Using one he owns and buying one go through
// different commands, and either way the window closes at once without waiting for an answer.
void UseToolMarchCancelView::InitUseToolMarchCancelView(const std::string& marchUuid,
                                                        EnumMarchMethodType marchMethodType) {
    Ref<ItemInfo> recall = Bag().EnsureGetItemById(
        marchMethodType == EnumMarchMethodType::MethodRally ? ItemIds::RallyRecall : ItemIds::MarchRecall);
    auto use = [this, marchUuid](const Ref<ItemInfo>& item, const auto&) {
        BagItemMgr& bag = Bag();
        // Takes the item off before the command is sent: 3 become 2, and the callback given to
        // MarchRetreat makes them 3 again. That callback is tied to the bag, not to this window,
        // which is closed by then.
        bag.ConsumeOneItem(item->Id);
        Systems().WorldMap()->MarchController().MarchRetreat(marchUuid,
                                                             {&bag, [&bag, item] { bag.AddItemCount(item->Id, 1); }});
        Close();
    };
    // One command both buys and uses the item, so the count in the bag is not touched here.
    auto buyAndUse = [this, marchUuid](const Ref<ItemInfo>& item) {
        Systems().WorldMap()->MarchController().MarchRetreatWithBuyAndUse(marchUuid, item->Id);
        Close();
    };
    // Buy stays unset, so the row still asks about the price and checks the gold before it calls
    // BuyAndUse.
    SetItems(RefList<ItemInfo>{recall}, {.Use = {this, use}, .BuyAndUse = {this, buyAndUse}});
    CloseOnceNotNeeded(marchUuid);
}

// Troops that have arrived or turned back meanwhile need no recall.
void UseToolMarchCancelView::CloseOnceNotNeeded(const std::string& marchUuid) {
    const WorldMapMarchController* marches = &Systems().WorldMap()->MarchController();
    const Ptr<MarchQueueEntry> march = marches->GetMarchByUuid(marchUuid);
    if (!march) return;
    // Remembers the state at opening and looks the march up by its id each time instead of holding
    // the entry, so a march that has gone is noticed as well as one whose state has changed.
    const auto follow = [this, marches, marchUuid, stateAtOpening = march->MarchState] {
        const Ptr<MarchQueueEntry> current = marches->GetMarchByUuid(marchUuid);
        if (!current || current->MarchState != stateAtOpening) Close();
    };
    // Ends with the window's other subscriptions, so nothing checks the march after closing.
    Timer::EveryFrame({this, follow}).AddTo(Disposables());
}

// ---- points for the king's offices ----

void UseToolKingScoreView::OnCreateProvider() {
    SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX, Lang::GetString("throneopt_buff_score_title"));
}

// Looks for items once, at opening, and leaves out those with a count of 0. The list is a fixed
// copy, so points items gained later don't appear until the window is opened again.
void UseToolKingScoreView::OnInitializeComponent() {
    const ItemList items = Bag().GetBagItemsAsFilter(
        [](const ItemInfo& item) { return item.Count.Value() > 0 && item.Config->Type2 == ItemType2Spec::KingScore; });
    if (items.IsEmpty()) return ShowTips(Lang::GetString("throneopt_buff_score_tip"));
    SetItems(items.Items());
}
